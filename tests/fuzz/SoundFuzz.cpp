#include "framework/core/io/BinaryStream.h"
#include "framework/sound/Media.h"

#include <string>

using namespace gorvanBase;
using namespace gorvanBase::Sound;

/// What is taken as a sound can be played, from its middle too.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    const TypeHint hint = bytes.starts_with("OggS")                                ? kHintVorbis
                          : bytes.starts_with("RIFF") || bytes.starts_with("FORM") ? kHintWav
                                                                                   : kHintMp3;
    IO::BinaryStream source(bytes);
    const auto media = Media::fromStream(source, kStreamed, hint);
    if (!media) return 0;
    for (int64_t frame : {0, 1000}) {
        media->setAudioStreamPosition(frame);
        for (int block = 0; block < 100 && !media->getAudioRawPCM().empty(); ++block) {
        }
    }
    return 0;
}
