#include "game/ui/web/WebPageScene.h"

#include "game/core/net/HttpManager.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/settings/GameData.h"
#include "game/ui/dialog/KemoDialog.h"

std::map<std::string, std::string> pageHeaders(const std::string& url)
{
    std::map<std::string, std::string> headers{{"USER-AGENT", HttpManager::getUserAgent()}};
    if (GameData::getInstance().isAppUrl(url))
        headers["X-SESSION"] = PersonalDatabase::getInstance()->getSession();
    return headers;
}

void tellOfBrokenPage(engine::Node* screen, const engine::Callback& read)
{
    const engine::Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK("通信エラーが発生しました\n電波状況の良好な場所でお試しください");
    dialog->mSetTarget(read);
    dialog->mShowDialog(screen);
}
