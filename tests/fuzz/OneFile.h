#pragma once

#include "engine/base/log.h"
#include "engine/base/object.h"
#include "engine/files/files.h"

#include <memory>

/// For readers that ask for their file by name: while it lives, the fuzzer's bytes are the only file there
/// is.
class OneFile {
public:
    OneFile(const uint8_t* data, size_t size)
    {
        static int count = 0; // readers remember files by their name
        auto source = std::make_shared<Source>();
        source->name = name_ = "input" + std::to_string(++count);
        source->bytes.assign(data, data + size);
        engine::Files::setSource(std::move(source));
        engine::setLog([](const std::string&) {});
    }
    ~OneFile() { engine::Object::destroyParked(); }

    const std::string& name() const { return name_; }

private:
    struct Source : engine::FileSource {
        std::string name;
        engine::Bytes bytes;

        std::optional<engine::Bytes> read(const std::string& wanted) override
        {
            return wanted == name ? std::optional(bytes) : std::nullopt;
        }
    };

    std::string name_;
};
