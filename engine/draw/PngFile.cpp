/*
 * Packs a picture of four bytes a pixel into a PNG in memory. PngOf lines up the head and the
 * rows, zlib compresses the rows, and PutChunk wraps each part with its length and checksum, both
 * big-endian.
 */
#include "engine/draw/PngFile.h"

#include <SDL.h>
#include <zlib.h>

#include <stdexcept>

#include "engine/io/Bytes.h"

namespace {

const Bytef* InputOf(std::string_view bytes) { return reinterpret_cast<const Bytef*>(bytes.data()); }

std::string Compressed(std::string_view plain) {
    // The most that it can take; compress then sets size to what it took, and the string is cut to
    // that.
    uLongf size = compressBound(plain.size());
    std::string compressed(size, '\0');
    if (compress(reinterpret_cast<Bytef*>(compressed.data()), &size, InputOf(plain), plain.size()) != Z_OK)
        throw std::runtime_error("no memory to compress a picture");
    compressed.resize(size);
    return compressed;
}

void PutChunk(ByteWriter& to, const std::string& name, std::string_view content) {
    // The checksum covers the name and the content, the length only the content.
    const std::string chunk = name + std::string(content);
    to.Write(SDL_SwapBE32(static_cast<uint32_t>(content.size())));
    to.Put(chunk);
    to.Write(SDL_SwapBE32(static_cast<uint32_t>(crc32_z(0, InputOf(chunk), chunk.size()))));
}

}  // namespace

std::string PngOf(const SDL_Surface& picture) {
    ByteWriter head;
    for (const int side : {picture.w, picture.h}) head.Write(SDL_SwapBE32(static_cast<uint32_t>(side)));
    for (const uint8_t fact : {8, 6, 0, 0, 0}) head.Write(fact);  // bits of a channel; red, green, blue and alpha
    std::string rows;
    for (int y = 0; y < picture.h; ++y) {
        rows += '\0';  // no filter
        // Takes the pixels alone, as pitch may be more than they need.
        rows.append(static_cast<const char*>(picture.pixels) + static_cast<size_t>(y) * picture.pitch, picture.w * 4);
    }
    ByteWriter png;
    png.Put("\x89PNG\r\n\x1a\n");
    PutChunk(png, "IHDR", head.bytes);
    PutChunk(png, "IDAT", Compressed(rows));
    PutChunk(png, "IEND", "");
    return std::move(png.bytes);
}
