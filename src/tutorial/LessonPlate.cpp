#include "tutorial/LessonPlate.h"

#include "engine/director/view.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

void addLessonPlate(Node* screen)
{
    Node* plate = put(screen, "quest_bg_title.png", View::kCentre + Point{0, 158}, Anchor::kCentre, 3);
    put(plate, KemoLabelTTF::create("相性を理解しスキルを放てッ！", "TT_NewCezanne-M", 16), {2, 10},
        Anchor::kLowerLeft);
}
