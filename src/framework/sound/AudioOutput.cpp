#include "framework/sound/AudioOutput.h"

#include <utility>

namespace gorvanBase::Sound {

namespace {
AudioOutput::Maker g_maker;
}

void AudioOutput::setMaker(Maker maker)
{
    g_maker = std::move(maker);
}

std::unique_ptr<AudioOutput> AudioOutput::open(int sampleRate, size_t bufferFrames, Fill fill)
{
    return g_maker ? g_maker(sampleRate, bufferFrames, std::move(fill)) : nullptr;
}

} // namespace gorvanBase::Sound
