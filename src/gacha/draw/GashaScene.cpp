#include "gacha/draw/GashaScene.h"

#include "gacha/draw/GashaEffectLayer.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/handover/Lessons.h"
#include "game/core/net/Fresh.h"
#include "game/core/net/Transaction.h"
#include "game/core/records/GameStruct.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/FadeLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/growth/UnitAutoCompManageLayer.h"
#include "units/limitbreak/UnitLimitEffectLayer.h"

using namespace engine;

namespace {

const RegisteredScreen<GashaScene> registered("GashaScene");

bool isTrial()
{
    return GashaDraw::mGashaTag == GashaDraw::kTrial || GashaDraw::mGashaTag == GashaDraw::kTrialNarrow;
}

} // namespace

GashaScene::GashaScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

GashaScene::~GashaScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
}

// --- The draw

void GashaScene::initScene()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kGashaDirection);
    if (Lessons::Gasha::sCurrentTutorialStep == Lessons::Gasha::kGoodbye) return skipDraw();
    loading_ = lockForLoading(this);
    if (isLesson()) return startScene();
    FreshResources::checkGasha(this, Redirect::Gasha, bind(this, &GashaScene::startScene));
}

void GashaScene::startScene()
{
    // Even when no answer ever comes the server may have made the draw.
    Fresh::unitsHaveChanged();
    Transaction draw(fill(isTrial() ? "/gashas/%d/stock" : "/gashas/%d/execution", {GashaDraw::mGashaID}),
                     GashaDraw::mTransactionId);
    draw.execute(*this, &GashaScene::mGetGashaResult);
}

void GashaScene::mGetGashaResult(JSON::Value answer)
{
    mLoadSubMaintenanceInfos(answer);
    const bool isDrawn = answer.getValue("user_get_cards").getLength() > 0;
    if (!isDrawn && !isLesson() && mCheckSubMaintenance(kGasha)) {
        loading_ = nullptr;
        return mShowSubMaintenanceDialog(
            this, [this] { replaceGashaIndexScene(); }, mGetSubMaintenanceMessage(kGasha));
    }
    HeaderData::takeCurrentUser(answer);
    show_ = GashaShow(GashaDraw::mGashaTag, answer);
    takeBonuses(answer);
    if (isLesson()) finishLesson();
    showScene();
}

/// The top of the gacha tells of them.
void GashaScene::takeBonuses(JSON::Value answer)
{
    enum Announcement { kPopup = 1, kToast = 2, kPopupToo = 3, kBoxToast = 4 };
    GashaVisit::sBoxGashaAutoResetFlag = JSON::getBool(answer, "gasha_box_reset");
    for (JSON::Value json : answer.getValue("gasha_bonuses")) {
        GashaBonusResult bonus;
        GameStruct::createGashaBonusResult(json, bonus);
        switch (JSON::getInteger64(answer, "gasha_bonus_type")) {
        case kPopup:
        case kPopupToo: GashaVisit::sGashaBonusPopupList.push_back(bonus); break;
        case kToast: GashaVisit::sGashaBonusToastList.push_back(bonus); break;
        case kBoxToast: GashaVisit::sBoxGashaBonusToastList.push_back(bonus); break;
        }
    }
}

/// Nothing was drawn.
void GashaScene::httpRefusedCallback(const Refusal& refusal)
{
    loading_ = nullptr;
    refusal.tell(this, {}, bind(this, [this] { isLesson() ? skipDraw() : replaceGashaIndexScene(); }));
}

// --- The show

void GashaScene::showScene()
{
    removeChild(kEffectTag);
    removeChild(kGrowthTag);
    if (!show_.next()) return leave();
    const Ref<GashaEffectLayer> effect =
        GashaEffectLayer::create(show_, {.ready = bind(this, [this] { loading_ = nullptr; }),
                                         .passed = bind(this, &GashaScene::passedEffect)});
    addChild(effect, 1, kEffectTag);
    effect->mCreatePlayer();
}

void GashaScene::passedEffect()
{
    if (auto* effect = child<GashaEffectLayer>(kEffectTag)) effect->removeTouchDispatcher();
    isLesson() ? praise() : showDetail();
}

void GashaScene::showDetail()
{
    const UserCardInfo* unit = show_.takeNewUnit();
    if (!unit) return updateShowAutoComp();
    UnitInfoLayer::open(this, *unit, bind(this, &GashaScene::showDetail), {.isShowNewEffect = true});
}

void GashaScene::updateShowAutoComp()
{
    constexpr int kZ = 6;
    const std::vector<GashaShow::GrownUnit> grown = show_.takeGrownUnits();
    if (grown.empty()) return showResult();
    const Ref<UnitAutoCompManageLayer> growth = UnitAutoCompManageLayer::create();
    growth->setCallbak(bind(this, &GashaScene::showResult));
    addChild(growth, kZ, kGrowthTag);
    growth->setUnitData(grown);
}

void GashaScene::showResult()
{
    if (isLesson()) return sayGoodbye();
    removeChild(kLimitBreakTag);
    if (const std::optional<LimitBreakResult> change = show_.takeLimitBreak())
        showLimitBreakBonusEffect(*change);
    else
        showScene();
}

void GashaScene::showLimitBreakBonusEffect(const LimitBreakResult& change)
{
    removeChild(kGrowthTag);
    const Ref<UnitLimitEffectLayer> effect = make<UnitLimitEffectLayer>(change);
    effect->setCallbak(bind(this, &GashaScene::showResult));
    addChild(effect, kLimitBreakTag, kLimitBreakTag);
    effect->startWithBonus();
}

// --- The way back

void GashaScene::leave()
{
    isTrial() ? replaceTrialGashaScene() : replaceGashaIndexScene();
}

void GashaScene::replaceGashaIndexScene()
{
    GashaVisit::sSelectedGashaId = GashaDraw::mGashaID;
    GashaDraw::reset();
    fadeOut([] { RedirectScene::go(Redirect::GashaIndex); });
}

void GashaScene::replaceTrialGashaScene()
{
    const int key = GashaDraw::mGashaTag == GashaDraw::kTrial ? TrialVisit::kDaily : TrialVisit::kNarrow;
    TrialVisit::sTrialGashaInfoList[key].cards = show_.drawnUnits();
    fadeOut(bind(this, &GashaScene::mRefreshGashaData));
}

void GashaScene::mRefreshGashaData()
{
    ask(Method::kGet, "/gashas", &GashaScene::didRefresh);
}

void GashaScene::didRefresh(JSON::Value answer)
{
    const bool isDaily = GashaDraw::mGashaTag == GashaDraw::kTrial;
    if (const JSON::Value trial = answer.getValue(isDaily ? "gasha_trial" : "gasha_trial_payment")) {
        TrialPaymentGashaInfo info;
        GameStruct::createTrialGashaInfo(trial, info);
        TrialVisit::sTrialGashaInfoList[isDaily ? TrialVisit::kDaily : TrialVisit::kNarrow] = info;
    }
    GashaDraw::reset();
    RedirectScene::go(isDaily ? Redirect::TrialGasha : Redirect::TrialNarrowGasha);
}

void GashaScene::fadeOut(const Callback& dark)
{
    constexpr int kZ = 8;
    constexpr float kSeconds = 0.3f;
    removeAllChildren();
    GXSSPlayerKemo::resetTextureCache(); // the pictures of a draw are many, and large
    const Ref<FadeLayer> black = FadeLayer::create(kBlack);
    black->setFadeTime(kSeconds);
    addChild(black, kZ);
    black->end(dark);
}
