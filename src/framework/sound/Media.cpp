#include "framework/sound/Media.h"

#include "framework/core/io/File.h"
#include "framework/sound/SoundStream_Default.h"
#include "framework/sound/SoundStream_Mp3.h"
#include "framework/sound/SoundStream_Vorbis.h"

#include <algorithm>
#include <iterator>

namespace gorvanBase::Sound {

namespace {

struct Ending {
    const char* text;
    TypeHint hint;
};
constexpr Ending kEndings[] = {
    {".wav", kHintWav}, {".aif", kHintAiff}, {".mp3", kHintMp3}, {".m4a", kHintM4a}, {".ogg", kHintVorbis}};

std::unique_ptr<SoundStream> streamFor(TypeHint hint)
{
    switch (hint) {
    case kHintVorbis: return std::make_unique<Codec::SoundStream_Vorbis>();
    case kHintMp3: return std::make_unique<Codec::SoundStream_Mp3>();
    case kHintWav:
    case kHintAiff: return std::make_unique<SoundStream_Default>();
    default: return nullptr;
    }
}

} // namespace

TypeHint Media::getTypeHintFromFileExt(const std::string& name, TypeHint fallback)
{
    const auto ending =
        std::ranges::find_if(kEndings, [&](const Ending& ending) { return name.ends_with(ending.text); });
    return ending == std::end(kEndings) ? fallback : ending->hint;
}

std::unique_ptr<Media> Media::fromFile(const std::string& path, tagGX_SOUND_STREAM_TYPE type, TypeHint hint)
{
    if (hint == kHintNone) hint = getTypeHintFromFileExt(path, kHintNone);
    const IO::StreamPtr source = IO::File::open(path);
    return source ? fromStream(*source, type, hint) : nullptr;
}

std::unique_ptr<Media> Media::fromStream(IO::Stream& source, tagGX_SOUND_STREAM_TYPE type, TypeHint hint)
{
    auto stream = streamFor(hint);
    if (!stream || !stream->attachStream(source, type, hint)) return nullptr;
    auto media = std::make_unique<Media>();
    media->addSoundStream(std::move(stream));
    return media;
}

tagGX_SOUND_STREAM_TYPE Media::getStreamType() const
{
    return head() ? head()->getStreamType() : kStreamTypeNone;
}

int Media::getAudioChannels() const
{
    return head() ? head()->getChannels() : -1;
}

int Media::getAudioSampleRate() const
{
    return head() ? head()->getSampleRate() : 0;
}

int Media::getAudioBitsPerSample() const
{
    return head() ? head()->getBitsPerSample() : 0;
}

std::span<const int16_t> Media::getAudioRawPCM()
{
    if (!head()) return {};
    std::span<const int16_t> samples = head()->getPcmData();
    while (samples.empty() && getStreamCount() > 1) {
        ++current_; // the old one is freed later: this may be the audio thread
        samples = head()->getPcmData();
    }
    return samples;
}

void Media::setAudioStreamPosition(int64_t frame)
{
    if (head()) head()->seek(frame);
}

void Media::setLoop(bool loops)
{
    setLoopEx(loops ? SoundStream::kEndless : 0);
}

void Media::setLoopEx(int count)
{
    if (head()) head()->setLoopInt(count);
}

size_t Media::addSoundStream(std::unique_ptr<SoundStream> stream)
{
    streams_.push_back(std::move(stream));
    return getStreamCount();
}

void Media::CLOWS()
{
    streams_.clear();
    current_ = 0;
}

void Media::SUCK(Media& other)
{
    std::move(other.streams_.begin() + static_cast<ptrdiff_t>(other.current_), other.streams_.end(),
              std::back_inserter(streams_));
    other.CLOWS();
}

} // namespace gorvanBase::Sound
