#include "shop/diamonds/ShopScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "tests/engine/hand.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/support/MemoryAssets.h"
#include "tests/units/Shown.h"

namespace {

class Shop : public Requests {
    PlayerFiles files_;
};

} // namespace

TEST_F(Shop, NamesTheLawOnCommerceAsTheDictionaryDoes)
{
    paintPictures({"cmn_btn_tokusho.png"});
    const MemoryAssets texts{{{"dictionary_common.json", R"({"item_regulation": "おみせの きまり"})"}}};
    Installation::setAnswers([](const server::HttpRequest&) { return server::HttpResponse{.body = "{}"}; });
    ScreenRegister::open("ShopScene");
    EXPECT_TRUE(until([] {
        engine::Hand::tap({160, 379});
        return textsIn(ShopScene::thisInstance()).find("おみせの きまり") != std::string::npos;
    }));
}
