#pragma once

#include "engine/scene/node.h"
#include "game/core/json/JSON.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

/// A time in which one part of the game is closed.
struct SubMaintenanceInfo {
    int32_t id = 0;
    std::string startAt; ///< "2026-01-10 12:00:00"
    std::string endAt;
    int32_t sceneTag = 0;
    std::string message;

    /// Between the two times; never when one of them can't be read.
    bool isEnable() const;
};

/// For a screen that closes while only its part of the game is in maintenance. The server tells it in the
/// answers to the screen's own requests:
///
///     mLoadSubMaintenanceInfos(connector.answer());
///     if (mCheckSubMaintenance(kGasha))
///         return mShowSubMaintenanceDialog(this, [this] { leave(); }, mGetSubMaintenanceMessage(kGasha));
///
/// An answer that brings what the player has paid for is shown first, whatever the clock says by then.
class SubMaintenanceControl {
public:
    enum kSubMaintenanceScene { kShop = 1, kGasha = 2 };

    virtual ~SubMaintenanceControl() = default;

    /// An answer without any ends all maintenances; one that is no JSON changes nothing.
    void mLoadSubMaintenanceInfos(JSON::Value answer);
    bool mCheckSubMaintenance(int32_t sceneTag) const { return find(sceneTag) != nullptr; }
    /// What the server has to say about it.
    std::string mGetSubMaintenanceMessage(int32_t sceneTag) const;

    /// Calls back when the player has read it.
    static void mShowSubMaintenanceDialog(engine::Node* parent, std::function<void()> closed,
                                          const std::string& message);

private:
    /// The first one in force.
    const SubMaintenanceInfo* find(int32_t sceneTag) const;

    std::vector<SubMaintenanceInfo> infos_;
};
