#pragma once

#include "units/filter/UnitCustomFilterPopup.h"

#include <functional>

/// Lets the player take one of their units as the icon of a filter. Each kind is there once.
class UnitCustomFilterSelectUserIconLayer : public UnitCustomFilterPopup {
public:
    /// The unit's number, and one of the grounds from 1 on.
    using Chosen = std::function<void(int unit, int ground)>;

    static void open(const engine::Node* opener, const Chosen& chosen);
    explicit UnitCustomFilterSelectUserIconLayer(Chosen chosen) : chosen_(std::move(chosen)) {}

protected:
    bool init() override;

private:
    void callbackSelectUnit(engine::Node* icon);

    const Chosen chosen_;
};

/// Then for one of ten grounds to put that unit on.
class UnitCustomFilterSelectUnitBgLayer : public UnitCustomFilterPopup {
public:
    using Chosen = std::function<void(int ground)>;

    static void open(const engine::Node* opener, int unit, const Chosen& chosen);
    UnitCustomFilterSelectUnitBgLayer(int unit, Chosen chosen) : unit_(unit), chosen_(std::move(chosen)) {}

protected:
    bool init() override;

private:
    void callbackAddConfirmButton(int ground);

    const int unit_;
    const Chosen chosen_;
};
