#pragma once

#include "framework/animation/GXSSTextureChangeDataKemo.h"

#include <string>
#include <vector>

/// One animation, and the pictures that it's to show in the place of its own.
class SSDReplace {
public:
    struct ReplaceParam {
        std::string replace; ///< the picture to show
        std::string dummy;   ///< the one in the animation
    };

    void Clear() { *this = {}; }
    void Regist(std::string replace, std::string dummy)
    {
        replacements.push_back({std::move(replace), std::move(dummy)});
    }
    void Replace(GXSSTextureChangeDataKemo& change) const;
    // Both append.
    void GetTargetList(std::vector<std::string>& pictures) const;
    void GetDummyList(std::vector<std::string>& pictures) const;

    std::string name; ///< of the animation's file; empty: there is none
    std::vector<ReplaceParam> replacements;
};

/// How the gacha's top advertises one unit, read from a file that the server names: three animations that
/// follow one another.
class GashaSwitchParam {
public:
    explicit GashaSwitchParam(const std::string& path) { Load(path); }

    /// A file that can't be read changes nothing.
    void Load(const std::string& path);
    bool IsEmpty() const
    {
        return menuScript.name.empty() && cutIn.name.empty() && commandSkill.name.empty();
    }
    /// Puts the cut-in's pictures into an animation.
    void Replace(GXSSTextureChangeDataKemo& change) const { cutIn.Replace(change); }

    /// Lists all pictures for the animation player's loading; the other takes them from memory again.
    void CacheTexture() const;
    void UnCacheTexture() const;

    SSDReplace menuScript, cutIn, commandSkill;
};
