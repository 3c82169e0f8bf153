/*
 * Mirrors a touch's y at the design height: if that were 600, 450 would give 150.
 */
#include "engine/input/touch.h"

#include "engine/director/view.h"

namespace engine {

Point Touch::fromTop() const
{
    return {location_.x, View::kDesign.height - location_.y};
}

} // namespace engine
