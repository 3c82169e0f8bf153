// The two pages of the pause menu: the options, and what the icons mean.

#include "battle/menus/Menus.h"

#include "battle/Battle.h"
#include "battle/field/Placing.h"
#include "battle/menus/Parts.h"
#include "battle/store/BattleGlobals.h"
#include "battle/view/Stage.h"
#include "framework/ui/GXListView.h"
#include "game/core/json/JSON.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {

namespace {

constexpr float kMiddle = View::kCentre.x;
/// Children of the options' page.
enum OptionTag { kSpeedTag = 38, kEffectsTag = 39, kElementButtonsTag = 101 };
/// In the HUD.
constexpr int kElementChartTag = 43;

PersonalDatabase& personal()
{
    return *PersonalDatabase::getInstance();
}

/// One step on among the three values from `lowest`, and round again.
int cycled(int value, int by, int lowest)
{
    return lowest + ((value - lowest + by) % 3 + 3) % 3;
}

/// A setting's title, and below it the plate on which its value is written.
void addSetting(Node& page, const char* title, float y, int labelTag)
{
    put(&page, title, {kMiddle, y + 42}, Anchor::kFoot, 4);
    put(&page, "zyn_menu_spbtn_mid.png", {kMiddle, y}, Anchor::kFoot, 4);
    put(&page, text("", Font::kPlain, 12), {kMiddle, y + 20}, Anchor::kCentre, 5, labelTag);
}

// --- The damage numbers' font

constexpr int kFonts = 4;
constexpr float kFontPitch = 57;

/// Ticks the chosen font, and no other. A mark's tag is its font.
void mUpdateDamageFontCheckbox(const Node& marks)
{
    for (int kind = 1; kind <= kFonts; ++kind)
        marks.child<ToggleItem>(kind)->setIndex(kind == personal().getAppConfig().damageFontKind ? 0 : 1);
}

Ref<ToggleItem> mCreateCheckMark(int kind)
{
    const Ref<MenuItem> unticked = MenuItem::create("automatic_favorite_check.png");
    unticked->setOpacity(0);
    const Ref<ToggleItem> mark =
        ToggleItem::create({MenuItem::create("automatic_favorite_check.png"), unticked});
    mark->onTap([kind](Node* tapped) {
        if (kind != personal().getAppConfig().damageFontKind)
            personal().update(&AppConfig::damageFontKind, kind);
        mUpdateDamageFontCheckbox(*tapped->parent());
    });
    return mark;
}

void mCreateDamageFontOption(Node& page)
{
    put(&page, "zyn_menu_title_font.png", {kMiddle, 197}, Anchor::kFoot, 4);
    const Ref<Node> marks = MenuSpriteButtonKemo::create();
    for (int kind = 1; kind <= kFonts; ++kind) {
        const float x = 75 + kFontPitch * static_cast<float>(kind - 1);
        put(&page, fill("zyn_menu_font_type%d.png", {kind}), {x, 170}, Anchor::kFoot, 4);
        put(&page, "zyn_menu_check_box.png", {x, 151}, Anchor::kFoot, 4);
        put(marks, mCreateCheckMark(kind), {x, 160}, Anchor::kCentre, 0, kind);
    }
    mUpdateDamageFontCheckbox(*marks);
    page.addChild(marks, 5);
}

// --- The list of icons

struct IconDescriptionData {
    std::string id;
    std::string title;
};

struct IconKind {
    int type;
    const char* banner;
    const char* picture;
};
constexpr IconKind kIconKinds[] = {
    {0, "zyn_icon_tips_title_areaskill.png", "cmn_area_skill_icon_%s.png"},
    {1, "zyn_icon_tips_title_battleicon.png", "zyn_status_%s.png"},
};

Ref<Node> createListItem(float height)
{
    Ref<Node> item = Node::create();
    item->setContentSize({300, height});
    return item;
}

void mCreateIconDescriptionListViewContent(GXListView& list, const std::vector<IconDescriptionData>& icons,
                                           const IconKind& kind)
{
    constexpr size_t kColumns = 4;
    for (size_t first = 0; first <= icons.size(); first += kColumns) {
        const Ref<Node> row = createListItem(78);
        for (size_t column = 0; column < kColumns; ++column) {
            const float x = 39 + 75 * static_cast<float>(column);
            put(row, "zyn_icon_tips_grid.png", {x - 0.5f, 35});
            if (first + column >= icons.size()) continue;
            const IconDescriptionData& icon = icons[first + column];
            put(row, "zyn_icon_tips_bg_glow.png", {x, 45});
            put(row, fill(kind.picture, {icon.id}), {x, 45});
            put(row, KemoLabelTTF::create(icon.title, Font::kTelop, 10, {60, 0}), {x, 15});
        }
        list.addItem(row);
    }
}

void mCreateIconDescriptionListView(Node& page)
{
    const std::optional<JSON::Parser> file = JSON::parseFile("icon_list.json");
    if (!file) return;

    const Ref<GXListView> list = GXListView::create({9, 410}, {300, 280});
    list->setMargin(0, 0, 10, 0);
    list->setItemIntervalV(1);
    list->setAllowVariableSizeItem(true);
    for (const IconKind& kind : kIconKinds) {
        std::vector<IconDescriptionData> icons;
        for (JSON::Value icon : file->getRoot().getValue("icon_list"))
            if (JSON::getInteger32(icon, "icon_type") == kind.type)
                icons.push_back({icon.getValue("icon_id").asString(), icon.getValue("title").asString()});
        if (icons.empty()) continue;

        const Ref<Node> banner = createListItem(37);
        put(banner, kind.banner, {150, 15});
        list->addItem(banner);
        mCreateIconDescriptionListViewContent(*list, icons, kind);
    }
    if (list->getItemCount() == 0) return;
    list->buildListView();
    page.addChild(list, 50);
}

} // namespace

Node* Menus::openPage(Tag tag)
{
    Node* panel = pauseMenu();
    if (!panel || panel->child(tag)) return nullptr;
    panel->child<Menu>(kEntriesTag)->setEnabled(false);

    const Ref<Node> page = createShade();
    panel->addChild(page, 200, tag);
    addButtons(battle_, *page, {{"cmn_close_btn.png", MenuButton::Close, {kMiddle, 91}, Anchor::kFoot}});
    return page;
}

void Menus::mCreateIconDescriptionMenu()
{
    Node* page = openPage(kIconsTag);
    if (!page) return;
    put(page, "zyn_icon_tips_frame_top.png", {kMiddle, 404}, Anchor::kFoot, 3);
    put(page, "zyn_icon_tips_frame_middle.png", {kMiddle, 121}, Anchor::kFoot, 2)->setScaleY(290);
    put(page, "zyn_icon_tips_frame_bottom.png", {kMiddle, 105}, Anchor::kFoot, 1);
    mCreateIconDescriptionListView(*page);
}

// --- The options

void Menus::mLoadOption()
{
    globals().sFrequencySettingNumber = personal().getBattleConfig().frequencySettingNumber;
    globals().sElementView = personal().getBattleConfig().kindView;
    globals().sBattleEffectSetting = personal().getAppConfig().battleEffect;
}

void Menus::mSaveOption()
{
    personal().updateBattleConfig(
        {.frequencySettingNumber = globals().sFrequencySettingNumber, .kindView = globals().sElementView});
}

Node* Menus::optionsPage() const
{
    return pauseMenu() ? pauseMenu()->child(kOptionsTag) : nullptr;
}

void Menus::mCreateOptionMenu()
{
    Node* page = openPage(kOptionsTag);
    if (!page) return;
    put(page, "cmn_frame_title.png", {kMiddle, 399}, Anchor::kFoot, 3);
    put(page, "zyn_ui_optiontitle.png", {kMiddle, 405}, Anchor::kFoot, 3);
    put(page, "cmn_frame_middle.png", {kMiddle, 126}, Anchor::kFoot, 2)->setScaleY(546);
    put(page, "cmn_frame_under.png", {kMiddle, 93}, Anchor::kFoot, 1);

    addSetting(*page, "zyn_menu_title_speed.png", 334, kSpeedTag);
    addSetting(*page, "zyn_menu_title_performance.png", 274, kEffectsTag);
    put(page, "zyn_menu_title_type.png", {kMiddle, 254}, Anchor::kFoot, 4);
    mCreateDamageFontOption(*page);
    addButtons(
        battle_, *page,
        {{"zyn_menu_spbtn_left.png", MenuButton::Slower, {kMiddle - 47, 334}, Anchor::kFoot},
         {"zyn_menu_spbtn_right.png", MenuButton::Faster, {kMiddle + 47, 334}, Anchor::kFoot},
         {"zyn_menu_spbtn_left.png", MenuButton::FewerEffects, {kMiddle - 47, 273.5f}, Anchor::kFoot},
         {"zyn_menu_spbtn_right.png", MenuButton::MoreEffects, {kMiddle + 47, 273.5f}, Anchor::kFoot}});

    showSpeed();
    mSetElementView();
    setBattleEffectView();
}

void Menus::changeSpeed(int by)
{
    globals().sFrequencySettingNumber = cycled(globals().sFrequencySettingNumber, by, 0);
    BattleConfig options = personal().getBattleConfig(); // walls can hide the elements' chart meanwhile
    options.frequencySettingNumber = globals().sFrequencySettingNumber;
    personal().updateBattleConfig(options);
    showSpeed();
}

void Menus::showSpeed()
{
    mSetSpeed();
    if (Node* page = optionsPage()) page->child<Label>(kSpeedTag)->setText(speedLabel());
}

void Menus::changeEffects(int by)
{
    int32_t& setting = globals().sBattleEffectSetting;
    setting = cycled(setting, by, AppConfig::kEffectsMinimum);
    personal().update(&AppConfig::battleEffect, setting);
    setBattleEffectView();
}

void Menus::setBattleEffectView()
{
    const int setting = globals().sBattleEffectSetting;
    const char* word = setting == AppConfig::kEffectsMinimum  ? "MIN"
                       : setting == AppConfig::kEffectsMiddle ? "MID"
                                                              : "FULL";
    if (Node* page = optionsPage()) page->child<Label>(kEffectsTag)->setText(word);
}

void Menus::showElements(bool shown)
{
    globals().sElementView = shown;
    mSaveOption();
    mSetElementView();
}

void Menus::mSetElementView()
{
    const bool on = globals().sElementView;
    if (Node* page = optionsPage()) {
        page->removeChild(kElementButtonsTag);
        addButtons(battle_, *page,
                   {{on ? "btn_on_0001.png" : "btn_on_0002.png",
                     MenuButton::ShowElements,
                     {kMiddle - 55, 214},
                     Anchor::kFoot},
                    {on ? "btn_off_0002.png" : "btn_off_0001.png",
                     MenuButton::HideElements,
                     {kMiddle + 55, 214},
                     Anchor::kFoot}},
                   100, kElementButtonsTag);
    }

    Node& hud = battle_.stage.hudLayer();
    if (!on)
        hud.removeChild(kElementChartTag);
    else if (!isOfflineTutorial(globals().sTutorialMode) && !hud.child(kElementChartTag))
        put(&hud, "zyn_ui_typelist.png", {272, -80}, Anchor::kLowerLeft, 12, kElementChartTag);
}

} // namespace Zyn
