/*
 * Turns a JSON text into a Tree by letting yajl call the functions in kCallbacks, with the tree as
 * their context. The parser refuses oversized texts first, then fills a new tree and keeps it only
 * when yajl accepts the whole text. The values it hands out point into that tree, so they end with
 * the next call of parse, even one that fails.
 */
#include "framework/core/json/Parser.h"

#include "framework/core/json/Tree.h"

#include <algorithm>
#include <yajl/yajl_parse.h>

namespace gorvanBase::Data::yajlJson {

namespace {

using Kind = Tree::Kind;

/// As deep as our writer goes. No honest text is nested deeper, and readers walk a tree by calling
/// themselves.
constexpr size_t kDeepest = 127;
/// Places in a tree are 32 bits wide.
constexpr size_t kLongest = size_t{1} << 31;
/// No answer comes near it. A few packed bytes can unpack into zeros without end.
constexpr size_t kMostValues = 4'000'000;

bool hasTooManyValues(std::string_view text)
{
    // Each but the outermost comes after one of these.
    const auto leadsToValue = [](char c) { return c == ',' || c == '[' || c == '{'; };
    // A text has no more of these characters than bytes, so a short one needn't be counted. Commas
    // inside strings count too, which makes this an upper bound: "[1,2]" has two such characters
    // and three values.
    return text.size() > kMostValues &&
           std::ranges::count_if(text, leadsToValue) >= std::ptrdiff_t(kMostValues);
}

Tree& treeOf(void* context)
{
    return *static_cast<Tree*>(context);
}

std::string_view textOf(const unsigned char* text, size_t length)
{
    return {reinterpret_cast<const char*>(text), length};
}

int addString(void* context, const unsigned char* text, size_t length)
{
    treeOf(context).addLeaf(Kind::String, textOf(text, length));
    return 1;
}

int open(void* context)
{
    treeOf(context).open();
    // The new bracket is already counted here: the 127th passes, the 128th returns 0, which makes
    // yajl stop and parse fail.
    return treeOf(context).depth() <= kDeepest;
}

template <Kind kind>
int close(void* context)
{
    treeOf(context).close(kind);
    return 1;
}

constexpr yajl_callbacks kCallbacks = {
    .yajl_null =
        [](void* context) {
            treeOf(context).addLeaf(Kind::Null);
            return 1;
        },
    .yajl_boolean =
        [](void* context, int value) {
            treeOf(context).addLeaf(value ? Kind::True : Kind::False);
            return 1;
        },
    .yajl_integer = nullptr,
    .yajl_double = nullptr,
    .yajl_number =
        [](void* context, const char* text, size_t length) {
            // With yajl_number set, yajl hands over the digits as text and uses neither
            // yajl_integer nor yajl_double, so a number too large for int64_t is no error yet.
            treeOf(context).addLeaf(Kind::Number, {text, length});
            return 1;
        },
    .yajl_string = addString,
    .yajl_start_map = open,
    .yajl_map_key =
        [](void* context, const unsigned char* text, size_t length) {
            treeOf(context).addName(textOf(text, length));
            return 1;
        },
    .yajl_end_map = close<Kind::Object>,
    .yajl_start_array = open,
    .yajl_end_array = close<Kind::Array>,
};

struct FreeHandle {
    void operator()(yajl_handle handle) const { yajl_free(handle); }
};
using Handle = std::unique_ptr<std::remove_pointer_t<yajl_handle>, FreeHandle>;

std::string describeError(const Handle& handle, const unsigned char* text, size_t length)
{
    unsigned char* message = yajl_get_error(handle.get(), 1, text, length);
    std::string error = message ? reinterpret_cast<char*>(message) : "out of memory";
    yajl_free_error(handle.get(), message);
    return error;
}

} // namespace

Parser::Parser() = default;
Parser::~Parser() = default;
// The tree keeps its address when its owner moves, so values taken from the old parser stay valid
// as long as the new one keeps the tree.
Parser::Parser(Parser&&) noexcept = default;
Parser& Parser::operator=(Parser&&) noexcept = default;

Parser::Result Parser::parse(std::string_view text)
{
    tree_.reset();
    error_.clear();
    if (text.size() > kLongest || hasTooManyValues(text)) {
        error_ = "text is too long";
        return kSyntaxError;
    }

    // The handle holds a bare pointer to the tree, which is therefore declared first and outlives
    // it.
    auto tree = std::make_unique<Tree>();
    tree->reserve(text.size());
    const Handle handle(yajl_alloc(&kCallbacks, nullptr, tree.get()));
    yajl_config(handle.get(), yajl_allow_comments, 1);
    const auto* bytes = reinterpret_cast<const unsigned char*>(text.data());
    // More text could follow as far as yajl_parse knows, so it accepts "[1"; yajl_complete_parse
    // then reports the missing bracket.
    if (yajl_parse(handle.get(), bytes, text.size()) != yajl_status_ok ||
        yajl_complete_parse(handle.get()) != yajl_status_ok) {
        error_ = describeError(handle, bytes, text.size());
        return kSyntaxError;
    }
    tree_ = std::move(tree);
    return kOk;
}

ValueMediator Parser::getRoot() const
{
    return tree_ ? tree_->root() : ValueMediator();
}

} // namespace gorvanBase::Data::yajlJson
