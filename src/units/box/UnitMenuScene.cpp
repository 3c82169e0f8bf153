#include "units/box/UnitMenuScene.h"

#include "framework/core/log/Log.h"
#include "game/core/config/BonusIncreases.h"
#include "game/core/config/ItemExchangeDiscountChecker.h"
#include "game/core/config/VariableSystemFlag.h"
#include "game/core/handover/Lessons.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/UnitRows.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/StageMapData.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <cmath>

using namespace engine;
using namespace UnitRows;

static const RegisteredScreen<UnitMenuScene> registered("UnitMenuScene");

namespace {

constexpr FontDefinition kNews{.font = "TT_NewCezanne-B",
                               .size = 12,
                               .align = Align::Left,
                               .vertical = VerticalAlign::Bottom,
                               .colour = {255, 255, 0},
                               .shadow =
                                   FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2},
                               .stroke = KemoLabelTTF::kStrokeSize};

constexpr int kFingerTag = 1;

// Where the news stand, in parts of a row's size
constexpr Size kBonusPlace{1.12f, 1.15f}, kPeriodPlace{1.06f, 0.55f}, kDiscountPlace{0.95f, 1.16f};

void addNews(Node* row, const std::string& text, Size place)
{
    if (text.empty()) return;
    const Size size = row->contentSize();
    FontDefinition looks = kNews;
    looks.box = size;
    Ref<KemoLabelTTF> news = KemoLabelTTF::create(text, looks);
    news->setPosition(size.width * place.width, size.height * place.height);
    row->addChild(news);
}

std::string fusionBonus()
{
    BonusIncreases bonuses;
    bonuses.loadJsonBonusIncreases(BonusIncreases::kBonusIncreasesJson, "bonus_increases");
    const auto bonus = bonuses.isBonusIncreases(BonusIncreases::kGreatSuccess);
    return bonus ? BonusIncreases::getBonusIncreasesString(*bonus) : "";
}

std::string exchangeDiscount()
{
    ItemExchangeDiscountChecker discounts;
    discounts.loadJsonItemExchangeDiscountChecker("item_exchange_discount");
    return discounts.isItemExchangeDiscount() ? discounts.getItemExchangeDiscountCheckerString() : "";
}

bool isLesson()
{
    return Lessons::UnitMenu::sCurrentTutorialStep != Lessons::UnitMenu::kNone;
}

} // namespace

// The screen
// ----------------------------------------------------------------------------------------------------

UnitMenuScene::UnitMenuScene()
{
    UnitSpriteCreater::beginUseCache();
}

UnitMenuScene::~UnitMenuScene()
{
    UnitSpriteCreater::endUseCache();
}

void UnitMenuScene::initScene()
{
    setHearsBackKey(true);
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kUnits);
    MainFrame::showTitle(this, "ユニット");
    showRows();
    if (isLesson())
        addChild(Guide::createSmallFinger({160, 365}, 0.5f), MainFrame::kTouchEffectZ, kFingerTag);
}

void UnitMenuScene::showRows()
{
    Ref<GXListView> list = GXListView::create({0, 420}, {320, 370});
    list->setMargin(20, 18, 25, 0);
    addRow(*list, kTeams, "unit_btn_top_0001.png");
    if (StageMapData::isFirstStageCompleted()) {
        if (CharacterBattlePeriod::read().inCharacterBattlePeriod())
            addRow(*list, kCharacterBattle, "unit_btn_top_cb.png");
        towers_ = TowerBattlePeriod::getOpenTowerBattleInfo();
        for (size_t i = 0; i < towers_.size(); ++i)
            addRow(*list, kFirstTower + static_cast<int>(i),
                   fill("unit_btn_top_tb_id%d.png", {towers_[i].difficulty}));
    }
    addRow(*list, kFusion, "unit_btn_top_0003.png");
    addRow(*list, kLimitBreak, "unit_btn_top_0004.png");
    addRow(*list, kAbilitySlots, "unit_btn_top_0008.png");
    addRow(*list, kBreakSkills, "unit_btn_top_0009.png");
    if (VariableSystemFlag::getEnableFlag(kVariableFlagShowChangeButton))
        addRow(*list, kVariableSlots, "unit_btn_top_0010.png");
    addRow(*list, kAssistSlots, "unit_btn_top_as.png");
    addRow(*list, kItems, "unit_btn_top_0006.png");
    addRow(*list, kUnitList, "unit_btn_top_0005.png");
    addRow(*list, kUnitSale, "unit_btn_top_0007.png");
    rows_.setIsRapid(!isLesson());
    list->registerEventHandler(&rows_);
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());

    const std::vector<Node*> rows = list->getItemList();
    const float height = std::floor(rows.front()->contentSize().height);
    const float top = static_cast<float>(rows.size()) * (height - 4);
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->setPosition(27, top - height * static_cast<float>(i));
        UIAnimation::slidingInOrder(rows[i], static_cast<int>(i));
    }
    addChild(list);
}

void UnitMenuScene::addRow(GXListView& list, int row, const std::string& picture)
{
    Ref<Sprite> sprite = Sprite::createOrEmpty(picture);
    sprite->setAnchor(0, 0);
    sprite->setTag(row);
    switch (row) {
    case kFusion: addNews(sprite, fusionBonus(), kBonusPlace); break;
    case kItems: addNews(sprite, exchangeDiscount(), kDiscountPlace); break;
    case kCharacterBattle:
        addNews(sprite, CharacterBattlePeriod::read().getCharacterBattlePeriodString(), kPeriodPlace);
        break;
    default:
        if (row >= kFirstTower)
            addNews(sprite, towers_[row - kFirstTower].getTowerBattlePeriodString(), kPeriodPlace);
    }
    list.addItem(sprite);
}

bool UnitMenuScene::backKey()
{
    GX_independence_log(kLogTrace, "UnitMenuScene", "keyBackClicked");
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
    return true;
}

// The rows
// ----------------------------------------------------------------------------------------------------

/// In the lesson only the teams answer, and are taught in any case.
void UnitMenuScene::tapRow(int row)
{
    if (isLesson()) {
        if (row != kTeams) return;
        PersonalDatabase::getInstance()->update(&UserAction::isFirstDeckEdit, true);
        Lessons::UnitMenu::sCurrentTutorialStep = Lessons::UnitMenu::kNone;
        removeChild(kFingerTag);
    }
    if (row < kFirstTower) return UnitRows::open(row);
    TeamVisit::sSelectTowerBattleStageId = towers_[row - kFirstTower].stageId;
    UnitRows::openTeams(UserDeckData::Kind::TowerBattle);
}
