#include "framework/core/database/SQLiteFiles.h"

#include "framework/core/crypto/GorvanKey.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/FileStream.h"
#include "framework/core/io/Path.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/GX_UUID.h"
#include "framework/core/util/Random.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <sqlite3.h>
#include <string_view>
#include <unistd.h>

using namespace gorvanBase;
using Data::GX159::GorvanKey;

namespace {

constexpr size_t kBufferLength = 8192;

/// The name and the version of the format stand first.
constexpr std::string_view kHeader("IKMN\1\0\0\0\0\0\0\0\0\0\0\0", 16);

/// How an enciphered file stores each byte, and how it's read back.
struct Substitution {
    std::array<uint8_t, 256> stored{};
    std::array<uint8_t, 256> plain{};

    /// Whether reading undoes storing for every byte. Tables that were deciphered with another key don't.
    bool isWhole() const
    {
        for (int byte = 0; byte < 256; ++byte) {
            if (plain[stored[size_t(byte)]] != byte) return false;
        }
        return true;
    }
};
constexpr int64_t kHeadLength = int64_t(kHeader.size() + sizeof(Substitution));

void addInverse(Substitution& tables)
{
    for (int byte = 0; byte < 256; ++byte)
        tables.plain[tables.stored[size_t(byte)]] = uint8_t(byte);
}

/// Zero stays zero, so that empty pages stay empty.
Substitution randomSubstitution()
{
    Substitution tables;
    for (size_t i = 1; i < 256; ++i) {
        const size_t other = 1 + Random::secret32() % i;
        tables.stored[i] = tables.stored[other];
        tables.stored[other] = uint8_t(i);
    }
    addInverse(tables);
    return tables;
}

/// All journals have the same one.
Substitution journalSubstitution()
{
    Substitution tables;
    for (size_t i = 1; i < 256; ++i)
        tables.stored[i] = uint8_t(1 + (7 * i + 100) % 255);
    addInverse(tables);
    return tables;
}

/// A new or a removed name is safe only when its folder is on the disk.
bool syncFolderOf(const std::string& path)
{
    const auto name = std::filesystem::path(path).parent_path();
    const int folder = open(name.empty() ? "." : name.c_str(), O_RDONLY | O_CLOEXEC);
    const bool synced = folder >= 0 && fsync(folder) == 0;
    if (folder >= 0) close(folder);
    return synced;
}

/// A file as SQLite sees it. The answers are SQLite's result codes.
class DatabaseFile {
public:
    /// With a key the file is enciphered.
    bool open(const std::string& path, int flags, const GorvanKey* key);
    int close() { return writeOut() ? SQLITE_OK : SQLITE_IOERR_CLOSE; }

    int read(char* buffer, int64_t length, int64_t offset);
    int write(const char* bytes, int64_t length, int64_t offset);
    int truncate(int64_t size);
    int sync();
    int size(int64_t& size);

private:
    bool openTables(const GorvanKey& key, bool isJournal);
    int64_t readRaw(char* buffer, int64_t length, int64_t place);
    bool writeRaw(std::string_view bytes, int64_t place);
    bool writeOut();

    std::string path_;
    IO::FileStream file_;
    bool isNew_ = false;
    /// Where the database begins in the file.
    int64_t base_ = 0;
    std::unique_ptr<Substitution> tables_;

    /// A journal grows by many small pieces, which are collected.
    bool collects_ = false;
    std::string collected_;
    int64_t collectedPlace_ = 0;
};

bool DatabaseFile::open(const std::string& path, int flags, const GorvanKey* key)
{
    const bool isJournal = flags & SQLITE_OPEN_MAIN_JOURNAL;
    uint32_t mode = flags & SQLITE_OPEN_READWRITE ? IO::kModeReadWrite : IO::kModeRead;
    if (flags & SQLITE_OPEN_CREATE) {
        // A journal that isn't created is one from which a killed game's writes are rolled back.
        mode |= IO::kModeCreate | (isJournal ? IO::kModeTruncate : 0);
        isNew_ = isJournal || !IO::Directory::exists(path);
    }
    path_ = path;
    collects_ = isJournal;
    return file_.open(path, mode) && (!key || openTables(*key, isJournal));
}

/// Reads the tables of an old file, or makes those of a new one. A file whose making was cut short is new,
/// too.
bool DatabaseFile::openTables(const GorvanKey& key, bool isJournal)
{
    base_ = kHeadLength;
    tables_ = std::make_unique<Substitution>();
    std::array<char, kHeadLength> head = {};
    char* const stored = head.data() + kHeader.size();

    const int64_t length = readRaw(head.data(), kHeadLength, 0);
    if (length == kHeadLength) {
        Data::GX159::GX_MD159_decrypt_ex(*key.context(), stored, tables_.get(), sizeof(Substitution));
        return tables_->isWhole();
    }
    const std::string_view start(head.data(), size_t(std::max<int64_t>(length, 0)));
    if (length < 0 || !kHeader.starts_with(start.substr(0, kHeader.size()))) return false;

    *tables_ = isJournal ? journalSubstitution() : randomSubstitution();
    if (!file_.canWrite()) return true;
    std::copy(kHeader.begin(), kHeader.end(), head.begin());
    Data::GX159::GX_MD159_encrypt_ex(*key.context(), tables_.get(), stored, sizeof(Substitution));
    return writeRaw({head.data(), head.size()}, 0);
}

int64_t DatabaseFile::readRaw(char* buffer, int64_t length, int64_t place)
{
    if (file_.seek(place, IO::kSeekBegin) < 0) return -1;
    int64_t done = 0;
    while (done < length) {
        const int64_t count = file_.read(buffer + done, size_t(length - done));
        if (count < 0) return -1;
        if (count == 0) break;
        done += count;
    }
    return done;
}

bool DatabaseFile::writeRaw(std::string_view bytes, int64_t place)
{
    return file_.seek(place, IO::kSeekBegin) >= 0 && file_.write(bytes.data(), bytes.size()) >= 0;
}

/// What can't be written is kept for the next try.
bool DatabaseFile::writeOut()
{
    if (collected_.empty()) return true;
    if (!writeRaw(collected_, collectedPlace_)) return false;
    collectedPlace_ += int64_t(collected_.size());
    collected_.clear();
    return true;
}

int DatabaseFile::read(char* buffer, int64_t length, int64_t offset)
{
    const int64_t count = writeOut() ? readRaw(buffer, length, base_ + offset) : -1;
    if (count < 0) return SQLITE_IOERR_READ;
    if (tables_) {
        for (int64_t i = 0; i < count; ++i)
            buffer[i] = char(tables_->plain[uint8_t(buffer[i])]);
    }
    std::fill(buffer + count, buffer + length, '\0');
    return count < length ? SQLITE_IOERR_SHORT_READ : SQLITE_OK;
}

int DatabaseFile::write(const char* bytes, int64_t length, int64_t offset)
{
    std::string stored(bytes, size_t(length));
    if (tables_) {
        for (char& byte : stored)
            byte = char(tables_->stored[uint8_t(byte)]);
    }
    const int64_t place = base_ + offset;
    if (!collects_) return writeRaw(stored, place) ? SQLITE_OK : SQLITE_IOERR_WRITE;

    if (place != collectedPlace_ + int64_t(collected_.size())) {
        if (!writeOut()) return SQLITE_IOERR_WRITE;
        collectedPlace_ = place;
    }
    collected_ += stored;
    return collected_.size() < kBufferLength || writeOut() ? SQLITE_OK : SQLITE_IOERR_WRITE;
}

int DatabaseFile::truncate(int64_t size)
{
    return writeOut() && file_.resize(base_ + size) ? SQLITE_OK : SQLITE_IOERR_TRUNCATE;
}

int DatabaseFile::sync()
{
    if (!writeOut() || !file_.flush()) return SQLITE_IOERR_FSYNC;
    if (isNew_ && !syncFolderOf(path_)) return SQLITE_IOERR_DIR_FSYNC;
    isNew_ = false;
    return SQLITE_OK;
}

int DatabaseFile::size(int64_t& size)
{
    const int64_t length = writeOut() ? file_.getLength() : -1;
    size = std::max<int64_t>(length - base_, 0);
    return length < 0 ? SQLITE_IOERR_FSTAT : SQLITE_OK;
}

// How SQLite calls the above.

struct Handle : sqlite3_file {
    DatabaseFile* file;
};

DatabaseFile& fileOf(sqlite3_file* handle)
{
    return *static_cast<Handle*>(handle)->file;
}

constexpr sqlite3_io_methods kFileMethods = {
    .iVersion = 1,
    .xClose =
        [](sqlite3_file* handle) {
            const std::unique_ptr<DatabaseFile> file(&fileOf(handle));
            return file->close();
        },
    .xRead =
        [](sqlite3_file* handle, void* buffer, int length, sqlite3_int64 offset) {
            return fileOf(handle).read(static_cast<char*>(buffer), length, offset);
        },
    .xWrite =
        [](sqlite3_file* handle, const void* bytes, int length, sqlite3_int64 offset) {
            return fileOf(handle).write(static_cast<const char*>(bytes), length, offset);
        },
    .xTruncate = [](sqlite3_file* handle, sqlite3_int64 size) { return fileOf(handle).truncate(size); },
    .xSync = [](sqlite3_file* handle, int) { return fileOf(handle).sync(); },
    .xFileSize =
        [](sqlite3_file* handle, sqlite3_int64* out) {
            int64_t size = 0;
            const int result = fileOf(handle).size(size);
            *out = size;
            return result;
        },
    .xLock = [](sqlite3_file*, int) { return SQLITE_OK; },
    .xUnlock = [](sqlite3_file*, int) { return SQLITE_OK; },
    .xCheckReservedLock =
        [](sqlite3_file*, int* isHeld) {
            *isHeld = 0;
            return SQLITE_OK;
        },
    // SQLite does itself what a file doesn't know.
    .xFileControl = [](sqlite3_file*, int, void*) { return SQLITE_NOTFOUND; },
    .xSectorSize = [](sqlite3_file*) { return 16; },
    .xDeviceCharacteristics = [](sqlite3_file*) { return 0; },
};

bool isRegistered = false;
GorvanKey moduleKey;

int openFile(const char* name, sqlite3_file* handle, int flags, int* outFlags, const GorvanKey* key)
{
    handle->pMethods = nullptr;
    std::string path = name ? name : "";
    if (!name) {
        const Data::tagUUID128 id = {Random::secret64(), Random::secret64()};
        path = IO::Directory::getCachePath() + "/" + Data::GX_UUID::uuid128ToString(id) +
               (key ? ".jkb" : ".hkb");
    }
    auto file = std::make_unique<DatabaseFile>();
    if (!file->open(path, flags, key)) return SQLITE_CANTOPEN;
    // Without its name a temporary file goes with its last user, however that one ends.
    if (!name || flags & SQLITE_OPEN_DELETEONCLOSE) IO::Directory::remove(path);

    static_cast<Handle*>(handle)->file = file.release();
    handle->pMethods = &kFileMethods;
    if (outFlags) *outFlags = flags;
    return SQLITE_OK;
}

int openPlain(sqlite3_vfs*, const char* name, sqlite3_file* handle, int flags, int* outFlags)
{
    return openFile(name, handle, flags, outFlags, nullptr);
}

int openEnciphered(sqlite3_vfs*, const char* name, sqlite3_file* handle, int flags, int* outFlags)
{
    handle->pMethods = nullptr;
    if (!moduleKey.isUsable()) return SQLITE_IOERR;
    return openFile(name, handle, flags, outFlags, &moduleKey);
}

/// A journal that stays would undo, at the next start, what has been committed.
int deleteFile(sqlite3_vfs*, const char* name, int syncsFolder)
{
    if (unlink(name) != 0) return errno == ENOENT ? SQLITE_IOERR_DELETE_NOENT : SQLITE_IOERR_DELETE;
    return !syncsFolder || syncFolderOf(name) ? SQLITE_OK : SQLITE_IOERR_DIR_FSYNC;
}

/// Beside a database without its folder the journal would be looked for among the assets, and never be found.
int fullPathname(sqlite3_vfs*, const char* name, int size, char* out)
{
    std::error_code error;
    const std::string path = std::filesystem::absolute(name, error);
    if (error || path.size() >= size_t(size)) return SQLITE_CANTOPEN;
    std::memcpy(out, path.c_str(), path.size() + 1);
    return SQLITE_OK;
}

sqlite3_vfs module(const char* name, decltype(sqlite3_vfs::xOpen) open)
{
    sqlite3_vfs vfs = {};
    vfs.iVersion = 1;
    vfs.szOsFile = sizeof(Handle);
    vfs.mxPathname = int(IO::Path::kMaxLength);
    vfs.zName = name;
    vfs.xOpen = open;
    vfs.xDelete = deleteFile;
    vfs.xAccess = [](sqlite3_vfs*, const char* path, int, int* exists) {
        *exists = IO::Directory::exists(path);
        return SQLITE_OK;
    };
    vfs.xFullPathname = fullPathname;
    vfs.xDlOpen = [](sqlite3_vfs*, const char*) -> void* { return nullptr; };
    vfs.xDlError = [](sqlite3_vfs*, int size, char* text) {
        sqlite3_snprintf(size, text, "Loadable extensions are not supported");
    };
    vfs.xRandomness = [](sqlite3_vfs*, int size, char* out) {
        Random::fillSecret(out, size_t(size));
        return size;
    };
    vfs.xSleep = [](sqlite3_vfs*, int microseconds) {
        usleep(useconds_t(microseconds));
        return microseconds;
    };
    vfs.xCurrentTime = [](sqlite3_vfs*, double* julianDay) {
        *julianDay = double(Clock::seconds()) / 86400 + 2440587.5;
        return SQLITE_OK;
    };
    return vfs;
}

sqlite3_vfs plainModule = module("HKSTD", openPlain);
sqlite3_vfs encipheringModule = module("HM40v1", openEnciphered);

} // namespace

GXResult HK_register_vfs_hm40()
{
    if (isRegistered) return GX_OK;
    isRegistered = sqlite3_vfs_register(&encipheringModule, false) == SQLITE_OK &&
                   sqlite3_vfs_register(&plainModule, false) == SQLITE_OK;
    return HK_is_enable_hm40_module();
}

void HK_unregister_vfs_hm40()
{
    sqlite3_vfs_unregister(&encipheringModule);
    sqlite3_vfs_unregister(&plainModule);
    isRegistered = false;
}

GXResult HK_register_hm40_key(const GorvanKey* key)
{
    moduleKey = key ? *key : GorvanKey();
    return !key || moduleKey.isUsable() ? GX_OK : GX_FAILED;
}

GXResult HK_is_enable_hm40_module()
{
    return isRegistered ? GX_OK : GX_FAILED;
}

GXResult HK_is_usable_hm40()
{
    return isRegistered && moduleKey.isUsable() ? GX_OK : GX_FAILED;
}

uint32_t HK_detect_hm40_header(const std::string& path)
{
    IO::FileStream file;
    std::array<uint8_t, 8> start = {};
    if (!file.open(path) || file.read(start.data(), start.size()) != int64_t(start.size())) return 0;
    if (!std::equal(start.begin(), start.begin() + 4, kHeader.begin())) return 0;
    return uint32_t(start[4] | start[5] << 8 | start[6] << 16) | uint32_t(start[7]) << 24;
}
