#pragma once

#include "framework/sound/SoundStream.h"

namespace gorvanBase::Sound {

/// A sound whose samples stand in the file as they are: WAV and AIFF.
class SoundStream_Default : public SoundStream {
protected:
    Format open(std::string bytes) override;
    size_t decode(std::span<int16_t> samples) override;
    bool goTo(int64_t frame) override;

private:
    std::vector<int16_t> all_;
    size_t position_ = 0;
    size_t channels_ = 0;
};

} // namespace gorvanBase::Sound
