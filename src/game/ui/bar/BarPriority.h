#pragma once

/// In this order are the bars around a screen asked for a finger, all of them before what they cover.
namespace BarPriority {

constexpr int kFootButtons = -128;
constexpr int kHeaderAndFooter = -127;
constexpr int kFootLine = -126;
constexpr int kDial = -1;  ///< it turns also where it lies over the foot's ground
constexpr int kGround = 0; ///< of title and foot, after the buttons that a screen puts there

} // namespace BarPriority
