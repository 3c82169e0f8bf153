#pragma once

#include "framework/core/json/ValueMediator.h"

#include <memory>
#include <string>
#include <string_view>

namespace gorvanBase::Data::yajlJson {

/// Reads a JSON text into a tree, which it owns: the values are gone with the next text or with the parser.
class Parser {
public:
    enum Result { kOk = 0, kSyntaxError = 2 };

    Parser();
    ~Parser();
    Parser(Parser&&) noexcept;
    Parser& operator=(Parser&&) noexcept;

    /// After an error there is no value, and getError() says what is wrong.
    Result parse(std::string_view text);

    /// The outermost value.
    ValueMediator getRoot() const;
    const std::string& getError() const { return error_; }

private:
    std::unique_ptr<Tree> tree_;
    std::string error_;
};

} // namespace gorvanBase::Data::yajlJson
