#pragma once

#include "framework/core/Result.h"

#include <cstdint>
#include <string>

namespace gorvanBase::Data::GX159 {
class GorvanKey;
}

/// Two modules through which SQLite keeps its files in the game's own streams: "HKSTD" as they are, "HM40v1"
/// enciphered. GXDatabase opens an enciphered file by itself once module and key are registered; a new one is
/// made by a GXDatabase that names the module.
///
/// They lock nothing: a database belongs to one connection of one process. A journal reaches the file when
/// SQLite syncs it, so a connection mustn't turn PRAGMA synchronous off.

/// Neither module becomes SQLite's default. A second call does nothing.
GXResult HK_register_vfs_hm40();
void HK_unregister_vfs_hm40();
/// The key of all files that are opened from now on. The module takes a copy; null leaves it without a key.
GXResult HK_register_hm40_key(const gorvanBase::Data::GX159::GorvanKey* key);

/// GX_OK while the modules are registered.
GXResult HK_is_enable_hm40_module();
/// GX_OK while there is a key, too.
GXResult HK_is_usable_hm40();
/// The version of an enciphered file's format; 0 for any other file.
uint32_t HK_detect_hm40_header(const std::string& path);
