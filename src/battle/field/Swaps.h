#pragma once

// Skills that make units change places. The bodies move at once, the coins after `frames`.

class ZynBattleData;

namespace Zyn {

/// With one other, drawn by lot. Queues the unit's skills that follow such a swap.
void swapWithAnybody(ZynBattleData& unit, int frames);
/// Each side takes the other's places, as far as there are any. False when a side has nobody.
bool swapSides(const ZynBattleData& user, int frames);
/// To where it stood when the action began.
void putBack(ZynBattleData& unit, int frames);

} // namespace Zyn
