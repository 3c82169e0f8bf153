// The list of units in each of its modes, with the player's own units.

#include "game/core/screen/GXSceneBaseScene.h"
#include "game/ui/layer/MainFrame.h"
#include "tests/play/gallery/Exhibits.h"
#include "units/list/UnitListScreen.h"
#include "units/list/UnitTableRowModes.h"

using namespace engine;

namespace {

// One scene for all modes. The static fields carry the choice of the tapped exhibit, as the scene
// is created from its type alone.
class ListScene : public UnitListScreen {
public:
    using MakeMode = Ref<UnitTableMode> (*)();
    static inline MakeMode sMakeMode = nullptr;
    static inline bool sIsDirect = true;

    void initScene() override
    {
        buildFrame();
        requestUnits(&ListScene::showList);
    }

private:
    void showList()
    {
        MainFrame::showTitle(this, "List");
        MainFrame::showFoot(this, "unit", "unit_list");
        Units units = ownedUnits();
        // Units with a rarity of 100 stay without a support skill and those with 200 or more get
        // one, so the list can show both cases.
        for (UserCardInfo& unit : units)
            unit.supportSkill.enabled = unit.rarity > 100;
        // The mode is made here by the function that the tap stored, and the callbacks are set
        // before the units are listed.
        UnitTableLayer* list = addList(UnitTableFilter::kLinkUnits, UnitTableLayer::kNoDial, sMakeMode());
        list->setDirectCallbackMode(sIsDirect);
        list->setUnitTapCallback([this](const UserCardInfo& unit) { choose(unit); });
        listUnits(units);
        list->sortBy(0);
    }

    void choose(const UserCardInfo& unit)
    {
        list()->removeTableLayerPopup();
        list()->toggleSelectedMark(unit.userCardId, 3);
        // Read after the toggle above, so it already holds the change.
        const UnitTableLayer::Ids& chosen = list()->marks().selected;
        // The casts give null for the other modes, so only these two hear of the choice.
        if (auto* slots = dynamic_cast<UnitTableAbilityCollectSelectMode*>(list()->getTableMode()))
            slots->setSlots({chosen.begin(), chosen.end()}, false);
        if (auto* team = dynamic_cast<UnitTableDeckUnitBulkEditMode*>(list()->getTableMode()))
            team->updateSelectedMark(unit);
    }
};

// The mode is a template parameter because MakeMode is a plain function pointer, and a lambda that
// captures the mode could not become one.
template <class Mode>
Exhibit page(const char* name, bool isDirect = true)
{
    return {name, [isDirect](Node*) {
                ListScene::sMakeMode = []() -> Ref<UnitTableMode> {
                    // This mode's create() needs an argument, here an empty one.
                    if constexpr (std::same_as<Mode, UnitTableDeckUnitBulkEditMode>)
                        return Mode::create({});
                    else
                        return Mode::create();
                };
                ListScene::sIsDirect = isDirect;
                Director::get().push(gorvanBase::GXSceneBaseScene::of<ListScene>());
            }};
}

} // namespace

std::vector<Exhibit> unitListExhibits()
{
    // Only the first entry turns the direct callback off.
    return {page<UnitTableNormalMode>("list popup", false),
            page<UnitTableDeckUnitBulkEditMode>("list team"),
            page<UnitTableLimitBreakAbilityListMode>("list limits"),
            page<UnitTableAntiAreaSkillListMode>("list breaks"),
            page<UnitTableLinkUnitSelectMode>("list links"),
            page<UnitTableAbilityImitateMode>("list imitate"),
            page<UnitTableAbilityCollectSelectMode>("list slots")};
}
