#include "battle/store/DungeonData.h"
#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/json/FieldReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/help/HelpDetailPopup.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/QuestMissionDropDetailLayer.h"
#include "shop/exchange/ExchangeScreen.h"

#include <map>

using namespace engine;

namespace {

/// What the hardest quest brings that a ticket opens.
class FriendPointExchangeQuestDropDetailLayer : public QuestMissionDropDetailLayer {
public:
    FriendPointExchangeQuestDropDetailLayer()
        : QuestMissionDropDetailLayer("※対象チケットクエストの最高難易度で獲得できる報酬")
    {
    }
};

/// Friend points buy tickets for quests, above all.
class FriendPointExchangeScene : public ExchangeScreen {
public:
    FriendPointExchangeScene()
        : ExchangeScreen(
              {.title = "フレンドpt交換所",
               .question = "フレンドpt %dptで\n「%s」と交換しますか？",
               .heldLabel = "フレンドpt所持数： ",
               .heldInQuestion = "%dpt",
               .caution = "※交換後の返品、再交換はできません。",
               .advice = "friend_point_exchange",
               .refusals = {{kHasEnded, "交換期限が過ぎています。"},
                            {Refusal::kOtherCodes,
                             "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。"}}},
              {.roomAbove = 10})
    {
    }

    void initScene() override
    {
        held_ = ExchangeVisit::sFriendPoint;
        buildFrame();
        ask(Method::kGet, "/friend_point_exchange_rewards", &FriendPointExchangeScene::showShop);
    }

private:
    static constexpr int32_t kHasEnded = 22000;

    /// What only this shop says of an offer.
    struct FriendPointExchangeItemRecipe {
        enum TicketType { kOnce = 1, kTimed = 2 };

        int32_t quantity = 0; ///< how many come with one exchange
        int32_t owned = 0;
        bool isLimited = false;
        // Of a ticket.
        int32_t minutes = 0; ///< for which it opens its quests
        int64_t expiration = 0;
        int32_t tagNumber = 0;
    };

    void showShop(JSON::Value answer)
    {
        for (JSON::Value reward : answer.getValue("rewards"))
            readReward(reward);
        showOffers();
    }

    void readReward(JSON::Value json)
    {
        const JSON::FieldReader read(json);
        ExchangeItemRecipe& recipe = recipes_.emplace_back();
        read("id", recipe.id);
        read("content_type", recipe.reward.contentType);
        read("content_id", recipe.reward.contentId);
        read("card_number", recipe.reward.number);
        read("content_kind", recipe.reward.contentKind);
        read("text", recipe.reward.text);
        read("exchangeable_count", recipe.exchangeableCount);
        read("next_reset", recipe.nextReset);
        recipe.reward.ticketType = FriendPointExchangeItemRecipe::kOnce;
        JSON::FieldReader(json, JSON::FieldReader::Missing::Keep)("ticket_type", recipe.reward.ticketType);
        recipe.materials = {{.quantity = JSON::getInteger32(json, "friend_point")}};

        FriendPointExchangeItemRecipe& item = items_[recipe.id];
        read("quantity", item.quantity);
        read("user_quantity", item.owned);
        read("has_exchange_limit", item.isLimited);
        read("limit", item.minutes);
        read("expiration", item.expiration);
        read("tag_number", item.tagNumber);
    }

    void mShowContent() override
    {
        Sprite* head = put(this, "frexchange_head.png", {0, 445}, Anchor::kUpperLeft);
        put(head, "tab_exchangereward_ticket.png", {0, 0}, Anchor::kUpperLeft);
        if (!recipes_.empty() && recipes_.front().nextReset > 0)
            put(head,
                KemoLabelTTF::create(UtilFunc::convertTimeData(recipes_.front().nextReset), {.size = 11}),
                {83, 10}, Anchor::kLowerLeft)
                ->shortenWidth(85);
        Sprite* points = put(this, "frexchange_maisu.png", {175, 390}, Anchor::kLowerLeft);
        addHeldLabel(points, {.font = "Formal436BT-Regular", .size = 18}, {35, 15}, Anchor::kCentre);
        addHelpButton("frexchange_help.png", {245, 390}, Anchor::kLowerLeft,
                      bind(this, &FriendPointExchangeScene::mHelpMenuCallback));
    }

    void mHelpMenuCallback()
    {
        constexpr int kHowToPlay = 1, kFriendPoints = 77;
        ask(Method::kGet, fill("/help_categories/%d/helps/%d.json", {kHowToPlay, kFriendPoints}),
            &FriendPointExchangeScene::dataSetHelp);
    }
    void dataSetHelp(JSON::Value answer)
    {
        const JSON::Value help = answer.getValue("help");
        HelpDetailPopup::mShowContents(this, JSON::getString(help, "title"), JSON::getString(help, "body"));
    }

    // --- Rows

    Ref<Node> createRow(const ExchangeItemRecipe& recipe) override
    {
        const FriendPointExchangeItemRecipe& item = items_[recipe.id];
        const Ref<Sprite> row = Sprite::createOrEmpty("bg_rewardbox2.png");
        const Size size = row->contentSize();
        Sprite* picture = ExchangeList::addPicture(row, recipe.reward, {37.5f, size.height / 2 + 25});
        picture->setScale(picture->scale() * 1.2f);
        addPrice(row, recipe);
        const auto write = [&](const std::string& text, Point place, Point anchor) {
            return put(row, KemoLabelTTF::create(text, {.size = 12}), place, anchor);
        };
        put(row, KemoLabelTTF::create(recipe.reward.text, {.font = "TT_TelopMin-B", .size = 14}), {78, 82},
            Anchor::kLowerLeft)
            ->shortenWidth(225);
        if (item.isLimited)
            write(fill("残交換数:%d回", {recipe.exchangeableCount}), {size.width - 20, 26},
                  Anchor::kLowerRight);
        write(fill("所持枚数:%d枚", {item.owned}), {size.width - 20, 8}, Anchor::kLowerRight)
            ->setFontColor({230, 218, 33});
        if (recipe.reward.contentType.find("QuestTicket") == std::string::npos) {
            addDetailButton(row, {37.5f, 38}, recipe);
            return row;
        }

        if (item.tagNumber > 0)
            put(row, fill("qst_tag_%02d.png", {item.tagNumber}), {20, size.height / 2 - 4},
                Anchor::kLowerLeft)
                ->setScale(0.8f);
        if (recipe.reward.ticketType == FriendPointExchangeItemRecipe::kTimed)
            write(fill("開放時間 %d分", {item.minutes}), {28, 25}, Anchor::kLowerLeft);
        if (recipe.reward.ticketType == FriendPointExchangeItemRecipe::kOnce)
            write("1回のみ", {28, 25}, Anchor::kLowerLeft);
        if (item.expiration != 0)
            write("チケット利用期限 " + UtilFunc::convertTimeData(item.expiration), {28, 7},
                  Anchor::kLowerLeft)
                ->shortenWidth(162);
        const Ref<Sprite> icon = Sprite::createOrEmpty("new_qst_icon_dropreward.png");
        list()->addButton(row, middleOf(icon) - Point{3, 3}, icon,
                          bind(this, [this, id = recipe.id] { requestMissionDropDetail(id); }));
        return row;
    }

    void addPrice(Node* row, const ExchangeItemRecipe& recipe)
    {
        const bool isLeft = !items_[recipe.id].isLimited || recipe.exchangeableCount > 0;
        const bool isActive = isLeft && held_ >= recipe.price();
        const bool hasEnded = !isActive && recipe.exchangeableCount == 0;
        list()->addPriceButton(row, {204, 60},
                               {.on = "btn_frexchange.png",
                                .off = "btn_frexchange_off.png",
                                .caption = hasEnded ? "交換終了" : fill("%dptで交換", {recipe.price()}),
                                .captionOffset = 10},
                               isActive, bind(this, [this, id = recipe.id] { exchange(id); }));
    }

    void requestMissionDropDetail(int64_t rewardId)
    {
        ask(Method::kGet, fill("/friend_point_exchange_rewards/%d/stage_rewards", {rewardId}),
            &FriendPointExchangeScene::callbackShowMissionDropDetail);
    }
    void callbackShowMissionDropDetail(JSON::Value answer)
    {
        DungeonData::sharedData().setQuestRewardsData(answer);
        make<FriendPointExchangeQuestDropDetailLayer>()->show(this);
    }

    // --- An exchange

    Order createOrder(const ExchangeItemRecipe& recipe) const override
    {
        return {fill("/friend_point_exchange_rewards/%d/exchanges", {recipe.id}), {}};
    }
    void mAfterExchange(ExchangeItemRecipe& recipe) override
    {
        ExchangeScreen::mAfterExchange(recipe);
        FriendPointExchangeItemRecipe& item = items_[recipe.id];
        item.owned += item.quantity;
        MainFrame::footer(this)->getView()->updateBadgeGasha(held_);
    }

    void returnBeforeSceneCallback() override
    {
        GashaVisit::sSelectedGashaId = ExchangeVisit::sFriendGashaId;
        popScene();
    }

    std::map<int64_t, FriendPointExchangeItemRecipe> items_; // by the ids of their recipes
};

const RegisteredScreen<FriendPointExchangeScene> registered("FriendPointExchangeScene");

} // namespace
