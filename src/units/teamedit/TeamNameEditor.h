#pragma once

#include "engine/ui/edit_box.h"
#include "game/ui/dialog/ModalLayer.h"

#include <functional>
#include <string>

/// Lets the player type a team's name over the darkened screen:
///
///     TeamNameEditor::open(this, team.deckName, [this](const std::string& name) { rename(name); });
///
/// Only a name that the server can keep gets out of it.
class TeamNameEditor : public ModalLayer {
public:
    using Named = std::function<void(const std::string& name)>;

    static void open(engine::Node* screen, const std::string& name, const Named& named,
                     const engine::Callback& closed = {});
    TeamNameEditor(const std::string& name, Named named, engine::Callback closed);

    bool backKey() override;

private:
    void setDeckName();
    void close();

    Named named_;
    engine::Callback closed_;
    engine::EditBox* box_ = nullptr; // child
};
