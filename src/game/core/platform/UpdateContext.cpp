/*
 * Registers the caller's callback before it opens the store page, so that a result told at once
 * already finds it.
 */
#include "game/core/platform/UpdateContext.h"

#include "framework/platform/SystemDispatchers.h"
#include "game/core/settings/Deployment.h"

void UpdateContext::startUpdate(std::function<void(int)> checked)
{
    gorvanBase::setCallbackForCheckUpdate(std::move(checked));
    const Deployment& settings = Deployment::get();
    gorvanBase::execUpdate(settings.service("apple_store_page"), settings.service("store_page"));
}
