/*
 * Sizes a scene to the design area, turning about its middle but placed by its corner.
 */
#include "engine/scene/scene.h"

#include "engine/director/view.h"

namespace engine {

Scene::Scene()
{
    setContentSize(View::kDesign);
    setAnchor(0.5f, 0.5f);
    setCornerPlaced(true);
}

} // namespace engine
