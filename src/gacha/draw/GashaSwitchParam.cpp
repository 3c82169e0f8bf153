#include "gacha/draw/GashaSwitchParam.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/json/JSON.h"

void SSDReplace::Replace(GXSSTextureChangeDataKemo& change) const
{
    for (const ReplaceParam& pair : replacements)
        change.mAdd(pair.dummy, pair.replace);
}

void SSDReplace::GetTargetList(std::vector<std::string>& pictures) const
{
    for (const ReplaceParam& pair : replacements)
        pictures.push_back(pair.replace);
}

void SSDReplace::GetDummyList(std::vector<std::string>& pictures) const
{
    for (const ReplaceParam& pair : replacements)
        pictures.push_back(pair.dummy);
}

void GashaSwitchParam::Load(const std::string& path)
{
    const std::optional<JSON::Parser> file = JSON::parseFile(path);
    if (!file) return;
    const auto read = [&](const char* key, SSDReplace& animation) {
        animation.Clear();
        const JSON::Value json = file->getRoot().getValue(key);
        animation.name = JSON::getString(json, "ssd_name");
        for (JSON::Value pair : json.getValue("texture_list"))
            animation.Regist(JSON::getString(pair, "replace"), JSON::getString(pair, "dummy"));
    };
    read("menuscript", menuScript);
    read("cutin", cutIn);
    read("command_skill", commandSkill);
}

void GashaSwitchParam::CacheTexture() const
{
    for (const SSDReplace* animation : {&menuScript, &cutIn, &commandSkill}) {
        std::vector<std::string> pictures;
        animation->GetTargetList(pictures);
        GXSSPlayerKemo::addTextureCacheFromList(pictures);
        GXSSPlayerKemo::addTextureCacheListFromSSD(animation->name);
    }
}

void GashaSwitchParam::UnCacheTexture() const
{
    for (const SSDReplace* animation : {&menuScript, &cutIn, &commandSkill}) {
        std::vector<std::string> pictures;
        animation->GetTargetList(pictures);
        GXSSPlayerKemo::deleteTextureCacheFromList(pictures);
        GXSSPlayerKemo::deleteTextureCacheListFromSSD(animation->name);
    }
}
