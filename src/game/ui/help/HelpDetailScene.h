#pragma once

#include "game/core/json/JSON.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// One help, as a popup over an empty page. Closing it leads back.
///
///     HelpDetailScene::mSetHelpId(kDailyMissionHelp);
///     ScreenRegister::open("HelpDetailScene", ScreenChange::Push);
class HelpDetailScene : public gorvanBase::GXScene<HelpDetailScene>,
                        public HttpJsonloaderDelegate<HelpDetailScene> {
public:
    /// Which help is shown next. Who opens one from outside the help needs no category.
    static void mSetHelpCategoryId(int32_t id) { sCategoryId = id; }
    static int32_t mGetHelpCategoryId() { return sCategoryId; }
    static void mSetHelpId(int32_t id) { sHelpId = id; }
    static int32_t mGetHelpId() { return sHelpId; }

    struct HelpInfo {
        int32_t id = 0;
        std::string title;
        std::string body;
        int32_t helpCategoryId = 0;

        static HelpInfo createHelpInfo(JSON::Value help);
    };
    const std::string& getBody() const { return help_.body; }

    void initScene() override;

private:
    void showHelp(JSON::Value answer);

    static inline int32_t sCategoryId = 0;
    static inline int32_t sHelpId = 0;

    HelpInfo help_;
};
