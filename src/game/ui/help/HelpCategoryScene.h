#pragma once

#include "game/core/json/JSON.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The help's first page: what there is help for. A choice opens its list, `HelpScene`.
class HelpCategoryScene : public gorvanBase::GXScene<HelpCategoryScene>,
                          public HttpJsonloaderDelegate<HelpCategoryScene> {
public:
    struct HelpCategoryInfo {
        int32_t id = 0;
        std::string title;

        static HelpCategoryInfo createHelpCategoryInfo(JSON::Value category);
    };

    void initScene() override;

private:
    void mShowHelpCategoryInfos(JSON::Value answer);

    std::vector<HelpCategoryInfo> categories_;
};
