#include "units/limitbreak/UnitLimitEffectLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/growth/RingGotMessageLayer.h"
#include "units/sprite/UnitInAnimation.h"

#include <algorithm>

using namespace engine;

/// A number before and after, and what it has gained.
struct UnitLimitEffectLayer::Panel {
    int64_t before, after;
    const char* name;   ///< in the pictures of its digits
    const char* risen;  ///< the animation, by the number of digits that it has gained
    const char* same;   ///< the one without a gain
    size_t longestRise; ///< one that is longer isn't shown
};

namespace {

/// Where the unit's own part ends, and the numbers begin.
constexpr int kNumbersFrame = 659;
constexpr int kLastLimitBreak = 5;
constexpr int32_t kRaritySR = 300;

/// Empty for a break without a star of its own.
std::string starAnimation(const UserCardInfo& before)
{
    static const std::vector<std::string> kCommon{"unit_limitbreak_anime_03_star_0001_r1_anime_1.ssd",
                                                  "unit_limitbreak_anime_03_star_0002_r2_anime_1.ssd"};
    static const std::vector<std::string> kRare{"unit_limitbreak_anime_03_star_0003_sr1_anime_1.ssd",
                                                "unit_limitbreak_anime_03_star_0004_sr2_anime_1.ssd",
                                                "unit_limitbreak_anime_03_star_0005_sr3_anime_1.ssd",
                                                "unit_limitbreak_anime_03_star_0006_sr4_anime_1.ssd",
                                                "unit_limitbreak_anime_03_star_0007_5break_anime_1.ssd"};
    const auto& stars = before.rarity < kRaritySR ? kCommon : kRare;
    const auto index = static_cast<size_t>(before.limitBreakCount);
    return index < stars.size() ? stars[index] : "";
}

} // namespace

// --- The unit, and its numbers

void UnitLimitEffectLayer::start()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kGashaDirection);
    startMain();
}

void UnitLimitEffectLayer::startWithBonus()
{
    constexpr int kZ = 3;
    endsMusic_ = false;
    SoundManager::getAudio()->playBGM(SOUND_BGM::kGashaDirection);
    GXSSPlayerKemo* herald = play("gasha_limitbreak_catch_animation_0001_anime_1.ssd");
    herald->setZ(kZ);
    herald->setCallbackForEndOfAnimation(bind(this, [this, herald] {
        herald->remove();
        startMain();
    }));
}

void UnitLimitEffectLayer::startMain()
{
    const bool isLast = result_.after.limitBreakCount == kLastLimitBreak;
    UnitInAnimation unit(result_.before);
    unit.unit(result_.after, UnitInAnimation::kAfter);
    effects_ = {play(isLast ? "unit_limitbreak_anime_00_main_5break_anime_1.ssd"
                            : "unit_limitbreak_anime_00_main_anime_1.ssd",
                     &unit)};
    addTextEffect();
    addItemEffect();
    addStarEffect();
    addParameterEffects();
    addSkipButton();
    startUpdate();
}

/// Each character has a call of its own.
void UnitLimitEffectLayer::addTextEffect()
{
    constexpr int32_t kUsualCalls = 10;
    const auto number = [](const std::string& file, const char* key) {
        const std::optional<JSON::Parser> json = JSON::parseFile(file);
        return json ? JSON::getInteger32(json->getRoot(), key) : 0;
    };
    const int32_t call = number(fill("character_profile_%d.json", {result_.before.character.characterId}),
                                "limit_break_effect_type_id");
    int32_t calls = number("max_effect_type_count.json", "max_effect_type_count");
    if (calls < 1) calls = kUsualCalls;
    if (call >= 1 && call <= calls)
        effects_.push_back(play(fill("unit_limitbreak_anime_01_text_%04d.ssd", {call})));
}

void UnitLimitEffectLayer::addItemEffect()
{
    constexpr size_t kMostItems = 5;
    if (result_.materialIds.empty() || result_.materialIds.size() > kMostItems) return;
    GXSSTextureChangeDataKemo items;
    int place = 0;
    for (const int32_t id : result_.materialIds)
        items.mAdd(fill("unit_limitbreak_anime_item_%04d.png", {++place}),
                   MaterialUtil::mGetLimitItemIconName(id));
    effects_.push_back(play(fill("unit_limitbreak_anime_02_item_%04d_anime_1.ssd", {place}), &items));
    effects_.back()->setZ(1);
}

void UnitLimitEffectLayer::addStarEffect()
{
    const std::string stars = starAnimation(result_.before);
    if (!stars.empty()) effects_.push_back(play(stars));
}

void UnitLimitEffectLayer::addParameterEffects()
{
    const UserCardInfo &before = result_.before, &after = result_.after;
    const Panel panels[] = {
        {before.maxLevel, after.maxLevel, "maxlv", "unit_limitbreak_anime_04_param_01_maxlv_0001_anime_1.ssd",
         "unit_limitbreak_anime_04_param_01_maxlv_0001_anime_1.ssd", 5},
        {before.hitPoint, after.hitPoint, "hp", "unit_limitbreak_anime_04_param_03_hp_%04d_anime_1.ssd",
         "unit_limitbreak_anime_04_param_03_hp_0000_anime_1.ssd", 5},
        {before.attack, after.attack, "atk", "unit_limitbreak_anime_04_param_03_atk_%04d_anime_1.ssd",
         "unit_limitbreak_anime_04_param_02_atk_0000_anime_1.ssd", 5},
        {before.reach, after.reach, "reach", "unit_limitbreak_anime_04_param_04_reach_%04d_anime_1.ssd",
         "unit_limitbreak_anime_04_param_04_reach_0000_anime_1.ssd", 2},
        {before.tapActionRange, after.tapActionRange, "range",
         "unit_limitbreak_anime_04_param_05_range_%04d_anime_1.ssd",
         "unit_limitbreak_anime_04_param_05_range_0000_anime_1.ssd", 2},
    };
    // The last one that has risen is waited for, or else the first; the unit itself when there's none.
    GXSSPlayerKemo* last = nullptr;
    for (const Panel& panel : panels) {
        GXSSPlayerKemo* shown = addParameterEffect(panel);
        if (shown && (!last || panel.after != panel.before)) last = shown;
    }
    if (!last) last = effects_.front();
    last->setCallbackForEndOfAnimation(bind(this, &UnitLimitEffectLayer::setParametersUpAfterAction));
}

GXSSPlayerKemo* UnitLimitEffectLayer::addParameterEffect(const Panel& panel)
{
    const int64_t rise = panel.after - panel.before;
    const size_t digits = std::to_string(rise).size();
    if (digits > panel.longestRise) return nullptr;

    UnitInAnimation numbers;
    numbers.growth(panel.name, panel.before, panel.after);
    effects_.push_back(play(rise > 0 ? fill(panel.risen, {digits}) : panel.same, &numbers));
    panels_.push_back(effects_.back());
    return effects_.back();
}

void UnitLimitEffectLayer::addSkipButton()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_enhance_anime_skip_btn.png",
                                     bind(this, &UnitLimitEffectLayer::pushedSkipButton)),
        {View::kDesign.width - 40, View::kDesign.height - 20});
    addChild(menu, kButtonZ);
    skip_ = menu;
}

void UnitLimitEffectLayer::pushedSkipButton()
{
    for (GXSSPlayerKemo* effect : effects_)
        effect->setFrameNo(std::min(effect->getTotalFrame() - 1, kNumbersFrame));
    skip_->remove();
}

/// From the numbers on there's nothing to skip.
void UnitLimitEffectLayer::update(float seconds)
{
    Presentation::update(seconds);
    if (skip_ && effects_.front()->getFrameNo() >= kNumbersFrame) skip_->remove();
}

// --- What has opened

void UnitLimitEffectLayer::setParametersUpAfterAction()
{
    waitForTap(&UnitLimitEffectLayer::fadeOutParametersExecute);
}

void UnitLimitEffectLayer::fadeOutParametersExecute()
{
    constexpr float kSeconds = 0.2f;
    removeFullScreenButton();
    for (GXSSPlayerKemo* panel : panels_)
        panel->run(fadeOut(kSeconds));
    after<&UnitLimitEffectLayer::addSupportGrowthEffect>(kSeconds);
}

void UnitLimitEffectLayer::addSupportGrowthEffect()
{
    if (isAbilityOpen())
        playOpening("unit_limitbreak_anime_05_param_01_ability_anime_1.ssd",
                    bind(this, &UnitLimitEffectLayer::addSupportSkillInfo));
    else
        addSupportLimitUpEffect();
}

void UnitLimitEffectLayer::addSupportSkillInfo()
{
    addText(result_.after.supportSkill.getName(), 20, -100);
    addText(result_.after.supportSkill.getExponent(), 16, -160);
    waitForTap(&UnitLimitEffectLayer::addSupportLevelUpInfo);
}

void UnitLimitEffectLayer::addSupportLevelUpInfo()
{
    const int32_t level = result_.after.supportSkill.level;
    const auto next = specialAbilityCheck() ? &UnitLimitEffectLayer::addSpecialAbilitySlotInfo
                                            : &UnitLimitEffectLayer::addSupportLimitUpEffect;
    clearTexts();
    if (level <= 1) return (this->*next)(); // there's nothing to read
    addText(fill(commonText("limit_get_reserved_ability_lv"), {level}), 22, -160);
    waitForTap(next);
}

void UnitLimitEffectLayer::addSupportLimitUpEffect()
{
    const Callback rings = bind(this, &UnitLimitEffectLayer::addRingGotEffect);
    clearTexts();
    if (result_.after.supportLimit <= result_.before.supportLimit) return addRingGotEffect();

    const bool opensSpecialSlot = specialAbilityCheck();
    playOpening("unit_limitbreak_anime_05_param_02_ability_slot_anime_1.ssd",
                opensSpecialSlot ? Callback() : rings);
    const std::string element = UtilFunc::getConvertStringColorName(result_.before.mainElement);
    addText(fill(commonText("limit_ability_slot_open_result"), {element}), 22, -120, "TT_TelopMin-H");
    addText(commonText("limit_ability_equip_menu"), 16, -190, "TT_NewCezanne-M");
    if (opensSpecialSlot) waitForTap(&UnitLimitEffectLayer::addSpecialAbilitySlotInfo);
}

void UnitLimitEffectLayer::addSpecialAbilitySlotInfo()
{
    clearTexts();
    playOpening("unit_limitbreak_anime_05_param_02_ability_slot_anime_1.ssd",
                bind(this, &UnitLimitEffectLayer::addRingGotEffect));
    addText("さらに！スペシャルアビリティスロット解放！限界突破済みの同属性ユニットを装備可能！", 22, -160);
}

void UnitLimitEffectLayer::addRingGotEffect()
{
    constexpr float kPause = 0.5f;
    clearTexts();
    if (opening_) opening_->remove();
    run(sequence({delay(kPause), call(bind(this, [this] {
                      RingGotMessageLayer::open(
                          this, result_.rings, commonText("limit_bonus_ring"),
                          {.close = bind(this, &UnitLimitEffectLayer::finish),
                           .exchange = bind(this, &UnitLimitEffectLayer::callRingExchangeScene)});
                  }))}));
}

void UnitLimitEffectLayer::callRingExchangeScene()
{
    ScreenRegister::open("RingExchangeScene", ScreenChange::Push);
}

void UnitLimitEffectLayer::finish()
{
    endsMusic_ ? endWithMusic() : endExecute();
}

bool UnitLimitEffectLayer::isAbilityOpen() const
{
    return result_.before.support_skill_status() == UserCardInfo::kSupportSkillDisabled &&
           result_.after.support_skill_status() == UserCardInfo::kSupportSkillEnabled;
}

/// It opens together with an ordinary slot, or with the ability.
bool UnitLimitEffectLayer::specialAbilityCheck() const
{
    const UserCardInfo &before = result_.before, &after = result_.after;
    if (before.specialAbilitySlotStatus == UserCardInfo::kNoSpecialSlot) return false;
    return before.limitBreakCount == 0 ? after.supportLimit == 1
                                       : after.supportLimit - 1 > before.supportLimit;
}

// --- Texts

GXSSPlayerKemo* UnitLimitEffectLayer::playOpening(const char* name, const Callback& ended)
{
    if (opening_) opening_->remove();
    GXSSPlayerKemo* player = play(name, nullptr, ended);
    opening_ = player;
    return player;
}

void UnitLimitEffectLayer::clearTexts()
{
    removeFullScreenButton();
    if (texts_) texts_->remove();
}

void UnitLimitEffectLayer::addText(const std::string& text, float size, float y, const char* font)
{
    constexpr FontDefinition::Shadow kHard{.offset = {1, -1}, .opacity = 1, .blur = 1};
    if (!texts_) {
        const Ref<Node> texts = Node::create();
        addChild(texts, 1);
        texts_ = texts;
    }
    put(texts_.get(),
        KemoLabelTTF::create(
            text, {.font = font, .size = size, .box = {View::kDesign.width - 20, 0}, .shadow = kHard}),
        View::kCentre + Point{0, y});
}

void UnitLimitEffectLayer::waitForTap(void (UnitLimitEffectLayer::*next)())
{
    addFullScreenButton(bind(this, next), NextMark::Shown);
}
