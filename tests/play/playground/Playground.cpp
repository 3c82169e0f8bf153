#include "tests/play/playground/Playground.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/files/files.h"
#include "engine/sprite/nine_slice.h"
#include "engine/sprite/sprite.h"
#include "engine/text/fonts.h"
#include "engine/text/label.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/menu.h"
#include "engine/ui/scroll_view.h"
#include "framework/ui/CXToast.h"
#include "tests/play/playground/Pages.h"
#include "tests/play/playground/Pictures.h"

#include <fstream>
#include <iterator>

using namespace engine;

namespace {

constexpr char kFont[] = "body";
constexpr char kFontFile[] = "/usr/share/fonts/opentype/mplus/Mplus2-Medium.otf";
constexpr Colour kInk{60, 44, 30};
constexpr Size kSmallButton{90, 36};
constexpr Rect kStretch{10, 10, 4, 4}; // the middle of a button's picture

Ref<Node> face(const std::string& picture, const std::string& text, Size size)
{
    Ref<NineSlice> ground = NineSlice::create(picture, kStretch);
    ground->setContentSize(size);
    Ref<Label> label = Label::create(text, kFont, 14);
    label->setPosition(size.width / 2, size.height / 2);
    ground->addChild(label);
    return ground;
}

Ref<MenuItem> button(const std::string& text, Point at, Callback tapped, Size size = {130, 36})
{
    Ref<MenuItem> item =
        MenuItem::create(face("button.png", text, size), face("button_pressed.png", text, size));
    item->setPosition(at);
    item->onTap(std::move(tapped));
    return item;
}

/// A message over the screen, which it keeps from touches.
class Popup : public Layer {
public:
    static Ref<Popup> create() { return make<Popup>(); }

    bool init() override
    {
        setTouchable(true);
        setTouchMode(TouchMode::Single);
        setHearsBackKey(true);
        addChild(ColorLayer::create(kBlack, 128));
        Ref<NineSlice> panel = NineSlice::create("panel.png", Rect{12, 12, 8, 8});
        panel->setContentSize({260, 160});
        panel->setPosition(View::kCentre);
        addChild(panel);
        Ref<Label> text = Label::create("This lies over everything.\nガマ王が あらわれた！", kFont, 14);
        text->setFillColour(kInk);
        text->setPosition(View::kCentre + Point{0, 30});
        addChild(text);
        addChild(Menu::create({button("Close", {0, -40}, bind(this, &Popup::close))}));
        run(eased(scaleTo(0.2f, 1), easeOut(2)));
        setScale(0.2f);
        return Layer::init();
    }

    bool touchBegan(Touch*) override { return true; }
    bool backKey() override
    {
        close();
        return true;
    }

private:
    void close() { remove(); }
};

/// One of everything.
class SampleScene : public Scene {
public:
    static Ref<SampleScene> create() { return make<SampleScene>(); }

    bool init() override
    {
        addChild(ColorLayer::create({70, 110, 96}, 255), -1);
        addTitle();
        addCoins();
        addList();
        addNameBox();
        addChild(Menu::create({
            button("Popup", {-100, -205}, bind(this, &SampleScene::showPopup), kSmallButton),
            button("Save", {0, -205}, bind(this, &SampleScene::save), kSmallButton),
            button("Page", {100, -205}, bind(this, &SampleScene::showPage), kSmallButton),
        }));
        return Scene::init();
    }

private:
    void addTitle()
    {
        Ref<Label> title = Label::create("Playground", kFont, 28);
        title->setOutline(kInk, 1.5f);
        title->setPosition(160, 450);
        addChild(title);
        taps_ = Label::create("tapped: nothing", kFont, 12);
        taps_->setPosition(160, 424);
        addChild(taps_);
    }

    void addCoins()
    {
        for (int i = 0; i < 5; ++i) {
            Ref<Sprite> coin = Sprite::create("coin.png");
            coin->setPosition(40.0f + 60.0f * static_cast<float>(i), 380);
            coin->run(
                forever(sequence({delay(0.1f * static_cast<float>(i)), jumpBy(0.5f, {}, 16), delay(0.5f)})));
            coin->run(forever(rotateBy(2, 360)));
            addChild(coin);
        }
    }

    void addList()
    {
        constexpr int kRows = 20;
        constexpr float kRowHeight = 40;
        constexpr Size kView{280, 190};
        Ref<Node> rows = Node::create();
        rows->setContentSize({kView.width, kRows * kRowHeight});
        std::vector<Ref<MenuItem>> items;
        for (int row = 0; row < kRows; ++row) {
            const std::string name = "Row " + std::to_string(row + 1);
            const float y = kRowHeight * (static_cast<float>(kRows - row) - 0.5f);
            items.push_back(button(name, {kView.width / 2, y}, bind(this, [this, name] { show(name); }),
                                   {kView.width - 8, 34}));
        }
        Ref<Menu> menu = Menu::create(items);
        menu->setPosition(0, 0);
        menu->setTouchPriority(1); // the list takes the finger first, and lets it go on
        menu->setSwallowsTouches(false);
        rows->addChild(menu);

        Ref<ScrollView> list = ScrollView::create(kView, rows);
        list->setDirection(ScrollView::Direction::Vertical);
        list->setPosition(20, 140);
        list->setOffset({0, kView.height - kRows * kRowHeight});
        addChild(list);
    }

    void addNameBox()
    {
        Ref<NineSlice> ground = NineSlice::create("panel.png", Rect{12, 12, 8, 8});
        Ref<EditBox> box = EditBox::create({200, 32}, ground, kFont, 14);
        box->setTextColour(kInk);
        box->setPlaceholder("your name");
        box->setPosition(160, 105);
        addChild(box);
    }

    void show(const std::string& what) { taps_->setText("tapped: " + what); }
    void showPopup() { addChild(Popup::create(), 10); }
    void showPage()
    {
        openPage(bind(this, [this] { show("Close"); }));
    }
    void save()
    {
        show("Save");
        gorvanApp::ui::CXToast::showMessage("saved", 0, 1);
    }

    Ref<Label> taps_;
};

} // namespace

bool Playground::launched()
{
    std::ifstream font(kFontFile, std::ios::binary);
    Fonts::add(kFont, Bytes{std::istreambuf_iterator<char>(font), {}});
    paintPictures();
    Director::get().push(SampleScene::create());
    return true;
}
