#pragma once
// Pixels in memory, and functions that draw rows of them without a graphics card. Only for this folder.

#include <memory>
#include <vector>

#include "engine/draw/Material.h"

struct Bitmap {
    Bitmap() = default;
    Bitmap(int width, int height, bool smooth, std::vector<Color32> pixels = {});  // missing ones are transparent

    int width = 0, height = 0;
    bool smooth = true;  // enlarged pixels blend into one another
    // The top row first, and a spare one at the end, as two are read at once. Drawings that still wait share these
    // pixels: call Changing() before you change them.
    std::shared_ptr<std::vector<Color32>> pixels;
    uint64_t version = 0;  // no two contents share one

    std::vector<Color32>& Changing();

    // Large parts of most pictures are fully transparent or solid. Known only for the parts that LookAt has examined,
    // which it must do again when they have changed.
    enum class Look : uint8_t { Mixed, Clear, Solid };
    void LookAt(const Rect& part);
    bool IsAll(Look look, Vector2 low, Vector2 high) const;  // between these pixels

private:
    static int BlocksOf(int length) { return (length + blockSide - 1) / blockSide; }
    static constexpr int blockSide = 8;
    Look LookOfBlock(int column, int row) const;
    std::shared_ptr<std::vector<Look>> blocks;  // shared like the pixels
};

// A straight way through a picture, in 65536ths of its pixels.
struct BitmapPath {
    int64_t x, y, stepX, stepY;
};

// How the four channels of a colour change along a row, in 65536ths.
struct ColorPath {
    int32_t from[4], step[4];
};

namespace PixelRow {

constexpr int longest = 32;  // the longest row that these functions take

void Take(Color32* row, int count, const Bitmap& picture, BitmapPath path);
void Tint(Color32* row, int count, Color32 color);
void Tint(Color32* row, int count, ColorPath path);
void Mix(Color32* onto, const Color32* row, int count, BlendMode blend);

}  // namespace PixelRow
