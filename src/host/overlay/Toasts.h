#pragma once

#include "engine/scene/node.h"

#include <deque>
#include <string>

namespace host {

/// Short messages on a dark plate, one after the other. They take no touches.
class Toasts : public engine::Node {
public:
    struct Toast {
        std::string text;
        bool inMiddle = false;
        bool isLong = false;
    };
    void add(Toast toast);

private:
    void showFirst();
    void next();

    std::deque<Toast> waiting_; // the first is being shown
};

} // namespace host
