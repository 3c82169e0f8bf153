#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

class UnitDeckEditScene;

/// What takes the place of a team's pages while the player chooses something for the team: the units that can
/// be members, those that can lend an ability, the teams that were kept. Each kind is a class of its own,
/// made known beside its code:
///
///     class LinkUnitList : public DeckEditList { … };
///     const RegisteredDeckEditList<LinkUnitList> registered(DeckEditList::kLinkUnit);
///
/// The list is built when all units are up to date, and is on stage before `show` is called. It ends with
/// `UnitDeckEditScene::backToOverview`, or with a change of the team.
class DeckEditList : public engine::Layer {
public:
    enum Kind { kMember, kAbilities, kImitation, kLinkUnit, kSaveTeam, kLoadTeam };

    /// Fills the list, sets the screen's bars, and lets both come in.
    virtual void show() = 0;
    /// The player wants to go back. True to go; a list that has to ask first goes on by itself.
    virtual bool mayLeave() { return true; }
    /// The team has changed, and all teams were read anew. The pages come back.
    virtual void teamsChanged();
    /// It slides out; what it has put over the screen leaves with it.
    virtual void leave();

    static engine::Ref<DeckEditList> create(Kind kind, UnitDeckEditScene& screen);

protected:
    explicit DeckEditList(UnitDeckEditScene& screen) : screen_(screen) {}

    /// The dark bar at the foot of the list, with the button that takes the choice over. It takes the place
    /// of the one before.
    void showDecideButton(float x, const engine::Callback& decided);

    UnitDeckEditScene& screen_; ///< outlives the list

private:
    template <class T>
    friend struct RegisteredDeckEditList;
    using Maker = engine::Ref<DeckEditList> (*)(UnitDeckEditScene&);
    static void add(Kind kind, Maker maker);
};

template <class T>
struct RegisteredDeckEditList {
    explicit RegisteredDeckEditList(DeckEditList::Kind kind)
    {
        DeckEditList::add(kind, [](UnitDeckEditScene& screen) -> engine::Ref<DeckEditList> {
            return engine::make<T>(screen);
        });
    }
};
