#pragma once
// Draws triangles into a picture without a graphics card. It remembers what was drawn on each tile of the picture: if
// that is the same again, the pixels stay. Things that stand still below a moving one aren't drawn again, either.

#include <optional>

#include "engine/draw/Bitmap.h"
#include "engine/draw/DrawMesh.h"

class Painting {
public:
    struct Area {
        int x, y, width, height;
    };

    Painting(int width, int height, bool smooth = true);

    void Clear(Color32 color);
    void Draw(const DrawMesh& mesh, const Bitmap* from, BlendMode blend);
    // Brings the picture up to date and says where it has changed. Until then, what was drawn only waits.
    const std::vector<Area>& Finish();
    const Bitmap& Shown() const { return picture; }

private:
    struct Brush {
        Bitmap from;  // without pixels: plain colours
        BlendMode blend;
    };
    struct Piece {  // a triangle, or a parallelogram
        DrawVertex corners[4];
        int count, brush;
    };
    struct Step {
        int piece;
        uint8_t left, right, top, bottom;  // in the tile: nothing of the piece lies outside, nor on the last ones
        uint64_t hash;                     // of everything drawn on the tile since it was cleared, including this piece
    };
    struct Tile {
        uint64_t shownHash = 0, wantedHash = 0;  // of the last steps: of what is shown, and of what must be shown
        uint64_t belowHash = 0;                  // of the last step that `below` has
        std::vector<Step> steps, shownSteps;     // those that wait, and those that led to what is shown
    };

    void AddPiece(const Piece& piece, uint64_t brushHash);
    void AddToTiles(const Piece& piece, uint64_t pieceHash, const Area& around);
    std::vector<int> NoteChangedTiles();
    Area AreaOf(int column, int row) const;
    void DrawTile(int index, Color32* pixels);
    void DrawSteps(const Step* first, const Step* end, const Area& area, Color32* pixels) const;
    void Copy(const Area& area, const Color32* from, Color32* to) const;

    Bitmap picture;
    std::vector<Color32> below;  // each tile without its moving pieces and everything above them
    int columns, rows;
    std::vector<Tile> tiles;
    bool isWaiting = false;
    std::optional<Color32> ground;  // the colour of the last Clear; none: what is shown stays below
    std::vector<Piece> pieces;
    std::vector<Brush> brushes;
    std::vector<Area> changed;
};
