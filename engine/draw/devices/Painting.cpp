#include "engine/draw/devices/Painting.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <limits>
#include <utility>

#include "engine/core/Fingerprint.h"
#include "engine/time/Workers.h"

namespace {

constexpr int tileSide = PixelRow::longest;

// ---- pieces ----

struct Edge {
    Vector2 high, low;  // its ends, as they are seen: y runs down
};

Edge EdgeFrom(int corner, const DrawVertex* corners, int count) {
    const Vector2 a = corners[corner].position, b = corners[corner + 1 < count ? corner + 1 : 0].position;
    return a.y < b.y ? Edge{a, b} : Edge{b, a};
}

// The first pixel of a range whose middle is at the edge or beyond it.
int FirstPixel(double edge, int from, int to) {
    const double position = std::clamp(edge - 0.5, static_cast<double>(from), static_cast<double>(to));
    const int roundedDown = static_cast<int>(position);
    return roundedDown + (position > roundedDown);
}

// The pixels of a tile that a piece covers: in each row those from `from` to before `to`.
class Cover {
public:
    struct Range {
        int from, to;
        int hidden;  // so many pixels were before `from`
    };
    Cover(const DrawVertex* corners, int count, int left, int top, int width, int height) : top(top) {
        float highest = corners[0].position.y, lowest = highest;
        for (int i = 1; i < count; ++i) {
            highest = std::min(highest, corners[i].position.y);
            lowest = std::max(lowest, corners[i].position.y);
        }
        first = FirstPixel(highest, top, top + height);
        last = FirstPixel(lowest, top, top + height);
        for (int y = first; y < last; ++y) At(y) = {std::numeric_limits<int>::max(), 0, 0};
        for (int i = 0; i < count; ++i) {
            // Counted from the upper end: both pieces that meet there get the same, so that each pixel belongs to one
            // of them.
            const auto [high, low] = EdgeFrom(i, corners, count);
            const int begin = FirstPixel(high.y, top, top + height), end = FirstPixel(low.y, top, top + height);
            if (begin >= end) continue;
            const double slope = (static_cast<double>(low.x) - high.x) / (static_cast<double>(low.y) - high.y);
            for (int y = begin; y < end; ++y) {
                const int x = FirstPixel(high.x + (y + 0.5 - high.y) * slope, left, left + width);
                Range& row = At(y);
                row = {std::min(row.from, x), std::max(row.to, x), 0};
            }
        }
    }
    Range& At(int y) { return rows[y - top]; }
    const Range& At(int y) const { return rows[y - top]; }
    int first, last;

private:
    int top;
    Range rows[tileSide];  // only those from `first` to before `last` are set
};

// The pixels of a tile that are hidden by what is drawn later.
class Hidden {
public:
    explicit Hidden(const Painting::Area& tile) : tile(tile) {}
    void Add(const Cover& cover) {
        for (int y = cover.first; y < cover.last; ++y) rows[y - tile.y] |= PixelsOf(cover.At(y));
    }
    // Most pieces of a thing lie behind its others: so those are found before their rows are known.
    bool HidesAllBetween(int left, int right, int top, int bottom) const {
        const uint64_t pixels = (uint64_t{1} << right) - (uint64_t{1} << left);
        for (int row = top; row < bottom; ++row)
            if (pixels & ~rows[row]) return false;
        return true;
    }
    // Takes away what is hidden at both ends of each row. False: nothing remains.
    bool TakeFrom(Cover& cover) const {
        bool remains = false;
        for (int y = cover.first; y < cover.last; ++y) {
            Cover::Range& row = cover.At(y);
            const uint64_t seen = PixelsOf(row) & ~rows[y - tile.y];
            if (seen) {
                const int from = tile.x + std::countr_zero(seen);
                row = {from, tile.x + static_cast<int>(std::bit_width(seen)), from - row.from};
                remains = true;
            } else {
                row = {};
            }
        }
        return remains;
    }

private:
    uint64_t PixelsOf(const Cover::Range& row) const {
        return row.from < row.to ? (uint64_t{1} << (row.to - tile.x)) - (uint64_t{1} << (row.from - tile.x)) : 0;
    }

    const Painting::Area& tile;
    uint64_t rows[tileSide] = {};
};

// How far a piece reaches, and which tiles it covers completely.
class Sides {
public:
    Sides(const DrawVertex* corners, int count) : corners(corners), count(count) {
        const auto at = [&](int corner) { return corners[corner % count].position; };
        const Vector2 a = at(1) - at(0), b = at(2) - at(0);
        const float winding = a.x * b.y - a.y * b.x < 0 ? -1.0F : 1.0F;
        for (int i = 0; i < count; ++i) {
            const Vector2 along = (at(i + 1) - at(i)) * winding;
            inwards[i] = {-along.y, along.x};
            start[i] = Dot(inwards[i], at(i));
        }
    }
    // Its left and right end between two heights: most tiles around a long slanting piece lie outside.
    std::pair<float, float> EndsBetween(float top, float bottom) const {
        float from = std::numeric_limits<float>::max(), to = -from;
        for (int i = 0; i < count; ++i) {
            const auto [high, low] = EdgeFrom(i, corners, count);
            if (low.y < top || high.y > bottom) continue;
            const float slope = low.y > high.y ? (low.x - high.x) / (low.y - high.y) : 0,
                        enters = high.y < top ? high.x + (top - high.y) * slope : high.x,
                        leaves = low.y > bottom ? high.x + (bottom - high.y) * slope : low.x;
            from = std::min({from, enters, leaves});
            to = std::max({to, enters, leaves});
        }
        return {from, to};
    }
    bool Covers(const Painting::Area& tile) const {
        const float width = static_cast<float>(tile.width) / 2, height = static_cast<float>(tile.height) / 2;
        const Vector2 middle{static_cast<float>(tile.x) + width, static_cast<float>(tile.y) + height};
        for (int i = 0; i < count; ++i)  // for the tile's corner that lies farthest outside
            if (Dot(inwards[i], middle) - start[i] < std::abs(inwards[i].x) * width + std::abs(inwards[i].y) * height)
                return false;
        return true;
    }

private:
    const DrawVertex* corners;
    int count;
    Vector2 inwards[4];
    float start[4];
};

// Interpolates between the values of the first three corners.
class Gradient {
public:
    explicit Gradient(const DrawVertex* corners) : origin(corners[0].position) {
        const Vector2 a = corners[1].position, b = corners[2].position;
        ax = static_cast<double>(a.x) - origin.x;
        ay = static_cast<double>(a.y) - origin.y;
        bx = static_cast<double>(b.x) - origin.x;
        by = static_cast<double>(b.y) - origin.y;
        const double size = ax * by - bx * ay;
        isEmpty = !(std::abs(size) > 0 && std::isfinite(size));
        perSize = 1 / size;
    }
    bool IsEmpty() const { return isEmpty; }

    struct Value {
        double start = 0, perX = 0, perY = 0;
    };
    Value Of(double atOrigin, double atA, double atB) const {
        const double a = (atA - atOrigin) * perSize, b = (atB - atOrigin) * perSize;
        return {atOrigin, a * by - b * ay, b * ax - a * bx};
    }
    // In the middle of a pixel.
    double ExactlyAt(const Value& value, int x, int y) const {
        return value.start + (x + 0.5 - origin.x) * value.perX + (y + 0.5 - origin.y) * value.perY;
    }
    int64_t At(const Value& value, int x, int y) const { return In65536ths(ExactlyAt(value, x, y)); }
    static int64_t In65536ths(double value) {
        constexpr double limit = 1LL << 40;
        // In this order, what is no number becomes the limit.
        const double limited = std::max(-limit, std::min(limit, value * 65536 + 0.5));
        // Shifted above 0, where the cast rounds down, as it must below 0, too.
        return static_cast<int64_t>(limited + limit) - static_cast<int64_t>(limit);
    }

private:
    Vector2 origin;
    double ax, ay, bx, by, perSize;
    bool isEmpty;
};

// Which part of its picture a piece shows in a tile.
class ShownPart {
public:
    ShownPart(const DrawVertex* corners, int count, const Bitmap& from) : gradient(corners), from(from) {
        const Vector2 size{static_cast<float>(from.width), static_cast<float>(from.height)};
        x = gradient.Of(corners[0].uv.x * size.x, corners[1].uv.x * size.x, corners[2].uv.x * size.x);
        y = gradient.Of(corners[0].uv.y * size.y, corners[1].uv.y * size.y, corners[2].uv.y * size.y);
        reach = {HalfExtent(x), HalfExtent(y)};
        low = high = corners[0].uv * size;
        for (int i = 1; i < count; ++i) {
            const Vector2 at = corners[i].uv * size;
            low = LowCorner(low, at);
            high = HighCorner(high, at);
        }
    }
    bool IsAll(Bitmap::Look look, const Painting::Area& tile) const {
        // Such a piece draws nothing.
        if (gradient.IsEmpty()) return look == Bitmap::Look::Clear;
        constexpr float neighbours = 1;  // blend into it
        const Vector2 middle{Middle(x, tile), Middle(y, tile)};
        return from.IsAll(
            look, {std::max(low.x, middle.x - reach.x) - neighbours, std::max(low.y, middle.y - reach.y) - neighbours},
            {std::min(high.x, middle.x + reach.x) + neighbours, std::min(high.y, middle.y + reach.y) + neighbours});
    }

private:
    float Middle(const Gradient::Value& value, const Painting::Area& tile) const {
        return static_cast<float>(gradient.ExactlyAt(value, tile.x + tileSide / 2, tile.y + tileSide / 2));
    }
    static float HalfExtent(const Gradient::Value& value) {
        return static_cast<float>((std::abs(value.perX) + std::abs(value.perY)) * (tileSide / 2 + 1));
    }

    Gradient gradient;
    const Bitmap& from;
    Gradient::Value x, y;
    Vector2 reach;      // from the middle of a tile to its sides
    Vector2 low, high;  // of the whole piece
};

// The colours of a piece's pixels.
class Ink {
public:
    Ink(const Gradient& gradient, const DrawVertex* corners, const Bitmap& from) : gradient(gradient), from(from) {
        const DrawVertex &a = corners[0], &b = corners[1], &c = corners[2];
        color = a.color;
        isOneColor = a.color == b.color && a.color == c.color;
        if (from.pixels) {
            const double width = from.width, height = from.height;
            x = gradient.Of(a.uv.x * width, b.uv.x * width, c.uv.x * width);
            y = gradient.Of(a.uv.y * height, b.uv.y * height, c.uv.y * height);
        }
        for (int i = 0; i < 4 && !isOneColor; ++i)
            channels[i] = gradient.Of((&a.color.r)[i], (&b.color.r)[i], (&c.color.r)[i]);
    }
    // None: it differs from pixel to pixel.
    const Color32* OneColor() const { return isOneColor && !from.pixels ? &color : nullptr; }

    // A pixel is the same however many before it are hidden.
    void Fill(Color32* row, const Cover::Range& range, int atY) const {
        const int count = range.to - range.from, atX = range.from - range.hidden;
        if (from.pixels) {
            const int64_t stepX = Gradient::In65536ths(x.perX), stepY = Gradient::In65536ths(y.perX);
            PixelRow::Take(row, count, from,
                           {gradient.At(x, atX, atY) + stepX * range.hidden,
                            gradient.At(y, atX, atY) + stepY * range.hidden, stepX, stepY});
        } else
            std::fill_n(row, count, Color32());
        if (isOneColor) return PixelRow::Tint(row, count, color);
        constexpr int64_t steepest = 255 << 16;  // only a piece narrower than a pixel exceeds it
        ColorPath path;
        for (int i = 0; i < 4; ++i) {
            path.step[i] =
                static_cast<int32_t>(std::clamp(Gradient::In65536ths(channels[i].perX), -steepest, steepest));
            path.from[i] = static_cast<int32_t>(gradient.At(channels[i], atX, atY)) + path.step[i] * range.hidden;
        }
        PixelRow::Tint(row, count, path);
    }

private:
    const Gradient& gradient;
    const Bitmap& from;
    Gradient::Value x, y, channels[4];
    Color32 color;
    bool isOneColor;
};

bool AreSame(const DrawVertex& a, const DrawVertex& b) {
    return a.position == b.position && a.uv == b.uv && a.color == b.color;
}

// Whether the fourth corner completes a parallelogram: then two triangles are one piece.
bool IsParallelogram(const DrawVertex* corners) {
    constexpr float positionTolerance = 1e-3F, uvTolerance = 1e-6F;
    const auto isNear = [](Vector2 a, Vector2 b, float tolerance) {
        return std::abs(a.x - b.x) < tolerance && std::abs(a.y - b.y) < tolerance;
    };
    return corners[0].color == corners[1].color && corners[0].color == corners[2].color &&
           corners[0].color == corners[3].color &&
           isNear(corners[0].position - corners[1].position, corners[3].position - corners[2].position,
                  positionTolerance) &&
           isNear(corners[0].uv - corners[1].uv, corners[3].uv - corners[2].uv, uvTolerance);
}

// Whether a plain quadrangle has one colour along each of two parallel sides, as an edge that fades: then the first
// three corners tell all of its colours, and it is one piece, too.
bool IsStripe(const DrawVertex* corners) {
    if (corners[0].color != corners[1].color || corners[2].color != corners[3].color) return false;
    const Vector2 there = corners[1].position - corners[0].position, back = corners[3].position - corners[2].position;
    constexpr float tolerance = 0.02F;  // in pixels
    const float slant = there.x * back.y - there.y * back.x;
    return Dot(there, back) < 0 && slant * slant < tolerance * tolerance * Dot(there, there);
}

// The column or row of a position in pixels; `count` itself beyond the last tile.
int TileAt(float position, int count) {
    return static_cast<int>(std::clamp(position / tileSide, 0.0F, static_cast<float>(count)));
}

// What a piece means for the tiles that it touches.
class TileCover {
public:
    TileCover(const DrawVertex* corners, int count, const Bitmap& from, BlendMode blend, bool isSmall) : blend(blend) {
        const bool isOpaque =
            std::all_of(corners, corners + count, [](const DrawVertex& corner) { return corner.color.a == 255; });
        mayBeClear = from.pixels && (blend == BlendMode::Alpha || blend == BlendMode::Additive);
        mayHide = blend == BlendMode::None || (blend == BlendMode::Alpha && isOpaque);
        if (!isSmall) sides.emplace(corners, count);
        if (from.pixels) part.emplace(corners, count, from);
    }
    // The first and the last column that it may touch in a row of tiles.
    std::pair<int, int> ColumnsIn(int row, int columns) const {
        constexpr float spare = 1;  // for what is rounded
        if (!sides) return {0, columns};
        const auto top = static_cast<float>(row * tileSide);
        const auto [left, right] = sides->EndsBetween(top, top + tileSide);
        return {TileAt(left - spare, columns), TileAt(right + spare, columns)};
    }
    bool ShowsNothingOn(const Painting::Area& tile) const {
        return mayBeClear && part->IsAll(Bitmap::Look::Clear, tile);
    }
    // Whether nothing shines through it there.
    bool IsSolidOn(const Painting::Area& tile) const {
        return mayHide && (blend == BlendMode::None || !part || part->IsAll(Bitmap::Look::Solid, tile));
    }
    bool HidesAllOn(const Painting::Area& tile) const {
        return mayHide && sides && sides->Covers(tile) && IsSolidOn(tile);
    }

private:
    BlendMode blend;
    bool mayBeClear, mayHide;
    std::optional<Sides> sides;     // none: it is too small to cover a tile
    std::optional<ShownPart> part;  // none: plain colours
};

}  // namespace

Painting::Painting(int width, int height, bool smooth)
    : picture(width, height, smooth),
      columns((width + tileSide - 1) / tileSide),
      rows((height + tileSide - 1) / tileSide),
      tiles(static_cast<size_t>(columns) * rows) {}

// ---- collecting the pieces ----

void Painting::Clear(Color32 color) {
    const uint64_t hash = Fingerprint().Add(color).Number();
    for (Tile& tile : tiles) {
        tile.wantedHash = hash;
        tile.steps.clear();
    }
    ground = color;
    isWaiting = true;
    pieces.clear();
    brushes.clear();
}

void Painting::Draw(const DrawMesh& mesh, const Bitmap* from, BlendMode blend) {
    const int brush = static_cast<int>(brushes.size());
    brushes.push_back({from ? *from : Bitmap(), blend});
    isWaiting = true;
    const uint64_t brushHash = Fingerprint(brushes.back().from.version).Add(blend).Number();
    const std::vector<int>& at = mesh.indices;
    const auto corner = [&](size_t index) -> const DrawVertex& { return mesh.vertices[at[index]]; };
    for (size_t i = 0; i + 2 < at.size(); i += 3) {
        Piece piece{{corner(i), corner(i + 1), corner(i + 2), {}}, 3, brush};
        if (i + 5 < at.size() && AreSame(corner(i + 3), corner(i + 2)) && AreSame(corner(i + 5), corner(i))) {
            piece.corners[3] = corner(i + 4);
            if (IsParallelogram(piece.corners) || (!from && IsStripe(piece.corners))) {
                piece.count = 4;
                i += 3;
            }
        }
        AddPiece(piece, brushHash);
    }
}

// Onto all tiles that it may touch.
void Painting::AddPiece(const Piece& piece, uint64_t brushHash) {
    Vector2 low = piece.corners[0].position, high = low;
    for (int corner = 1; corner < piece.count; ++corner) {
        const Vector2 at = piece.corners[corner].position;
        low = LowCorner(low, at);
        high = HighCorner(high, at);
    }
    if (!(high.x >= 0 && high.y >= 0)) return;
    const Area around{.x = FirstPixel(low.x, 0, picture.width),
                      .y = FirstPixel(low.y, 0, picture.height),
                      .width = FirstPixel(high.x, 0, picture.width) - FirstPixel(low.x, 0, picture.width),
                      .height = FirstPixel(high.y, 0, picture.height) - FirstPixel(low.y, 0, picture.height)};
    // Many triangles of small things lie between the middles of the pixels.
    if (around.width <= 0 || around.height <= 0) return;
    Fingerprint fingerprint(brushHash);
    for (int corner = 0; corner < piece.count; ++corner) fingerprint.Add(piece.corners[corner]);
    pieces.push_back(piece);
    AddToTiles(piece, fingerprint.Number(), around);
}

void Painting::AddToTiles(const Piece& piece, uint64_t pieceHash, const Area& around) {
    const Brush& brush = brushes[piece.brush];
    const int right = around.x + around.width, bottom = around.y + around.height;
    const struct {
        int left, right, top, bottom;
    } range{around.x / tileSide, (right - 1) / tileSide, around.y / tileSide, (bottom - 1) / tileSide};
    const auto inTile = [](int pixel, int start) {
        return static_cast<uint8_t>(std::clamp(pixel - start, 0, tileSide));
    };
    const bool isSmall = range.left == range.right || range.top == range.bottom;
    const TileCover cover(piece.corners, piece.count, brush.from, brush.blend, isSmall);
    for (int row = range.top; row <= range.bottom; ++row) {
        const auto [first, last] = cover.ColumnsIn(row, columns);
        for (int column = std::max(first, range.left); column <= std::min(last, range.right); ++column) {
            const Area area = AreaOf(column, row);
            if (cover.ShowsNothingOn(area)) continue;
            Tile& tile = tiles[row * columns + column];
            if (cover.HidesAllOn(area)) {
                tile.wantedHash = 0;
                tile.steps.clear();
            }
            tile.wantedHash = Fingerprint(tile.wantedHash).Add(pieceHash).Number();
            tile.steps.emplace_back(static_cast<int>(pieces.size()) - 1, inTile(around.x, area.x),
                                    inTile(right, area.x), inTile(around.y, area.y), inTile(bottom, area.y),
                                    tile.wantedHash);
        }
    }
}

Painting::Area Painting::AreaOf(int column, int row) const {
    const int x = column * tileSide, y = row * tileSide;
    return {x, y, std::min(tileSide, picture.width - x), std::min(tileSide, picture.height - y)};
}

// ---- onto the pixels ----

// Lists the areas of the tiles that must be drawn again, those beside each other as one, and returns their indices.
std::vector<int> Painting::NoteChangedTiles() {
    std::vector<int> stale;
    for (int index = 0; index < static_cast<int>(tiles.size()); ++index) {
        Tile& tile = tiles[index];
        if (std::exchange(tile.shownHash, tile.wantedHash) == tile.wantedHash) continue;
        stale.push_back(index);
        const Area area = AreaOf(index % columns, index / columns);
        if (!changed.empty() && changed.back().y == area.y && changed.back().x + changed.back().width == area.x)
            changed.back().width += area.width;
        else
            changed.push_back(area);
    }
    return stale;
}

const std::vector<Painting::Area>& Painting::Finish() {
    changed.clear();
    if (!std::exchange(isWaiting, false)) return changed;
    const std::vector<int> stale = NoteChangedTiles();
    if (!stale.empty()) {
        constexpr int few = 32;  // too few for several threads
        const int count = static_cast<int>(stale.size());
        Color32* pixels = picture.Changing().data();
        below.resize(picture.pixels->size());
        const auto draw = [&](int i) { DrawTile(stale[i], pixels); };
        if (count > few)
            Workers::Share(count, draw);
        else
            for (int i = 0; i < count; ++i) draw(i);
    }
    for (Tile& tile : tiles) tile.steps.clear();
    ground.reset();
    pieces.clear();
    brushes.clear();
    return changed;
}

// Most things below a moving one stand still: the tile's picture up to there is kept and used again. `moving` is the
// first step that is another than last time, `kept` the last one that `below` has.
void Painting::DrawTile(int index, Color32* pixels) {
    Tile& tile = tiles[index];
    const Area area = AreaOf(index % columns, index / columns);
    const auto draw = [&](auto from, auto to) { DrawSteps(std::to_address(from), std::to_address(to), area, pixels); };
    const auto first = tile.steps.begin(), end = tile.steps.end(),
               moving = std::mismatch(first, end, tile.shownSteps.begin(), tile.shownSteps.end(),
                                      [](const Step& a, const Step& b) { return a.hash == b.hash; })
                            .first,
               kept = std::find_if(first, moving, [&](const Step& step) { return step.hash == tile.belowHash; });
    if (kept != moving) {
        Copy(area, below.data(), pixels);
        draw(std::next(kept), end);
    } else {
        if (ground)
            for (int y = area.y; y < area.y + area.height; ++y)
                std::fill_n(pixels + static_cast<size_t>(y) * picture.width + area.x, area.width, *ground);
        draw(first, moving);
        if (moving != first) {
            Copy(area, pixels, below.data());
            tile.belowHash = std::prev(moving)->hash;
        }
        draw(moving, end);
    }
    tile.shownSteps.swap(tile.steps);
}

void Painting::Copy(const Area& area, const Color32* from, Color32* to) const {
    for (int y = area.y; y < area.y + area.height; ++y) {
        const size_t at = static_cast<size_t>(y) * picture.width + area.x;
        std::copy_n(from + at, area.width, to + at);
    }
}

// Pixels that a later piece hides aren't drawn.
void Painting::DrawSteps(const Step* first, const Step* end, const Area& area, Color32* pixels) const {
    struct Part {
        const Piece& piece;
        Gradient gradient;
        int top;
        size_t firstRow, endOfRows;
        bool isSolid;
    };
    std::vector<Part> parts;  // from the last one
    std::vector<Cover::Range> rows;
    parts.reserve(end - first);
    Hidden hidden(area);
    for (const Step* step = end; step != first;) {
        --step;
        if (hidden.HidesAllBetween(step->left, step->right, step->top, step->bottom)) continue;
        const Piece& piece = pieces[step->piece];
        const Gradient gradient(piece.corners);
        Cover cover(piece.corners, piece.count, area.x, area.y, area.width, area.height);
        if (gradient.IsEmpty() || !hidden.TakeFrom(cover)) continue;
        const Brush& brush = brushes[piece.brush];
        const TileCover onTile(piece.corners, piece.count, brush.from, brush.blend, /*isSmall=*/true);
        const bool isSolid = onTile.IsSolidOn(area);
        if (isSolid) hidden.Add(cover);
        const size_t firstRow = rows.size();
        for (int y = cover.first; y < cover.last; ++y) rows.push_back(cover.At(y));
        parts.push_back({piece, gradient, cover.first, firstRow, rows.size(), isSolid});
    }
    Color32 mixed[tileSide];
    for (size_t i = parts.size(); i > 0; --i) {
        const Part& part = parts[i - 1];
        const Brush& brush = brushes[part.piece.brush];
        const Ink ink(part.gradient, part.piece.corners, brush.from);
        const Color32* color = ink.OneColor();
        for (size_t row = part.firstRow; row < part.endOfRows; ++row) {
            const Cover::Range& range = rows[row];
            const int count = range.to - range.from, y = part.top + static_cast<int>(row - part.firstRow);
            if (count <= 0) continue;
            Color32* onto = pixels + static_cast<size_t>(y) * picture.width + range.from;
            if (part.isSolid && color) {
                std::fill_n(onto, count, *color);
                continue;
            }
            ink.Fill(mixed, range, y);
            PixelRow::Mix(onto, mixed, count, part.isSolid ? BlendMode::None : brush.blend);
        }
    }
}
