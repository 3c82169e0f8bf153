#pragma once

#include "game/core/text/fill.h"

#include <cstdint>
#include <string>

// What is written on the gacha's screens, and the files that they show and play.

namespace Gasha {

namespace Bgm {
inline constexpr char kDefault[] = "bgm042_gasha_top_page.ogg";
} // namespace Bgm

namespace Msg {
inline constexpr char kGashaExecute[] = "ガシャを引く";
inline constexpr char kGashaDetail[] = "ガシャ詳細";
inline constexpr char kGashaDiaTitle[] = "ダイヤガシャ";
inline constexpr char kGashaConsumptionDia[] = "消費ダイヤ： ";
inline constexpr char kGashaDiaFree[] = "×0";
inline constexpr char kGashaHaveDia[] = "所有ダイヤ： ";
inline constexpr char kGashaDiaNotEnough[] = "ダイヤが足りません。";
inline constexpr char kGashaBeginnerTitle[] = "ビギナーズガシャ";
inline constexpr char kGashaChallengeTitle[] = "お試し3連ガシャ";
inline constexpr char kGashaChallengeNarrowTitle[] = "有償ダイヤ限定！お試し3連ガシャ";
inline constexpr char kGashaChallengeValue[] = "ガシャを引きますか?";
inline constexpr char kGashaChallengeValueInfo[] =
    "※引いた後に入手するかを選択します。\n　入手する場合はダイヤを使用します。";
inline constexpr char kGashaChallengeNarrowValueInfo[] =
    "※引いた後に入手するかを選択します。\n　入手する場合は有償ダイヤを使用します。";
inline constexpr char kGashaChallengeReset[] = "毎日 4:00リセット";
inline constexpr char kGashaChallengeEnd[] = "本日分は入手済みです";
inline constexpr char kGashaHaveTicket[] = "所持チケット： ";
inline constexpr char kGashaFriendTitle[] = "フレンドガシャ";
inline constexpr char kGashaFriendPoint[] = "現在のフレンドpt：";
inline constexpr char kBoxResetTitle[] = "BOXリセット確認";
inline constexpr char kBoxResetHeading[] = "BOXをリセットしますか?";
inline constexpr char kBoxResetValue[] =
    "BOXをリセットすると\nBOX枚数が初期状態に戻り\nBOXに入っていた内容が変わります。";
inline constexpr char kBoxResetCompleteTitle[] = "BOXリセット完了";
inline constexpr char kBoxResetCompleteValue[] = "BOXをリセットしました";
inline constexpr char kBoxResetCompleteValueDetail[] = "新しいBOX内容は、「BOX残り枚数」\nから確認できます。";
inline constexpr char kBoxResetCompleteValueDetail2[] =
    "BOX内の枚数が 0 になったため\nBOXをリセットしました。\n"
    "新しいBOX内容は、「BOX残り枚数」\nから確認できます。";
inline constexpr char kTokuSho[] = "特定商取引に関する法律に基づく表示";
inline constexpr char kUnitOverAlert[] = "ユニットがオーバーしています。\nガシャを回すことが出来ません。";
inline constexpr char kUnitBoxMax[] = "ユニットBOXが一杯です";
inline constexpr char kNotHeldGasha[] = "このガシャは現在開催されておりません";
inline constexpr char kToDayBecomesTomorrow[] = "日付が変わりました";

inline std::string kGashaExecuteNumber(int number)
{
    return fill("%d連で引く", {number});
}
inline std::string kFriendGasha(int number)
{
    return fill("消費フレンドpt:%d", {number});
}
inline std::string kGashaConsumption(int number)
{
    return fill("×%d 消費", {number});
}
inline std::string kGashaPeriod(const std::string& text)
{
    return fill("%s まで", {text});
}
inline std::string kGashaRequiredDia(int number)
{
    return fill("%d 個", {number});
}
inline std::string kGashaRequiredDia2(int number)
{
    return fill("×%d 消費", {number});
}
inline std::string kGashaRequiredTicket(int number)
{
    return fill("%d 枚", {number});
}
inline std::string kGashaRequiredTicket2(int number)
{
    return fill("消費チケット%d枚", {number});
}
inline std::string kGashaDiaValue(int number, const std::string& text)
{
    return fill("ダイヤを%d個使用して%sを引きますか?", {number, text});
}
inline std::string kGashaBonusValue(const std::string& text)
{
    return fill("ボーナス1回分の%sを引きますか?", {text});
}
inline std::string kGashaTicketValue(const std::string& text, int number)
{
    return fill("%sチケットを%d枚使用してガシャを引きますか?", {text, number});
}
inline std::string kGashaBeginnerValue(int number)
{
    return fill("ダイヤを%d個使用してビギナーズガシャを引きますか?", {number});
}
inline std::string kGashaBeginnerLimitedValue(int number)
{
    return fill("ダイヤを%d個使用して期間限定ビギナーズガシャを引きますか?", {number});
}
inline std::string kGashaChallengeResetWarning(const std::string& text)
{
    return fill("[注意] %sにリセットされます", {text});
}
inline std::string kGashaChallengeNext(const std::string& text)
{
    return fill("次にガシャが引けるのは %sから です", {text});
}
inline std::string kGashaFriendValue(int number)
{
    return fill("フレンドptを%d使用してガシャを引きますか？", {number});
}
inline std::string kGashaFriendValueMulti(int points, int count)
{
    return fill("フレンドptを%d使用して%d回ガシャを引きますか？", {points, count});
}
inline std::string kGashaSetBonusValue(uint64_t number)
{
    return fill("%lluセット目のオマケ内容", {number});
}
inline std::string kGashaBonusSendMessageBox(const std::string& text)
{
    return fill("おまけとして、「%s」をメッセージBOXへお送りしました。", {text});
}
inline std::string kGashaGetUnit(const std::string& text)
{
    return fill("「%s」を受け取りました。", {text});
}
} // namespace Msg

namespace Image {
inline constexpr char kGashaTitle[] = "gasha_title_base.png";
inline constexpr char kGashaLogo[] = "gasha_title_logo.png";
inline constexpr char kGashaLastDay[] = "gasha_lastday_glass.png";
inline constexpr char kGashaInfo[] = "gasha_btn_info.png";
inline constexpr char kGashaExecuteBtn1[] = "pln_gasha_btn_01.png";
inline constexpr char kGashaExecuteBtn2[] = "pln_gasha_btn_02.png";
inline constexpr char kGashaExecuteBtn3[] = "pln_gasha_btn_03.png";
inline constexpr char kGashaDetailsBtn[] = "gasha_btn_probability_info.png";
inline constexpr char kGashaHelpBtn[] = "pln_gasha_btn_help.png";
inline constexpr char kGashaSR_FixBnr[] = "gasha_sb_sr.png";
inline constexpr char kGasha7Plus2On[] = "gasha_icon_7plus2.png";
inline constexpr char kGasha7Plus2Off[] = "gasha_icon_7plus2_off.png";
inline constexpr char kGashaFirstPriceDiscount[] = "gasha_discount.png";
inline constexpr char kGashaContinuityFree[] = "gasha_continuity_free.png";
inline constexpr char kGashaRarityFixBtn[] = "pln_gasha_btn_ssr_end_10.png";
inline constexpr char kGashaRarityFixBtnBackspin[] = "pln_gasha_btn_ssr_end_bks_10.png";
inline constexpr char kGashaRarityFixBtnUsual[] = "pln_gasha_btn_ssr_usual_10.png";
inline constexpr char kGashaRarityFixBtnUsualBackspin[] = "pln_gasha_btn_ssr_usual_bks_10.png";
inline constexpr char kGashaRarityFixBtnElected[] = "pln_gasha_btn_ssr_elected_10.png";
inline constexpr char kGashaRarityFixBtnElectedBackspin[] = "pln_gasha_btn_ssr_elected_bks_10.png";
inline constexpr char kGashaPickupBG[] = "gasha_pickup_base.png";
inline constexpr char kGashaPickup_CatchCopy[] = "gasha_pickup_catchcopy_specific.png";
inline constexpr char kGashaBonusItemOn[] = "gasha_btn_bonusitem_on.png";
inline constexpr char kGashaBonusItemOff[] = "gasha_btn_bonusitem_off.png";
inline constexpr char kGashaFrameAnnotation[] = "gasha_frame_annotation.png";
inline constexpr char kGashaDiaWallet[] = "great_wealth_gasha_diaexpression.png";
inline constexpr char kGashaBoxTitleBG[] = "gasha_title_box_bg.png";
inline constexpr char kGashaBoxConfirmationBtn[] = "gasha_btn_box_confirmation.png";
inline constexpr char kGashaBoxReset[] = "cmn_btn_box_reset.png";
inline constexpr char kGashaBoxHowToPlay[] = "cpn_btn_howtoplay.png";
inline constexpr char kGashaBoxResetBtn[] = "gasha_btn_reset.png";
inline constexpr char kGashaBoxBtnOn[] = "gasha_btn_box_on.png";
inline constexpr char kGashaBoxBtnOff[] = "gasha_btn_box_off.png";
inline constexpr char kGashaBoxBtnBackspinOn1[] = "gasha_btn_box_bks_25.png";
inline constexpr char kGashaBoxBtnBackspinOff1[] = "gasha_btn_box_bks_25_off.png";
inline constexpr char kGashaBoxBtnBackspinOn2[] = "gasha_btn_box_bks_on.png";
inline constexpr char kGashaBoxBtnBackspinOff2[] = "gasha_btn_box_bks_off.png";
inline constexpr char kGashaBeginnerBtn[] = "gasha_btn_beginners_10.png";
inline constexpr char kGashaBeginnerBtnBackspin[] = "gasha_btn_beginners_bks_10.png";
inline constexpr char kGashaBeginnerBtnOff[] = "gasha_btn_beginners_off_10.png";
inline constexpr char kGashaBeginnerLimitedTime[] = "gasha_tag_beginners_limitedtime.png";
inline constexpr char kGashaBeginnerSSRExchange[] = "gasha_btn_prizebooth_omake.png";
inline constexpr char kGashaBeginnerSSRExchangeLimited[] = "gasha_btn_beginners_prizebooth_limited.png";
inline constexpr char kGashaSSR_CatchCopy[] = "gasha_catchcopy_beginners.png";
inline constexpr char kGashaTrialBnr[] = "gasha_frame_select_top.png";
inline constexpr char kGashaTrialNarrowBnr[] = "gasha_frame_select_compensation_top.png";
inline constexpr char kGashaTrialTryBtn[] = "gasha_btn_select3_01.png";
inline constexpr char kGashaTrialCheckBtn[] = "gasha_btn_select3_02.png";
inline constexpr char kGashaHelpBtnSquare[] = "btn_help_0007.png";
inline constexpr char kFriendPointGasha[] = "gasha_bnr_fr_2.png";
inline constexpr char kFriendPointGashaBtn[] = "gasha_btn_friend.png";
inline constexpr char kGashaBnrFrame[] = "gsa_bnr_fr_0002.png";
inline constexpr char kGotoExchange[] = "btn_ring.png";
inline constexpr char kPlatinumRingCommingSoon[] = "gsa_bnr_ring_1000.png";
inline constexpr char kGotoPlatinumExchange[] = "btn_special_platinum_ring.png";
inline constexpr char kGotoPlatinumExchangeSpecial[] = "btn_special_platinum_ring2.png";
inline constexpr char kGotoPlatinumExchangeSpecialDisable[] = "btn_special_platinum_ring2_off.png";
inline constexpr char kTimeAttackExtBnr[] = "gsa_bnr_timeattack.png";
inline constexpr char kGashaCeeloBnr[] = "gasha_frame_ceelo.png";
inline constexpr char kGashaDetailBtnSimple[] = "btn_detail_84x44.png";
inline constexpr char kGashaHelpBtnSimple[] = "btn_help_84x44.png";
inline constexpr char kGashaCeeloExchange[] = "gasha_btn_ceelo_prizebooth.png";
inline constexpr char kGashaCeeloBtnOn[] = "gasha_btn_ceelo_on.png";
inline constexpr char kGashaCeeloBtnOff[] = "gasha_btn_ceelo_off.png";
inline constexpr char kTokuShoBtn[] = "cmn_btn_tokusho.png";
inline constexpr char kBoxExtensionBtn[] = "cmn_btn_boxfill_0002.png";
inline constexpr char kUnitPowerUpBtn[] = "cmn_btn_boxfill_0003.png";
inline constexpr char kUnitSellBtn[] = "cmn_btn_boxfill_0004.png";
inline constexpr char kGashaBtnCancel[] = "gasha_btn_cancel.png";
inline constexpr char kGashaBtnBuy[] = "cmn_btn_buy.png";

inline std::string kGashaCount(int number)
{
    return fill("pln_gasha_count_%02d.png", {number});
}
inline std::string kGashaFixedBonusCount(int number)
{
    return fill("pln_gasha_count_fixed_bonus_%02d.png", {number});
}
inline std::string kGashaFrame(int number)
{
    return fill("ticket_gasha_bnr_%d.png", {number});
}
inline std::string kGashaBeginnerFrame(int number)
{
    return fill("gasha_frame_beginners_%d.png", {number});
}
inline std::string kGashaCeeloTitleText(uint64_t number)
{
    return fill("gasha_titletext_ceelo_%04llu.png", {number});
}
inline std::string kGashaTicketFrame(int number)
{
    return fill("gasha_frame_manyticket_%02d.png", {number});
}
} // namespace Image

namespace SSD {
inline constexpr char kGashaFixLightning[] = "gasha_select_count_bonus_lightning_anime.ssd";
inline constexpr char kGashaFixLightningElected[] = "pln_gasha_btn_ssr_elected_effect_lightning_anime.ssd";
inline constexpr char kGashaTutorialFinger[] = "tutorial_finger_tap_here_075_0001_anime_1.ssd";
} // namespace SSD

} // namespace Gasha
