#include "tests/play/gallery/Gallery.h"

#include "engine/director/director.h"
#include "engine/files/files.h"
#include "engine/text/fonts.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "tests/play/gallery/Exhibits.h"

#include <filesystem>

using namespace engine;

namespace {

/// A page of buttons, one an exhibit.
class HallScene : public gorvanBase::GXScene<HallScene> {
public:
    void initScene() override
    {
        addChild(Sprite::createOrEmpty("cmn_bg_0002.png"), -1);
        children()[0]->setPosition(160, 240);
        std::vector<Ref<MenuItem>> buttons;
        for (const auto& exhibits : {dialogExhibits(), elementExhibits(), barExhibits()})
            for (const Exhibit& exhibit : exhibits)
                buttons.push_back(button(exhibit, buttons.size()));
        addChild(MenuSpriteButtonKemo::create(buttons));
    }

private:
    Ref<MenuItem> button(const Exhibit& exhibit, size_t index)
    {
        constexpr Size kSize{100, 26};
        constexpr size_t kColumns = 3;
        Ref<NineSlice> ground = Ny9Sprite::createWithFile("cmn_btn_base_red.png", 30, 40);
        ground->setContentSize(kSize);
        Ref<KemoLabelTTF> name = KemoLabelTTF::create(exhibit.name, "TT_NewCezanne-B", 11);
        name->setPosition(kSize.width / 2, kSize.height / 2 + 1);
        ground->addChild(name);
        Ref<MenuItemSpriteButton> item =
            MenuItemSpriteButton::create(ground, bind(this, [this, exhibit] { exhibit.show(this); }));
        item->setIsRapid(true);
        item->setPosition(55 + 105 * static_cast<float>(index % kColumns),
                          460 - 30 * static_cast<float>(index / kColumns));
        return item;
    }
};

} // namespace

bool Gallery::launched()
{
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    Files::setFolder(program.parent_path().parent_path() / "made");
    for (const char* font : {"TT_NewCezanne-M", "TT_NewCezanne-B", "TT_TelopMin-B", "TT_TelopMin-H",
                             "Formal436BT-Regular", "fallback"})
        Fonts::add(font, std::string(font) + ".ttf");
    Fonts::addFallback("fallback");
    Director::get().push(HallScene::scene());
    return true;
}
