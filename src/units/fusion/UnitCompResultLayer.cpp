#include "units/fusion/UnitCompResultLayer.h"

#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/core/util/Random.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/UnitCategory.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "units/growth/RingGotMessageLayer.h"
#include "units/growth/UnitAutoCompManageLayer.h"
#include "units/sprite/UnitInAnimation.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

namespace {

enum Tag { kPanelTag = 15, kBoxTag = 21 };

constexpr float kHurried = 10;
constexpr float kFullGauge = 250;

std::string animation(const std::string& name)
{
    return "unit_enhance_anime_" + name + "_anime_1.ssd";
}

/// How long the gauge is. At the last level, which needs nothing more, it's full.
float getLevelBarScale(int64_t exp, int64_t start, int64_t need)
{
    if (start == need) return kFullGauge;
    const auto done = static_cast<float>(std::max<int64_t>(exp - start, 0));
    return std::clamp(done / static_cast<float>(need - start), 0.0f, 1.0f) * kFullGauge;
}

float levelGaugeOf(const UserCardInfo& unit)
{
    return getLevelBarScale(unit.exp, unit.currentLevelStartExp, unit.levelUpNeedExp);
}

float skillGaugeOf(const UserCardInfo& unit)
{
    const SkillInfo& skill = unit.commandSkill;
    return getLevelBarScale(skill.exp, skill.currentLevelStartExp, skill.levelUpNeedExp);
}

/// One of the things that the unit says when it attacks; empty when it has nothing to say.
std::string pickSerif(int32_t characterId)
{
    std::vector<std::string> serifs;
    if (const auto file = JSON::parseFile(fill("character_serif_%06d.json", {characterId})))
        JSON::FieldReader(file->getRoot())("offense_serifs", serifs);
    if (serifs.empty()) return "";
    return serifs[static_cast<size_t>(gorvanBase::Random::between(0, static_cast<int>(serifs.size()) - 1))];
}

} // namespace

UnitCompResultLayer::UnitCompResultLayer(FusionResult result, std::vector<std::string> lesson)
    : result_(std::move(result)), lesson_(std::move(lesson)),
      levels_(result_.afterCard.level - result_.beforeCard.level),
      skillLevels_(result_.afterCard.commandSkill.level - result_.beforeCard.commandSkill.level),
      ranks_(result_.rankUpCard ? result_.rankUpCard->rank - result_.afterCard.rank : 0),
      soulChips_(result_.afterCard.lifePoint - result_.beforeCard.lifePoint)
{
}

bool UnitCompResultLayer::init()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kUnitComposition);
    addStartTimingEffects();
    return Presentation::init();
}

// The pace
// ----------------------------------------------------------------------------------------------------

GXSSPlayerKemo* UnitCompResultLayer::playStep(const std::string& animation, Step next,
                                              const GXSSTextureChangeDataKemo* change)
{
    GXSSPlayerKemo* player = play(animation, change, next ? bind(this, next) : Callback());
    player->setStep(speed_);
    players_.emplace_back(player);
    return player;
}

void UnitCompResultLayer::wait(float seconds, Step next)
{
    run(sequence({delay(seconds / speed_), call(bind(this, next))}));
}

void UnitCompResultLayer::speedUp()
{
    removeFullScreenButton();
    speed_ = kHurried;
    for (const Weak<GXSSPlayerKemo>& player : players_)
        if (player) player->setStep(speed_);
    fillAnew_();
}

// The unit takes the materials in
// ----------------------------------------------------------------------------------------------------

void UnitCompResultLayer::addStartTimingEffects()
{
    addChild(BackgroundLayer::create(BG_IMAGE::kMenu));
    const UnitInAnimation unit(result_.beforeCard);
    unit_ = playStep(animation("char_0001"), nullptr, &unit);
    playStep(animation("flash"), &UnitCompResultLayer::showSuccess);
    addMaterials();
    if (!isPromotion()) addCurrentGauges();

    UnitCategory category;
    const bool hasFrog = std::ranges::any_of(
        result_.slaveCards, [&](const UserCardInfo& material) { return category.isFrog(material); });
    playStep(animation(hasFrog ? "gion_memeta" : "gion_gyan"));
    addFullScreenButton(bind(this, &UnitCompResultLayer::speedUp), NextMark::Shown);
}

void UnitCompResultLayer::addMaterials()
{
    constexpr size_t kMost = 10;
    const size_t count = result_.slaveCards.size();
    if (count < 1 || count > kMost) return;
    GXSSTextureChangeDataKemo change;
    for (size_t i = 0; i < count; ++i) {
        const UnitSpriteCreater coin(result_.slaveCards[i]);
        change.mAdd(fill("unit_enhance_anime_gouseisozai_dummy_%04d.png", {i + 1}),
                    coin.getCharacterImageFineName());
        change.mAdd(fill("unit_enhance_anime_gouseisozai_base_%04d.png", {i + 1}),
                    coin.getCoinImageFileName());
    }
    playStep(animation(fill("gouseisozai_%04d", {count})), nullptr, &change);
}

void UnitCompResultLayer::addCurrentGauges()
{
    gauges_ = put(this, "unit_top_gauge_bg.png", {160, 480}, Anchor::kTop);
    gauges_->setDimsChildren(true);
    const auto addGauge = [this](const char* picture, Point place, float length) {
        Sprite* gauge = put(gauges_, picture, place, Anchor::kUpperLeft);
        gauge->setScaleX(length);
        return gauge;
    };
    put(gauges_, "unit_enhance_anime_gauge_base_0001.png", {160, 58});
    levelGauge_ =
        addGauge("unit_enhance_anime_gauge_nakami_0001.png", {44, 60}, levelGaugeOf(result_.beforeCard));
    put(gauges_, "unit_enhance_anime_gauge_0001.png", {160, 58});
    if (!result_.beforeCard.commandSkill.isPresent()) return;
    put(gauges_, "unit_enhance_anime_gauge_base_0001.png", {0, 41}, Anchor::kUpperLeft);
    skillGauge_ =
        addGauge("unit_enhance_anime_gauge_nakami_0002.png", {44, 27}, skillGaugeOf(result_.beforeCard));
    put(gauges_, "unit_enhance_anime_gauge_0002.png", {0, 41}, Anchor::kUpperLeft);
}

void UnitCompResultLayer::showSuccess()
{
    const char* success = result_.successRank == FusionResult::kSuccess        ? "success_0001"
                          : result_.successRank == FusionResult::kGreatSuccess ? "great_success_0001"
                                                                               : nullptr;
    if (!success) return fillLevelGauge();
    if (isPromotion()) return autoEnhance();
    playStep(animation(success), &UnitCompResultLayer::fillLevelGauge);
}

// It grows
// ----------------------------------------------------------------------------------------------------

void UnitCompResultLayer::fillLevelGauge()
{
    setGaugeAction(levelGauge_, levelGaugeOf(result_.afterCard), levels_, &UnitCompResultLayer::showLevelUp);
}

/// Once to the end for each level, and then as far as the unit has come.
void UnitCompResultLayer::setGaugeAction(Node* gauge, float end, int levels, Step next)
{
    constexpr float kWait = 0.5f, kSweep = 0.4f;
    constexpr int kMostLevels = 100;
    if (!gauge) return (this->*next)();
    fillAnew_ = bind(this, [=, this] {
        gauge->stopActions();
        setGaugeAction(gauge, end, levels, next);
    });
    std::vector<Ref<Action>> sweeps = {delay(kWait / speed_)};
    for (int i = 0; i < std::min(levels, kMostLevels); ++i) {
        sweeps.push_back(scaleTo(kSweep / speed_, kFullGauge, 1));
        sweeps.push_back(scaleTo(0, 0, 1));
    }
    sweeps.push_back(scaleTo(kSweep * end / kFullGauge / speed_, end, 1));
    sweeps.push_back(call(bind(this, [this, next] {
        fillAnew_ = nullptr;
        (this->*next)();
    })));
    gauge->run(sequence(sweeps));
}

/// A promotion's words stand in the middle.
Point UnitCompResultLayer::levelUpPlace() const
{
    constexpr Point kLower{0, -130};
    return ranks_ > 0 ? View::kCentre + kLower : View::kCentre;
}

void UnitCompResultLayer::showLevelUp()
{
    if (levels_ == 0) return fillSkillGauge();
    playStep(animation("uptext_lv"), &UnitCompResultLayer::fillSkillGauge)->setPosition(levelUpPlace());
}

void UnitCompResultLayer::fillSkillGauge()
{
    setGaugeAction(skillGauge_, skillGaugeOf(result_.afterCard), skillLevels_,
                   &UnitCompResultLayer::showSkillLevelUp);
}

void UnitCompResultLayer::showSkillLevelUp()
{
    if (!skillGauge_ || skillLevels_ == 0) return showSerif();
    playStep(animation("uptext_skilllv"), &UnitCompResultLayer::showSerif)->setPosition(levelUpPlace());
}

void UnitCompResultLayer::showSerif()
{
    constexpr FontDefinition kLine{.font = "TT_TelopMin-H", .size = 12, .box = {200, 0}};
    constexpr float kComes = 0.3f, kStays = 1.3f, kGoes = 0.2f, kTextLater = 0.7f;

    const int32_t character = result_.beforeCard.character.characterId;
    const std::string serif = levels_ != 0 ? pickSerif(character) : "";
    const Ref<Sprite> balloon = serif.empty() ? nullptr : Sprite::create("unit_speechbaloon.png");
    if (!balloon) return endMessage();

    balloon->setDimsChildren(true);
    const Size size = balloon->contentSize();
    put(this, balloon, {View::kCentre.x, size.height / 2});
    for (Node* part : {static_cast<Node*>(put(balloon, fill("cmn_charaname_%06d.png", {character}),
                                              {size.width / 2, size.height})),
                       static_cast<Node*>(put(balloon, KemoLabelTTF::create(serif, kLine),
                                              {size.width / 2, size.height / 2 + 8}))}) {
        part->setOpacity(0);
        part->run(sequence({delay(kTextLater / speed_), fadeIn(kComes / speed_)}));
    }
    balloon->run(sequence({fadeIn(kComes / speed_), delay(kStays / speed_), fadeOut(kGoes / speed_),
                           call(bind(this, &UnitCompResultLayer::endMessage)), removeSelf()}));
}

void UnitCompResultLayer::endMessage()
{
    constexpr float kGoes = 0.1f;
    const UnitInAnimation unit(result_.beforeCard);
    playStep(animation("char_0002"), nullptr, &unit);
    if (gauges_) gauges_->run(sequence({fadeOut(kGoes / speed_), removeSelf()}));
    unit_->remove();
    playStep(animation("gion_baan"), &UnitCompResultLayer::showParameters);
}

// Its numbers
// ----------------------------------------------------------------------------------------------------

void UnitCompResultLayer::showParameters()
{
    constexpr float kUntilTap = 2;
    struct Line {
        int number;
        const char* name;
        int mostDigits;
        int64_t before, after;
    };
    const UserCardInfo &before = result_.beforeCard, &after = result_.afterCard;
    const Line lines[] = {{2, "lv", 2, before.level, after.level},
                          {4, "hp", 5, before.hitPoint, after.hitPoint},
                          {3, "atk", 5, before.attack, after.attack},
                          {5, "reach", 2, before.reach, after.reach},
                          {6, "range", 2, before.tapActionRange, after.tapActionRange}};

    removeFullScreenButton(); // from here on a tap leads on
    put(this, "unit_enhance_anime_param_box.png", {160, 0}, Anchor::kFoot)->setScaleY(1.2f);
    for (const Line& line : lines) {
        const std::string stem = fill("unit_enhance_anime_parameter_%02d_%s", {line.number, line.name});
        GXSSPlayerKemo* panel = playGrowth(stem, line.name, line.mostDigits, line.before, line.after);
        if (!panel) continue;
        panel->setStep(speed_);
        panel->setTag(kPanelTag);
    }
    wait(kUntilTap, &UnitCompResultLayer::waitForTap);
}

void UnitCompResultLayer::waitForTap()
{
    constexpr float kGoes = 0.2f;
    if (!lesson_.empty())
        return addFullScreenButton(bind(this, &UnitCompResultLayer::sayNext), NextMark::Shown);
    addFullScreenButton(bind(this,
                             [this] {
                                 removeFullScreenButton();
                                 for (Node* child : children())
                                     if (child->tag() == kPanelTag) child->run(fadeOut(kGoes / speed_));
                                 wait(kGoes, &UnitCompResultLayer::addParametersEndTimingEffects);
                             }),
                        NextMark::Shown);
}

// What follows
// ----------------------------------------------------------------------------------------------------

void UnitCompResultLayer::addParametersEndTimingEffects()
{
    if (soulChips_ != 0) return showSoulChips();
    if (ranks_ > 0) return autoEnhance();
    showRings();
}

void UnitCompResultLayer::showSoulChips()
{
    GXSSPlayerKemo* last = playSoulChips("unit_enhance_anime_parameter_07_soulchip_get",
                                         result_.beforeCard.lifePoint, result_.afterCard.lifePoint);
    if (!last) return showRanks();
    last->setCallbackForEndOfAnimation(bind(this, &UnitCompResultLayer::showRanks));
}

/// They cover the soul chips, so the player goes on to them.
void UnitCompResultLayer::showRanks()
{
    if (ranks_ <= 0) return showRings();
    addFullScreenButton(bind(this, &UnitCompResultLayer::autoEnhance), NextMark::Shown);
}

void UnitCompResultLayer::autoEnhance()
{
    constexpr int kZ = 3;
    removeFullScreenButton();
    DungeonData grown;
    if (result_.rankUpCard) grown.setResultCard(result_.afterCard, *result_.rankUpCard);

    const Ref<UnitAutoCompManageLayer> show = UnitAutoCompManageLayer::create();
    show->setCallbak(bind(this, &UnitCompResultLayer::showRings));
    show->setUnitData(grown.getResultData().cards);
    addChild(show, kZ);
}

void UnitCompResultLayer::showRings()
{
    constexpr float kLater = 2;
    if (result_.gotRingQuantity < 1) return end();
    run(sequence({delay(kLater / speed_), call(bind(this, [this] {
                      RingGotMessageLayer::open(
                          this, result_.gotRingQuantity,
                          "R以上のユニットを強化素材にしたことにより\nグリムロックリングを獲得しました",
                          {.close = bind(this, &UnitCompResultLayer::endWithMusic), .exchange = [] {
                               ScreenRegister::open("RingExchangeScene", ScreenChange::Push);
                           }});
                  }))}));
}

void UnitCompResultLayer::end()
{
    if (soulChips_ == 0 || ranks_ > 0) return endWithMusic();
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
    addFullScreenButton(bind(this, &UnitCompResultLayer::endExecute), NextMark::Shown);
}

void UnitCompResultLayer::sayNext()
{
    constexpr Point kPlace{160, 230};
    const bool isFirst = !child(kBoxTag);
    removeChild(kBoxTag);
    if (lesson_.empty()) return endExecute();
    const Ref<Sprite> box =
        Guide::createBox({.text = lesson_.front(),
                          .place = kPlace,
                          .entrance = isFirst ? Guide::Entrance::Grow : Guide::Entrance::None,
                          .hasNextMark = true,
                          .anchor = Anchor::kFoot});
    addChild(box, 1, kBoxTag);
    lesson_.erase(lesson_.begin());
    addFullScreenButton(bind(this, &UnitCompResultLayer::sayNext), NextMark::None);
}
