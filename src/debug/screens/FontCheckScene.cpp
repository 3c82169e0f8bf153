/*
 * Draws sample text in a chosen font and switches between two views of it. The font names are
 * labels that serve both as buttons and as data, since a label's text is the name handed to the
 * font setter. One touch handler sorts a lifted finger into three cases: leave, choose a font, or
 * change the view. A chosen font goes to both views at once, so the hidden one is up to date when
 * it is shown.
 */
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr const char* kFonts[] = {"Formal436BT-Regular", "TT_NewCezanne-M", "TT_NewCezanne-B",
                                  "TT_TelopMin-B", "TT_TelopMin-H"};
constexpr const char* kSample =
    "あのイーハトーヴォの\nすきとおった風、\n夏でも底に冷たさをもつ青いそら、\n"
    "うつくしい森で飾られたモリーオ市、\n郊外のぎらぎらひかる草の波。\n紙辻飴葛蛸鯖鰯噌庖箸\n"
    "ABCDEFGHIJKLM\nabcdefghijklm\n1234567890\n";

/// The game's fonts: a tap on a name shows the samples in it, a tap beside the names changes between a text
/// and three labels with the rectangles that they fill.
class FontCheckScene : public gorvanBase::GXScene<FontCheckScene> {
    void initScene() override
    {
        constexpr float kTop = 30, kGap = 5, kBetweenBoxes = 40;
        float y = View::kDesign.height - kTop;
        for (const char* font : kFonts) {
            Label* name = put(this, Label::create(font, "arial", 20), {View::kCentre.x, y});
            names_.push_back(name);
            y -= 1.2f * name->contentSize().height;
        }
        y -= kGap;
        sample_ = put(this, Label::create(kSample, "arial", 16), {View::kCentre.x, y}, Anchor::kTop);

        alignments_ = put(this, Node::create(), {}, Anchor::kLowerLeft);
        // Hidden at first while the sample is visible; touchEnded() flips both together, so one of
        // the two is in sight at a time.
        alignments_->setVisible(false);
        y -= 30;
        for (const char* text : {"上揃え", "中央揃え", "下揃え"}) {
            const auto label = Label::create(text, "arial", 18, {}, Align::Centre, VerticalAlign::Bottom);
            const Ref<ColorLayer> box = ColorLayer::create({0, 150, 255}, 255, label->contentSize());
            box->setCornerPlaced(false);
            // The label goes one layer above its box at the same point. The pair is kept so that
            // fontChange() can fit the box to the label again.
            boxes_.push_back({put(alignments_, box, {View::kCentre.x, y}),
                              put(alignments_, label, {View::kCentre.x, y}, Anchor::kCentre, 1)});
            y -= label->contentSize().height + kBetweenBoxes;
        }
        end_ =
            put(this, Label::create("END", "arial", 24), {View::kDesign.width - 10, 10}, Anchor::kLowerRight);

        // Comes after the sample and the boxes are made, since fontChange() writes to them.
        fontChange(names_[1]);
        setTouchMode(TouchMode::Single);
        setTouchable(true);
    }

    void fontChange(Label* chosen)
    {
        for (Label* name : names_)
            name->setFillColour(name == chosen ? Colour{255, 0, 0} : kWhite);
        sample_->setFont(chosen->text());
        for (const auto& [box, label] : boxes_) {
            label->setFont(chosen->text());
            // Another font can give the label another size, and the box has to follow it to show
            // the space that the text takes.
            box->setContentSize(label->contentSize());
        }
    }

    bool touchBegan(Touch*) override { return true; }
    void touchEnded(Touch* touch) override
    {
        const auto isTouched = [at = touch->location()](Node* node) { return node->bounds().contains(at); };
        // Where the finger is lifted decides, not where it came down, because touchBegan() accepts
        // any touch.
        if (isTouched(end_)) {
            ScreenRegister::open("DebugScene");
            return;
        }
        const auto name = std::ranges::find_if(names_, isTouched);
        if (name != names_.end()) return fontChange(*name);
        sample_->setVisible(!sample_->isVisible());
        alignments_->setVisible(!alignments_->isVisible());
    }

    // Below it in the tree.
    std::vector<Label*> names_;
    Label *sample_ = nullptr, *end_ = nullptr;
    Node* alignments_ = nullptr;
    std::vector<std::pair<Node*, Label*>> boxes_;
};

const RegisteredScreen<FontCheckScene> registered("FontCheckScene");

} // namespace
