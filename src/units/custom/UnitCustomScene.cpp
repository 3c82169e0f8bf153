#include "units/custom/UnitCustomScene.h"

#include "engine/director/view.h"
#include "game/core/net/Fresh.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/ShrinkingButton.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/custom/CustomTexts.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

const RegisteredScreen<UnitCustomScene> registered("UnitCustomScene");

constexpr char kPath[] = "/user_custom_card";
constexpr int kControlsZ = 4;

UnitCustomDataModel& model()
{
    return *UnitCustomDataModel::getInstance();
}

} // namespace

UnitCustomScene::~UnitCustomScene()
{
    sCustomUnitCardNumber = 0;
    model().reset();
}

void UnitCustomScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kCustomUnit, FooterView::kNone);
    MainFrame::showTitle(this, customText("scene_title"));
    MainFrame::showTallFoot(this);
    if (sCustomUnitCardNumber > 0)
        put(this, fill("cpn_customunit_charabg_%04d.png", {sCustomUnitCardNumber}), View::kCentre);
    ask(Method::kGet, kPath, &UnitCustomScene::showContents);
}

// --- What it shows

void UnitCustomScene::showContents(JSON::Value answer)
{
    constexpr float kTabWidth = 80, kTabsY = 350;
    model().setup(answer);
    std::vector<TabBar::Tab> tabs;
    for (const char* name : {"para1", "para2", "skill", "break"}) {
        const std::string stem = fill("tab_customunit_%s", {name});
        tabs.push_back({stem + "_on.png",
                        stem + "_off.png",
                        {kTabWidth * (static_cast<float>(tabs.size()) + 0.5f), kTabsY}});
    }
    addChild(TabBar::create(tabs, kCustomParameterTab, [this](int tab) { showTabLayer(tab); }));
    put(this, "tab_shadow.png", {160, 332});
    showEnergyPoint();
    showButtons();
    showTabLayer(kCustomParameterTab);
}

void UnitCustomScene::showTabLayer(int type)
{
    if (tab_) tab_->remove();
    const Ref<UnitCustomBaseLayer> tab = UnitCustomLayerFactory::createLayer(type, *this);
    addChild(tab);
    tab_ = tab;
}

void UnitCustomScene::refresh(bool isNew)
{
    if (tab_) tab_->refresh(isNew);
    showEnergyPoint();
    showButtons();
}

void UnitCustomScene::showEnergyPoint()
{
    constexpr FontDefinition kLooks{.font = "TT_TelopMin-B", .size = 14};
    if (energy_) energy_->remove();
    Sprite* frame = put(this, "cpn_frame_energy.png", {130, 390}, Anchor::kCentre, kControlsZ);
    energy_ = frame;
    const auto write = [&](int32_t energy, float x) {
        const int32_t shown = UnitCustomDataModel::calcDisplayEnergy(energy);
        put(frame, KemoLabelTTF::create(UtilFunc::getPointString(shown, true), kLooks), {x, 10},
            Anchor::kLowerRight);
    };
    write(model().getEnergy(), 155);
    write(model().getUsableEnergy(), 235);
}

void UnitCustomScene::showButtons()
{
    if (buttons_) buttons_->remove();
    const bool hasChosen = !getRequestJsonExecCustom(model()).empty(); // it may cost nothing
    const Ref<MenuSpriteButtonKemo> buttons = MenuSpriteButtonKemo::create();
    const auto add = [&](const char* picture, Point fromCentre, void (UnitCustomScene::*tapped)(),
                         const char* disabled = "") {
        return put(buttons, createShrinkingButton(picture, bind(this, tapped), disabled),
                   View::kCentre + fromCentre);
    };
    MenuItem* detail = add("cpn_customunit_check.png", {125, 150}, &UnitCustomScene::didTapUnitDetailButton);
    if (hasChosen) put(detail, "cpn_customunit_check_light.png", middleOf(detail), Anchor::kCentre, 1);
    add("cmn_decision208_on.png", {87, -154}, &UnitCustomScene::didTapCustomButton, "cmn_decision208_off.png")
        ->setEnabled(hasChosen);
    add("cpn_btn_reset_on.png", {-32, -154}, &UnitCustomScene::didTapResetButton, "cpn_btn_reset_off.png")
        ->setEnabled(hasChosen);
    addChild(buttons, kControlsZ);
    buttons_ = buttons;
}

void UnitCustomScene::didUpdateCustom()
{
    refresh(false);
}

// --- What the player taps

void UnitCustomScene::didTapUnitDetailButton()
{
    UnitInfoLayer::open(this, model().info().cardInfo, {},
                        {.custom = {.attackBonus = model().getGrowthValue(kCustomAttack),
                                    .hitPointBonus = model().getGrowthValue(kCustomHitPoint),
                                    .charmBonus = model().getGrowthValue(kCustomCharm),
                                    .reachBonus = model().getGrowthValue(kCustomReach),
                                    .tapActionRangeBonus = model().getGrowthValue(kCustomRange),
                                    .customSkill = model().getSelectingSkillInfo(),
                                    .customAntiAreaSkillId1 = model().getPreviewAntiAreaSkillId(0),
                                    .customAntiAreaSkillId2 = model().getPreviewAntiAreaSkillId(1)}});
}

void UnitCustomScene::didTapResetButton()
{
    model().reset();
    refresh(true);
}

void UnitCustomScene::didTapCustomButton()
{
    confirm(customText(
                "custom_confirm_dialog_msg",
                "カスタマイズを行います。よろしいですか？\n※ユニット確認からカスタマイズ内容を確認できます"),
            customText("custom_confirm_dialog_title", "確認"), &UnitCustomScene::requestExecCustom);
}

void UnitCustomScene::didTapInit()
{
    const std::string title = customText("init_confirm_dialog_title", "初期化");
    if (model().info().disableInitializeStatus == UnitCustomInfo::kResetAllowed) {
        confirm(customText("init_confirm_dialog_msg",
                           "カスタマイズ内容の初期化を行います。\nATK、HP、射程距離、移動距離、"
                           "アビリティキャパに使用したエネルギーと聖なる羽根を回収できます。\n\n"
                           "※装備中のアビリティが外れます。"),
                title, &UnitCustomScene::requestInitCustom);
        return;
    }
    KemoDialog::createDialogOKWithTitle(
        customText("init_disable_dialog_msg_tower_battle",
                   "タワーバトル開催中はパラメータの初期化を行うことができません。"),
        title)
        ->mShowDialog(this);
}

void UnitCustomScene::didTapLimitBreak(kUnitCustomParameterType type)
{
    const int32_t items = model().info().limitBreakItemCount;
    const UnitCustomParameter* parameter = model().getParameter(type);
    if (items < 1 || !parameter) {
        KemoDialog::createDialogOK(customText("limit_break_cannot_dialog_msg",
                                              "上限解放には専用アイテム「聖なる羽根」が必要です。\n"
                                              "累計SP報酬やSP交換所で入手できます。"))
            ->mShowDialog(this);
        return;
    }
    const std::string question =
        customText("limit_break_confirm_dialog_msg",
                   "聖なる羽根を使用し、%sの上限解放をします。\n　聖なる羽根：%d本　->　%d本\n"
                   "　カスタマイズ上限回数：%d　->　%d\n\nよろしいですか？");
    confirm(fill(question, {getCustomParameterName(type), items, items - 1, parameter->growthCountMax,
                            parameter->growthCountMax + parameter->nextLimitBreakAmounts}),
            customText("limit_break_confirm_dialog_title", "確認"),
            bind(this, [this, type] { requestLimitBreak(type); }));
}

// --- The server

/// Even when no answer ever comes the server may have done it.
void UnitCustomScene::askForUnitAgain()
{
    Fresh::unitsHaveChanged();
}

RequestFront::Body UnitCustomScene::getRequestJsonExecCustom(const UnitCustomDataModel& model)
{
    using gorvanApp::util::CXJsonValue;
    CXJsonValue::Array parameters;
    for (const UnitCustomParameter& parameter : model.info().parameters)
        if (parameter.selectCount != 0)
            parameters.push_back(
                Body{{"type", int{parameter.type}}, {"growth_count", parameter.selectCount}});
    Body custom;
    if (!parameters.empty()) custom["growth_parameters"] = std::move(parameters);
    if (model.info().selectedLinkSkillId > 0) custom["link_skill_id"] = model.info().selectedLinkSkillId;
    for (int slot = 0; slot < std::ssize(model.info().selectedAntiAreaSkillIds); ++slot)
        if (const int32_t id = model.info().selectedAntiAreaSkillIds[static_cast<size_t>(slot)]; id > 0)
            custom[fill("anti_area_skill_id_%d", {slot + 1})] = id;
    return custom.empty() ? Body() : Body{{"custom_info", std::move(custom)}};
}

void UnitCustomScene::requestExecCustom()
{
    askForUnitAgain();
    ask(Method::kPut, kPath, getRequestJsonExecCustom(model()), &UnitCustomScene::didCustomize);
}

void UnitCustomScene::didCustomize(JSON::Value answer)
{
    model().setup(answer);
    refresh(true);
    showEffect(UnitCustomSuccessEffectLayer::kCustomised);
}

void UnitCustomScene::requestInitCustom()
{
    askForUnitAgain();
    ask(Method::kPut, fill("%s/reset", {kPath}), &UnitCustomScene::didInit);
}

void UnitCustomScene::didInit(JSON::Value answer)
{
    model().setup(answer);
    refresh(true);
}

void UnitCustomScene::requestLimitBreak(kUnitCustomParameterType type)
{
    using gorvanApp::util::CXJsonValue;
    const Body parameter = {{"type", int{type}}, {"limit_break_count", 1}};
    ask(Method::kPut, kPath, {{"custom_info", Body{{"growth_parameters", CXJsonValue::Array{parameter}}}}},
        [type](UnitCustomScene& screen, JSON::Value answer) { screen.didLimitBreak(type, answer); });
}

void UnitCustomScene::didLimitBreak(kUnitCustomParameterType type, JSON::Value answer)
{
    model().setupForLimitBreak(answer, type);
    refresh(true);
    showEffect(UnitCustomSuccessEffectLayer::kLimitBroken);
}

/// What the game knows of the unit isn't true any more, or the event is over.
void UnitCustomScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this,
                 {{15002, Refusal::kServersMessage},
                  {15003, Refusal::kServersMessage},
                  {Refusal::kOtherCodes, "予期せぬエラーが発生しました。"}},
                 bind(this, [] { ScreenRegister::open("MyPageScene", ScreenChange::Top); }));
}

void UnitCustomScene::showEffect(UnitCustomSuccessEffectLayer::kUnitCustomSuccessEffectType type)
{
    const Ref<UnitCustomSuccessEffectLayer> effect = make<UnitCustomSuccessEffectLayer>();
    const Ref<Pause> pause = Pause::begin(this);
    effect->setCallbak(bind(pause.get(), [pause = pause.get()] { pause->remove(); }));
    pause->addChild(effect);
    effect->start(type, model().info().cardInfo);
}
