#pragma once

#include "game/core/json/JSON.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The helps of one category. A choice opens `HelpDetailScene`.
///
///     HelpScene::mSetHelpCategoryId(kRingExchange);
///     ScreenRegister::open("HelpScene", ScreenChange::Push);
class HelpScene : public gorvanBase::GXScene<HelpScene>, public HttpJsonloaderDelegate<HelpScene> {
public:
    /// Which category is shown next.
    static void mSetHelpCategoryId(int32_t id) { sCategoryId = id; }
    static int32_t mGetHelpCategoryId() { return sCategoryId; }

    struct HelpInfo {
        int32_t id = 0;
        std::string title;
        std::string body;
        int32_t helpCategoryId = 0;
        std::string helpCategoryTitle;

        static HelpInfo createHelpInfo(JSON::Value help);
    };

    void initScene() override;

private:
    void mShowHelpInfos(JSON::Value answer);

    static inline int32_t sCategoryId = 0;

    std::vector<HelpInfo> helps_;
};
