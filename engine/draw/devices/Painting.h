#pragma once
// Triangles drawn into a picture without a graphics card. It remembers of each tile of the picture what was drawn there:
// where that is the same again, the pixels stay. What stands still below something that moves isn't drawn anew, either.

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
    // Numbers follow from all that was drawn on a tile since it was cleared.
    struct Step {
        int piece;
        uint64_t number;  // with this piece
    };
    struct Tile {
        uint64_t shown = 0, wanted = 0;
        uint64_t kept = 0;                // what `below` has of it
        std::vector<Step> steps, before;  // those that wait, and those that led to what is shown
    };

    void Place(const Piece& piece, uint64_t look);
    Area AreaOf(int column, int row) const;
    void DrawArea(const Area& area, Color32* pixels);  // some tiles beside one another
    void DrawTile(Tile& tile, const Area& area, Color32* pixels);
    void DrawPiece(const Piece& piece, const Area& area, Color32* pixels) const;
    void Copy(const Area& area, const Color32* from, Color32* to) const;

    Bitmap picture;
    std::vector<Color32> below;  // the tiles as they look without what moves, and without what lies on that
    int columns, rows;
    std::vector<Tile> tiles;
    bool isWaiting = false;
    std::optional<Color32> ground;  // that everything which waits is drawn on
    std::vector<Piece> pieces;
    std::vector<Brush> brushes;
    std::vector<Area> changed;
};
