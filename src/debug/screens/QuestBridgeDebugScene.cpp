/*
 * Takes a six-digit quest number from an edit box and opens the download screen with the bridge as
 * its next stop. A finished edit ends in one of two states: a valid number with the two start
 * buttons, or a red warning without them. The number is static, so it outlives the screen and is
 * filled in again on the next visit. The settings for the bridge and the download are made before
 * the screen changes.
 */
#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/menu.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "quest/start/QuestBridgeScene.h"

#include <charconv>

using namespace engine;

namespace {

/// Plays the bridge to a quest, or to its boss, for the quest whose number is typed.
class QuestBridgeDebugScene : public gorvanBase::GXScene<QuestBridgeDebugScene> {
    enum Tag { kWarningTag = 1, kBackMenuTag = 2, kBridgeMenuTag = 4 };
    static constexpr Point kBox{View::kCentre.x, View::kDesign.height - 40};

    void initScene() override
    {
        DungeonData::deleteData();
        const Ref<EditBox> box = EditBox::create(
            {160, 40}, Ny9Sprite::createWithFile("debug_edit_box.png", 33), "TT_NewCezanne-M", 16);
        box->setTextColour(kBlack);
        box->setPlaceholder("QuestID:");
        box->setMaxLength(8);
        box->setKeyboard(Keyboard::Number, ReturnKey::Done);
        // An edit starts from an empty box. Leaving it empty therefore counts as a missing number
        // and takes the buttons away.
        box->onBegan(bind(this, [this] { box_->setText(""); }));
        box->onEnded(bind(this, &QuestBridgeDebugScene::editBoxEditingDidEnd));
        box_ = put(this, box, kBox);

        constexpr const char* kBackPicture = "cmn_btn_back.png";
        const Ref<Sprite> pressed = Sprite::createOrEmpty(kBackPicture);
        pressed->setColour({102, 102, 102});
        const Ref<MenuItem> back = MenuItem::create(Sprite::createOrEmpty(kBackPicture), pressed);
        back->setPosition(View::kDesign.width * 0.3f, 20);
        back->onTap(bind(this, [] { ScreenRegister::open("DebugScene"); }));
        const Ref<Menu> menu = Menu::create({back});
        menu->setPosition(0, 0);
        addChild(menu, 1, kBackMenuTag);

        // A negative number means that none has been typed yet, so there are no buttons to show.
        if (msQuestID < 0) return;
        box_->setText(std::to_string(msQuestID));
        setMenuLabel();
    }

    void setMenuLabel()
    {
        // Buttons that are there already can stay for a new number, as openBridge() looks it up at
        // the tap.
        if (child(kBridgeMenuTag)) return;
        const Ref<Menu> menu = Menu::create();
        float y = 0;
        for (const auto& [text, type] : {std::pair("StartBridge", QuestBridgeScene::kStart),
                                         std::pair("BossBridge", QuestBridgeScene::kBoss)}) {
            const Ref<MenuItem> item = MenuItem::create(Label::create(text, "TT_NewCezanne-M", 24));
            item->setPosition(0, y);
            item->onTap(bind(this, [type = type] { openBridge(type); }));
            menu->addChild(item);
            y += item->contentSize().height;
        }
        addChild(menu, 1, kBridgeMenuTag);
    }

    void editBoxEditingDidEnd()
    {
        removeChild(kWarningTag);
        const std::string& text = box_->text();
        int quest = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), quest);
        // Asked before the parse error, because an empty text fails to parse too and would get the
        // message about invalid characters.
        if (text.empty()) return warn("6桁でクエストidを指定してください。");
        // Parsing stops at the first character that is no digit: "1234a" gives 1234 without an
        // error, and the end pointer alone tells of the rest.
        if (error != std::errc() || end != text.data() + text.size())
            return warn("無効な文字が指定されています。");
        // Checks the value and not the length: "00123456" passes as 123456, while "001234" is 1234
        // and fails.
        if (quest < 100'000 || quest > 999'999) return warn("6桁でお願いします。");
        msQuestID = quest;
        box_->setText(std::to_string(quest)); // without leading zeros
        setMenuLabel();
    }

    void warn(const char* text)
    {
        // msQuestID keeps the last valid number. Without this it could still be played after a
        // wrong entry.
        removeChild(kBridgeMenuTag);
        put(this, KemoLabelTTF::create(text, {.size = 15, .colour = {255, 0, 0}}), kBox - Point{0, 40},
            Anchor::kCentre, 0, kWarningTag);
    }

    static void openBridge(QuestBridgeScene::kType type)
    {
        constexpr int kQuestsOfScenario = 100;
        QuestBridgeScene::setType(type, msQuestID);
        QuestBridgeScene::returnOnceTo("QuestBridgeDebugScene");
        ResourceDownloadScene::setRedirectSceneID(Redirect::QuestBridge);
        ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kStory);
        // The scenario is the quest number without its last two digits: 123456 / 100 gives 1234.
        ResourceDownloadScene::setDownloadScenarioID(msQuestID / kQuestsOfScenario);
        ScreenRegister::open("ResourceDownloadScene");
    }

    static inline int msQuestID = -1; ///< the last one that was typed
    EditBox* box_ = nullptr;          // child
};

const RegisteredScreen<QuestBridgeDebugScene> registered("QuestBridgeDebugScene");

} // namespace
