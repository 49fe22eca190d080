/*
 * Decodes the Theora stream of an Ogg file in memory, picture by picture, into a texture. The
 * constructor hands all bytes to the page reader, takes the headers from the first packets, makes
 * the decoder and draws the first picture. Each Next() then decodes one more packet and redraws if
 * it brought a new picture. Film itself only keeps the bytes, after a trial reader has accepted
 * them.
 */
#include "engine/sound/Film.h"

#include <theora/theoradec.h>

#include <cstring>
#include <stdexcept>

struct FilmReader::State {
    ogg_sync_state pages{};
    ogg_stream_state stream{};
    ogg_packet packet{};
    th_info info{};
    th_dec_ctx* decoder = nullptr;
    bool hasStream = false;

    explicit State(std::string_view bytes) {
        ogg_sync_init(&pages);
        th_info_init(&info);
        std::memcpy(ogg_sync_buffer(&pages, static_cast<long>(bytes.size())), bytes.data(), bytes.size());
        ogg_sync_wrote(&pages, static_cast<long>(bytes.size()));
    }
    // Runs also when the constructor of FilmReader throws, as the state is complete by then. The
    // decoder and the stream may not exist yet, hence the two checks.
    ~State() {
        if (decoder) th_decode_free(decoder);
        if (hasStream) ogg_stream_clear(&stream);
        th_info_clear(&info);
        ogg_sync_clear(&pages);
    }
};

namespace {

// The sums in AppendPixel can leave the range of a byte, and converting such a double to uint8_t
// is undefined.
char ByteOf(double value) { return static_cast<char>(static_cast<uint8_t>(std::clamp(value, 0.0, 255.0))); }

// From a brightness and two differences of colour, as BT.601 defines them.
void AppendPixel(std::string& rgba, int brightness, int blueness, int redness) {
    // Brightness runs from 16 for black to 235 for white, and 128 means no colour: 235, 128, 128
    // gives 1.164 * 219, so 254 in all three.
    const double light = 1.164 * (brightness - 16), blue = blueness - 128, red = redness - 128;
    rgba += {ByteOf(light + 1.596 * red), ByteOf(light - 0.813 * red - 0.391 * blue), ByteOf(light + 2.018 * blue),
             ByteOf(255)};
}

}  // namespace

void Film::ReadBytes(std::string_view newBytes) {
    // Throws before the assignment, so bytes that are no film leave the old ones in place.
    FilmReader check(newBytes);
    bytes = newBytes;
}

FilmReader::FilmReader(std::string_view bytes) : state(std::make_unique<State>(bytes)) {
    th_comment comments;
    th_comment_init(&comments);
    th_setup_info* setup = nullptr;
    int left = 1;  // above 0 while headers follow, below it after an error
    while (left > 0 && ReadPacket()) left = th_decode_headerin(&state->info, &comments, &setup, &state->packet);
    const th_info& info = state->info;
    // The rate is checked here because FrameTime divides by its numerator.
    const bool fits = left == 0 && info.fps_numerator > 0 && info.fps_denominator > 0 &&
                      info.pic_width <= Texture::LargestSide && info.pic_height <= Texture::LargestSide;
    if (fits) state->decoder = th_decode_alloc(&info, setup);
    // Both are freed before the throw below, so a refused film leaves nothing behind. The decoder
    // no longer needs the setup.
    th_setup_free(setup);
    th_comment_clear(&comments);
    if (!state->decoder) throw std::runtime_error("no film");
    // 25 / 1 pictures a second give 0.04 seconds each.
    FrameTime = static_cast<double>(info.fps_denominator) / info.fps_numerator;
    Picture = Texture::Create(static_cast<int>(info.pic_width), static_cast<int>(info.pic_height), {0, 0, 0, 255});
    // The packet that ended the headers is the first picture.
    th_decode_packetin(state->decoder, &state->packet, nullptr);
    Draw();
}

FilmReader::~FilmReader() = default;

bool FilmReader::ReadPacket() {
    // A packet may span several pages, so pages are added until one is whole.
    while (!state->hasStream || ogg_stream_packetout(&state->stream, &state->packet) != 1) {
        ogg_page page;
        // The constructor has handed over the whole file, so there is nothing more to wait for.
        if (ogg_sync_pageout(&state->pages, &page) != 1) return false;
        if (!state->hasStream) {
            // The first page decides which stream is read.
            ogg_stream_init(&state->stream, ogg_page_serialno(&page));
            state->hasStream = true;
        }
        ogg_stream_pagein(&state->stream, &page);  // it refuses the pages of other streams
    }
    return true;
}

// A packet without a new picture counts as a step too, so that the caller's time stays in line
// with the film.
bool FilmReader::Next() {
    if (!ReadPacket()) return false;
    if (th_decode_packetin(state->decoder, &state->packet, nullptr) == 0) Draw();  // else it stays as it was
    return true;
}

void FilmReader::Draw() {
    th_ycbcr_buffer planes;
    if (th_decode_ycbcr_out(state->decoder, planes) != 0) return;
    const th_info& info = state->info;
    // Two pixels beside, or above, each other may share their colour.
    const int across = info.pixel_fmt != TH_PF_444, down = info.pixel_fmt == TH_PF_420;
    const auto at = [&](int plane, uint32_t x, uint32_t y) {
        // Widened before the product, which would otherwise be reckoned in 32 bits without a sign.
        return planes[plane].data[static_cast<ptrdiff_t>(y) * planes[plane].stride + x];
    };
    std::string rgba;
    rgba.reserve(size_t{4} * info.pic_width * info.pic_height);
    for (uint32_t row = info.pic_height; row-- > 0;)  // a texture begins with its bottom row
        for (uint32_t column = 0; column < info.pic_width; ++column) {
            // The planes hold the whole coded frame, of which the picture is a part that begins at
            // pic_x, pic_y.
            const uint32_t x = info.pic_x + column, y = info.pic_y + row;
            AppendPixel(rgba, at(0, x, y), at(1, x >> across, y >> down), at(2, x >> across, y >> down));
        }
    Picture->SetPixels(rgba);
}
