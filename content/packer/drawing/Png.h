#pragma once

#include <cairo.h>

#include <string>

namespace art {

/// The picture as PNG, with plain (not premultiplied) colours; without an alpha channel when nothing shines
/// through.
std::string toPng(cairo_surface_t* surface);

} // namespace art
