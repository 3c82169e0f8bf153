/*
 * Times the reading of packed archives and the search for names in them. A sample packs generated
 * text into a temporary archive and keeps the same stored bytes in memory, so reading through the
 * library can be set against the bare cipher and zlib on equal data. Further benchmarks open an
 * archive of many small members with or without its index, and look names up in a pool of mounted
 * archives. That pool is global, so it is set up and ended within each call.
 */
#include "framework/core/archive/GXFileDecoder.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/archive/NtyPacker.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "host/Memory.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <zlib.h>

using namespace gorvanBase;

namespace {

// The comma expression is there for its call: it runs while the program's statics are set up,
// before any benchmark. Nothing reads the constant itself.
[[maybe_unused]] const bool kAsInTheGame = (host::keepFreedMemory(), true);

const Data::GX159::GorvanKey kKey("0123456789abcdefghijklmn");

/// Text of a few thousand words, as our tables are.
std::string tableText(size_t length, unsigned seed)
{
    // The seed decides the whole text, so each run packs the same bytes. Entries are added whole,
    // so the text may end a little beyond length; callers must use its real size.
    std::string text;
    while (text.size() < length) {
        seed = seed * 1664525 + 1013904223;
        text += "{\"unit_id\":" + std::to_string(seed % 5000) + ",\"attack\":" + std::to_string(seed >> 20) +
                "},";
    }
    return text;
}

std::string title(int i)
{
    // The number in the file name keeps titles apart, though they share 97 folders: 100 gives
    // unit/3/picture_100.png.
    return "unit/" + std::to_string(i % 97) + "/picture_" + std::to_string(i) + ".png";
}

/// An archive of members of one size, and the same stored bytes in memory.
struct Sample {
    Sample(int count, size_t size, uint32_t flags)
    {
        Data::NtyPacker packer(folder / "A.DAT", kKey);
        for (int i = 0; i < count; ++i) {
            const std::string text = tableText(size, unsigned(i));
            // Each member is packed once, and the very same bytes go to the archive and stay in
            // memory. The number is the seed, so members differ.
            stored.push_back(Data::packMember(title(i), text, kKey, flags));
            sizes.push_back(text.size());
            packer.add(stored.back());
        }
        packer.finishWithIndex();
        // The index exists only after finishWithIndex(), so it is read last.
        index = *IO::File::read(folder / "A.DAT.vb");
    }

    // Declared first, so it exists before the packer writes and goes after the other members. A
    // reader of the archive must not outlive the sample.
    TemporaryFolder folder;
    std::vector<Data::PackedMember> stored;
    // The lengths before packing, which the bare decoding needs for its output buffers.
    std::vector<size_t> sizes;
    std::string index;
};

void readMembers(benchmark::State& state, uint32_t flags)
{
    const Sample sample(200, size_t(state.range(0)), flags);
    const auto reader = Data::NtyReader::fromFile(sample.folder / "A.DAT");
    int64_t total = 0;
    for (auto _ : state) {
        for (size_t i = 0; i < sample.stored.size(); ++i) {
            IO::StreamPtr stream;
            // Members are taken by number, so no search for a name is in the time. Opening each
            // one anew is.
            util::GXFileDecoder::openMember(*reader, i, kKey, stream);
            std::string bytes(size_t(stream->getLength()), '\0');
            total += stream->read(bytes.data(), bytes.size());
            benchmark::DoNotOptimize(bytes.data());
        }
    }
    state.SetBytesProcessed(total);
}

/// The yardstick: the cipher and zlib alone, from memory to memory.
void decodeMembers(benchmark::State& state, uint32_t flags)
{
    const Sample sample(200, size_t(state.range(0)), flags);
    int64_t total = 0;
    for (auto _ : state) {
        for (size_t i = 0; i < sample.stored.size(); ++i) {
            const std::string& in = sample.stored[i].bytes;
            std::string bytes(in.size(), '\0');
            GX_MD159_decrypt_ex(*kKey.context(), in.data(), bytes.data(), in.size());
            if (sample.stored[i].info.isCompressed()) {
                std::string inflated(sample.sizes[i], '\0');
                // Goes in as the room in the buffer and comes back as the length written.
                uLongf length = inflated.size();
                uncompress(reinterpret_cast<Bytef*>(inflated.data()), &length,
                           reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
                bytes = std::move(inflated);
            }
            // Counts unpacked bytes, as readMembers() does, so the two rates can be compared
            // directly.
            total += int64_t(sample.sizes[i]);
            benchmark::DoNotOptimize(bytes.data());
        }
    }
    state.SetBytesProcessed(total);
}

BENCHMARK_CAPTURE(readMembers, compressed, Data::kPackDefault)->Arg(4 << 10)->Arg(100 << 10)->Arg(1 << 20);
BENCHMARK_CAPTURE(decodeMembers, compressed, Data::kPackDefault)->Arg(4 << 10)->Arg(100 << 10)->Arg(1 << 20);
BENCHMARK_CAPTURE(readMembers, enciphered, Data::kPackMd159)->Arg(4 << 10)->Arg(100 << 10)->Arg(1 << 20);
BENCHMARK_CAPTURE(decodeMembers, enciphered, Data::kPackMd159)->Arg(4 << 10)->Arg(100 << 10)->Arg(1 << 20);

// The index is already in memory from the sample, so reading its file is not timed. The members
// are tiny, 100 bytes and a little more, so that their number weighs and not their content.
void openArchive(benchmark::State& state, bool withIndex)
{
    const Sample sample(10'000, 100, Data::kPackMd159);
    for (auto _ : state) {
        auto reader = Data::NtyReader::fromFile(sample.folder / "A.DAT", withIndex ? sample.index : "");
        benchmark::DoNotOptimize(reader->members().size());
    }
}
BENCHMARK_CAPTURE(openArchive, of10000MembersWithIndex, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openArchive, of10000MembersWithoutIndex, false)->Unit(benchmark::kMillisecond);

/// 20 mounted archives of 2,000 members each, which are asked for in no order.
void lookUp(benchmark::State& state, const char* suffix)
{
    TemporaryFolder folder;
    IO::Directory::initialize(folder / "files");
    // The pool gets the address of the key, which is a constant of the whole program and so
    // outlives it.
    util::GlobalNtyPool::initalize(&kKey);
    std::vector<std::string> names;
    for (int archive = 0; archive < 20; ++archive) {
        const std::string path = folder / (std::to_string(archive) + ".DAT");
        Data::NtyPacker packer(path, kKey);
        for (int i = 0; i < 2000; ++i) {
            names.push_back(title(archive * 2000 + i));
            packer.add(names.back(), "x", Data::kPackPlain);
            // Added after packing, so with .bak the names asked for are in none of the archives
            // and each search fails.
            names.back() += suffix;
        }
        // The archive has to be complete on disk before it is attached.
        packer.finish();
        util::GlobalNtyPool::attach(path);
    }
    size_t next = 0;
    for (auto _ : state) {
        // 7919 is prime and shares no factor with the 40,000 names, so the walk jumps about and
        // still meets each name once before any comes again.
        next = (next + 7919) % names.size();
        benchmark::DoNotOptimize(util::GlobalNtyPool::isContainsName(names[next]));
    }
    util::GlobalNtyPool::terminate();
}
BENCHMARK_CAPTURE(lookUp, aNameIn20Archives, "");
BENCHMARK_CAPTURE(lookUp, aLongerName, ".bak");

} // namespace
