#pragma once

#include "game/core/net/Refusal.h"

/// An event's screen is told that a reward isn't there any more, or that the event is over. The player reads
/// it and goes home, because nothing on the screen may still be true:
///
///     void PointEventScene::httpRefusedCallback(const Refusal& refusal)
///     {
///         EventRefusal::tell(this, refusal);
///     }
namespace EventRefusal {

void tell(engine::Node* screen, const Refusal& refusal);
/// With texts of the event's own.
void tell(engine::Node* screen, const Refusal& refusal, const Refusal::Texts& texts);
/// The same, when an answer shows that the event is over.
void tellOver(engine::Node* screen);

} // namespace EventRefusal
