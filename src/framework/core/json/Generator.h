#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct yajl_gen_t;

namespace gorvanBase::Data::yajlJson {

/// Writes a JSON text piece by piece.
///
/// A piece that doesn't fit its place (a value where a key belongs) is refused with a status and leaves the
/// text as it was.
class Generator {
public:
    enum Status {
        kOk = 0,
        kInvalid = 1, ///< not a number, not UTF-8
        kTooDeep = 3,
        kWrongPlace = 4,
        kNoBuffer = 5,
        kOtherError = 6,
    };

    explicit Generator(bool beautify = false);

    /// Begins a new text.
    void init(bool beautify = false);

    Status openObject();
    Status closeObject();
    Status openArray();
    Status closeArray();

    Status addKey(std::string_view key) { return addValue(key); }

    Status addValue(); ///< null
    Status addValue(bool value);
    Status addValue(double value);
    Status addValue(std::string_view text);
    Status addValue(const std::string& text) { return addValue(std::string_view(text)); }
    Status addValue(const char* text) { return addValue(std::string_view(text)); }
    template <std::integral Integer>
    Status addValue(Integer value)
    {
        return addInteger(static_cast<int64_t>(value));
    }

    /// A key with its value, or with null when there is none.
    template <class... Value>
    Status addKeyValue(std::string_view key, const Value&... value)
    {
        const Status status = addKey(key);
        return status == kOk ? addValue(value...) : status;
    }

    /// What has been written so far.
    std::string getBuffer() const;
    /// Forgets the text but not which brackets are open.
    void clearBuffer();

private:
    struct Free {
        void operator()(yajl_gen_t* generator) const;
    };

    Status addInteger(int64_t value);

    std::unique_ptr<yajl_gen_t, Free> generator_;
};

} // namespace gorvanBase::Data::yajlJson
