#include "framework/ui/GameFiles.h"

#include "engine/files/files.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/ui/Jxr.h"

using gorvanBase::GXStorage;

namespace {

class GameFiles : public engine::FileSource {
public:
    std::optional<engine::Bytes> read(const std::string& name) override
    {
        const auto bytes = GXStorage::readToBuffer(name);
        if (!bytes) return std::nullopt;
        return engine::Bytes(bytes->begin(), bytes->end());
    }
};

} // namespace

void useGameFiles()
{
    engine::Files::setSource(std::make_shared<GameFiles>());
    static const bool once = (registerJxr(), true);
    static_cast<void>(once);
}
