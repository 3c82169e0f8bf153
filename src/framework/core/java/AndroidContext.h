#pragma once

#include <jni.h>

/// Keeps what the shell gives the game: machine, activity, packed content and files directory (see
/// GXAndroidContext), and makes the game's own directories. A step that fails leaves the later fields empty.
/// The shell calls it again when a new activity takes the old one's place, which is let go.
void GX_android_init(JavaVM* vm, jobject activity);
void GX_android_terminate();

/// Ends the game through the shell, with a message of at most 1,023 characters.
[[noreturn, gnu::format(printf, 1, 2)]] void GX_android_throw(const char* format, ...);
