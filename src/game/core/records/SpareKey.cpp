#include "game/core/records/SpareKey.h"

#include "framework/core/crypto/BefEnvelope.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "game/core/json/JSON.h"
#include "game/core/json/kemoJsonWriter.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"

using namespace gorvanBase;

namespace {

/// Not in the folder of the records, which may be lost as a whole. Each server has its players, and so its
/// key.
std::string path()
{
    return IO::Directory::getLocalStoragePath() + "/" + GameData::getInstance().getDatabaseName() + ".key";
}

} // namespace

SpareKey::File SpareKey::read()
{
    const std::optional<std::string> file = IO::File::read(path());
    if (!file) return IO::Directory::exists(path()) ? File::Unreadable : File::Missing;
    std::string text;
    if (GX_isFailure(Data::BEF::BEF_int_decode(*GorvanKeyKemo::getDatabaseKey(), *file, text)))
        return File::Damaged;
    const std::optional<JSON::Parser> json = JSON::parse(text);
    if (!json) return File::Damaged;
    uuid = JSON::getString(json->getRoot(), "unique_key");
    isRegistered = JSON::getBool(json->getRoot(), "is_registered");
    return uuid.empty() ? File::Damaged : File::Sound;
}

bool SpareKey::write() const
{
    kemoJson::kemoJsonWriter json;
    json.set_value_str("unique_key", uuid);
    json.set_value_bool("is_registered", isRegistered);
    std::string file;
    return !GX_isFailure(
               Data::BEF::BEF_int_encode(*GorvanKeyKemo::getDatabaseKey(), json.get_jsondata(), file)) &&
           IO::File::write(path(), file);
}

void SpareKey::remove()
{
    IO::Directory::remove(path());
}
