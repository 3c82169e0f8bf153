#include "game/ui/download/FreshResources.h"

#include "game/core/resources/ResourceAttachController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"

using namespace engine;
using gorvanBase::GXSceneBaseLayer;

namespace {

constexpr const char* kNoConnection = "通信エラーが発生しました\n電波状況の良好な場所でお試しください。";

bool isStoryAttached(uint64_t scenario)
{
    const auto* containers = Resource::ResourceAttachController::getInstance();
    return scenario == 0 ? containers->isAttachedAdvResource() : containers->isAttachedAdvResource(scenario);
}

} // namespace

void FreshResources::check(GXSceneBaseLayer* screen, Redirect comeBackTo, const Callback& then,
                           std::optional<uint64_t> story)
{
    Ref<FreshResources> check = make<FreshResources>(screen, comeBackTo, then);
    check->story_ = story;
    screen->addChild(check);
    check->start();
}

void FreshResources::checkGasha(GXSceneBaseLayer* screen, Redirect comeBackTo, const Callback& then)
{
    Ref<FreshResources> check = make<FreshResources>(screen, comeBackTo, then);
    check->needsGasha_ = true;
    screen->addChild(check);
    check->start();
}

FreshResources::FreshResources(GXSceneBaseLayer* screen, Redirect comeBackTo, Callback then)
    : screen_(screen), comeBackTo_(comeBackTo), then_(std::move(then))
{
}

void FreshResources::start()
{
    loading_ = lockForLoading(screen_);
    if (!ResourceListDownloadDriver::getInstance()->start(this)) resourceListDownloadProcessError();
}

bool FreshResources::fetchDamaged(Redirect comeBackTo)
{
    using Resource::ResourceAttachController;
    if (ResourceAttachController::getInstance()->getStatus() != ResourceAttachController::kFailed)
        return false;
    ResourceDownloadScene::setRedirectSceneID(comeBackTo);
    ScreenRegister::open("ResourceDownloadScene");
    return true;
}

void FreshResources::resourceListDownloadProcessFinish(bool isChanged)
{
    if (isChanged || (story_ && !isStoryAttached(*story_))) {
        if (story_) {
            ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kStory);
            ResourceDownloadScene::setDownloadScenarioID(*story_);
        }
        ResourceDownloadScene::setRedirectSceneID(comeBackTo_);
        ScreenRegister::open("ResourceDownloadScene");
        return;
    }
    resourceAttachWait();
}

void FreshResources::resourceAttachWait()
{
    if (fetchDamaged(comeBackTo_)) return;
    if (needsGasha_ && !Resource::ResourceAttachController::getInstance()->isAttachedGashaResource())
        return after<&FreshResources::resourceAttachWait>(0);
    then_();
    loading_ = nullptr; // only now: what the screen has asked for meanwhile has its own
    remove();
}

void FreshResources::resourceListDownloadProcessError()
{
    loading_ = nullptr; // the player is asked now
    Ref<KemoDialog> dialog = KemoDialog::createDialogOK(kNoConnection);
    dialog->mSetTarget(this, &FreshResources::start);
    dialog->mShowDialog(screen_);
}
