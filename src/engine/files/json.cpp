/*
 * Builds a tree of JSON values from yajl's events. Each callback reaches the same builder through
 * the context pointer: a scalar goes into the innermost open container, and a container is put in
 * its place first and then stays open until its end event. A callback that returns 0 stops the
 * parse. Lookups answer with one shared null value for what is absent, so they can be chained
 * without checks.
 */
#include "engine/files/json.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <yajl/yajl_parse.h>

namespace engine {

namespace {

const Json kNothing;
/// Far deeper than any file of ours; a hostile one must not exhaust the stack.
constexpr size_t kMaxDepth = 100;

} // namespace

/// Collects the parser's events into a tree.
struct JsonBuilder {
    // `value` points into the tree and stays valid because only the innermost container grows: a
    // parent's vector can't reallocate before its open child is closed.
    struct Level {
        Json* value;
        std::string name; // of the member that comes next
    };

    Json root;
    std::vector<Level> open;

    // Returns where the value now lives. For {"a":[1]} the object becomes the root, the array its
    // member a, and 1 the array's first item.
    Json* put(Json&& value)
    {
        if (open.empty()) {
            root = std::move(value);
            return &root;
        }
        Level& level = open.back();
        if (level.value->isArray()) return &level.value->items_.emplace_back(std::move(value));
        return &level.value->members_.emplace_back(std::move(level.name), std::move(value)).second;
    }
    int enter(Json&& value)
    {
        // With 100 containers open the next one is refused, and yajl reports an error.
        if (open.size() == kMaxDepth) return 0;
        open.push_back({put(std::move(value)), {}});
        return 1;
    }
    int leave()
    {
        open.pop_back();
        return 1;
    }

    static JsonBuilder& of(void* context) { return *static_cast<JsonBuilder*>(context); }
    static std::string string(const unsigned char* text, size_t length)
    {
        return {reinterpret_cast<const char*>(text), length};
    }
};

std::optional<Json> Json::parse(std::string_view text, std::string* error)
{
    using B = JsonBuilder;
    // With a handler for yajl_number, yajl would send numbers there as text and skip the two
    // above. Integers become doubles, exact up to 2^53.
    static const yajl_callbacks callbacks = {
        .yajl_null = [](void* c) { return B::of(c).put({}) != nullptr ? 1 : 0; },
        .yajl_boolean = [](void* c, int value) { return B::of(c).put(Json(value != 0)) ? 1 : 0; },
        .yajl_integer = [](void* c, long long value) { return B::of(c).put(Json(double(value))) ? 1 : 0; },
        .yajl_double = [](void* c, double value) { return B::of(c).put(Json(value)) ? 1 : 0; },
        .yajl_number = nullptr,
        .yajl_string = [](void* c, const unsigned char* s,
                          size_t n) { return B::of(c).put(Json(B::string(s, n))) ? 1 : 0; },
        .yajl_start_map = [](void* c) { return B::of(c).enter(Json(Members())); },
        .yajl_map_key =
            [](void* c, const unsigned char* s, size_t n) {
                // A key comes before its value and only inside an object, so a level is open here,
                // and the name waits for the next put().
                B::of(c).open.back().name = B::string(s, n);
                return 1;
            },
        .yajl_end_map = [](void* c) { return B::of(c).leave(); },
        .yajl_start_array = [](void* c) { return B::of(c).enter(Json(Items())); },
        .yajl_end_array = [](void* c) { return B::of(c).leave(); },
    };

    JsonBuilder builder;
    const std::unique_ptr<yajl_handle_t, decltype(&yajl_free)> parser(
        yajl_alloc(&callbacks, nullptr, &builder), &yajl_free);
    const auto* bytes = reinterpret_cast<const unsigned char*>(text.data());
    yajl_status status = yajl_parse(parser.get(), bytes, text.size());
    // yajl_parse() accepts text that stops midway, so only this call makes an error of "[1,".
    if (status == yajl_status_ok) status = yajl_complete_parse(parser.get());
    if (status == yajl_status_ok) return std::move(builder.root);
    if (error) {
        unsigned char* message = yajl_get_error(parser.get(), 0, bytes, text.size());
        *error = reinterpret_cast<const char*>(message);
        error->erase(error->find_last_not_of('\n') + 1);
        yajl_free_error(parser.get(), message);
    }
    return std::nullopt;
}

int Json::integer(int fallback) const
{
    if (!isNumber()) return fallback;
    using Int = std::numeric_limits<int>;
    // Clamped first, as converting a double beyond int's range is undefined: 3e9 gives 2147483647.
    // Fractions are cut toward zero.
    return static_cast<int>(std::clamp<double>(number_, Int::min(), Int::max()));
}

const Json& Json::operator[](size_t index) const
{
    return index < items().size() ? items()[index] : kNothing;
}

const Json& Json::operator[](std::string_view name) const
{
    // Members are searched in file order, so the first of two equal names wins.
    const auto place = std::ranges::find(members(), name, &Members::value_type::first);
    return place == members().end() ? kNothing : place->second;
}

} // namespace engine
