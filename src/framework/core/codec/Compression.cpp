/*
 * Pumps a source through zlib into a target in fixed blocks, counting and summing both sides on
 * the way. The deflater and the inflater each set up zlib, let Run do the loop and judge its last
 * status; the zlib state is released whatever that was.
 */
#include "framework/core/codec/Compression.h"

#include "framework/core/codec/Checksum.h"

#include <array>
#include <zlib.h>

namespace gorvanBase::Data::Compression {

namespace {

/// One run of zlib from stream to stream. Packing and unpacking differ only in the step and its end.
class Run {
public:
    Run(IO::Stream& source, IO::Stream& target) : source_(source), target_(target) {}

    // Zeroed, so that zlib uses its own allocator and the first pass finds no input and fetches
    // some.
    z_stream zlib = {};
    tagGX_DEFLATE_RESULT result;

    /// Calls `step` until it reports the end of the stream or can't go on. The answer is zlib's last one;
    /// Z_ERRNO when a stream fails.
    int run(int (*step)(z_stream*, int))
    {
        for (;;) {
            if (zlib.avail_in == 0 && !sourceEnded_ && !fill()) return Z_ERRNO;
            zlib.next_out = output_.data();
            zlib.avail_out = output_.size();
            // Z_FINISH comes only once a read has returned 0, and may be repeated until all output
            // is out.
            const int status = step(&zlib, sourceEnded_ ? Z_FINISH : Z_NO_FLUSH);
            const size_t produced = output_.size() - zlib.avail_out;
            if (!drain(produced)) return Z_ERRNO;
            // Z_BUF_ERROR alone isn't final, as it may just mean that the output block was full.
            // With no output and no more input, though, another step would change nothing and the
            // loop would never end.
            const bool stuck = status == Z_BUF_ERROR && produced == 0 && sourceEnded_;
            if (stuck || (status != Z_OK && status != Z_BUF_ERROR)) return status;
        }
    }

private:
    bool fill()
    {
        // Reads whole blocks, so after unpacking the source may stand behind the end of the packed
        // stream.
        const int64_t count = source_.read(input_.data(), input_.size());
        if (count < 0) return false;
        sourceEnded_ = count == 0;
        zlib.next_in = input_.data();
        zlib.avail_in = static_cast<uInt>(count);
        result.inputSize += count;
        result.inputChecksum = GX_adler32(result.inputChecksum, input_.data(), zlib.avail_in);
        return true;
    }

    bool drain(size_t length)
    {
        result.outputSize += static_cast<int64_t>(length);
        result.outputChecksum = GX_adler32(result.outputChecksum, output_.data(), length);
        return length == 0 || target_.write(output_.data(), length) == static_cast<int64_t>(length);
    }

    IO::Stream& source_;
    IO::Stream& target_;
    bool sourceEnded_ = false;
    std::array<Bytef, 16 * 1024> input_;
    std::array<Bytef, 32 * 1024> output_;
};

} // namespace

std::optional<tagGX_DEFLATE_RESULT> GzStreamDeflater::deflate(IO::Stream& source, IO::Stream& target)
{
    Run run(source, target);
    if (deflateInit(&run.zlib, Z_BEST_COMPRESSION) != Z_OK) return std::nullopt;
    const int status = run.run(::deflate);
    deflateEnd(&run.zlib);
    return status == Z_STREAM_END ? std::optional(run.result) : std::nullopt;
}

std::optional<int64_t> GzStreamInflater::inflate(IO::Stream& source, IO::Stream& target)
{
    Run run(source, target);
    if (inflateInit(&run.zlib) != Z_OK) return std::nullopt;
    const int status = run.run(::inflate);
    inflateEnd(&run.zlib);
    // Z_BUF_ERROR here is a source that ended too early; an empty one therefore gives 0 bytes, not
    // a failure.
    const bool done = status == Z_STREAM_END || status == Z_BUF_ERROR;
    return done ? std::optional(run.result.outputSize) : std::nullopt;
}

} // namespace gorvanBase::Data::Compression
