#include "events/point/EventCharacters.h"

#include "engine/action/actions.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Rect kBgCharacterTouchRect{0, 330, 165, 105};
constexpr float kFadeSeconds = 1, kStaySeconds = 1.5f, kTurnSeconds = 3;
constexpr float kWordSeconds = 1;

} // namespace

EventCharacters::EventCharacters(std::vector<std::string> pictures, Word word)
    : pictures_(std::move(pictures)), word_(std::move(word))
{
}

bool EventCharacters::init()
{
    setTouchMode(TouchMode::Single);
    setTouchable(!word_.text.empty());
    if (!pictures_.empty()) show(0);
    return Layer::init();
}

void EventCharacters::show(size_t index)
{
    removeAllChildren();
    Sprite* character = put(this, pictures_[index], {0, 0}, Anchor::kLowerLeft);
    character->setOpacity(0);
    if (index + 1 == pictures_.size()) {
        character->run(fadeIn(kFadeSeconds));
        return;
    }
    character->run(sequence({fadeIn(kFadeSeconds), delay(kStaySeconds), fadeOut(kFadeSeconds)}));
    run(sequence({delay(kTurnSeconds), call(bind(this, [this, index] { show(index + 1); }))}));
}

bool EventCharacters::touchBegan(Touch* touch)
{
    constexpr FontDefinition kText{.size = 11, .colour = {27, 22, 54}};
    if (pictures_.empty() || !kBgCharacterTouchRect.contains(touch->location())) return false;
    if (!word_.place || word_.place->children().begin() != word_.place->children().end()) return false;
    Sprite* balloon = put(word_.place, word_.balloon, {0, 0});
    put(balloon, KemoLabelTTF::create(word_.text, kText), middleOf(balloon));
    balloon->run(sequence({delay(kWordSeconds), removeSelf()}));
    return false; // others may want it, too
}
