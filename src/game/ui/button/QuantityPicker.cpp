#include "game/ui/button/QuantityPicker.h"

#include "game/core/screen/GXSceneBaseScene.h"
#include "game/core/text/fill.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/ShrinkingButton.h"
#include "game/ui/dialog/ModalLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"

#include <algorithm>

using namespace engine;
using namespace gorvanApp::ui;

namespace {

/// The list over the screen. A tap beside it, or the back key, closes it.
class PullDown : public ModalLayer, private CXListViewEventListener {
public:
    static constexpr int kZ = 100'000;

    explicit PullDown(std::function<void(size_t row)> picked) : ModalLayer({}), picked_(std::move(picked)) {}

    SelectorList* show(Node* screen, const std::vector<std::string>& texts, int ticked, int rowsSeen)
    {
        takeInput(screen);
        screen->addChild(this, kZ);
        setTouchMode(TouchMode::Single);
        setTouchable(true);
        const int rows = std::min(static_cast<int>(texts.size()), rowsSeen);
        Ref<SelectorList> list = UtilFunc::makeSelectorList({}, rows, texts, ticked, this);
        addChild(list);
        list->show();
        return list_ = list;
    }

private:
    bool touchBegan(Touch* touch) override { return !list_->bounds().contains(toLocal(touch->location())); }
    void touchEnded(Touch*) override { close(); }
    bool backKey() override
    {
        close();
        return true;
    }
    void itemTouchSelected(CXListView*, CXListViewEventArgs* args) override
    {
        close();
        picked_(args->item->getIndex());
    }
    void close()
    {
        giveTouchesBack();
        giveBackKeyBack();
        remove();
    }

    std::function<void(size_t row)> picked_;
    SelectorList* list_ = nullptr; // child
};

} // namespace

QuantityPicker::QuantityPicker(Options options, Changed changed)
    : options_(std::move(options)), changed_(std::move(changed))
{
}

bool QuantityPicker::init()
{
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    if (options_.row) menu->setTouchPriority(KemoScrollMenu::kPriority);
    addChild(menu);
    box_ = put(menu, createShrinkingButton(options_.boxImage, bind(this, &QuantityPicker::showList)), {});
    const bool isUpright = options_.isUpright;
    const Point edge = isUpright ? Point{0, box_->contentSize().height} : Point{middleOf(box_).x, 0};
    minus_ = put(menu,
                 createShrinkingButton("cpn_btn_minus_on.png", bind(this, [this] { step(-1); }),
                                       "cpn_btn_minus_off.png"),
                 -edge, isUpright ? Anchor::kCentre : Anchor::kRight);
    plus_ = put(
        menu,
        createShrinkingButton("cpn_btn_plus_on.png", bind(this, [this] { step(1); }), "cpn_btn_plus_off.png"),
        edge, isUpright ? Anchor::kCentre : Anchor::kLeft);
    number_ = put(this, KemoLabelTTF::create("", {.size = options_.fontSize, .colour = kBlack}), {});
    setValue(value());
    return Node::init();
}

void QuantityPicker::setValue(int value)
{
    options_.value = std::max(options_.least, std::min(value, options_.limit));
    number_->setText(fill(options_.text, {options_.value}));
    number_->setScale(1);
    number_->shortenWidth(box_->contentSize().width - 6);
    minus_->setEnabled(options_.value > options_.least);
    plus_->setEnabled(options_.value < options_.limit);
    box_->setEnabled(options_.hasList && (options_.row || options_.limit > options_.least));
}

void QuantityPicker::setLimit(int limit)
{
    options_.limit = limit;
    setValue(value());
}

void QuantityPicker::pick(int picked)
{
    const int before = value();
    setValue(picked);
    if (value() != before && changed_) changed_(value());
}

void QuantityPicker::step(int direction)
{
    int next = value() + direction;
    if (options_.hasOnlyOffered) {
        std::vector<int> values = offeredValues();
        std::ranges::sort(values);
        if (direction > 0) {
            const auto above = std::ranges::upper_bound(values, value());
            if (above == values.end()) return;
            next = *above;
        } else {
            const auto here = std::ranges::lower_bound(values, value());
            if (here == values.begin()) return;
            next = *std::prev(here);
        }
    }
    pick(next);
}

std::vector<int> QuantityPicker::offeredValues() const
{
    constexpr size_t kLongestList = 1000; // whatever an answer claims that the player has
    std::vector<int> values = options_.offered;
    if (values.empty())
        for (int value = options_.least; value <= options_.limit && values.size() < kLongestList; ++value)
            values.push_back(value);
    std::erase_if(values, [&](int value) { return value < options_.least || value > options_.limit; });
    return values;
}

void QuantityPicker::showList()
{
    const std::vector<int> values = offeredValues();
    Node* screen = gorvanBase::GXSceneBaseScene::runningLayer();
    if (values.empty() || !screen) return;
    const Point foot = box_->toWorld({middleOf(box_).x, 0});
    const float top = options_.row ? options_.row->opening() : foot.y;
    std::vector<std::string> texts;
    for (int value : values)
        texts.push_back(std::to_string(value));
    const auto ticked = static_cast<int>(std::ranges::find(values, value()) - values.begin());

    Ref<PullDown> pullDown = make<PullDown>([picker = Weak<QuantityPicker>(this), values](size_t row) {
        if (picker) picker->pick(values[row]);
    });
    SelectorList* list = pullDown->show(screen, texts, ticked, options_.rowsSeen);
    const Size size = list->contentSize();
    list->setPosition(std::clamp(foot.x - size.width / 2, 0.0f, screen->contentSize().width - size.width),
                      std::max(top - size.height, 0.0f));
}
