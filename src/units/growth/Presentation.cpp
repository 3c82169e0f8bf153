/*
 * Gives growth effects their common steps: playing animations, waiting for a tap and ending. A
 * derived effect chains them through callbacks, and the last one calls `endExecute`. The tap
 * button and the back key share one action, kept in `tapped_`, which counts only while `button_`
 * is there.
 */
#include "units/growth/Presentation.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "units/sprite/UnitInAnimation.h"

#include <algorithm>
#include <utility>

using namespace engine;

void Presentation::endExecute()
{
    // The owner may remove the effect inside the callback, so this reference keeps it alive until
    // the call returns. `ended_` is emptied before it's called, so the owner can't be told twice.
    const Ref<Presentation> alive = this;
    removeFullScreenButton(); // a lesson may go on over what is shown
    std::exchange(ended_, {})();
}

void Presentation::endWithMusic()
{
    removeFullScreenButton();
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
    endExecute();
}

Ref<GXSSPlayerKemo> Presentation::tapNavigationIcon()
{
    return GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 0);
}

GXSSPlayerKemo* Presentation::play(const std::string& animation, const GXSSTextureChangeDataKemo* change,
                                   const Callback& ended)
{
    GXSSPlayerKemo* player = put(this, GXSSPlayerKemo::create(animation, 1, change), View::kCentre);
    player->setCallbackForEndOfAnimation(ended);
    return player;
}

GXSSPlayerKemo* Presentation::playGrowth(const std::string& stem, const std::string& name, int mostDigits,
                                         int64_t before, int64_t after)
{
    // From 95 to 107 is a rise of 12, two digits, and so "_0002_anime_1.ssd". No rise, or a fall,
    // gives 0 digits.
    const int digits = after > before ? static_cast<int>(std::to_string(after - before).size()) : 0;
    if (digits > mostDigits) return nullptr;
    UnitInAnimation numbers;
    numbers.growth(name, before, after);
    return play(stem + fill("_%04d_anime_1.ssd", {digits}), &numbers);
}

GXSSPlayerKemo* Presentation::playSoulChips(const std::string& stem, int64_t before, int64_t after)
{
    constexpr int kPerLine = 5, kMostChips = 2 * kPerLine;
    play(stem + "_0001_anime_1.ssd");
    GXSSPlayerKemo* last = nullptr;
    // With 3 before and 5 after, chips 0 to 2 play 0002 and chips 3 and 4 play 0003. Chip 7 stands
    // in the second line, third column: x 160, y 50. Chips beyond the tenth aren't shown.
    for (int i = 0; i < std::min<int64_t>(after, kMostChips); ++i) {
        last = play(stem + (i < before ? "_0002_anime_1.ssd" : "_0003_anime_1.ssd"));
        last->setPosition(50 + 55 * static_cast<float>(i % kPerLine), i < kPerLine ? 105.0f : 50.0f);
    }
    return last;
}

void Presentation::showStatusArea(const Callback& next)
{
    Sprite* plate = put(this, "unit_limitbreak_anime_statusarea.png", {-200, 75}, Anchor::kCentre, kPlateZ);
    // `next` comes 0.8 seconds after the start: 0.5 waiting, 0.1 sliding, 0.2 at rest.
    plate->run(sequence({delay(0.5f), moveTo(0.1f, {160, 75}), delay(0.2f), call(next)}));
}

void Presentation::addFullScreenButton(const Callback& tapped, NextMark mark)
{
    removeFullScreenButton();
    const Ref<Node> button = Node::create();
    button->addChild(Guide::createPageTurner(tapped));
    if (mark == NextMark::Shown) put(button, tapNavigationIcon(), {300, 20});
    addChild(button, kButtonZ);
    button_ = button;
    tapped_ = tapped;
    setHearsBackKey(true);
}

bool Presentation::backKey()
{
    // `tapped_` isn't cleared with the button, so the button decides whether there is anything to
    // do.
    if (!button_) return false;
    tapped_();
    return true;
}

void Presentation::removeFullScreenButton()
{
    if (button_) button_->remove();
}
