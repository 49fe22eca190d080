/*
 * Reads, changes and writes pictures. The pixels lie with the top row first, while callers count y
 * from the bottom. They may be absent: a texture with a file gives them away when it is sent to
 * the device and decodes them again later, so that methods call Decode or Fetch before they touch
 * them. Changes go through NoteChange, which lets go of the file and widens the area that the
 * renderer still has to send. Size and cost of a picture are checked before anything is decoded.
 */
#include "engine/draw/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <cstring>
#include <functional>
#include <optional>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/draw/PngFile.h"
#include "engine/draw/RendererState.h"
#include "engine/draw/Window.h"
#include "engine/time/Ahead.h"

// ---- picture files ----

namespace {

struct SurfaceEnd {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceEnd>;

// Callers make sure that the bytes are there. 0x01 0x2c gives 1 << 8 | 0x2c = 300; without the
// cast, a byte from 0x80 on could count as negative.
uint32_t BigEndian(std::string_view bytes, size_t at, int count) {
    uint32_t value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
    return value;
}

struct PictureSize {
    uint32_t width, height;
};

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG\r\n\x1a\n"); }

// Its head comes first. A reader may pass over others before it, and find another size than this.
std::optional<PictureSize> SizeOfPng(std::string_view bytes) {
    // After the 8 bytes of the signature come the length, the name at 12, the width at 16 and the
    // height at 20: 24 bytes in all.
    if (!IsPng(bytes) || bytes.size() < 24 || bytes.substr(12, 4) != "IHDR") return {};
    return PictureSize{BigEndian(bytes, 16, 4), BigEndian(bytes, 20, 4)};
}

std::optional<PictureSize> SizeOfJpeg(std::string_view bytes) {
    if (!bytes.starts_with("\xff\xd8")) return {};
    // Goes from marker to marker until one holds the size. The bound covers the furthest read, the
    // width at 7 and 8. A length counts its own two bytes but not the marker: 16 at place 2 leads
    // to 20. Each step goes forward, even with a length of 0, so that the loop ends.
    for (size_t at = 2; at + 9 <= bytes.size();) {
        const uint32_t marker = BigEndian(bytes, at, 2);
        // Those that have no length don't belong here: a reader would go on elsewhere than we do.
        if (marker <= 0xff01 || (marker >= 0xffd0 && marker <= 0xffd9)) return {};
        // Arithmetic coding, which nobody uses: a small file of it takes seconds to read.
        if (marker >= 0xffc8 && marker <= 0xffcf) return {};
        const bool isFrame = marker >= 0xffc0 && marker <= 0xffc7 && marker != 0xffc4;  // that one is a table
        if (isFrame) return PictureSize{.width = BigEndian(bytes, at + 7, 2), .height = BigEndian(bytes, at + 5, 2)};
        // Before a marker may stand any number of 0xff.
        at += marker == 0xffff ? 1 : 2 + BigEndian(bytes, at + 2, 2);
    }
    return {};
}

// Stops at the first find beyond the allowed ones. With most = 2, it looks once and then twice
// more; a third find means true.
bool HasMoreThan(int most, std::string_view part, std::string_view bytes) {
    size_t at = bytes.find(part);
    for (int count = 0; count < most && at != bytes.npos; ++count) at = bytes.find(part, at + part.size());
    return at != bytes.npos;
}

// What a reader spends much on, however small the picture is: compressed texts of up to 8 MB, and scans, each of which
// goes over all pixels. Honest pictures have a few of them.
bool IsBomb(std::string_view bytes) {
    constexpr int mostTexts = 10, mostScans = 50;
    // A scan's head is shorter than 256 bytes. With that zero, a video that a phone keeps behind the picture has none.
    if (!IsPng(bytes)) return HasMoreThan(mostScans, std::string_view("\xff\xda\0", 3), bytes);
    // Each kind is counted by itself, so ten of both together still pass.
    return HasMoreThan(mostTexts, "zTXt", bytes) || HasMoreThan(mostTexts, "iTXt", bytes);
}

// Decodes nothing, so that a small file can't demand all memory, or minutes.
PictureSize CheckPicture(std::string_view bytes, uint32_t largestSide) {
    std::optional<PictureSize> size = SizeOfPng(bytes);
    if (!size) size = SizeOfJpeg(bytes);
    if (!size) throw std::runtime_error("neither a PNG nor a JPEG picture");
    // A range_error, so that callers can tell a wrong size from a picture that can't be read.
    if (size->width == 0 || size->height == 0 || size->width > largestSide || size->height > largestSide)
        throw std::range_error(Format("a picture of {0} x {1} pixels", size->width, size->height));
    if (IsBomb(bytes)) throw std::runtime_error("a picture that takes too long to read");
    return *size;
}

std::vector<Color32> DecodePicture(std::string_view bytes, const PictureSize& size) {
    // Only looks at the bytes, without a copy, so they must stay until the picture is loaded.
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    Surface surface(IsPng(bytes) ? IMG_LoadPNG_RW(file) : IMG_LoadJPG_RW(file));  // not as what else it may pass for
    SDL_RWclose(file);
    if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    // The size must be the one that was checked, since the texture's width and height come from
    // there and rows are found by them.
    if (!surface || surface->w != static_cast<int>(size.width) || surface->h != static_cast<int>(size.height))
        throw std::runtime_error(std::string("a picture can't be read: ") + SDL_GetError());
    const Color32* rows = static_cast<const Color32*>(surface->pixels);  // without gaps, at four bytes a pixel
    const size_t count = size_t{size.width} * size.height;
    std::vector<Color32> pixels;
    pixels.reserve(count + 1);  // Bitmap adds one
    pixels.assign(rows, rows + count);
    return pixels;
}

// SDL writes into memory of a fixed size only.
std::string EncodedPicture(const std::function<int(SDL_RWops*)>& write) {
    // SDL gets plain functions, which can't capture anything, so the string's address travels in
    // data1. Each write is added at the end. The function that is passed in must not close the
    // file, as it is freed here, before a throw.
    std::string bytes;
    SDL_RWops* file = SDL_AllocRW();
    file->type = SDL_RWOPS_UNKNOWN;
    file->hidden.unknown.data1 = &bytes;
    file->size = [](SDL_RWops* f) -> Sint64 { return static_cast<std::string*>(f->hidden.unknown.data1)->size(); };
    file->seek = [](SDL_RWops* f, Sint64 offset, int) -> Sint64 {  // only tells where it stands
        return offset == 0 ? static_cast<std::string*>(f->hidden.unknown.data1)->size() : -1;
    };
    file->read = [](SDL_RWops*, void*, size_t, size_t) -> size_t { return 0; };
    file->write = [](SDL_RWops* f, const void* data, size_t size, size_t count) {
        static_cast<std::string*>(f->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
        return count;
    };
    file->close = [](SDL_RWops*) { return 0; };
    int result = write(file);
    SDL_FreeRW(file);
    if (result != 0) throw std::runtime_error(std::string("a picture can't be written: ") + SDL_GetError());
    return bytes;
}

// The surface borrows the pixels: they must outlive it and not move meanwhile.
Surface SurfaceOf(std::vector<Color32>& pixels, int width, int height) {
    return Surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32));
}

}  // namespace

// ---- making ----

Texture::Texture() = default;
Texture::~Texture() = default;

Ref<Texture> Texture::Create(int width, int height, Color32 color) {
    Ref<Texture> texture = Make<Texture>();
    texture->Resize(width, height);
    std::fill(texture->pixels.begin(), texture->pixels.end(), color);
    return texture;
}

// ReadBytes knows only the general limit, so the caller's own is checked here first.
Ref<Texture> Texture::FromPicture(std::string_view pngOrJpeg, uint32_t largestSide) {
    CheckPicture(pngOrJpeg, largestSide);
    Ref<Texture> texture = Make<Texture>();
    texture->ReadBytes(pngOrJpeg);
    return texture;
}

// Starts over with clear pixels. A decoding that still waits is dropped, as it would bring the old
// size, and so are the device's copies.
void Texture::Resize(int newWidth, int newHeight) {
    if (newWidth < 1 || newHeight < 1 || newWidth > LargestSide || newHeight > LargestSide)
        throw std::invalid_argument(Format("a texture of {0} x {1} pixels", newWidth, newHeight));
    width = newWidth;
    height = newHeight;
    coded = nullptr;
    pixels.assign(static_cast<size_t>(width) * height, {0, 0, 0, 0});
    NoteChange({0, 0, Size().x, Size().y});
    upload.reset();
}

void Texture::DecodeLater() {
    const PictureSize size{static_cast<uint32_t>(width), static_cast<uint32_t>(height)};
    // The task holds the file itself and not the texture, so it can run on a worker whatever
    // becomes of the texture.
    coded = std::make_shared<Ahead<std::vector<Color32>>>("decoding " + Name(),
                                                          [file = file, size] { return DecodePicture(*file, size); });
    pixels = std::vector<Color32>();  // which also frees its memory
}

void Texture::ReadBytes(std::string_view bytes) {
    const PictureSize size = CheckPicture(bytes, LargestSide);
    // Decoded before Resize, so that a broken picture throws while the texture is still as it was.
    std::vector<Color32> read = DecodePicture(bytes, size);
    Resize(static_cast<int>(size.width), static_cast<int>(size.height));
    pixels = std::move(read);
}

void Texture::ReadPacked(std::string_view bytes) {
    static const int readers = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // which no worker may do
    const PictureSize size = CheckPicture(bytes, LargestSide);
    width = static_cast<int>(size.width);
    height = static_cast<int>(size.height);
    // Must come before the file is set, as NoteChange lets go of it.
    NoteChange({0, 0, Size().x, Size().y});
    upload.reset();
    file = std::make_shared<const std::string>(bytes);
    DecodeLater();
    // With an open window the decoding is asked for ahead; otherwise the pixels wait for the first
    // Decode.
    if (readers && Window::IsOpen()) AheadOfUse::MakeSoon(coded);
}

void Texture::Decode() {
    // The task is taken out before its result is asked for, so that it is used once.
    if (coded) pixels = std::move(std::exchange(coded, nullptr)->Get());
    const size_t count = static_cast<size_t>(width) * height;
    if (pixels.size() == count) return;
    pixels.resize(count, {0, 0, 0, 0});  // one that can't be read shows nothing
    // The clear pixels are now all there is. With a file left, OnSent would plan the same decoding
    // again.
    file = nullptr;
}

// Remembered until NoteChange, as it goes over all pixels.
bool Texture::IsSolid() {
    if (!isSolid) {
        Fetch();
        isSolid = std::ranges::all_of(pixels, [](Color32 pixel) { return pixel.a == 255; });
    }
    return *isSolid;
}

// Upload has moved the pixels out by now if there is a file; DecodeLater makes sure that the next
// Decode finds them.
void Texture::OnSent() {
    if (file) DecodeLater();
}

// ---- pixels ----

Color32 Texture::Pixel(int x, int y) {
    // Not just Decode, so that a render texture reads back what was drawn into it.
    Fetch();
    if (x < 0 || y < 0 || x >= width || y >= height) return {0, 0, 0, 0};
    // With a height of 10, y = 0 is row 9, the last one.
    return pixels[static_cast<size_t>(height - 1 - y) * width + x];
}

void Texture::SetPixel(int x, int y, Color32 color) {
    if (x < 0 || y < 0 || x >= width || y >= height) return;
    Decode();
    pixels[static_cast<size_t>(height - 1 - y) * width + x] = color;
    // Counted from the top, as the rows lie in memory, unlike the y that callers give.
    NoteChange({static_cast<float>(x), static_cast<float>(height - 1 - y), 1, 1});
}

void Texture::SetPixels(std::string_view rgba) {
    Decode();
    size_t rowSize = static_cast<size_t>(width) * 4;
    // The first bytes go to the bottom row. If there are too few, the rest of the picture stays as
    // it was; what is too much is ignored.
    for (int y = height - 1; y >= 0 && !rgba.empty(); --y) {
        size_t size = std::min(rowSize, rgba.size());
        std::memcpy(&pixels[static_cast<size_t>(y) * width], rgba.data(), size);
        rgba.remove_prefix(size);
    }
    NoteChange({0, 0, Size().x, Size().y});
}

void Texture::SetPart(const Rect& place, const std::vector<Color32>& part) {
    Decode();
    // With a height of 100, a place from y = 10 to 30 begins at row 70 from the top. Within the
    // part too, the top row comes first.
    int x = static_cast<int>(place.x), top = height - static_cast<int>(place.YMax());
    int partWidth = static_cast<int>(place.width), partHeight = static_cast<int>(place.height);
    bool fits = x >= 0 && top >= 0 && x + partWidth <= width && top + partHeight <= height &&
                part.size() >= static_cast<size_t>(partWidth) * partHeight;
    if (!fits) throw std::invalid_argument("pixels for a part that the texture doesn't have");
    for (int row = 0; row < partHeight; ++row)
        std::copy_n(&part[static_cast<size_t>(row) * partWidth], partWidth,
                    &pixels[static_cast<size_t>(top + row) * width + x]);
    NoteChange({place.x, static_cast<float>(top), place.width, place.height});
}

void Texture::Extend(int newWidth, int newHeight) {
    Decode();
    // Taken out before Resize, which clears the pixels. The old area begins at y = 0 from the
    // bottom, so the picture keeps its coordinates, and new room appears above and to the right.
    // It never shrinks.
    std::vector<Color32> oldPixels = std::move(pixels);
    Rect oldArea{0, 0, Size().x, Size().y};
    Resize(std::max(newWidth, width), std::max(newHeight, height));
    SetPart(oldArea, oldPixels);
}

void Texture::NoteChange(const Rect& part) {
    // The file no longer shows what the pixels do, so they mustn't be decoded from it again.
    file = nullptr;
    isSolid.reset();
    if (changed.width <= 0) {
        changed = part;
        return;
    }
    // One rectangle around both: pixels at (0, 0) and (9, 4) give 10 x 5, with all that lies
    // between them.
    const Vector2 low = LowCorner(changed.Min(), part.Min()), size = HighCorner(changed.Max(), part.Max()) - low;
    changed = {low.x, low.y, size.x, size.y};
}

std::string Texture::Pixels() {
    Fetch();
    std::string rgba;
    rgba.reserve(pixels.size() * 4);
    // Bottom row first, in the order that SetPixels takes.
    for (int y = height - 1; y >= 0; --y)
        rgba.append(reinterpret_cast<const char*>(&pixels[static_cast<size_t>(y) * width]),
                    static_cast<size_t>(width) * 4);
    return rgba;
}

Ref<Texture> Texture::Scaled(int newWidth, int newHeight) {
    Fetch();
    Ref<Texture> scaled = Create(newWidth, newHeight);
    // Takes the nearest pixel to the left and above, without mixing. From 4 to 2 pixels, x = 1
    // takes 1 * 4 / 2 = 2. The products are made in 64 bits, as two large sides could exceed an
    // int.
    for (int y = 0; y < newHeight; ++y)
        for (int x = 0; x < newWidth; ++x)
            scaled->pixels[static_cast<size_t>(y) * newWidth + x] =
                pixels[static_cast<size_t>(static_cast<int64_t>(y) * height / newHeight) * width +
                       static_cast<size_t>(static_cast<int64_t>(x) * width / newWidth)];
    return scaled;
}

std::string Texture::ToPng() {
    Fetch();
    return PngOf(*SurfaceOf(pixels, width, height));
}

std::string Texture::ToJpeg(int quality) {
    Fetch();
    Surface surface = SurfaceOf(pixels, width, height);
    // The 0 tells SDL not to close the file, which EncodedPicture frees itself.
    return EncodedPicture([&](SDL_RWops* file) { return IMG_SaveJPG_RW(surface.get(), file, 0, quality); });
}

// ---- render textures ----

Ref<RenderTexture> RenderTexture::Create(int width, int height) {
    Ref<RenderTexture> texture = Make<RenderTexture>();
    // Sides below 1 become 1, but ones that are too large still make Resize throw.
    texture->Resize(std::max(width, 1), std::max(height, 1));
    texture->pixels = std::vector<Color32>();  // until somebody asks for them
    return texture;
}

// Gives back the device's memory. What was drawn and not fetched is lost; the next use makes a new
// target.
void RenderTexture::Release() { upload.reset(); }
