#include "game/ui/dialog/QuestDialogs.h"

#include "engine/director/view.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Point kCentre = View::kCentre;

void addPanel(Node* dialog, const std::string& picture, Size size)
{
    Sprite* panel = put(dialog, picture, kCentre);
    const Size scale = UtilFunc::getResizedRatio(panel->contentSize(), size);
    panel->setScale(scale.width, scale.height);
}

} // namespace

QuestDialog::QuestDialog(int resultOfBackKey) : ModalLayer(Motion()), resultOfBackKey_(resultOfBackKey) {}

void QuestDialog::mShowDialog(Node* parent)
{
    takeInput(parent, kPlace);
    parent->addChild(this, kPlace);
}

bool QuestDialog::backKey()
{
    answer(resultOfBackKey_);
    return true;
}

void QuestDialog::answer(int result)
{
    if (isAnswered_) return;
    isAnswered_ = true;
    result_ = result;
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    answered_(this);
}

bool QuestStartDialog::init()
{
    constexpr Size kPanel{260, 90};
    addPanel(this, "quest_map_layout_0004.png", kPanel);
    const auto button = [this](const char* picture, int result) {
        return MenuItemSpriteButton::create(picture, bind(this, [this, result] { answer(result); }));
    };
    const Ref<MenuItemSpriteButton> yes = button("quest_map_layout_0005.png", kYes);
    const Ref<MenuItemSpriteButton> no = button("quest_map_layout_0006.png", kNo);
    const float width = yes->contentSize().width;
    const float left = kCentre.x - kPanel.width / 2 + (kPanel.width - 2 * width) / 3;
    yes->setPosition(left + width / 2, kCentre.y - 15);
    no->setPosition(left + width + width / 2, kCentre.y - 15);
    addChild(MenuSpriteButtonKemo::create({yes, no}), 0, kPlace);
    return QuestDialog::init();
}

Ref<QuestStageDialog> QuestStageDialog::createDialog(const std::string& title,
                                                     const std::vector<std::string>& entries)
{
    Ref<QuestStageDialog> dialog = make<QuestStageDialog>();
    dialog->mSetDialog(title, entries);
    return dialog;
}

void QuestStageDialog::mSetDialog(const std::string& title, const std::vector<std::string>& entries)
{
    constexpr Size kPanel{300, 360};
    constexpr float kLineDistance = 35;
    addPanel(this, "mypage_topics_ marquee.png", kPanel); // the space belongs there
    const KemoLabelTTF* heading = put(this, KemoLabelTTF::create(title, "TT_NewCezanne-M", 25),
                                      {kCentre.x, kCentre.y + kPanel.height / 2 - 40}, Anchor::kTop);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const auto addLine = [&](const std::string& text, float y, Point anchor, int result) {
        const Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, "TT_NewCezanne-M", 20);
        put(menu, MenuItemSpriteButton::create(label, bind(this, [this, result] { answer(result); })),
            {kCentre.x, y}, anchor);
    };
    float y = heading->position().y - heading->contentSize().height - 20;
    for (size_t i = 0; i < entries.size(); ++i, y -= kLineDistance)
        addLine(entries[i], y, Anchor::kTop, int(i));
    addLine("閉じる", kCentre.y - kPanel.height / 2 + 60, Anchor::kCentre, kNone);
    addChild(menu, 0, kPlace);
}
