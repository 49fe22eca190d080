/*
 * Draws triangles in software into a picture that is divided into square tiles, and redoes only
 * the tiles whose content has changed. Clear and Draw touch no pixel: they keep the pieces and mix
 * a number for each into the wanted number of the tiles that its bounds reach. Finish compares
 * these numbers with those shown, joins changed neighbours in a row into areas, draws the areas
 * and empties the lists. Without a Clear the numbers go on from the last ones, and new pieces go
 * over the pixels that are there.
 */
#include "engine/draw/Painting.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/time/Workers.h"

namespace {

// A tile is no wider than what PixelRow takes at once, so that one buffer of this length holds its
// row.
constexpr int side = PixelRow::longest;  // of a tile

// ---- what was drawn, as a number ----

// One that follows from both, and from hardly anything else.
uint64_t Joined(uint64_t a, uint64_t b) {
    // The two constants differ, so that the order counts: the same pieces drawn in another order
    // give another number. They also keep a zero on one side from wiping out the other.
    const unsigned __int128 product = static_cast<unsigned __int128>(a ^ 0x9e3779b97f4a7c15) * (b ^ 0xc2b2ae3d27d4eb4f);
    return static_cast<uint64_t>(product) ^ static_cast<uint64_t>(product >> 64);
}

// Takes the vertex as raw bytes. It must not be larger than the 24 bytes of parts; what it leaves
// over stays zero, so that equal vertices give equal numbers.
uint64_t Joined(uint64_t number, const DrawVertex& vertex) {
    uint64_t parts[3]{};
    std::memcpy(parts, &vertex, sizeof vertex);
    for (const uint64_t part : parts) number = Joined(number, part);
    return number;
}

// ---- pieces ----

// A line around a piece, from its upper end on: the same for both pieces that meet there, so that each pixel belongs to
// one of them.
struct Edge {
    // Sorting the ends first makes the slope come out bit for bit the same, whichever way round a
    // piece names them. A level line divides by zero here, but Passes is false for it at any
    // height, so that the slope isn't used.
    Edge(Vector2 a, Vector2 b) : top(a.y < b.y ? a : b), bottom(a.y < b.y ? b.y : a.y) {
        const Vector2 end = a.y < b.y ? b : a;
        slope = (static_cast<double>(end.x) - top.x) / (static_cast<double>(end.y) - top.y);
    }
    // The upper end counts and the lower one doesn't. Where one line ends and the next goes on
    // downwards, a height is met once, and pieces above each other don't share a row.
    bool Passes(double height) const { return top.y <= height && height < bottom; }
    double At(double height) const { return top.x + (height - top.y) * slope; }

    Vector2 top;
    float bottom;
    double slope;
};

// The first pixel of a range whose middle lies there or beyond.
int FirstPixel(double edge, int from, int to) {
    // The middle of pixel 2 lies at 2.5: an edge at 2.5 gives 2, one at 2.6 gives 2.1 and is
    // rounded up to 3. Clamping comes first, as a far edge wouldn't fit into an int; the result
    // "to" means that there is none.
    const double place = std::clamp(edge - 0.5, static_cast<double>(from), static_cast<double>(to));
    const int whole = static_cast<int>(place);
    return whole + (place > whole);
}

// How what the first three corners have goes on between them.
class Surface {
public:
    explicit Surface(const DrawVertex* corners) : origin(corners[0].position) {
        const Vector2 a = corners[1].position, b = corners[2].position;
        ax = static_cast<double>(a.x) - origin.x, ay = static_cast<double>(a.y) - origin.y;
        bx = static_cast<double>(b.x) - origin.x, by = static_cast<double>(b.y) - origin.y;
        // Twice the triangle's area, with a sign for its direction. It is zero when the corners
        // lie in one line; then perSize is of no use, and callers must ask IsEmpty before they use
        // Of.
        const double size = ax * by - bx * ay;
        isEmpty = !(std::abs(size) > 0 && std::isfinite(size));
        perSize = 1 / size;
    }
    bool IsEmpty() const { return isEmpty; }

    struct Value {
        double start, perX, perY;
    };
    // Finds how much a value grows per pixel to the right and down. With corners at (0, 0), (10,
    // 0) and (0, 10), the size is 100; values of 0, 20 and 0 give a = 0.2 and b = 0, so perX = 2
    // and perY = 0.
    Value Of(double atOrigin, double atA, double atB) const {
        const double a = (atA - atOrigin) * perSize, b = (atB - atOrigin) * perSize;
        return {atOrigin, a * by - b * ay, b * ax - a * bx};
    }
    double At(const Value& value, int x, int y) const {  // in the middle of a pixel
        return value.start + (x + 0.5 - origin.x) * value.perX + (y + 0.5 - origin.y) * value.perY;
    }

private:
    Vector2 origin;
    double ax, ay, bx, by, perSize;
    bool isEmpty;
};

// Rounds to the nearest, also below zero: adding "most" makes the number positive before the cast,
// which would otherwise cut towards zero. -2.3 becomes -1.8 with the half, and then -2, not -1.
// The clamp keeps the cast within its range.
int64_t In65536ths(double value) {
    constexpr double most = 1LL << 40;
    return static_cast<int64_t>(std::clamp(value * 65536 + 0.5, -most, most) + most) - static_cast<int64_t>(most);
}

bool AreSame(const DrawVertex& a, const DrawVertex& b) {
    return a.position == b.position && a.uv == b.uv && a.color == b.color;
}

// Whether the fourth corner lies where the others lead: then two triangles are one piece.
bool IsParallelogram(const DrawVertex* corners) {
    // In pixels, and in fractions of the texture. Surface knows the first three corners only, so
    // the fourth must continue their plane, or the second half would show other texels than its
    // own triangle.
    constexpr float hardly = 1e-3F, ofTexture = 1e-6F;
    const auto isNear = [](Vector2 a, Vector2 b, float most) {
        return std::abs(a.x - b.x) < most && std::abs(a.y - b.y) < most;
    };
    return corners[0].color == corners[1].color && corners[0].color == corners[2].color &&
           corners[0].color == corners[3].color &&
           isNear(corners[0].position - corners[1].position, corners[3].position - corners[2].position, hardly) &&
           isNear(corners[0].uv - corners[1].uv, corners[3].uv - corners[2].uv, ofTexture);
}

}  // namespace

// Columns and rows are rounded up, so that the last ones may reach beyond the picture; Finish cuts
// their areas to it.
Painting::Painting(int width, int height, bool smooth)
    : picture(width, height, smooth),
      columns((width + side - 1) / side),
      rows((height + side - 1) / side),
      tiles(static_cast<size_t>(columns) * rows) {}

// ---- what is wanted ----

void Painting::Clear(Color32 color) {
    // The number starts afresh, as nothing from before shows through. When the same colour and the
    // same pieces follow as last time, the tile comes to the same number and is left alone.
    const uint64_t number = Joined(1, DrawVertex{{}, {}, color});
    for (Tile& tile : tiles) {
        tile.wanted = number;
        tile.pieces.clear();
    }
    ground = color;
    isWaiting = true;
    pieces.clear();
    brushes.clear();
}

void Painting::Draw(const DrawMesh& mesh, const Bitmap* from, BlendMode blend) {
    const int brush = static_cast<int>(brushes.size());
    // Pieces name their brush by its place in this list, since the drawing waits until Finish.
    brushes.push_back({from ? *from : Bitmap(), blend});
    isWaiting = true;
    // Goes into the number of each piece, so that the same corners with another version of the
    // bitmap or another blend count as a change.
    const uint64_t look = Joined(brushes.back().from.version, static_cast<uint64_t>(blend));
    const std::vector<int>& at = mesh.indices;
    const auto corner = [&](size_t index) -> const DrawVertex& { return mesh.vertices[at[index]]; };
    // One or two indices left over at the end are passed over.
    for (size_t i = 0; i + 2 < at.size(); i += 3) {
        Piece piece{{corner(i), corner(i + 1), corner(i + 2), {}}, 3, brush};
        // Two triangles listed as 0, 1, 2 and 2, 3, 0 share the line from 0 to 2. If they also
        // make a parallelogram, they become one piece with four corners, and the second triangle
        // is skipped.
        if (i + 5 < at.size() && AreSame(corner(i + 3), corner(i + 2)) && AreSame(corner(i + 5), corner(i))) {
            piece.corners[3] = corner(i + 4);
            if (IsParallelogram(piece.corners)) {
                piece.count = 4;
                i += 3;
            }
        }
        Place(piece, look);
    }
}

// Onto all tiles that it may touch.
void Painting::Place(const Piece& piece, uint64_t look) {
    uint64_t number = look;
    Vector2 low = piece.corners[0].position, high = low;
    for (int corner = 0; corner < piece.count; ++corner) {
        const Vector2 at = piece.corners[corner].position;
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        number = Joined(number, piece.corners[corner]);
    }
    // Clamped before the cast. The result may be count, one beyond the last tile: a piece that
    // begins right of the picture gets left = columns, which is more than right can be, and is
    // dropped below.
    const auto tileAt = [](float place, int count) {
        return static_cast<int>(std::clamp(place / side, 0.0F, static_cast<float>(count)));
    };
    // Clamping would put a piece that lies wholly left of the picture or above it into the first
    // tiles. Written this way round, a first corner that isn't a number ends here too.
    if (!(high.x >= 0 && high.y >= 0)) return;
    const int left = tileAt(low.x, columns), right = std::min(tileAt(high.x, columns), columns - 1),
              top = tileAt(low.y, rows), bottom = std::min(tileAt(high.y, rows), rows - 1);
    if (left > right || top > bottom) return;
    pieces.push_back(piece);
    for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column) {
            Tile& tile = tiles[row * columns + column];
            tile.wanted = Joined(tile.wanted, number);
            // By index, as the list of pieces may move in memory while it grows.
            tile.pieces.push_back(static_cast<int>(pieces.size()) - 1);
        }
}

// ---- onto the pixels ----

const std::vector<Painting::Area>& Painting::Finish() {
    // The result is a member, so that it holds only until the next Finish.
    changed.clear();
    if (!std::exchange(isWaiting, false)) return changed;
    int count = 0;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            Tile& tile = tiles[row * columns + column];
            // Takes over the new number and compares it with the old one in one step.
            if (std::exchange(tile.shown, tile.wanted) == tile.wanted) continue;
            ++count;
            // Tiles next to each other in a row become one area, which can be shorter than a tile
            // only at the picture's right and lower ends. Areas don't overlap, so several workers
            // can write to the same picture without locks.
            const int x = column * side, y = row * side, width = std::min(side, picture.width - x);
            if (!changed.empty() && changed.back().y == y && changed.back().x + changed.back().width == x)
                changed.back().width += width;
            else
                changed.push_back({x, y, width, std::min(side, picture.height - y)});
        }
    if (count > 0) {
        constexpr int few = 32;  // worth no help
        Color32* pixels = picture.Changing().data();
        const auto draw = [this, pixels](int area) { DrawArea(changed[area], pixels); };
        if (count > few)
            Workers::Share(static_cast<int>(changed.size()), draw);
        else
            for (int area = 0; area < std::ssize(changed); ++area) draw(area);
    }
    // Also for tiles that weren't drawn, as their indices point into the list that is emptied
    // below. Their wanted numbers stay: a Draw without a Clear goes on from them.
    for (Tile& tile : tiles) tile.pieces.clear();
    ground.reset();
    pieces.clear();
    brushes.clear();
    return changed;
}

// Lays the ground, if there was a Clear, then draws tile by tile, each piece in the order in which
// it was placed, as blending needs. It changes nothing but the pixels of its area, so that workers
// can run it side by side.
void Painting::DrawArea(const Area& area, Color32* pixels) const {
    if (ground)
        for (int y = area.y; y < area.y + area.height; ++y)
            std::fill_n(pixels + static_cast<size_t>(y) * picture.width + area.x, area.width, *ground);
    const int end = area.x + area.width;
    for (int x = area.x; x < end; x += side)
        for (const int piece : tiles[area.y / side * columns + x / side].pieces)
            DrawPiece(pieces[piece], {x, area.y, std::min(side, end - x), area.height}, pixels);
}

// Goes through the pixel rows of one tile and fills each from the leftmost to the rightmost line
// that crosses it. That is right for convex pieces only, which triangles and parallelograms are.
void Painting::DrawPiece(const Piece& piece, const Area& area, Color32* pixels) const {
    const DrawVertex* corners = piece.corners;
    const Surface surface(corners);
    if (surface.IsEmpty()) return;
    const auto value = [&](auto&& of) { return surface.Of(of(corners[0]), of(corners[1]), of(corners[2])); };
    const Brush& brush = brushes[piece.brush];
    const Bitmap& from = brush.from;
    const Surface::Value u = value(
                             [&](const DrawVertex& corner) { return static_cast<double>(corner.uv.x) * from.width; }),
                         v = value(
                             [&](const DrawVertex& corner) { return static_cast<double>(corner.uv.y) * from.height; });
    // The steps are the same for the whole piece, while the start is worked out anew for each row,
    // so that rounding adds up over one tile's width at most.
    const int64_t stepU = In65536ths(u.perX), stepV = In65536ths(v.perX);
    const Color32 color = corners[0].color;
    const bool isOneColor = color == corners[1].color && color == corners[2].color;
    Surface::Value channels[4]{};
    // Reads the four channels as an array from r on, so they must lie next to each other in
    // Color32.
    if (!isOneColor)
        for (int channel = 0; channel < 4; ++channel)
            channels[channel] = value([&](const DrawVertex& corner) { return (&corner.color.r)[channel]; });

    // With three corners, the third line runs from the last corner to itself. It is level and so
    // passes nowhere.
    const Edge edges[] = {{corners[0].position, corners[1].position},
                          {corners[1].position, corners[2].position},
                          {corners[2].position, corners[piece.count - 1].position},
                          {corners[piece.count - 1].position, corners[0].position}};
    float top = edges[0].top.y, bottom = edges[0].bottom;
    for (const Edge& edge : edges) {
        top = std::min(top, edge.top.y);
        bottom = std::max(bottom, edge.bottom);
    }
    Color32 row[side];
    const int end = area.y + area.height, last = FirstPixel(bottom, area.y, end);
    for (int y = FirstPixel(top, area.y, end); y < last; ++y) {
        // Begin the wrong way round: a row that no line crosses gets a count below zero and is
        // skipped.
        double low = area.x + area.width, high = area.x;
        for (const Edge& edge : edges)
            if (edge.Passes(y + 0.5)) {
                const double place = edge.At(y + 0.5);
                low = std::min(low, place);
                high = std::max(high, place);
            }
        const int x = FirstPixel(low, area.x, area.x + area.width),
                  count = FirstPixel(high, area.x, area.x + area.width) - x;
        if (count <= 0) continue;
        if (from.pixels)
            PixelRow::Take(row, count, from,
                           {In65536ths(surface.At(u, x, y)), In65536ths(surface.At(v, x, y)), stepU, stepV});
        else
            std::fill_n(row, count, Color32());
        // The tint comes after the texels. Without a bitmap the row holds default colours until
        // here, so that both cases share the rest of the way.
        if (isOneColor) {
            PixelRow::Tint(row, count, color);
        } else {
            ColorPath path;
            for (int channel = 0; channel < 4; ++channel) {
                // In 65536ths too: a channel of 255 becomes 16711680, which fits into 32 bits.
                path.from[channel] = static_cast<int32_t>(In65536ths(surface.At(channels[channel], x, y)));
                path.step[channel] = static_cast<int32_t>(In65536ths(channels[channel].perX));
            }
            PixelRow::Tint(row, count, path);
        }
        PixelRow::Mix(pixels + static_cast<size_t>(y) * picture.width + x, row, count, brush.blend);
    }
}
