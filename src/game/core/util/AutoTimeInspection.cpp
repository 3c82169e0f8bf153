#include "game/core/util/AutoTimeInspection.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "game/core/handover/DebugData.h"
#include "game/core/text/fill.h"

using namespace engine;

Ref<Label> gSetFlowMessage(const std::string& text, float y, float inTime, float stayTime, float outTime)
{
    const Ref<Label> label = Label::create(text, "TT_NewCezanne-M", 20);
    const Size size = label->contentSize();
    label->setAnchor(0.5f, 0.5f);
    label->setPosition(-size.width / 2, y - size.height / 2);
    label->run(sequence({moveBy(inTime, {View::kDesign.width, 0}), delay(stayTime),
                         moveBy(outTime, {size.width, 0}), removeSelf()}));
    return label;
}

AutoTimeInspection::~AutoTimeInspection()
{
    const std::clock_t end = std::clock();
    Scene* scene = Director::get().running();
    if (!gGetDebugData().showsTimes || !scene) return;

    constexpr int kLines = 15;
    constexpr float kTop = 400, kLineHeight = 20;
    constexpr int kZ = 1000;
    static int sLine = 0;
    const float y = kTop - kLineHeight * static_cast<float>(sLine);
    sLine = (sLine + 1) % kLines;

    const double seconds = static_cast<double>(end - start_) / CLOCKS_PER_SEC;
    scene->addChild(gSetFlowMessage(fill("%s=%.4f", {label_, seconds}), y, 0.4f, 2, 0.2f), kZ);
}
