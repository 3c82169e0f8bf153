/*
 * Encodes a stereo sound as an Ogg Vorbis file in memory. Samples go into libvorbis in blocks,
 * come out as packets, are gathered into pages by libogg and end up in bytes_. An Encoder serves
 * for one sound, since encode marks the end of the stream and gives its bytes away.
 */
#include "OggFile.h"

#include "Files.h"

#include <vorbis/vorbisenc.h>

namespace sound {

namespace {

/// The encoder, from the first sample to the last page.
class Encoder {
public:
    explicit Encoder(float quality)
    {
        // The order matters: the state is built on the settings, and the block on the state.
        vorbis_info_init(&info_);
        if (vorbis_encode_init_vbr(&info_, 2, kRate, quality) != 0) content::fail("no Vorbis encoder");
        vorbis_comment_init(&comment_);
        vorbis_analysis_init(&state_, &info_);
        vorbis_block_init(&state_, &block_);
        ogg_stream_init(&stream_, 1);
    }
    // Taken down in the opposite order, with the settings last, because the state still points to
    // them.
    ~Encoder()
    {
        ogg_stream_clear(&stream_);
        vorbis_block_clear(&block_);
        vorbis_dsp_clear(&state_);
        vorbis_comment_clear(&comment_);
        vorbis_info_clear(&info_);
    }
    // A copy would share the libraries' memory and free it twice.
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;

    std::string encode(const Stereo& sound)
    {
        ogg_packet head, comments, books;
        vorbis_analysis_headerout(&state_, &comment_, &head, &comments, &books);
        for (ogg_packet* packet : {&head, &comments, &books})
            ogg_stream_packetin(&stream_, packet);
        // Flushing closes the page, so that the sound begins on a new one, as Vorbis demands.
        write(ogg_stream_flush);

        constexpr size_t kBlock = 4096;
        for (size_t at = 0; at < sound.size(); at += kBlock) {
            // 10000 samples go in as 4096, 4096 and 1808.
            const size_t count = std::min(kBlock, sound.size() - at);
            float** buffer = vorbis_analysis_buffer(&state_, kBlock);
            std::copy_n(sound.left.data() + at, count, buffer[0]);
            std::copy_n(sound.right.data() + at, count, buffer[1]);
            vorbis_analysis_wrote(&state_, static_cast<int>(count));
            writeBlocks();
        }
        vorbis_analysis_wrote(&state_, 0); // the end
        // Fetches what the encoder has held back. The last packet carries the end mark, which
        // makes pageout hand over a page that isn't full.
        writeBlocks();
        return std::move(bytes_);
    }

private:
    void writeBlocks()
    {
        ogg_packet packet;
        // A block comes out only when enough samples have gathered, so one call may yield none or
        // several.
        while (vorbis_analysis_blockout(&state_, &block_) == 1) {
            vorbis_analysis(&block_, nullptr);
            vorbis_bitrate_addblock(&block_);
            while (vorbis_bitrate_flushpacket(&state_, &packet)) {
                ogg_stream_packetin(&stream_, &packet);
                write(ogg_stream_pageout);
            }
        }
    }

    // `nextPage` is either pageout, which waits until a page is full, or flush, which doesn't.
    void write(int (*nextPage)(ogg_stream_state*, ogg_page*))
    {
        for (ogg_page page; nextPage(&stream_, &page) != 0;) {
            bytes_.append(reinterpret_cast<const char*>(page.header), static_cast<size_t>(page.header_len));
            bytes_.append(reinterpret_cast<const char*>(page.body), static_cast<size_t>(page.body_len));
        }
    }

    vorbis_info info_;
    vorbis_comment comment_;
    vorbis_dsp_state state_;
    vorbis_block block_;
    ogg_stream_state stream_;
    std::string bytes_;
};

} // namespace

std::string oggFile(const Stereo& sound, float quality)
{
    return Encoder(quality).encode(sound);
}

} // namespace sound
