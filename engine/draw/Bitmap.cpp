/*
 * Holds pictures and computes rows of pixels for drawing: Take reads a row from a picture along a
 * path, Tint colours it, and Mix blends it onto another row. Most of this handles two pixels at
 * once, in channels of 16 bits with weights from 0 to 256. A Bitmap shares its pixels until they
 * change, and remembers per block whether they are clear or solid, which IsAll answers from.
 */
#include "engine/draw/Bitmap.h"

#include <algorithm>
#include <cstring>

namespace {

// The channels of two neighbouring pixels. They fit into one vector register.
using Channels = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(8)));

// This reads two pixels, even if the caller needs one: the second must be readable too. Copying
// the bytes avoids any demand on alignment.
Channels Load(const Color32* two) {
    Bytes bytes;
    std::memcpy(&bytes, two, sizeof bytes);
    return __builtin_convertvector(bytes, Channels);
}

// The conversion keeps the low 8 bits, so channels must have come down to 255 or less before.
void Store(Color32* two, Channels channels) {
    const Bytes bytes = __builtin_convertvector(channels, Bytes);
    std::memcpy(two, &bytes, sizeof bytes);
}

// 255 becomes 256, so that multiplying by white changes nothing.
Channels AsParts(Channels channels) { return channels + (channels >> 7); }

// The sum is at most 255 * 256 + 128 = 65408, which just fits into 16 bits. The 128 rounds:
// halfway between 0 and 255 gives 32768 >> 8 = 128.
Channels Between(Channels a, Channels b, Channels partsOfB) { return (a * (256 - partsOfB) + b * partsOfB + 128) >> 8; }

Channels SameForAll(int64_t value) { return Channels{} + static_cast<uint16_t>(value); }

template <class Change>
void ForPairs(Color32* row, const Color32* other, int count, Change&& change) {
    int i = 0;
    for (; i + 1 < count; i += 2) Store(row + i, change(Load(row + i), Load(other + i)));
    if (i == count) return;
    // An odd last pixel is changed in a copy with an empty partner, so nothing beyond either row
    // is read or written.
    Color32 last[2] = {row[i], {}}, lastOther[2] = {other[i], {}};
    Store(last, change(Load(last), Load(lastOther)));
    row[i] = last[0];
}

// ---- a row of a picture ----

constexpr int fractionBits = 16;        // of a coordinate
constexpr int64_t halfWeight = 1 << 7;  // rounds to the 256 steps of FractionOf

// The upper 8 of the 16 fraction bits: 1.5 is 98304, and gives 128.
int64_t FractionOf(int64_t coordinate) { return coordinate >> 8 & 255; }

void TakeNearest(Color32* row, int count, const Bitmap& picture, BitmapPath path) {
    const Color32* pixels = picture.pixels->data();
    for (int i = 0; i < count; ++i, path.x += path.stepX, path.y += path.stepY) {
        const int64_t x = std::clamp<int64_t>(path.x >> fractionBits, 0, picture.width - 1),
                      y = std::clamp<int64_t>(path.y >> fractionBits, 0, picture.height - 1);
        row[i] = pixels[y * picture.width + x];
    }
}

// Each pixel is interpolated between two neighbours.
struct Neighbours {
    // The left pixel is in the first four channels, the right one in the last four. The fraction
    // of the position is the weight of the right one.
    Channels both;
    int64_t position;
};

template <class Next>
void FillInterpolated(Color32* row, int count, Next&& next) {
    // With an odd count, the last pixel is stored twice, so the row needs room for one pixel more.
    // The path isn't advanced for that copy.
    for (int i = 0; i < count; i += 2) {
        const Neighbours a = next(), b = i + 1 < count ? next() : a;
        const auto partOfA = static_cast<uint16_t>(FractionOf(a.position)),
                   partOfB = static_cast<uint16_t>(FractionOf(b.position));
        // Regroups two pairs into both left and both right pixels, so that a single blend finishes
        // two pixels of the row.
        const Channels left = __builtin_shufflevector(a.both, b.both, 0, 1, 2, 3, 8, 9, 10, 11),
                       right = __builtin_shufflevector(a.both, b.both, 4, 5, 6, 7, 12, 13, 14, 15),
                       parts{partOfA, partOfA, partOfA, partOfA, partOfB, partOfB, partOfB, partOfB};
        Store(row + i, Between(left, right, parts));
    }
}

// The path may leave the picture: there, the pixels of its border are repeated.
void TakeAnywhere(Color32* row, int count, const Bitmap& picture, BitmapPath path) {
    const Color32* pixels = picture.pixels->data();
    const int64_t width = picture.width, lastX = (width - 1) << fractionBits,
                  lastY = static_cast<int64_t>(picture.height - 1) << fractionBits;
    FillInterpolated(row, count, [&] {
        const int64_t x = std::clamp<int64_t>(path.x, 0, lastX), y = std::clamp<int64_t>(path.y, 0, lastY);
        path.x += path.stepX;
        path.y += path.stepY;
        const Color32* from = pixels + (y >> fractionBits) * width + (x >> fractionBits);
        // There is no row below the last one. Beyond the last column a pixel is read, but it has no part in the result.
        return Neighbours{Between(Load(from), Load(from + (y == lastY ? 0 : width)), SameForAll(FractionOf(y))), x};
    });
}

// Nothing is clamped here. Take has made sure that both ends of the path lie before the last
// column and row, so each pixel has a neighbour to its right and below.
void TakeInside(Color32* row, int count, const Bitmap& picture, BitmapPath path) {
    const Color32* pixels = picture.pixels->data();
    const int64_t width = picture.width;
    FillInterpolated(row, count, [&] {
        const int64_t x = path.x, y = path.y;
        path.x += path.stepX;
        path.y += path.stepY;
        const Color32* from = pixels + (y >> fractionBits) * width + (x >> fractionBits);
        return Neighbours{Between(Load(from), Load(from + width), SameForAll(FractionOf(y))), x};
    });
}

// Most pictures are upright: then the two nearest rows are blended first.
void TakeLevel(Color32* row, int count, const Bitmap& picture, BitmapPath path) {
    const Color32* from = picture.pixels->data() + (path.y >> fractionBits) * picture.width + (path.x >> fractionBits);
    // The whole pixels are already in the pointer, so x now counts from there.
    path.x &= (1 << fractionBits) - 1;
    Color32 line[2 * PixelRow::longest + 2];  // enough, as Take() only allows steps of up to two pixels here
    // On an exact row, the picture is read directly and needs no blended line.
    if (FractionOf(path.y)) {
        const Channels part = SameForAll(FractionOf(path.y));
        // The last position needs its pixel and the one to the right. Starting at 0.5, four pixels
        // with step 1 end at 3.5: they use pixels 0 to 4, and the length is 3 + 2 = 5.
        const int lineLength = static_cast<int>((path.x + path.stepX * (count - 1)) >> fractionBits) + 2;
        for (int i = 0; i < lineLength; i += 2)
            Store(line + i, Between(Load(from + i), Load(from + picture.width + i), part));
        from = line;
    }
    FillInterpolated(row, count, [&] {
        const int64_t x = path.x;
        path.x += path.stepX;
        return Neighbours{Load(from + (x >> fractionBits)), x};
    });
}

}  // namespace

Bitmap::Bitmap(int width, int height, bool smooth, std::vector<Color32> given)
    : width(width), height(height), smooth(smooth), pixels(std::make_shared<std::vector<Color32>>(std::move(given))) {
    // One pixel more than the picture has, because Load at the last one reads two. Given pixels
    // that fall short are filled up with clear ones.
    const size_t count = static_cast<size_t>(width) * height + 1;
    Changing().reserve(count);  // else one more pixel would double its memory
    pixels->resize(count, Color32(0, 0, 0, 0));
}

// Call this before each round of writing, and don't keep the reference: a bitmap copied later
// shares these pixels, and would change along. The version comes from one counter for all bitmaps,
// so no two changes get the same number. The looks of the blocks stay as they were until LookAt.
std::vector<Color32>& Bitmap::Changing() {
    static uint64_t lastVersion = 0;
    version = ++lastVersion;
    if (pixels.use_count() > 1) pixels = std::make_shared<std::vector<Color32>>(*pixels);
    return *pixels;
}

Bitmap::Look Bitmap::LookOfBlock(int column, int row) const {
    const int right = std::min((column + 1) * blockSide, width), bottom = std::min((row + 1) * blockSide, height);
    // One bit set anywhere shows in any, one missing anywhere shows in all. Alphas of 0 and 255
    // give 255 and 0, so the block is Mixed.
    uint8_t any = 0, all = 255;
    for (int y = row * blockSide; y < bottom; ++y)
        for (int x = column * blockSide; x < right; ++x) {
            const uint8_t alpha = (*pixels)[static_cast<size_t>(y) * width + x].a;
            any |= alpha;
            all &= alpha;
        }
    if (any == 0) return Look::Clear;
    return all == 255 ? Look::Solid : Look::Mixed;
}

void Bitmap::LookAt(const Rect& part) {
    const int columns = BlocksOf(width), left = static_cast<int>(part.x) / blockSide,
              top = static_cast<int>(part.y) / blockSide;
    // Like the pixels, the looks are copied before a change if another bitmap shares them.
    if (!blocks)
        blocks = std::make_shared<std::vector<Look>>(static_cast<size_t>(columns) * BlocksOf(height));
    else if (blocks.use_count() > 1)
        blocks = std::make_shared<std::vector<Look>>(*blocks);
    for (int row = top; row < BlocksOf(static_cast<int>(part.YMax())); ++row)
        for (int column = left; column < BlocksOf(static_cast<int>(part.XMax())); ++column)
            (*blocks)[static_cast<size_t>(row) * columns + column] = LookOfBlock(column, row);
}

bool Bitmap::IsAll(Look look, Vector2 low, Vector2 high) const {
    // Here, false means unknown: a caller can skip work on true, but must conclude nothing from
    // false.
    if (!blocks) return false;
    const auto block = [](float position, int size) {
        // In this order, NaN becomes a number.
        return static_cast<int>(std::max(0.0F, std::min(static_cast<float>(size - 1), position))) / blockSide;
    };
    // Both corners are included and are first moved into the picture, so a part outside is judged
    // by the blocks at the border.
    const int right = block(high.x, width), bottom = block(high.y, height);
    for (int row = block(low.y, height); row <= bottom; ++row)
        for (int column = block(low.x, width); column <= right; ++column)
            if ((*blocks)[static_cast<size_t>(row) * BlocksOf(width) + column] != look) return false;
    return true;
}

void PixelRow::Take(Color32* row, int count, const Bitmap& picture, BitmapPath path) {
    if (!picture.smooth) return TakeNearest(row, count, picture, path);
    // A path at 1.5, the middle of pixel 1, becomes 98304 + 128 - 32768 = 65664: pixel 1 with
    // fraction 0, its pure colour.
    path.x += halfWeight - (1 << (fractionBits - 1));  // a pixel's colour is that of its middle
    path.y += halfWeight - (1 << (fractionBits - 1));
    // The path is straight, so its two ends speak for all between. The end is exclusive to leave
    // room for a neighbour: with a width of 4, x must stay below 3. A picture one pixel wide or
    // high is never inside.
    const auto isInside = [count](int64_t from, int64_t step, int size) {
        const int64_t to = from + step * (count - 1), end = static_cast<int64_t>(size - 1) << fractionBits;
        return from >= 0 && from < end && to >= 0 && to < end;
    };
    if (!isInside(path.x, path.stepX, picture.width) || !isInside(path.y, path.stepY, picture.height))
        TakeAnywhere(row, count, picture, path);
    else if (path.stepY == 0 && path.stepX >= 0 && path.stepX <= 2 << fractionBits)
        TakeLevel(row, count, picture, path);
    else
        TakeInside(row, count, picture, path);
}

void PixelRow::Tint(Color32* row, int count, Color32 color) {
    if (color == Color32()) return;
    const Color32 pair[2] = {color, color};
    const Channels parts = AsParts(Load(pair));
    // At most 255 * 256, which fits into 16 bits. Tinting 200 with 128 multiplies by 129 parts and
    // gives 100.
    ForPairs(row, row, count, [&](Channels pixels, Channels) { return (pixels * parts) >> 8; });
}

void PixelRow::Tint(Color32* row, int count, ColorPath path) {
    for (int i = 0; i < count; ++i) {
        const auto times = [&](uint8_t value, int channel) {
            // Adding a half rounds 127.5 to 128. The clamp catches a path that runs beyond the
            // range of a channel.
            const int parts = std::clamp((path.from[channel] + (1 << (fractionBits - 1))) >> fractionBits, 0, 255);
            path.from[channel] += path.step[channel];
            return static_cast<uint8_t>(value * (parts + (parts >> 7)) >> 8);
        };
        row[i] = {times(row[i].r, 0), times(row[i].g, 1), times(row[i].b, 2), times(row[i].a, 3)};
    }
}

void PixelRow::Mix(Color32* onto, const Color32* row, int count, BlendMode blend) {
    const auto alphaOf = [](Channels over) {
        // Spreads the alpha of each pixel, its fourth channel, over all four of its channels.
        return AsParts(__builtin_shufflevector(over, over, 3, 3, 3, 3, 7, 7, 7, 7));
    };
    switch (blend) {
        case BlendMode::None: std::copy_n(row, count, onto); break;
        case BlendMode::Alpha:
            ForPairs(onto, row, count, [&](Channels under, Channels over) {
                // As if opaque, so that drawing onto something solid leaves it solid.
                const Channels opaque{0, 0, 0, 255, 0, 0, 0, 255};
                // White with alpha 128 over black has 129 parts, and gives 128.
                return Between(under, over | opaque, alphaOf(over));
            });
            break;
        case BlendMode::Additive:
            ForPairs(onto, row, count, [&](Channels under, Channels over) {
                const Channels colors{255, 255, 255, 0, 255, 255, 255, 0};
                // The mask takes alpha out of the sum, so that of the target stays as it is.
                const Channels sum = under + (((over & colors) * alphaOf(over)) >> 8);
                // Two channels add up to 510 at most, which 16 bits hold, so the sum can be capped
                // after adding.
                return sum > 255 ? Channels{} + 255 : sum;
            });
            break;
        case BlendMode::Multiply:
            ForPairs(onto, row, count, [&](Channels under, Channels over) {
                const Channels opaque{0, 0, 0, 255, 0, 0, 0, 255};
                // Alpha counts as 255 here, which makes 256 parts: the target keeps its own, and
                // that of the row has no effect.
                return (under * AsParts(over | opaque)) >> 8;
            });
            break;
    }
}
