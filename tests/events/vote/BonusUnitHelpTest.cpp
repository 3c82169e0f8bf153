#include "events/vote/BonusUnitHelp.h"

#include "engine/text/fonts.h"
#include "events/rewards/PointEventData.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

namespace {

using BonusUnitHelp = engine::StageTest;

TEST_F(BonusUnitHelp, LongNamesStayOnThePage)
{
    engine::Fonts::add("TT_NewCezanne-M", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf");
    paintPictures({"help_bonusunitlist.png"});
    tPointEventInfo event;
    event.effectiveCards.emplace_back().name = "いちばん とおい 山から 手つだいに 来た 三日月の たぬき";
    showSpecialAtkHelp(scene.get(), event);
    int seen = 0;
    engine::visit(scene.get(), [&](engine::Node* node) {
        const auto* label = engine::as<KemoLabelTTF>(node);
        if (!label || label->text() != event.effectiveCards[0].name) return;
        ++seen;
        EXPECT_LE(label->bounds().right(), label->parent()->contentSize().width);
    });
    EXPECT_EQ(seen, 1);
}

} // namespace
