#include "events/rewards/RewardPictures.h"

#include "game/core/screen/GXSceneBaseScene.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

constexpr char kCustomItem[] = "CustomCardItem";
/// Which all names of such items begin with; a cell has no room for it.
constexpr std::string_view kBreakSkillPrefix = "ブレイクスキル";

bool isCustomItem(const tRewardInfo& reward, int32_t first, int32_t last)
{
    return reward.contentType == kCustomItem && reward.contentId >= first && reward.contentId <= last;
}

void openDetail(const tRewardInfo& reward)
{
    constexpr float kHeight = 220;
    Node* screen = gorvanBase::GXSceneBaseScene::runningLayer();
    if (!screen) return;
    if (reward.isUnit()) {
        UnitInfoLayer::open(screen, reward.cardInfo);
        return;
    }
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle(commonText("limit_breaker_title"));
    popup->setLayer(CreateRewardItemDetailLayer(reward), kHeight, {160, 240});
    popup->showPopup(screen);
}

} // namespace

Ref<Sprite> CreateGiftImage(const tRewardInfo& reward, float width)
{
    Ref<Sprite> picture = GiftUtil::getGiftImage(reward.gift());
    fitWidth(picture, width);
    return picture;
}

void SetupSelectedImage(Node* picture)
{
    picture->setColour({128, 128, 128});
    for (Node* part : picture->children())
        SetupSelectedImage(part);
}

std::string eventPicture(std::string_view name, int32_t eventId)
{
    constexpr int32_t kEventPointDefaultEventID = 1;
    const std::string own = fill(name, {eventId});
    return UtilFunc::isFileExist(own) ? own : fill(name, {kEventPointDefaultEventID});
}

EventRewardList::State stateOf(const tRewardInfo& reward)
{
    switch (reward.receiveStatus) {
    case tRewardInfo::kNotAchieved: return EventRewardList::State::NotYet;
    case tRewardInfo::kReceivable: return EventRewardList::State::Receivable;
    case tRewardInfo::kReceived: return EventRewardList::State::Received;
    default: return EventRewardList::State::Hidden;
    }
}

std::string getRewardPointString(const tRewardInfo& reward)
{
    const tPointEventInfo& event = PointEventData::today().event;
    const std::string& name = event.personalPointName;
    const std::string points = UtilFunc::getPointString(reward.point, event.userPointNumberOnly);
    return reward.loopPoint > 0
               ? fill("%s %s 達成\n以降 %lld %s毎にもらえます", {name, points, reward.loopPoint, name})
               : fill("%s %s 達成", {name, points});
}

std::string getRewardName(const tRewardInfo& reward)
{
    constexpr std::string_view kGiftItem = "GiftItem";
    if (reward.contentType == kCustomItem) return getCustomItemName(reward);
    if (reward.contentType.find(kGiftItem) != std::string::npos) return reward.text;
    const size_t amount = reward.text.find('x');
    return amount == std::string::npos ? "x1" : reward.text.substr(amount);
}

bool IsCustomLinkSkillItem(const tRewardInfo& reward)
{
    return isCustomItem(reward, 2001, 2999);
}

bool IsCustomBreakSkillItem(const tRewardInfo& reward)
{
    return isCustomItem(reward, 3001, 3999);
}

std::string getCustomItemName(const tRewardInfo& reward)
{
    const bool isLong = IsCustomBreakSkillItem(reward) && reward.text.starts_with(kBreakSkillPrefix);
    return isLong ? reward.text.substr(kBreakSkillPrefix.size()) : reward.text;
}

Ref<MenuItem> createRewardButton(const tRewardInfo& reward, float width)
{
    // The pictures are scaled, so they stand in nodes of their size.
    const auto createFace = [&](bool isPressed) {
        const Ref<Sprite> picture = CreateGiftImage(reward, width);
        if (isPressed) SetupSelectedImage(picture);
        const Ref<Node> face = Node::create();
        face->setContentSize(picture->bounds().size());
        put(face, picture, middleOf(face));
        return face;
    };
    Ref<MenuItem> button = MenuItem::create(createFace(false), createFace(true));
    button->onTap([reward] { openDetail(reward); });
    return button;
}

Ref<Layer> CreateRewardItemDetailLayer(const tRewardInfo& reward)
{
    constexpr FontDefinition kText{.size = 17}, kCaption{.size = 16};
    constexpr FontDefinition kDescription{
        .size = 17, .box = {280, 90}, .align = Align::Left, .vertical = VerticalAlign::Top};
    const Ref<Layer> detail = Layer::create();
    put(detail, CreateGiftImage(reward, 52), {0, 78});
    put(detail, KemoLabelTTF::create(reward.text, kText), {0, 35})->shortenWidth(280);
    put(detail, "unit_base_blue.png", {0, 0});
    put(detail, KemoLabelTTF::create("内容", kCaption), {0, 0});
    put(detail, KemoLabelTTF::create(reward.description, kDescription), {-135, -15}, Anchor::kUpperLeft);
    return detail;
}
