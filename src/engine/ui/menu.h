#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

#include <string>
#include <vector>

namespace engine {

/// Something in a menu that can be tapped. Its looks are up to three pictures, which may be any nodes, also
/// one node for several states; it's as large as the normal one.
class MenuItem : public Node {
public:
    /// Where no picture is given for a state, the normal one is shown.
    static Ref<MenuItem> create(const Ref<Node>& normal = nullptr, const Ref<Node>& selected = nullptr,
                                const Ref<Node>& disabled = nullptr);
    /// From the names of pictures; an empty one is left out.
    static Ref<MenuItem> create(const std::string& normal, const std::string& selected = {},
                                const std::string& disabled = {});
    MenuItem();

    /// Called at each tap, with the item as sender.
    void onTap(Callback tapped) { tapped_ = std::move(tapped); }
    /// For a button that may be wanted several times in a row; see `Layer::purposeAt`. Never for a question's
    /// answers.
    void setPurpose(std::string purpose) { purpose_ = std::move(purpose); }
    const std::string& purpose() const { return purpose_; }

    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);
    bool isSelected() const { return selected_; }

    /// A finger has come over the item, and has left it or was lifted. Overrides call the base.
    virtual void selected();
    virtual void unselected();
    /// The item was tapped. From code it does what a tap does; nothing while the item is disabled.
    virtual void activate();

    Node* normalPicture() const { return normal_; }
    Node* selectedPicture() const { return selectedPicture_; }
    Node* disabledPicture() const { return disabledPicture_; }
    void setNormalPicture(const Ref<Node>& picture);
    void setSelectedPicture(const Ref<Node>& picture);
    void setDisabledPicture(const Ref<Node>& picture);

    /// Both values go to the pictures.
    void setOpacity(int opacity) override;
    void setColour(Colour colour) override;
    bool hasOpacity() const override { return true; }

protected:
    /// Shows the picture of the present state.
    virtual void showState();
    void tapped() { tapped_(this); }

private:
    void change(Ref<Node>& place, const Ref<Node>& picture);

    Ref<Node> normal_, selectedPicture_, disabledPicture_;
    Callback tapped_;
    std::string purpose_;
    bool enabled_ = true;
    bool selected_ = false;
};

/// An item that goes through several pictures, one a tap: a switch, a sorting order.
class ToggleItem : public MenuItem {
public:
    static Ref<ToggleItem> create(const std::vector<Ref<MenuItem>>& faces);

    /// The face that's shown, from 0. Setting it calls nothing.
    int index() const { return index_; }
    void setIndex(int index);
    const std::vector<Ref<MenuItem>>& faces() const { return faces_; }

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;
    /// Moves to the next face, then calls.
    void activate() override;
    void setOpacity(int opacity) override;
    void setColour(Colour colour) override;

private:
    std::vector<Ref<MenuItem>> faces_;
    int index_ = 0;
};

/// Holds items and finds the one under the finger. Its position is its lower left corner, which starts at the
/// middle of the screen; items are placed from there.
class Menu : public Layer {
public:
    static Ref<Menu> create(const std::vector<Ref<MenuItem>>& items = {});
    Menu();

    /// A disabled menu claims no touch. That's apart from the touch flag, which locks store and restore.
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

    /// The item that the finger presses: where it has landed, as long as it's there. After the end of the
    /// touch the last one, until the next begins.
    MenuItem* selectedItem() const { return selected_; }
    /// Unselects the item and forgets the finger.
    void release();

    /// Both values go to the items.
    void setOpacity(int opacity) override;
    void setColour(Colour colour) override;
    bool hasOpacity() const override { return true; }

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    std::string_view purposeAt(Point finger) const override;

protected:
    // For menus that decide differently about which touches they claim.

    /// Whether the menu can take another finger: it's enabled, can be seen at that place, and follows no
    /// finger that is still down.
    bool isFree(Touch* touch) const;
    /// The enabled, visible item under the finger; with several the one drawn last.
    MenuItem* itemAt(Point finger) const;
    /// Follows the finger from here on, and selects the item.
    void track(Touch* touch, MenuItem* item);

private:
    void select(MenuItem* item);

    Ref<Touch> touch_;
    Weak<MenuItem> landedOn_;
    Weak<MenuItem> selected_;
    bool enabled_ = true;
};

} // namespace engine
