/*
 * Runs the voting screen around one VoteInfo, which each answer of the server replaces as a whole.
 * A count changed in the list comes back through a callback and is stored in voteInfo_, from which
 * the tickets left and the state of both buttons are worked out again. Voting leads through a
 * confirmation to a PUT request, and its answer is shown in the same way as the first one. The
 * buttons must exist before showEventInfo runs, because it ends by updating them.
 */
#include "events/vote/VoteScene.h"

#include "framework/ui/CXToast.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

const RegisteredScreen<VoteScene> registered("VoteScene");

} // namespace

void VoteScene::initScene()
{
    MainFrame::build(this, "cmn_bg_qst_4home.png", FooterView::kNone);
    MainFrame::showTitle(this, "ヴゾセレクション");
    MainFrame::showTallFoot(this);
    // The callback gives the candidate's position in the vector, not its id.
    const auto list = make<VoteCharactersLayer>(
        [this](size_t candidate, int32_t count) { updateSelectedCount(candidate, count); });
    addChild(list);
    list_ = list;
    showButtons();
    requestGetVoteInfo();
}

void VoteScene::requestGetVoteInfo()
{
    ask(Method::kGet, "/vote_events/current", &VoteScene::didGetVoteInfo);
}

/// The help comes by itself until the player has voted.
void VoteScene::didGetVoteInfo(JSON::Value answer)
{
    voteInfo_ = ParseVoteInfo(answer);
    showEventInfo();
    list_->show(voteInfo_);
    if (!voteInfo_.voted) showHelp();
}

void VoteScene::httpRefusedCallback(const Refusal& refusal)
{
    // Both limits belong to the range: 23004 shows the server's message with its code, 23005 only
    // the general text. Either way, closing the dialog leads to MyPageScene.
    constexpr int32_t kFirstOfVote = 23000, kLastOfVote = 23004;
    const bool isAboutVote = refusal.code >= kFirstOfVote && refusal.code <= kLastOfVote;
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(
        isAboutVote ? fill("%s\n\n[ERROR CODE] %d", {refusal.message, refusal.code})
                    : "予期せぬエラーが発生しました");
    dialog->mSetTarget([] { ScreenRegister::open("MyPageScene", ScreenChange::Top); });
    dialog->mShowDialog(this);
}

// --- What there is to see

void VoteScene::showEventInfo()
{
    constexpr FontDefinition kNumber{
        .font = "TT_TelopMin-H",
        .size = 13,
        .align = Align::Right,
        .colour = kBlack,
        .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2}};
    // This runs again after a vote, so the old panel has to go first. left_ points into that panel
    // until the new label is assigned below, which must happen before updateComponent writes to
    // it.
    removeChild(kPanelTag);
    const Ref<Node> panel = Node::create();
    panel->setContentSize({320, 74});
    put(this, panel, {160, 372}, Anchor::kCentre, 1, kPanelTag);
    const Size frame =
        put(panel, "cpn_frame_point_selection.png", {0, 74}, Anchor::kUpperLeft)->contentSize();
    const auto write = [&](int64_t number, float x, float y) {
        return put(panel, KemoLabelTTF::create(UtilFunc::getPointString(number), kNumber), {x, y},
                   Anchor::kRight);
    };
    write(voteInfo_.pointTotal, frame.width - 20, 59);
    write(voteInfo_.voteEventTicketCount, frame.width / 2 + 26, 40);
    // The same number as in the line before, but this label is kept, as updateComponent lowers it
    // by the tickets that are chosen.
    left_ = write(voteInfo_.voteEventTicketCount, frame.width - 20, 40);
    put(panel, "cpn_partition_selection.png", {160, 11});

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("cpn_btn_help_vuzoselection.png", bind(this, &VoteScene::showHelp)),
        {frame.width, 74 - frame.height / 2}, Anchor::kLeft);
    panel->addChild(menu, 3);
    updateComponent();
}

void VoteScene::showHelp()
{
    // The id is padded to four digits: event 12 opens "help_vuzoselection_0012.png".
    HelpImageLayer::create(fill("help_vuzoselection_%04d.png", {voteInfo_.voteEventId}))->showHelp(this);
}

void VoteScene::showButtons()
{
    const Ref<MenuItem> reset = AllotGrid::createButton("cpn_btn_reset", bind(this, &VoteScene::didTapReset));
    const Ref<MenuItem> vote =
        AllotGrid::createButton("cpn_btn_selection", bind(this, &VoteScene::voteButtonCallback));
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    reset_ = put(menu, reset, {80, 70}, Anchor::kLowerLeft);
    vote_ = put(menu, vote, {300, 70}, Anchor::kLowerRight);
    // Both stay off until a count is above 0, so neither can be tapped before the first answer has
    // filled voteInfo_ and created left_.
    reset->setEnabled(false);
    vote->setEnabled(false);
    addChild(menu, MainFrame::kNavibarZ + 1);
}

// --- Sharing out the tickets

void VoteScene::updateSelectedCount(size_t candidate, int32_t count)
{
    // An index outside the candidates throws std::out_of_range instead of writing past the vector.
    voteInfo_.voteEventCandidates.at(candidate).selectCount = count;
    updateComponent();
}

void VoteScene::updateComponent()
{
    // With 10 tickets and counts of 3 and 2 the label shows 5 and both buttons are on. left_ must
    // exist, so this can't be called before showEventInfo has built the panel.
    const int64_t given = GetSelectedVoteCharacterCount(voteInfo_.voteEventCandidates);
    left_->setText(UtilFunc::getPointString(voteInfo_.voteEventTicketCount - given));
    vote_->setEnabled(given > 0);
    reset_->setEnabled(given > 0);
}

void VoteScene::didTapReset()
{
    for (VoteCharacterInfo& candidate : voteInfo_.voteEventCandidates)
        candidate.selectCount = 0;
    updateComponent();
    // The list is given the vote again so that it gets the zeros too; updateComponent touches only
    // the label and the buttons.
    list_->show(voteInfo_);
}

// --- Voting

void VoteScene::voteButtonCallback()
{
    ItemListDialog contents{.title = "以下のユニットにSカウンターを使用します"};
    for (const VoteCharacterInfo& candidate : voteInfo_.voteEventCandidates) {
        if (candidate.selectCount == 0) continue;
        // A skill with a name follows the unit's name in brackets, as in "A(B)"; without one the
        // brackets are left out as well.
        const std::string skill = candidate.cardInfo.commandSkill.getName();
        contents.items.push_back({.name = candidate.cardInfo.name + (skill.empty() ? "" : "(" + skill + ")"),
                                  .count = fill("%d個", {candidate.selectCount})});
    }
    const Ref<KemoDialog> dialog = ItemListDialog::create(contents);
    dialog->mSetTarget(this, &VoteScene::didCloseConfirmDialog);
    dialog->mShowDialog(this);
}

void VoteScene::didCloseConfirmDialog(KemoDialog* dialog)
{
    // With any other result the counts stay as they are, so the player can go on changing them.
    if (dialog->result() == KemoDialog::kYes) requestExecVote();
}

void VoteScene::requestExecVote()
{
    ask(Method::kPut, fill("/vote_events/%d", {voteInfo_.voteEventId}), CreateExecVoteJson(voteInfo_),
        &VoteScene::didExecVote);
}

void VoteScene::didExecVote(JSON::Value answer)
{
    gorvanApp::ui::CXToast::showMessage("選択したユニットにSカウンターを使用しました", 0, 1);
    // The parsed answer has all counts at 0, so showEventInfo turns the buttons off again and
    // shows the new number of tickets as left. The help isn't opened here, unlike after the first
    // answer.
    voteInfo_ = ParseVoteInfo(answer);
    showEventInfo();
    list_->show(voteInfo_);
}
