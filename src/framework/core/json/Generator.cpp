/*
 * Wraps a yajl generator so that a JSON text is written piece by piece and each piece answers with
 * a Status. The calls go to one yajl handle, which keeps the text and the open brackets, and
 * convErrorType turns its answers into ours. Doubles and strings also pass through orNull, since
 * they can hold what JSON can't. Pieces must come in the order of the text, and getBuffer can copy
 * out what is there between them.
 */
#include "framework/core/json/Generator.h"

#include <yajl/yajl_gen.h>

namespace gorvanBase::Data::yajlJson {

namespace {

Generator::Status convErrorType(yajl_gen_status status)
{
    switch (status) {
    case yajl_gen_status_ok: return Generator::kOk;
    case yajl_gen_invalid_number:
    case yajl_gen_invalid_string: return Generator::kInvalid;
    case yajl_max_depth_exceeded: return Generator::kTooDeep;
    case yajl_gen_keys_must_be_strings:
    case yajl_gen_in_error_state:
    case yajl_gen_generation_complete: return Generator::kWrongPlace;
    case yajl_gen_no_buf: return Generator::kNoBuffer;
    }
    // The switch has no default, so a compiler that warns about unhandled enumerators points out a
    // status newly added to yajl.
    return Generator::kOtherError;
}

/// What JSON can't hold leaves null in its place, or the next key would become this one's value.
Generator::Status orNull(yajl_gen_t* generator, yajl_gen_status status)
{
    // In the place of a value, NaN becomes null and the caller still gets kInvalid. For a bad key
    // yajl refuses the null, so the object goes on waiting for a key, and addKeyValue leaves out
    // the value.
    if (convErrorType(status) == Generator::kInvalid) yajl_gen_null(generator); // which is no key
    return convErrorType(status);
}

} // namespace

void Generator::Free::operator()(yajl_gen_t* generator) const
{
    yajl_gen_free(generator);
}

Generator::Generator(bool beautify)
{
    init(beautify);
}

void Generator::init(bool beautify)
{
    generator_.reset(yajl_gen_alloc(nullptr));
    // Without this option yajl would copy malformed bytes into the text, and orNull would never
    // see an invalid string.
    yajl_gen_config(generator_.get(), yajl_gen_validate_utf8, 1);
    yajl_gen_config(generator_.get(), yajl_gen_beautify, beautify ? 1 : 0);
}

Generator::Status Generator::openObject()
{
    return convErrorType(yajl_gen_map_open(generator_.get()));
}

Generator::Status Generator::closeObject()
{
    return convErrorType(yajl_gen_map_close(generator_.get()));
}

Generator::Status Generator::openArray()
{
    return convErrorType(yajl_gen_array_open(generator_.get()));
}

Generator::Status Generator::closeArray()
{
    return convErrorType(yajl_gen_array_close(generator_.get()));
}

Generator::Status Generator::addValue()
{
    return convErrorType(yajl_gen_null(generator_.get()));
}

Generator::Status Generator::addValue(bool value)
{
    return convErrorType(yajl_gen_bool(generator_.get(), value ? 1 : 0));
}

Generator::Status Generator::addValue(double value)
{
    return orNull(generator_.get(), yajl_gen_double(generator_.get(), value));
}

Generator::Status Generator::addValue(std::string_view text)
{
    const auto* bytes = reinterpret_cast<const unsigned char*>(text.data());
    return orNull(generator_.get(), yajl_gen_string(generator_.get(), bytes, text.size()));
}

Generator::Status Generator::addInteger(int64_t value)
{
    return convErrorType(yajl_gen_integer(generator_.get(), value));
}

std::string Generator::getBuffer() const
{
    const unsigned char* text = nullptr;
    size_t length = 0;
    // The bytes stay with yajl and may move when more is written, so the caller gets a copy.
    yajl_gen_get_buf(generator_.get(), &text, &length);
    return {reinterpret_cast<const char*>(text), length};
}

void Generator::clearBuffer()
{
    yajl_gen_clear(generator_.get());
}

} // namespace gorvanBase::Data::yajlJson
