#pragma once

#include "framework/ui/GXListView.h"

/// How far a list is scrolled, counted from its top. A list that is built anew with other rows keeps its
/// place:
///
///     const float distance = ListPlace::distanceFromTop(list_);
///     buildList();
///     ListPlace::restore(list_, distance);
namespace ListPlace {

/// 0 for a null list.
float distanceFromTop(const GXListView* list);
/// As far as the list reaches.
void restore(GXListView* list, float distanceFromTop);

} // namespace ListPlace
