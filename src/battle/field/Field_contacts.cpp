#include "battle/Battle.h"
#include "battle/field/BeginContact.h"
#include "battle/field/FieldListener.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/ZynBattleData.h"

#include <box2d/b2_contact.h>

namespace Zyn {
namespace {

ZynBattleData& unitOf(b2Fixture* fixture)
{
    return *reinterpret_cast<ZynBattleData*>(fixture->GetBody()->GetUserData().pointer);
}

/// One who was removed in this step keeps its body until the step ends.
bool bothOnField(b2Contact& contact)
{
    return unitOf(contact.GetFixtureA()).isOnField() && unitOf(contact.GetFixtureB()).isOnField();
}

} // namespace

void Field::Listener::BeginContact(b2Contact* contact)
{
    if (!bothOnField(*contact)) return;
    ZynBattleData& a = unitOf(contact->GetFixtureA());
    ZynBattleData& b = unitOf(contact->GetFixtureB());
    if (field_.hasSkillWorld()) {
        field_.mAddContactData(BeginContact_SkillWorld(field_.battle_, *contact, a, b));
    } else {
        const Rolled rolled(field_.battle_);
        field_.mAddContactData(BeginContact_Main(field_.battle_, *contact, a, b));
    }
}

void Field::Listener::PreSolve(b2Contact* contact, const b2Manifold*)
{
    if (!bothOnField(*contact)) return contact->SetEnabled(false);
    const ContactData* record = applyRecord(*contact);
    // It adds up from step to step, for as long as the two touch.
    if (record && !record->disable)
        contact->SetRestitution(contact->GetRestitution() * record->restitutionRate);
}

void Field::Listener::PostSolve(b2Contact* contact, const b2ContactImpulse*)
{
    if (field_.battle_.actor()) applyRecord(*contact);
}

void Field::Listener::EndContact(b2Contact* contact)
{
    if (!field_.battle_.actor() || field_.hasSkillWorld()) return;
    ZynBattleData& a = unitOf(contact->GetFixtureA());
    ZynBattleData& b = unitOf(contact->GetFixtureB());
    mRemoveRideGadget(a, b);
    mRemoveRideGadget(b, a);
    applyRecord(*contact);
    field_.mRemoveContactData(a, b);
}

const ContactData* Field::Listener::applyRecord(b2Contact& contact)
{
    b2Fixture* a = contact.GetFixtureA();
    b2Fixture* b = contact.GetFixtureB();
    const ContactData* record = field_.mGetContactData(&unitOf(a), &unitOf(b));
    if (!record) return nullptr;
    if (record->disable) {
        contact.SetEnabled(false);
    } else {
        if (record->stopA) a->GetBody()->SetLinearVelocity({0, 0});
        if (record->stopB) b->GetBody()->SetLinearVelocity({0, 0});
    }
    return record;
}

void Field::mAddContactData(const ContactData& record)
{
    const bool changesNothing =
        !record.disable && !record.stopA && !record.stopB && record.restitutionRate == 1;
    // What was decided first holds until the two part.
    if (!changesNothing && !mGetContactData(record.dataA, record.dataB))
        (hasSkillWorld() ? skillContacts_ : contacts_).push_back(record);
}

const ContactData* Field::mGetContactData(const ZynBattleData* a, const ZynBattleData* b) const
{
    for (const ContactData& record : hasSkillWorld() ? skillContacts_ : contacts_)
        if (record.dataA == a && record.dataB == b) return &record;
    return nullptr;
}

void Field::mRemoveContactData(const ZynBattleData& unit)
{
    std::erase_if(contacts_,
                  [&](const ContactData& record) { return record.dataA == &unit || record.dataB == &unit; });
}

void Field::mRemoveContactData(const ZynBattleData& a, const ZynBattleData& b)
{
    std::erase_if(contacts_,
                  [&](const ContactData& record) { return record.dataA == &a && record.dataB == &b; });
}

} // namespace Zyn
