#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/File.h"
#include "framework/sound/Device_Android.h"
#include "framework/sound/Media.h"
#include "tests/support/Speaker.h"

#include <benchmark/benchmark.h>

#include <tremor/ivorbisfile.h>

using namespace gorvanBase::Sound;

namespace {

constexpr char kEffect[] = "tests/framework/sound/files/tone.ogg";
constexpr size_t kFrames = 512; // that the loudspeaker takes at a time

/// What a tap costs when its sound isn't in memory.
void openAndDecode(benchmark::State& state)
{
    const std::string bytes = *gorvanBase::IO::File::read(kEffect);
    for (auto _ : state) {
        gorvanBase::IO::BinaryStream source(bytes);
        benchmark::DoNotOptimize(Media::fromStream(source, kBuffered, kHintVorbis)->getAudioRawPCM());
    }
}
BENCHMARK(openAndDecode)->Unit(benchmark::kMicrosecond);

/// The same by the bare decoder.
void bareDecoder(benchmark::State& state)
{
    std::vector<char> samples(1 << 16);
    for (auto _ : state) {
        OggVorbis_File file;
        ov_open(std::fopen(kEffect, "rb"), &file, nullptr, 0);
        int link = 0;
        while (ov_read(&file, samples.data(), static_cast<int>(samples.size()), &link) > 0) {
        }
        ov_clear(&file);
    }
}
BENCHMARK(bareDecoder)->Unit(benchmark::kMicrosecond);

/// A buffer with so many ports at once: 512 frames last 11,600 microseconds.
void mix(benchmark::State& state)
{
    Speaker speaker;
    Device_Android device;
    device.start();
    std::vector<std::unique_ptr<Media>> media;
    for (int port = 0; port < state.range(0); ++port) {
        media.push_back(Media::fromFile(kEffect, port == 0 ? kStreamed : kBuffered));
        device.bind(media.back().get(), port);
        device.setLoop(port, true);
        device.play(port);
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(speaker.listen(kFrames));
}
BENCHMARK(mix)->Arg(0)->Arg(4)->Arg(32)->Unit(benchmark::kMicrosecond);

} // namespace
