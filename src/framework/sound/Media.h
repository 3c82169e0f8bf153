#pragma once

#include "framework/sound/SoundStream.h"

#include <memory>
#include <string>
#include <vector>

namespace gorvanBase::Sound {

/// What a port plays: sounds, one after another. Queries are about the one whose turn it is.
class Media {
public:
    /// Opens a sound by its path or an asset's name, whose ending (".ogg", ".wav", ...) tells what it is if
    /// the hint doesn't. Null when it can't be played.
    static std::unique_ptr<Media> fromFile(const std::string& path, tagGX_SOUND_STREAM_TYPE type,
                                           TypeHint hint = kHintNone);
    static std::unique_ptr<Media> fromStream(IO::Stream& source, tagGX_SOUND_STREAM_TYPE type, TypeHint hint);
    static TypeHint getTypeHintFromFileExt(const std::string& name, TypeHint fallback);

    tagGX_SOUND_STREAM_TYPE getStreamType() const;
    int getAudioChannels() const; ///< -1 without a sound
    int getAudioSampleRate() const;
    int getAudioBitsPerSample() const;
    size_t getBufferSize() const { return head() ? head()->getBufferSize() : 0; }

    /// The whole sound when it's buffered; else the next block, empty when all sounds are over.
    std::span<const int16_t> getAudioRawPCM();
    void setAudioStreamPosition(int64_t frame);
    void setLoop(bool loops);
    void setLoopEx(int count);

    size_t getStreamCount() const { return streams_.size() - current_; }
    size_t addSoundStream(std::unique_ptr<SoundStream> stream);
    /// Drops all sounds.
    void CLOWS();
    /// Takes over the sounds of another media, to be played after its own.
    void SUCK(Media& other);

private:
    SoundStream* head() const { return current_ < streams_.size() ? streams_[current_].get() : nullptr; }

    std::vector<std::unique_ptr<SoundStream>> streams_;
    size_t current_ = 0; // those before it have been played
};

} // namespace gorvanBase::Sound
