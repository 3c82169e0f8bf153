#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/util/UtilFunc.h"

#include <concepts>
#include <string>
#include <vector>

/// The long text in which a gacha tells what it holds: explanations from a file, and units below the headings
/// of their elements. It's written from the top down:
///
///     GashaTextList text("gasha_details", {.line = 12, .row = 10});
///     text.addLiteral("unit_headline", GashaTextList::kBold);
///     text.addUnits("SSRユニット", units, [&](const Unit& unit) { text.addRow(unit.name, unit.rate); });
///     popup->setLayer(text.build(20), 400, {0, 32});
class GashaTextList {
public:
    /// The heights of a line of text, and of a row with two.
    struct Heights {
        float line, row;
    };
    static constexpr const char *kPlain = "TT_NewCezanne-M", *kBold = "TT_NewCezanne-B";
    static constexpr engine::Size kSize{300, 410};
    static constexpr float kWidth = 280; ///< of the text

    /// `texts` names the file of the explanations.
    GashaTextList(const std::string& texts, Heights heights);

    /// Whether the explanations could be read.
    explicit operator bool() const { return static_cast<bool>(texts_); }

    void addBlank() { addLine(""); }
    /// A line across, with room above and below.
    void addRule();
    void addDashes() { addLine("--------------------------------------"); }
    void addLine(const std::string& text, engine::Colour colour = engine::kWhite);
    /// A text of the file, which may be long. Nothing when it's empty.
    void addLiteral(std::string_view key, const char* font = kPlain);
    /// The second text ends at `end`.
    void addRow(const std::string& text, const std::string& value, float end = kWidth,
                engine::Colour colour = engine::kWhite);
    void addRarity(const std::string& rarity, float percent);
    /// A picture, or anything else.
    void add(const engine::Ref<engine::Node>& item) { list_->addItem(item); }
    /// Below a heading with their number, and one for each element. `addOne` adds a unit's row.
    template <class Unit>
    void addUnits(const char* heading, const std::vector<Unit>& units,
                  const std::invocable<const Unit&> auto& addOne);

    engine::Ref<GXListView> build(int margin);

    static std::string percentText(float percent);

private:
    void addUnitsHeading(const char* heading, size_t count);
    /// False for one that has no heading.
    bool addElementHeading(int element);

    Heights heights_;
    LiteralReader texts_;
    engine::Ref<GXListView> list_ = GXListView::create({0, 0}, kSize);
};

template <class Unit>
void GashaTextList::addUnits(const char* heading, const std::vector<Unit>& units,
                             const std::invocable<const Unit&> auto& addOne)
{
    if (units.empty()) return;
    addUnitsHeading(heading, units.size());
    int shownElement = -1;
    for (const Unit& unit : units) {
        if (unit.element != shownElement && addElementHeading(unit.element)) shownElement = unit.element;
        addOne(unit);
    }
}
