#pragma once

#include <functional>
#include <optional>
#include <string>

/// Small things that the device does for the game. Any thread may call all but
/// `setCallbackForCheckUpdate`.
namespace gorvanBase {

void setStringToClipboard(const std::string& text);
/// Nothing when the clipboard holds no text.
std::optional<std::string> getStringFromClipboard();

/// A text as the device would draw it, in pixels.
struct DrawSize {
    float width = 0;
    float height = 0;
    unsigned length = 0; ///< in characters
};
/// `font` may be a key of GXFontLoader; a limit above 0 wraps the text at that width.
std::optional<DrawSize> getDrawSize(const std::string& text, const std::string& font, float size,
                                    float limit);

/// Whether the screen may go dark while nobody touches it.
void setDeviceSleep(bool allowed);
void setUserInteractionEnabled(bool enabled, int tag);

/// Asks whether the store has a newer version; the answer goes to the callback.
void checkUpdate(bool flag, int number, const std::string& text);
/// To be set before anybody asks.
void setCallbackForCheckUpdate(std::function<void(int result)> callback);
/// Opens the game's page in the store. Only the second address counts.
void execUpdate(const std::string& address, const std::string& storeAddress);
void execReview(const std::string& unused, const std::string& address);

/// Opens an address or another app.
void execUrlScheme(const std::string& address);
void execOpenApplicationDetailsSettings();

} // namespace gorvanBase
