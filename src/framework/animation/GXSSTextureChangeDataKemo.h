#pragma once

#include <string>
#include <utility>
#include <vector>

/// Pictures that an animation shows in place of its own, so that one animation serves every unit and item:
///
///     GXSSTextureChangeDataKemo change;
///     change.mAdd("coin_dummy.png", unit.coinPicture());
///     auto player = GXSSPlayerKemo::create("coin_get.ssd", 1, &change);
class GXSSTextureChangeDataKemo {
public:
    void mAdd(const std::string& oldName, const std::string& newName)
    {
        pairs_.emplace_back(oldName, newName);
    }

    int getChangeFileNameListCount() const { return static_cast<int>(pairs_.size()); }
    /// The new names, in the order of adding.
    std::vector<std::string> getChangeFileNameList() const
    {
        std::vector<std::string> names;
        for (auto& [oldName, newName] : pairs_)
            names.push_back(newName);
        return names;
    }

    /// The pairs act one after the other, each on what those before it left.
    std::vector<std::string> applyTo(std::vector<std::string> names) const
    {
        for (auto& [oldName, newName] : pairs_)
            for (auto& name : names)
                if (name == oldName) name = newName;
        return names;
    }

private:
    std::vector<std::pair<std::string, std::string>> pairs_;
};
