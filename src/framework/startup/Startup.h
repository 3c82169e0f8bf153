#pragma once

#include "framework/core/Result.h"

#include <jni.h>

/// What the start of the framework needs to know.
struct GXStartup {
    JavaVM* vm = nullptr;
    bool sound = true; ///< whether there shall be a sound device
};

/// Starts the services that the whole process shares, in the order in which they need each other. Fails
/// without a Java machine; else it goes on after a failure and tells the last one.
GXResult gorvanBaseInitializeGlobals(const GXStartup& startup);

/// Takes them down again, in reverse. The worker thread lives on.
GXResult gorvanBaseTerminateGlobals();
