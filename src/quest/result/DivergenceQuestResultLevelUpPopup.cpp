/*
 * Builds a popup that compares the player's old and new values, leaving out what hasn't grown, and
 * runs it from opening to removal. The static open creates it, fills it and takes over the input
 * before adding it to the parent. A tap or the back key starts the same closing fade, after which
 * the input is given back, the caller is told and the popup removes itself.
 */
#include "quest/result/DivergenceQuestResultLevelUpPopup.h"

#include "game/core/records/UserDeckData.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/result/ResultMotions.h"

using namespace engine;
using namespace ResultMotions;
using Popup = DivergenceQuestResultLevelUpPopup;

namespace {

struct Row {
    const char* picture;
    int32_t before, after;
};

std::vector<Row> rowsOf(const Popup::User& before, const Popup::User& after)
{
    std::vector<Row> rows = {
        {"rst_user_lvup_lv.png", before.level, after.level},
        {"rst_user_lvup_stamina.png", before.maxStamina, after.maxStamina},
        {"rst_user_lvup_friend.png", before.maxFellow, after.maxFellow},
        {"rst_user_lvup_cost.png", HeaderData::getData().getMaxCost(), after.maxCost},
        {"rst_userlvup_stamina_team.png", before.deckCount, after.deckCount},
    };
    // Keeps only what has grown; the frame is sized by the rows that remain.
    std::erase_if(rows, [](const Row& row) { return row.after <= row.before; });
    return rows;
}

void mAddLevelUpStatus(Node* content, const std::vector<Row>& rows, float y)
{
    for (const Row& row : rows) {
        Sprite* plate = put(content, row.picture, {0, y}, Anchor::kLowerLeft);
        put(plate, KemoLabelTTF::create(std::to_string(row.before), kNumberFont, 24), {122, 10},
            Anchor::kFoot);
        put(plate, KemoLabelTTF::create(std::to_string(row.after), kNumberFont, 24), {243, 10},
            Anchor::kFoot);
        y -= 60;
    }
}

void mAddBackground(Node* content, const std::vector<Row>& rows)
{
    // The smallest frame has room for two rows.
    const auto more = static_cast<float>(std::max<size_t>(rows.size(), 2) - 2);
    // The frame grows both up and down. Four rows give more = 2, top = 360 and stretch = 50, so
    // the lower edge is put at 360 - 250 = 110; two rows give 300 and 150.
    const float top = 300 + 30 * more, stretch = 30 + 10 * more;
    put(content, "rst_user_lvup_frame_up.png", {160, top}, Anchor::kFoot);
    put(content, "rst_user_lvup_frame_middle.png", {160, top}, Anchor::kTop)->setScaleY(stretch);
    put(content, "rst_user_lvup_frame_under.png", {160, top - 5 * stretch}, Anchor::kTop);
    put(content, "srt_userlvup.png", {160, top - 25}, Anchor::kFoot, 5);
    mAddLevelUpStatus(content, rows, top - 70);
}

} // namespace

void Popup::open(Node* parent, int z, const User& before, const User& after, const Callback& closed)
{
    // Another team has become available, so the deck data is marked for an update.
    if (after.deckCount > before.deckCount) UserDeckData::sharedUserDeckData().setUpdateNeeded(true);

    const Ref<Popup> popup = make<Popup>();
    popup->closed_ = closed;
    popup->mBuildView(before, after);
    popup->takeInput(parent);
    parent->addChild(popup, z);
}

void Popup::mBuildView(const User& before, const User& after)
{
    shade_ = darken(this, kShade, 0);
    content_ = put(this, Node::create(), {}, Anchor::kLowerLeft, 1);
    mAddBackground(content_, rowsOf(before, after));
    UIAnimation::fadeInAll(content_);
    slideIn(content_);
    later(this, 0.8f, bind(this, [this] {
              addChild(Guide::createPageTurner(bind(this, &Popup::mRemovePopupCallBack)), 6);
          }));
}

bool Popup::backKey()
{
    mRemovePopupCallBack();
    return true;
}

void Popup::mRemovePopupCallBack()
{
    // A tap and the back key can both arrive during the fade. Only the first counts, so closed_ is
    // called once.
    if (std::exchange(isClosing_, true)) return;
    // Stops the darkening if it is still running, or it would work against the fade.
    shade_->stopActions();
    fadeAway(shade_, 0.4f);
    UIAnimation::fadeOutAll(content_);
    later(this, 0.4f, bind(this, &Popup::mFadeOutRemove));
}

void Popup::mFadeOutRemove()
{
    // Input goes back before the callback, which may open something that takes it again. Removal
    // comes last because closed_ belongs to this popup.
    giveTouchesBack();
    giveBackKeyBack();
    closed_();
    remove();
}
