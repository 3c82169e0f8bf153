// What states do to a unit's look: the icons beside its face, another coin, clones, and how much shines
// through.

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitMotion.h"
#include "battle/view/StateIcons.h"
#include "battle/view/StateLooks.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

using namespace UnitTag;

namespace {

using Icons = std::vector<Ref<Sprite>>;

/// So many have a tag.
constexpr int kMostClones = 98;

bool showsAlready(const Node& face, int tag, const Icons& icons)
{
    std::vector<const Texture*> shown;
    for (Node* child : face.children())
        if (const auto* icon = as<Sprite>(child); icon && icon->tag() == tag)
            shown.push_back(icon->texture());
    return std::ranges::equal(shown, icons, {}, {}, [](const Ref<Sprite>& icon) { return icon->texture(); });
}

/// The icons share one place, and each has it in turn. The same icons as before go on where they are.
void showInTurn(Node& face, int tag, const Icons& icons, Point fromRightEdge)
{
    constexpr int kZ = 4;
    constexpr int kSlot = 40, kFade = 5, kStay = 20; // frames
    if (showsAlready(face, tag, icons)) return;
    face.removeChildren(tag);

    const int count = static_cast<int>(icons.size());
    const Ref<Action> turn =
        sequence({show(), fadeIn(seconds(kFade)), delay(seconds(kStay)), fadeOut(seconds(kFade)), hide(),
                  delay(seconds(kSlot * count - kStay - 2 * kFade))});
    const Size size = face.contentSize();
    for (int index = 0; index < count; ++index) {
        const Ref<Sprite>& icon = icons[static_cast<size_t>(index)];
        icon->setPosition(Point{size.width, size.height / 2} + fromRightEdge);
        icon->setVisible(false);
        face.addChild(icon, kZ, tag);
        icon->run(sequence({delay(seconds(kSlot * index)), forever(turn)}));
    }
}

/// The pictures that a state puts in the place of a unit's own. Without a name its own stays.
struct Medal {
    kBattleState state;
    const char* frame = nullptr;
    const char* face = nullptr;
    const char* forEnemy = nullptr; ///< in the place of the picture that it names
};

constexpr Medal kMedals[] = {
    {.state = kBattleState::DollCoin,
     .frame = "zyn_medal_doll_mine.png",
     .forEnemy = "zyn_medal_doll_enemy.png"},
    {.state = kBattleState::OtherFace, .face = "zyn_medal_face_0001.png"},
    {.state = kBattleState::MimicsActor, .frame = "zyn_common_attack_0001_copyrobot_0001_woodmedal.png"},
    {kBattleState::ItemCoin, "zyn_item_0053_mine.png", "zyn_item_0053_mine.png", "zyn_item_0053_enemy.png"},
    {.state = kBattleState::UndeadCoin, .frame = "zyn_medal_undead.png"},
    {kBattleState::OtherCoin, "zyn_medal_0002.png", "zyn_medal_face_0002.png"},
    {kBattleState::Permeating, "zyn_item_0022_permeation.png", "zyn_item_0022_permeation.png"},
    {kBattleState::OtherCoin2, "zyn_medal_0003.png", "zyn_medal_face_0003.png"},
    {.state = kBattleState::OtherFace2, .face = "zyn_medal_face_0004.png"},
    {.state = kBattleState::HiddenAsItem,
     .face = "zyn_item_0062_mine.png",
     .forEnemy = "zyn_item_0062_enemy.png"},
    {kBattleState::OtherCoin3, "zyn_medal_0005.png", "zyn_medal_face_0005.png"},
};

const Medal* medalOf(kBattleState state)
{
    const auto* medal = std::ranges::find(kMedals, state, &Medal::state);
    return medal == std::end(kMedals) ? nullptr : medal;
}

/// How much of the unit is seen, where a state has a say in that.
std::optional<double> opacityByStates(const ZynBattleData& unit, bool timeStands)
{
    const StateData* translucent =
        unit.states.firstOf({kBattleState::Translucent, kBattleState::Translucent2});
    const StateData* faded = unit.states.firstOf({kBattleState::Faded, kBattleState::Faded2});
    if (!translucent && !faded) return std::nullopt;

    double share = 1;
    if (translucent && (!timeStands || unit.isActiveState(kBattleState::TimeStop)))
        share = translucent->mGetTotalPower();
    if (faded) share *= faded->mGetTotalPower();
    return std::clamp(share, 0.0, 1.0);
}

} // namespace

bool mIsStateMedalChange(kBattleState state)
{
    return medalOf(state) != nullptr;
}

bool mIsStateMedalSizeChange(kBattleState state)
{
    return isOneOf(state, {kBattleState::ShrinksWithPull, kBattleState::GrowsWithPull});
}

// --- Icons

Node* UnitView::mGetStateFace() const
{
    if (faceNode_) return faceNode_->child(kOrderImage);
    return unit_.mSide == kBattleSideId::Own ? nullptr : &node();
}

Icons UnitView::mGetStateSpriteList()
{
    Icons icons;
    for (const std::string& key : stateIconKeys(unit_))
        icons.push_back(picture(fill("zyn_status_%s.png", {key})));
    return icons;
}

void UnitView::mUpdateStateIcon()
{
    Node* face = mGetStateFace();
    if (!face) return;
    showAuras();
    showInTurn(*face, kStateIcon, mGetStateSpriteList(), {-10, 0});
    showInTurn(*face, kAreaStateIcon, unit_.area.mGetAreaStateSpriteList(), {-15, -14});
}

void UnitView::mDeleteStateIcon()
{
    Node* face = mGetStateFace();
    if (!face) return;
    face->removeChildren(kStateIcon);
    face->removeChildren(kAreaStateIcon);
}

/// The animation of a state is hidden while that state rests.
void UnitView::showAuras()
{
    if (unit_.isGadget() || unit_.isActiveState(kBattleState::Petrified)) return;
    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(unit_.battle());
    for (const StateData& state : unit_.states.all()) {
        if (!state.mShowStateIcon()) continue;
        const bool restsWithItsIcon = restsInTimeStop(unit_, state) && !iconKeyOf(unit_, state).empty();
        setAuraVisible(unit_, state.id(), !restsWithItsIcon);
        if (!restsWithItsIcon)
            mCheckVisibleSprite(timeStands, unit_.isActiveState(kBattleState::ResistsTimeStop), state);
    }
}

// --- Another coin

void UnitView::mSetStateMedalChange(const StateData& state)
{
    const kBattleState id = state.id();
    if (id == kBattleState::RestoresCoin) return mResetCointSprite();
    if (id == kBattleState::NoCommandNoSigns) return removeSkillSigns();
    const Medal* medal = medalOf(id);
    if (!medal) return;

    const auto choose = [&](const char* name, const std::string& own) -> std::string {
        if (!name) return own;
        return medal->forEnemy && unit_.mSide == kBattleSideId::Enemy ? medal->forEnemy : name;
    };
    const std::string frameName = choose(medal->frame, getCoinTextureName());
    std::string faceName = choose(medal->face, getFaceTextureName());

    if (id == kBattleState::HiddenAsItem) {
        coin_->setTexture(faceName);
        return updateTransparency(false);
    }
    Sprite* rim = frame();
    if (!rim || !node().child(kSpinningCoin) || !node().child(kSpinningSkillCoin)) return;

    if (id == kBattleState::MimicsActor) {
        const ZynBattleData* actor = unit_.battle().actor();
        if (!actor) return;
        faceName = actor->view.getFaceTextureName();
        coin_->setTexture(faceName);
        if (getActiveCloneState(unit_)) mSetMedalCloneVisible(false);
    } else if (id == kBattleState::Permeating) {
        coin_->setVisible(false);
        removeSkillSigns();
        node().removeChild(kSkillReadyExtra);
    } else if (medal->face) {
        coin_->setTexture(faceName);
    }
    if (isOneOf(id, {kBattleState::ItemCoin, kBattleState::Permeating})) rim->setVisible(false);
    rim->setTexture(frameName);
    dressSpinningCoins(frameName, faceName);
}

void UnitView::removeSkillSigns()
{
    node().removeChildren(kSkillReady);
    node().removeChildren(kSkillReadySight);
}

// --- Clones

/// They stand in a row below it. An even number leaves the middle free.
void UnitView::mSetMedalClone()
{
    constexpr float kGap = 30, kShrunk = 1.5f;
    constexpr int kOpacity = 127;
    if (!frame()) return;
    const int count = std::min(unit_.mUnitCloneNumber, kMostClones);
    const int half = (count + 1) / 2;
    const float rate = unit_.motion.mGetRadiusRate();

    for (int number = 1; number <= count; ++number) {
        const int column = number - half - (count % 2 == 0 && number <= half ? 1 : 0);
        const Point offset = Point{static_cast<float>(column), -1} * (rate * kGap);
        const Ref<Sprite> clone = picture(getFaceTextureName(), centreOf(*frame()) + offset);
        clone->addChild(picture(getCoinTextureName(), centreOf(*clone)), -1);
        clone->setScale(rate / kShrunk);
        clone->setOpacity(kOpacity);
        clone->setDimsChildren(true);
        node().removeChild(kFirstClone + number);
        node().addChild(clone, -number, kFirstClone + number);
    }
}

void UnitView::mEraseMedalClone(int count)
{
    for (int number = std::min(count, kMostClones); number > std::max(unit_.mUnitCloneNumber, 0); --number)
        node().removeChild(kFirstClone + number);
}

void UnitView::mSetMedalCloneVisible(bool visible)
{
    for (int number = 1; number <= std::min(unit_.mUnitCloneNumber, kMostClones); ++number)
        if (Node* clone = node().child(kFirstClone + number)) clone->setVisible(visible);
}

void UnitView::mCleanUpLaunchCloneSelf()
{
    unit_.mCopyFlag = unit_.mDeadFlag = true;
    coin_->remove();
}

// --- Opacity

void UnitView::updateTransparency(bool timeStands)
{
    if (const std::optional<double> share = opacityByStates(unit_, timeStands))
        return changeTransparancyRecursive(node(), toInteger<int>(255 * *share));

    const auto faceHasRisen = [this] { return node().child(kBustup) != nullptr; };
    if (coin_->opacity() < 255 && hasCoin() && !unit_.mIsHide() && !faceHasRisen()) {
        changeTransparancyRecursive(node(), 255);
        mSetFadeInFace(0.01f);
    }
    const BattleGadgetData* gadget = unit_.getGadgetData();
    if (gadget && gadget->moveTakeoverFlag && !node().isVisible()) changeTransparancyRecursive(node(), 0);
}

} // namespace Zyn
