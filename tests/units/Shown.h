#pragma once

#include "engine/sprite/sprite.h"
#include "engine/text/label.h"
#include "tests/game/ui/Pictures.h"

#include <map>
#include <string>

/// Of all labels at and below a node: "12|Max|".
inline std::string textsIn(const engine::Ref<engine::Node>& root)
{
    std::string all;
    engine::visit(root, [&](engine::Node* node) {
        if (auto* label = engine::as<engine::Label>(node)) all += label->text() + "|";
    });
    return all;
}

/// Paints pictures, and finds them again.
class Pictures {
public:
    explicit Pictures(std::initializer_list<const char*> names)
    {
        paintPictures(names);
        for (const char* name : names)
            names_[engine::Sprite::create(name)->texture()] = name;
    }

    /// Those at and below a node, each followed by a space.
    std::string in(const engine::Ref<engine::Node>& root) const
    {
        std::string all;
        if (!root) return all;
        engine::visit(root, [&](engine::Node* node) {
            auto* sprite = engine::as<engine::Sprite>(node);
            if (sprite && names_.contains(sprite->texture())) all += names_.at(sprite->texture()) + " ";
        });
        return all;
    }

private:
    std::map<const engine::Texture*, std::string> names_;
};
