#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/config/LiteralReader.h"

#include <concepts>
#include <string>
#include <vector>

/// The long text in which a gacha tells what it holds: explanations from a file, and units below the headings
/// of their elements. It's written from the top down:
///
///     GashaTextList text("gasha_details", {.size = {300, 410}, .width = 280});
///     text.addLiteral("unit_headline", GashaTextList::kBold);
///     text.addUnits("SSRユニット", units, [&](const Unit& unit) { text.addRow(unit.name, unit.rate); });
///     popup->setLayer(text.build(20), 400, {0, 32});
class GashaTextList {
public:
    struct Looks {
        engine::Size size; ///< what is seen of the list
        float width;       ///< of the text
        // The heights of a line, of a row with two texts, and of the room between parts.
        float line = 12;
        float row = 10;
        float blank = 12;
        float besideRule = blank; ///< above and below a line across
    };
    static constexpr const char *kPlain = "TT_NewCezanne-M", *kBold = "TT_NewCezanne-B";

    /// `texts` names the file of the explanations.
    GashaTextList(const std::string& texts, const Looks& looks);

    /// Whether the explanations could be read.
    explicit operator bool() const { return static_cast<bool>(texts_); }

    void addBlank();
    /// A line across, with room above and below.
    void addRule();
    void addDashes() { addLine("--------------------------------------"); }
    void addLine(const std::string& text, engine::Colour colour = engine::kWhite);
    /// It may be long. Nothing when it's empty.
    void addText(const std::string& text, const char* font = kPlain);
    /// A text of the file.
    void addLiteral(std::string_view key, const char* font = kPlain) { addText(literal(key), font); }
    std::string literal(std::string_view key) const { return texts_.getString(key); }
    /// A second text stands at the right end.
    void addRow(const std::string& text, const std::string& value = "",
                engine::Colour colour = engine::kWhite);
    void addRarity(const std::string& rarity, float percent);
    /// A picture, or anything else.
    void add(const engine::Ref<engine::Node>& item) { list_->addItem(item); }
    /// Below a heading with their number, and one for each element. `addOne` adds a unit's row.
    template <class Unit>
    void addUnits(const char* heading, const std::vector<Unit>& units,
                  const std::invocable<const Unit&> auto& addOne);
    /// The same without the first heading.
    template <class Unit>
    void addByElement(const std::vector<Unit>& units, const std::invocable<const Unit&> auto& addOne);

    /// `margin`: on the left.
    engine::Ref<GXListView> build(int margin);

    static std::string percentText(float percent);

private:
    void addPair(const std::string& text, const std::string& value, float end, engine::Colour colour);
    void addUnitsHeading(const char* heading, size_t count);
    /// False for one that has no heading.
    bool addElementHeading(int element);

    Looks looks_;
    LiteralReader texts_;
    engine::Ref<GXListView> list_;
};

template <class Unit>
void GashaTextList::addUnits(const char* heading, const std::vector<Unit>& units,
                             const std::invocable<const Unit&> auto& addOne)
{
    if (units.empty()) return;
    addUnitsHeading(heading, units.size());
    addByElement(units, addOne);
}

template <class Unit>
void GashaTextList::addByElement(const std::vector<Unit>& units,
                                 const std::invocable<const Unit&> auto& addOne)
{
    int shownElement = -1;
    for (const Unit& unit : units) {
        if (unit.element != shownElement && addElementHeading(unit.element)) shownElement = unit.element;
        addOne(unit);
    }
}
