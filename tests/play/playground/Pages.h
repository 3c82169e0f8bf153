#pragma once

#include "engine/base/callback.h"

/// Opens a web page of a small site on this machine. Its link "Close" takes it away and calls `closed`.
void openPage(engine::Callback closed);
