#include "game/core/text/fill.h"

#include "framework/core/codec/Utf8.h"
#include "framework/core/util/toInteger.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

namespace {

constexpr size_t kWidest = 99; // a data file can't ask for more padding or digits

/// A place in a text, such as "%04lld" or "%.1f".
struct Place {
    bool left = false;
    bool zeros = false;
    size_t width = 0;
    std::optional<size_t> precision;
    char kind = 0; // d, x, f, g or s
};

size_t takeNumber(std::string_view& text)
{
    size_t number = 0;
    while (!text.empty() && text.front() >= '0' && text.front() <= '9') {
        number = std::min(number * 10 + static_cast<size_t>(text.front() - '0'), kWidest);
        text.remove_prefix(1);
    }
    return number;
}

/// Takes the place off a text that begins behind its "%". Nothing, and the text stays, when it is none.
std::optional<Place> takePlace(std::string_view& text)
{
    Place place;
    std::string_view rest = text;
    for (; rest.starts_with('-') || rest.starts_with('0'); rest.remove_prefix(1))
        (rest.front() == '-' ? place.left : place.zeros) = true;
    place.width = takeNumber(rest);
    if (rest.starts_with('.')) {
        rest.remove_prefix(1);
        place.precision = takeNumber(rest);
    }
    rest.remove_prefix(std::min(rest.find_first_not_of("hlz"), rest.size()));
    if (rest.empty() || std::string_view("diuxfgs").find(rest.front()) == std::string_view::npos)
        return std::nullopt;
    place.kind = rest.front() == 'i' || rest.front() == 'u' ? 'd' : rest.front();
    text = rest.substr(1);
    return place;
}

template <class Number, class... Form>
std::string digitsOf(Number number, Form... form)
{
    std::array<char, 512> digits; // the largest number has 309 before its point
    return {digits.data(), std::to_chars(digits.data(), digits.data() + digits.size(), number, form...).ptr};
}

std::string written(const Place& place, int64_t number)
{
    if (place.kind == 'x') return digitsOf(static_cast<uint64_t>(number), 16);
    return digitsOf(number);
}

std::string written(const Place& place, double number)
{
    const auto form = place.kind == 'f' ? std::chars_format::fixed : std::chars_format::general;
    return digitsOf(number, form, static_cast<int>(place.precision.value_or(6)));
}

std::string padded(const Place& place, std::string digits)
{
    const size_t missing = place.width - std::min(place.width, digits.size());
    if (place.left) return digits.append(missing, ' ');
    if (!place.zeros) return digits.insert(0, missing, ' ');
    return digits.insert(digits.starts_with('-') ? 1 : 0, missing, '0');
}

/// What stands in the place in the end: a number takes the form that the place names.
struct Write {
    const Place& place;

    std::string operator()(int64_t number) const
    {
        const bool fraction = place.kind == 'f' || place.kind == 'g';
        return padded(place, fraction ? written(place, static_cast<double>(number)) : written(place, number));
    }
    std::string operator()(double number) const
    {
        const bool whole = place.kind == 'd' || place.kind == 'x';
        return padded(place, whole ? written(place, toInteger(number)) : written(place, number));
    }
    std::string operator()(std::string_view text) const
    {
        return std::string(gorvanBase::m17n::firstBytes(text, place.precision.value_or(text.size())));
    }
};

} // namespace

std::string fill(std::string_view text, std::initializer_list<FillValue> values)
{
    std::string filled;
    auto value = values.begin();
    for (size_t sign; (sign = text.find('%')) != std::string_view::npos;) {
        filled += text.substr(0, sign);
        text.remove_prefix(sign + 1);
        if (text.starts_with('%')) {
            filled += '%';
            text.remove_prefix(1);
            continue;
        }
        std::string_view behind = text;
        const auto place = takePlace(behind);
        if (place && value != values.end()) {
            filled += std::visit(Write{*place}, (value++)->value_);
            text = behind;
        } else {
            filled += '%';
        }
    }
    return filled.append(text);
}
