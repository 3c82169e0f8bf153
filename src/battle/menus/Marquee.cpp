#include "battle/menus/Marquee.h"

#include "battle/view/Pictures.h"
#include "engine/action/actions.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace Zyn {

void Marquee::mRun(const std::string& text, const char* font, float fontSize, Size box, const Pace& pace)
{
    removeAllChildren();
    line_ = put(this, Label::create(text, font, fontSize), {}, Anchor::kLowerLeft);
    pace_ = pace;
    setContentSize(box);
    setClips(true);
    mSetAction();
}

void Marquee::mSetAction()
{
    const float width = line_->contentSize().width;
    if (width <= contentSize().width) return;

    const int frames = static_cast<int>(width / line_->fontSize() * static_cast<float>(pace_.perLetter));
    line_->setPosition({});
    line_->run(sequence({delay(seconds(pace_.startWait)), moveBy(seconds(frames), {-width, 0}),
                         delay(seconds(pace_.endWait)), call(bind(this, &Marquee::passEnded))}));
}

void Marquee::passEnded()
{
    if (pace_.repeats == 0) return;
    if (pace_.repeats > 0) --pace_.repeats;
    mSetAction();
}

} // namespace Zyn
