/*
 * Packs and unpacks whole strings with zlib. Deflate works in a single call on a buffer of
 * sufficient size, while Inflate doesn't know the resulting size and lets its buffer grow round by
 * round up to a limit. Both release zlib's state before they throw for a bad result.
 */
#include "engine/io/Deflate.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace {
// zlib's input pointer isn't const, though it only reads from there.
Bytef* InputOf(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }
constexpr int rawWindow = -15;  // below 0: without a wrapper
}  // namespace

std::string Deflate(std::string_view plain) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, rawWindow, /*memLevel=*/8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("no memory to deflate");
    // deflateBound gives the most that this input can need, so one call with Z_FINISH is enough.
    std::string deflated(deflateBound(&stream, plain.size()), '\0');
    stream.next_in = InputOf(plain);
    stream.avail_in = static_cast<uInt>(plain.size());
    stream.next_out = reinterpret_cast<Bytef*>(deflated.data());
    stream.avail_out = static_cast<uInt>(deflated.size());
    int result = deflate(&stream, Z_FINISH);
    deflated.resize(stream.total_out);
    deflateEnd(&stream);
    if (result != Z_STREAM_END) throw std::runtime_error("the data can't be deflated");
    return deflated;
}

std::string Inflate(std::string_view deflated, size_t maxBytes) {
    z_stream stream{};
    if (inflateInit2(&stream, rawWindow) != Z_OK) throw std::runtime_error("no memory to inflate");
    stream.next_in = InputOf(deflated);
    stream.avail_in = static_cast<uInt>(deflated.size());
    std::string plain;
    int result;
    do {
        // Grows with what really comes, so that a wrong length in a file costs nothing. One byte more than
        // allowed shows that there is too much.
        size_t inflated = plain.size();
        // For 100 deflated bytes the buffer starts at 656 and, when that is full, grows to 1312,
        // but never beyond `maxBytes` + 1.
        plain.resize(std::min(std::max(inflated * 2, deflated.size() * 4 + 256), maxBytes + 1));
        stream.next_out = reinterpret_cast<Bytef*>(plain.data() + inflated);
        stream.avail_out = static_cast<uInt>(plain.size() - inflated);
        result = inflate(&stream, Z_NO_FLUSH);
        // Cuts off what wasn't filled, so that the size is again the count of real bytes and the
        // next round goes on from there.
        plain.resize(plain.size() - stream.avail_out);
    } while (result == Z_OK && plain.size() <= maxBytes);
    inflateEnd(&stream);
    if (plain.size() > maxBytes) throw std::runtime_error("deflated data are longer than they may be");
    // Data that break off end here, too: without more input inflate makes no progress, answers
    // Z_BUF_ERROR and so leaves the loop.
    if (result != Z_STREAM_END) throw std::runtime_error("deflated data are damaged");
    return plain;
}
