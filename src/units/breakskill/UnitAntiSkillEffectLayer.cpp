#include "units/breakskill/UnitAntiSkillEffectLayer.h"

#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitAntiAreaSkillCommon.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitInAnimation.h"

using namespace engine;

namespace {

constexpr Point kIconPlace{50, 110};

/// Figures as pictures, all in one height.
struct Figures {
    const char* digit;
    const char* slash;
    float step;
    float beforeSlash; ///< from the first digit's place on

    static int lengthOf(int32_t value) { return static_cast<int>(std::to_string(value).size()); }

    void put(Node* row, int32_t value, float x) const
    {
        for (const char figure : std::to_string(value))
            ::put(row, fill(digit, {figure - '0'}), {x += step, 0});
    }
    /// "2/3", with the slash at that place.
    void putFraction(Node* row, int32_t value, int32_t most, float x) const
    {
        put(row, value, x - 20 * static_cast<float>(lengthOf(value)) - beforeSlash);
        ::put(row, slash, {x, 0});
        put(row, most, x);
    }
};
constexpr Figures kSmall{"unit_enhance_anime_parts_no_before_000%d.png",
                         "unit_brakeskill_anime_slash_small.png", 15, 10};
constexpr Figures kLarge{"unit_enhance_anime_parts_no_after_000%d.png", "unit_brakeskill_anime_slash_big.png",
                         20, 20};

constexpr const char* kArrow = "unit_enhance_anime_parts_angle.png";
constexpr float kArrowX = 175;

/// What a skill does against an area, in the order of the types, which begin with 1.
struct ResistRow {
    const char* title;
    float titleX;
    float smallX; ///< where the value before it ends
    const char* smallUnit;
    float smallUnitX;
    const char* largeUnit;
    float largeUnitX; ///< behind a value without digits
};
constexpr ResistRow kResistRows[] = {
    {"unit_brakeskill_anime_txt_reduce.png", 30, 135, "unit_brakeskill_anime_persent_small.png", 150,
     "unit_brakeskill_anime_persent_big.png", 200},
    {"unit_brakeskill_anime_txt_reduce.png", 30, 113, "unit_brakeskill_anime_turn_small.png", 140,
     "unit_brakeskill_anime_turn_big.png", 215},
    {"unit_brakeskill_anime_txt_break.png", 45, 135, "unit_brakeskill_anime_times_small.png", 165,
     "unit_brakeskill_anime_times_big.png", 215},
};
constexpr int32_t kTurns = 2, kAlways = 100;

} // namespace

UnitAntiSkillEffectLayer::UnitAntiSkillEffectLayer(const Growth& growth)
    : unit_(growth.unit), materialIds_(growth.materialIds), before_(growth.before), after_(growth.after)
{
}

void UnitAntiSkillEffectLayer::start()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kGashaDirection);
    UnitInAnimation unit(unit_);
    unit.unit(unit_, UnitInAnimation::kAfter);
    play("unit_breakskill_anime_01base_0001_anime.ssd", &unit);
    addMaterialEffect();
    play(before_.valid ? "unit_breakskill_anime_03text_0002_anime.ssd"
                       : "unit_breakskill_anime_03text_0001_anime.ssd",
         nullptr, bind(this, &UnitAntiSkillEffectLayer::showParamaterBG));
}

void UnitAntiSkillEffectLayer::addMaterialEffect()
{
    constexpr size_t kMostItems = 6;
    if (materialIds_.empty() || materialIds_.size() > kMostItems) return;
    GXSSTextureChangeDataKemo items;
    int place = 0;
    for (const int32_t id : materialIds_)
        items.mAdd(fill("unit_breakskill_anime_item_%04d.png", {++place}),
                   MaterialUtil::mGetAntiAreaSkillItemIconName(id));
    play(fill("unit_breakskill_anime_02item_%04d_anime.ssd", {place}), &items)->setZ(1);
}

void UnitAntiSkillEffectLayer::showParamaterBG()
{
    showStatusArea(bind(this, &UnitAntiSkillEffectLayer::showParamaterUP));
}

void UnitAntiSkillEffectLayer::showParamaterUP()
{
    put(this, UnitAntiAreaSkillIconCreater::createIcon(after_), kIconPlace, Anchor::kCentre, kPlateZ);
    put(this, GXSSPlayerKemo::create("unit_breakskill_anime_04kira_0001_anime.ssd", 1), kIconPlace,
        Anchor::kCentre, kPlateZ);
    const std::string news = after_.name + (before_.valid ? "に成長したッ！" : "を習得したッ！");
    put(this, KemoLabelTTF::create(news, {.size = 16}), {70, 110}, Anchor::kLeft, kPlateZ)->shortenWidth(236);
    if (before_.resistType >= 1 && before_.resistType <= std::ssize(kResistRows)) {
        addLevelRow();
        addResistRow();
    }
    addFullScreenButton(bind(this, &UnitAntiSkillEffectLayer::endWithMusic), NextMark::Shown);
}

void UnitAntiSkillEffectLayer::addLevelRow()
{
    const int32_t most = UnitAntiAreaSkillCommon::getAntiAreaSkillMaxLv(unit_.cardId, before_.id);
    Node* row = put(this, Node::create(), {0, 70}, Anchor::kLowerLeft, kPlateZ);
    put(row, "unit_brakeskill_anime_txt_lv.png", {20, 0});
    kSmall.putFraction(row, before_.level, most, 155 - 15 * static_cast<float>(Figures::lengthOf(most)));
    put(row, kArrow, {kArrowX, 0});
    kLarge.putFraction(row, after_.level, most,
                       200 + 20 * static_cast<float>(Figures::lengthOf(after_.level)));
}

void UnitAntiSkillEffectLayer::addResistRow()
{
    const ResistRow& looks = kResistRows[before_.resistType - 1];
    const int32_t before = before_.valid ? before_.resistStateParam : 0, after = after_.resistStateParam;
    Node* row = put(this, Node::create(), {0, 30}, Anchor::kLowerLeft, kPlateZ);
    put(row, looks.title, {looks.titleX, 0});
    kSmall.put(row, before, looks.smallX - 15 * static_cast<float>(Figures::lengthOf(before)));
    put(row, looks.smallUnit, {looks.smallUnitX, 0});
    put(row, kArrow, {kArrowX, 0});
    if (before_.resistType == kTurns && after == kAlways) {
        put(row, "unit_brakeskill_anime_infinity.png", {210, 0});
        put(row, looks.largeUnit, {260, 0});
        return;
    }
    kLarge.put(row, after, 180);
    put(row, looks.largeUnit, {looks.largeUnitX + 20 * static_cast<float>(Figures::lengthOf(after)), 0});
}
