/*
 * Declares what the gallery can show and the functions that return it, one list for each group.
 */
#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <vector>

/// Something that the gallery shows over its hall.
struct Exhibit {
    // Just the pointer is kept, so use a literal.
    const char* name; ///< on its button
    // May ignore the hall and push a scene instead.
    std::function<void(engine::Node* hall)> show;
};

std::vector<Exhibit> dialogExhibits();
std::vector<Exhibit> elementExhibits();
std::vector<Exhibit> barExhibits();
std::vector<Exhibit> pieceExhibits();
std::vector<Exhibit> unitExhibits();
std::vector<Exhibit> unitListExhibits();
std::vector<Exhibit> filterExhibits();
std::vector<Exhibit> teamExhibits();
std::vector<Exhibit> resultExhibits();
std::vector<Exhibit> gachaExhibits();
std::vector<Exhibit> titleExhibits();
