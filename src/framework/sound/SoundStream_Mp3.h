#pragma once

#include "framework/sound/SoundStream.h"

#include <memory>

namespace gorvanBase::Sound::Codec {

/// A sound in MP3.
class SoundStream_Mp3 : public SoundStream {
public:
    SoundStream_Mp3();
    ~SoundStream_Mp3() override;

protected:
    Format open(std::string bytes) override;
    size_t decode(std::span<int16_t> samples) override;
    bool goTo(int64_t frame) override;

private:
    struct Decoder;
    std::unique_ptr<Decoder> decoder_;
};

} // namespace gorvanBase::Sound::Codec
