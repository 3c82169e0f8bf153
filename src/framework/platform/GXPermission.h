#pragma once

#include "framework/core/Result.h"

/// Rights that the player can grant the game. An index names a right; the shell shares it. The answers come
/// later, on a thread of the shell.
namespace gorvanBase::Device::GXPermission {

using GXPERMISSION_IDX = int;

class Listener {
public:
    virtual ~Listener() = default;
    virtual void didCheckPermission(int result) {}
    /// Whether the player should first be told what the right is for.
    virtual void shouldExplainPermission(bool explain) {}
    virtual void didRequestPermission(bool granted) {}
};

/// Isn't kept alive.
void setListener(Listener* listener);

constexpr bool isAvailable()
{
    return true;
}

GXResult checkPermission(GXPERMISSION_IDX permission);
GXResult shouldShowRequestPermissionRationale(GXPERMISSION_IDX permission);
/// Asks the player.
GXResult requestPermission(GXPERMISSION_IDX permission);

} // namespace gorvanBase::Device::GXPermission
