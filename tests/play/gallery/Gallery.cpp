/*
 * Launching registers the archives, the loose files and the fonts, then pushes a single scene that
 * serves as the menu. That scene sends two requests in a row, and the answer to the second fills
 * the session, the network key and the header's user data. Only then are the buttons built, one
 * for each entry of the exhibit lists. A tap calls the entry's function with the menu scene as its
 * argument, so an exhibit can open on top of the menu or push a scene of its own.
 */
#include "tests/play/gallery/Gallery.h"

#include "engine/director/director.h"
#include "engine/files/files.h"
#include "engine/text/fonts.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/ui/GameFiles.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/GXScene.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "tests/play/gallery/Exhibits.h"

#include <filesystem>

using namespace engine;
using gorvanBase::util::GlobalNtyPool;

namespace {

/// A page of buttons, one an exhibit. A new player logs in first, so that screens can be shown that ask the
/// server.
class HallScene : public gorvanBase::GXScene<HallScene>, public HttpJsonloaderDelegate<HallScene> {
public:
    void initScene() override
    {
        addChild(Sprite::createOrEmpty("cmn_bg_0002.png"), -1);
        // This relies on the background being the scene's first child at this point.
        children()[0]->setPosition(160, 240);
        post("/users/register", kRegister);
    }

    // Both requests end here, told apart by the identifier given to post(). The answer to the
    // first is not read; it only sets off the second.
    void httpSuccessCallback(const HttpConnector& connector) override
    {
        if (connector.identifier == kRegister) return post("/users/sessions", kLogIn);
        const auto answer = connector.answer();
        PersonalDatabase::getInstance()->setSession(answer.getValue("session_id").asString());
        GorvanKeyKemo::setNetworkKey(answer.getValue("gx159_key").asString());
        UserInfo user;
        GameStruct::createUserInfo(answer.getValue("current_user"), user);
        HeaderData::getData().initData(user);
        open();
    }

private:
    enum Request { kRegister, kLogIn };

    void post(const char* path, Request request)
    {
        setHttpConnector(Method::kPost, GameData::getInstance().toAppUrl(path),
                         R"({"uuid":"a visitor of the gallery"})", request);
    }

    void open()
    {
        std::vector<Ref<MenuItem>> buttons;
        for (const auto& exhibits : {dialogExhibits(), elementExhibits(), barExhibits(), pieceExhibits(),
                                     unitExhibits(), unitListExhibits(), filterExhibits(), teamExhibits(),
                                     resultExhibits(), gachaExhibits(), titleExhibits()})
            for (const Exhibit& exhibit : exhibits)
                buttons.push_back(button(exhibit, buttons.size()));
        addChild(MenuSpriteButtonKemo::create(buttons));
    }

    Ref<MenuItem> button(const Exhibit& exhibit, size_t index)
    {
        constexpr Size kSize{76, 24};
        constexpr size_t kColumns = 4;
        Ref<NineSlice> ground = Ny9Sprite::createWithFile("cmn_btn_base_red.png", 30, 40);
        ground->setContentSize(kSize);
        Ref<KemoLabelTTF> name = KemoLabelTTF::create(exhibit.name, "TT_NewCezanne-B", 11);
        name->setPosition(kSize.width / 2, kSize.height / 2 + 1);
        name->shortenWidth(kSize.width - 10);
        ground->addChild(name);
        Ref<MenuItemSpriteButton> item =
            MenuItemSpriteButton::create(ground, bind(this, [this, exhibit] { exhibit.show(this); }));
        item->setIsRapid(true);
        // The whole-number division gives the row: index 5 is column 1 of row 1, so it lies at
        // (120, 439).
        item->setPosition(40 + 80 * static_cast<float>(index % kColumns),
                          465 - 26 * static_cast<float>(index / kColumns));
        return item;
    }
};

} // namespace

bool Gallery::launched()
{
    GlobalNtyPool::initalize(GorvanKeyKemo::getResourceKey().get());
    for (const char* archive : {"BOOT.DAT", "DATA.DAT"})
        GlobalNtyPool::attach(archive);
    useGameFiles();
    // The rest would have to be downloaded.
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    // Going up twice drops the program's name and its folder: build/bin/gallery gives build.
    const auto build = program.parent_path().parent_path();
    Files::setFolder(build / "made");
    // The iterator throws if the folder does not exist, so it has to be there even when it is
    // empty.
    for (const auto& file : std::filesystem::recursive_directory_iterator(build / "download"))
        if (file.path().extension() == ".nty") GlobalNtyPool::attach(file.path());
    for (const char* font : {"TT_NewCezanne-M", "TT_NewCezanne-B", "TT_TelopMin-B", "TT_TelopMin-H",
                             "Formal436BT-Regular", "fallback"})
        Fonts::add(font, std::string(font) + ".ttf");
    // The name must be one that the loop above has added.
    Fonts::addFallback("fallback");
    Director::get().push(HallScene::scene());
    return true;
}
