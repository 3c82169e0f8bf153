#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

/// What goes into one place of a text: a number or another text.
class FillValue {
public:
    template <std::integral Integer>
    FillValue(Integer number) : value_(static_cast<int64_t>(number))
    {
    }
    template <std::floating_point Float>
    FillValue(Float number) : value_(static_cast<double>(number))
    {
    }
    template <std::convertible_to<std::string_view> Text>
    FillValue(const Text& text) : value_(std::string_view(text))
    {
    }

private:
    friend std::string fill(std::string_view text, std::initializer_list<FillValue> values);

    std::variant<int64_t, double, std::string_view> value_; // a text is the caller's
};

/// Fits values into the places of a text, in their order:
///
///     fill("スタンプ%d個で交換", {price})
///
/// Places are written as printf knows them: %d, %04lld, %.1f, %x, %s, and %% for the sign itself. The text
/// may come from a data file, so a value needn't be of the kind that its place names. Places without a value,
/// values without a place, and other uses of "%" change nothing.
std::string fill(std::string_view text, std::initializer_list<FillValue> values);
