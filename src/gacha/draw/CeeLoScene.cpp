#include "gacha/draw/CeeLoScene.h"

#include "battle/store/AutoFavorite.h"
#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "gacha/draw/SpokenLine.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/GashaDraw.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/GameStruct.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/growth/UnitAutoCompManageLayer.h"
#include "units/sprite/UnitInAnimation.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

using namespace engine;

namespace {

const RegisteredScreen<CeeLoScene> registered("CeeLoScene");

JSON::Value lastOf(JSON::Value list)
{
    JSON::Value last;
    for (JSON::Value element : list)
        last = element;
    return last;
}

} // namespace

CeeLoExecInfo CeeLoExecInfo::ParseExecInfo(JSON::Value answer)
{
    CeeLoExecInfo result;
    for (JSON::Value pip : answer.getValue("pips"))
        result.pips.push_back(JSON::getInteger32(pip));
    result.firstIntro = JSON::getInteger32(answer, "ssd_type1");
    result.secondIntro = JSON::getInteger32(answer, "ssd_type2");
    result.ticketType = JSON::getInteger32(lastOf(answer.getValue("quest_exchange_items")), "item_type");

    const JSON::Value units = answer.getValue("user_get_cards");
    const JSON::Value unit = lastOf(units);
    GameStruct::createUserCardInfo(unit, result.unit);
    result.isNew = JSON::getBool(unit, "new_card");
    DungeonData won;
    won.setResultCard(units);
    AutoFavorite::autoFavoriteCards(won);
    // A unit that the player didn't have can't have grown.
    if (!JSON::getBool(unit, "did_not_have") && won.getAutoCompositionTimes() > 0)
        result.grownUnits = won.getResultData().cards;
    return result;
}

CeeLoScene::CeeLoScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

CeeLoScene::~CeeLoScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
}

// --- The throw

void CeeLoScene::initScene()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kScenarioComedy);
    loading_ = lockForLoading(this);
    FreshResources::checkGasha(this, Redirect::CeeLo, bind(this, &CeeLoScene::requestCeeLoExec));
}

void CeeLoScene::requestCeeLoExec()
{
    // Even when no answer ever comes the dice may have been thrown.
    Fresh::unitsHaveChanged();
    ask(Method::kPost, fill("/ceelos/%d/execution", {CeeLoDraw::sCeeLoId}),
        {{"transaction_id", CeeLoDraw::sTransactionId}}, &CeeLoScene::didSuccessCeeLoExec);
}

void CeeLoScene::didSuccessCeeLoExec(JSON::Value answer)
{
    loading_ = nullptr;
    mLoadSubMaintenanceInfos(answer);
    const bool isThrown = answer.getValue("pips").getLength() > 0;
    if (!isThrown && mCheckSubMaintenance(kGasha))
        return mShowSubMaintenanceDialog(
            this, [this] { finish(); }, mGetSubMaintenanceMessage(kGasha));
    HeaderData::takeCurrentUser(answer);
    result_ = CeeLoExecInfo::ParseExecInfo(answer);
    manageEffect();
}

void CeeLoScene::httpRefusedCallback(const Refusal& refusal)
{
    loading_ = nullptr;
    refusal.tell(this, {}, bind(this, &CeeLoScene::finish));
}

// --- The show

void CeeLoScene::manageEffect()
{
    constexpr bool (CeeLoScene::*kSteps[])() = {
        &CeeLoScene::showFirstIntro, &CeeLoScene::showSecondIntro,  &CeeLoScene::showDice,
        &CeeLoScene::showPrize,      &CeeLoScene::showPrizeClosely, &CeeLoScene::showDetail,
        &CeeLoScene::showGrowth,
    };
    while (step_ < std::size(kSteps))
        if ((this->*kSteps[step_++])()) return;
    finish();
}

bool CeeLoScene::showFirstIntro()
{
    return play(fill("gasha_tintirorin_a_%04d_anime.ssd", {result_.firstIntro}));
}

bool CeeLoScene::showSecondIntro()
{
    return play(fill("gasha_tintirorin_b_%04d_anime.ssd", {result_.secondIntro}));
}

bool CeeLoScene::showDice()
{
    GXSSTextureChangeDataKemo dice;
    int die = 0;
    for (const int32_t pips : result_.pips) {
        ++die;
        dice.mAdd(fill("gasha_tintirorin_dice_dummy_%04d.png", {die}),
                  fill("gasha_tintirorin_dice_%04d_%d.png", {die, pips}));
    }
    return play(hasTicket() ? "gasha_tintirorin_c_0001_anime.ssd" : "gasha_tintirorin_c_0000_anime.ssd",
                &dice);
}

GXSSTextureChangeDataKemo CeeLoScene::prizePictures() const
{
    constexpr const char* kGround = "gasha_dummy_unit_get_bg.png";
    if (!hasTicket()) {
        UnitInAnimation unit(result_.unit, UnitInAnimation::kNumbered);
        unit.mAdd(kGround, fill("unit_bg_%s.png", {UnitSpriteCreaterLarge(result_.unit).getRarityString()}));
        return unit;
    }
    GXSSTextureChangeDataKemo ticket;
    ticket.mAdd("gasha_tintirorin_item_ticket_dummy.png",
                fill("item_ticket_ceelo_%02d.png", {result_.ticketType}));
    ticket.mAdd(kGround, "unit_bg_ssr.png");
    return ticket;
}

bool CeeLoScene::showPrize()
{
    const GXSSTextureChangeDataKemo pictures = prizePictures();
    return play(hasTicket() ? "gasha_tintirorin_item_get_anime.ssd" : "gasha_tintirorin_medal_get_anime.ssd",
                &pictures);
}

/// The ticket stays until it's tapped.
bool CeeLoScene::showPrizeClosely()
{
    constexpr int kEndless = 0;
    const GXSSTextureChangeDataKemo pictures = prizePictures();
    if (hasTicket()) {
        play("gasha_tintirorin_effect_0003_item_anime.ssd", &pictures, kEndless);
    } else {
        play("gasha_tintirorin_effect_0001_sr_anime.ssd", &pictures);
        addUnitParts();
    }
    addChild(Guide::createTapArea(bind(this, &CeeLoScene::nextCallback)), kButtonTag, kButtonTag);
    return true;
}

void CeeLoScene::addUnitParts()
{
    constexpr float kLineComes = 0.5f;
    const auto add = [&](const char* animation, const GXSSTextureChangeDataKemo* change = nullptr) {
        put(this, GXSSPlayerKemo::create(animation, 1, change), View::kCentre, Anchor::kCentre, 1);
    };
    if (result_.isNew) add("gasha_tintirorin_result_message_new_anime.ssd");
    GXSSTextureChangeDataKemo name;
    name.mAdd("gasha_result_status_window_0000_name_dummy.png",
              fill("cmn_charaname_%06d.png", {result_.unit.character.characterId}));
    add("gasha_tintirorin_status_window_anime.ssd", &name);

    KemoLabelTTF* line = putSpokenLine(this, result_.unit, 1);
    line->setOpacity(0);
    line->run(fadeIn(kLineComes));
}

bool CeeLoScene::showDetail()
{
    if (!result_.isNew) return false;
    UnitInfoLayer::open(this, result_.unit, bind(this, &CeeLoScene::manageEffect), {.isShowNewEffect = true});
    return true;
}

bool CeeLoScene::showGrowth()
{
    if (result_.grownUnits.empty()) return false;
    const Ref<UnitAutoCompManageLayer> growth = UnitAutoCompManageLayer::create();
    growth->setCallbak(bind(this, &CeeLoScene::closeLayerCallback));
    addChild(growth, 1, kGrowthTag);
    growth->setUnitData(result_.grownUnits);
    return true;
}

void CeeLoScene::closeLayerCallback()
{
    removeChild(kGrowthTag);
    manageEffect();
}

GXSSPlayerKemo* CeeLoScene::play(const std::string& animation, const GXSSTextureChangeDataKemo* change,
                                 int times)
{
    removeChild(kAnimationTag);
    GXSSPlayerKemo* player = put(this, GXSSPlayerKemo::create(animation, times, change), View::kCentre,
                                 Anchor::kCentre, 1, kAnimationTag);
    player->setCallbackForEndOfAnimation(bind(this, &CeeLoScene::nextCallback));
    return player;
}

/// An animation has ended, or the player was faster.
void CeeLoScene::nextCallback()
{
    removeChild(kButtonTag);
    if (auto* player = child<GXSSPlayerKemo>(kAnimationTag)) player->setCallbackForEndOfAnimation({});
    manageEffect();
}

/// The top of the gacha tells of a ticket.
void CeeLoScene::finish()
{
    if (hasTicket())
        GashaVisit::sGashaBonusPopupList.push_back(
            {.text = LiteralReader::create("quest_exchange_item_names")
                         .getString(fill("name%02d", {result_.ticketType}))});
    GashaVisit::sSelectedGashaId = GashaVisit::kCeeLoTab;
    CeeLoDraw::sCeeLoId = 0;
    CeeLoDraw::sTransactionId = 0;
    ScreenRegister::open("GashaIndexScene");
}
