#include "home/menu/UserInfoScene.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/layer/MainFrame.h"
#include "home/menu/UserInfoHonorEditLayer.h"
#include "home/menu/UserInfoLayer.h"
#include "home/menu/UserInfoTextEditLayer.h"

using namespace engine;

static const RegisteredScreen<UserInfoScene> registered("UserInfoScene");

UserInfoScene::MydataInfo UserInfoScene::MydataInfo::read(JSON::Value user)
{
    MydataInfo info;
    const JSON::FieldReader read(user);
    read("nickname", info.nickname);
    read("comment", info.comment);
    read("level", info.level);
    read("code", info.code);
    read("leader_card", info.leader, GameStruct::createUserCardInfo);
    read("honor", info.honor, HonorInfo::createHonorInfo);
    read("honors", info.honors, HonorInfo::createHonorInfo);
    return info;
}

void UserInfoScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::showTitle(this, "プロフィール");
    MainFrame::showFoot(this, "menu", "user_info");
    ask(Method::kGet, "/users/mydata.json", &UserInfoScene::mCreateUserInfoLayer);
}

void UserInfoScene::mCreateUserInfoLayer(JSON::Value answer)
{
    user_ = MydataInfo::read(answer.getValue("current_user"));
    addChild(UserInfoLayer::create(user_,
                                   {.nickname = bind(this, &UserInfoScene::mCreateUserInfoNicknameEditLayer),
                                    .comment = bind(this, &UserInfoScene::mCreateUserInfoCommentEditLayer),
                                    .honor = bind(this, &UserInfoScene::mCreateUserInfoHonorEditLayer)}),
             MainFrame::kNavibarZ);
}

// --- Changes

void UserInfoScene::mCreateUserInfoNicknameEditLayer()
{
    editor_ = UserInfoTextEditLayer::show(
        this,
        {.text = user_.nickname, .placeholder = "ニックネーム:", .longest = 100, .note = "※最大8文字です"},
        {.changed = [this](const std::string& text) { mUpdateNickname(text); },
         .cancelled = mReloadTopLayer});
}

void UserInfoScene::mCreateUserInfoCommentEditLayer()
{
    editor_ = UserInfoTextEditLayer::show(
        this, {.text = user_.comment, .placeholder = "コメント", .longest = 250, .note = "※最大36文字です"},
        {.changed = [this](const std::string& text) { mUpdateComment(text); }, .cancelled = mReloadTopLayer});
}

void UserInfoScene::mCreateUserInfoHonorEditLayer()
{
    editor_ = UserInfoHonorEditLayer::show(
        this, user_.honors, user_.honor.id,
        {.changed = [this](int32_t honorId) { mUpdateHonor(honorId); }, .cancelled = mReloadTopLayer});
}

void UserInfoScene::mUpdateNickname(const std::string& nickname)
{
    ask(Method::kPost, "/users", {{"nickname", nickname}},
        [nickname](UserInfoScene& screen, JSON::Value answer) {
            if (JSON::getString(answer, "status") == "ok") HeaderData::getData().setNickname(nickname);
            screen.didChange(answer);
        });
}

void UserInfoScene::mUpdateComment(const std::string& comment)
{
    ask(Method::kPost, "/users", {{"comment", comment}}, &UserInfoScene::didChange);
}

void UserInfoScene::mUpdateHonor(int32_t honorId)
{
    ask(Method::kPut, "/users/honor", {{"honor_id", int64_t{honorId}}}, &UserInfoScene::didChange);
}

void UserInfoScene::didChange(JSON::Value answer)
{
    if (JSON::getString(answer, "status") == "ok") return mReloadTopLayer();
    httpRefusedCallback({.message = JSON::getString(answer, "message")});
}

void UserInfoScene::httpRefusedCallback(const Refusal& refusal)
{
    if (!editor_) return refusal.tell(this, {}, bind(this, [] { popScene(); })); // there is nothing to show
    editor_->remove();
    refusal.tell(this, {}, bind(this, [] { mReloadTopLayer(); }));
}

/// The menu stays below.
void UserInfoScene::mReloadTopLayer()
{
    RedirectScene::setRedirectSceneID(Redirect::UserInfo);
    replaceScene<RedirectScene>();
}
