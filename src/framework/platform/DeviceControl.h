#pragma once

#include "framework/core/Result.h"

/// The device's motor. The shell has no motion sensors for the game.
namespace gorvanBase::Device::DeviceControl {

/// Finds the motor; a second call changes nothing. Without it `vibrate` does nothing.
GXResult initialize();
void dispose();

/// The shell knows what the two numbers mean. Fails before `initialize`.
GXResult vibrate(unsigned first, unsigned second);

} // namespace gorvanBase::Device::DeviceControl
