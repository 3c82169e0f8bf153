#pragma once

#include "engine/scene/layer.h"
#include "engine/ui/menu.h"
#include "events/rewards/EventRewardList.h"
#include "events/rewards/PointEventData.h"

#include <string>
#include <string_view>

// How a reward of an event is drawn and named, in rows, cells and popups.

/// The picture, so wide. `SetupSelectedImage` makes one that is pressed.
engine::Ref<engine::Sprite> CreateGiftImage(const tRewardInfo& reward, float width);
void SetupSelectedImage(engine::Node* picture);

/// An event's own picture, by a name such as "bg_user_%04d.png"; that of event 1 where it has none.
std::string eventPicture(std::string_view name, int32_t eventId);

/// Whether its row has a button.
EventRewardList::State stateOf(const tRewardInfo& reward);

/// What earns a reward: so many points, and for some again every so many.
std::string getRewardPointString(const tRewardInfo& reward);

/// Made for a cell: only the amount where the picture says all else, "x1" when there is none.
std::string getRewardName(const tRewardInfo& reward);
bool IsCustomLinkSkillItem(const tRewardInfo& reward);
bool IsCustomBreakSkillItem(const tRewardInfo& reward);
std::string getCustomItemName(const tRewardInfo& reward);

/// The picture as a button in a list. It opens the unit, or a popup about the item, over the running screen.
engine::Ref<engine::MenuItem> createRewardButton(const tRewardInfo& reward, float width);
/// What that popup holds.
engine::Ref<engine::Layer> CreateRewardItemDetailLayer(const tRewardInfo& reward);
