#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "game/core/json/JSON.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <functional>
#include <string>

/// What the player sees when the game is closed, for hours or for good: a picture, what the operators have to
/// say, and a button once there is nothing to wait for.
class NoticeLayer : public engine::Layer {
public:
    static constexpr float kTop = 182; ///< of the text

    static engine::Ref<NoticeLayer> create(const std::string& picture);

    /// An empty text, from `y` downward; the caller fills it.
    KemoLabelTTF* addText(FontDefinition looks, float y);
    /// In smaller letters where the text is too high for its box.
    static void write(KemoLabelTTF* label, const std::string& text);
    void addButton(const std::string& picture, const engine::Callback& tapped);

    /// The button, if there is one.
    void showMenu();
    /// A sign that something is being asked.
    void hideMenu();

    /// Reads a file that the operators change while the game's own servers may be away. `read` is called in
    /// any case, with nothing when the file can't be read.
    void fetch(const char* path, std::function<void(JSON::Value)> read);

private:
    enum Tag { kPictureTag = 1, kButtonTag = 4, kLoadingTag = 5 };

    void setWaiting(bool waits);
};
