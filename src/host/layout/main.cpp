// Lays out web pages for the game, as a program of its own: who takes it over by a page finds nothing here
// but that page.
#include "engine/text/fonts.h"
#include "framework/core/threading/SeparateProcess.h"
#include "host/layout/Painter.h"

namespace {

/// Texts are measured in the first, and in those behind it where a character is missing.
void addFonts(std::string_view packed)
{
    int number = 0;
    for (const std::string_view font : host::unpackFonts(packed)) {
        const std::string key = std::to_string(++number);
        if (engine::Fonts::add(key, engine::Bytes(font.begin(), font.end()))) engine::Fonts::addFallback(key);
    }
}

std::string layOut(std::string_view page)
{
    return host::paint(host::PageSource::unpack(page));
}

} // namespace

int main(int, char** arguments)
{
    gorvanBase::Threading::SeparateProcess::serve(arguments, addFonts, layOut);
}
