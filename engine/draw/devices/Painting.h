#pragma once
// Triangles drawn into a picture without a graphics card. It remembers of each tile of the picture what was drawn there:
// where that is the same again, the pixels stay.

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
    struct Tile {
        uint64_t shown = 0, wanted = 0;  // numbers that follow from all that was drawn there since it was cleared
        std::vector<int> pieces;         // those that wait
    };

    void Place(const Piece& piece, uint64_t look);
    Area AreaOf(int column, int row) const;
    void DrawArea(const Area& area, Color32* pixels) const;  // some tiles beside one another
    void DrawPiece(const Piece& piece, const Area& area, Color32* pixels) const;

    Bitmap picture;
    int columns, rows;
    std::vector<Tile> tiles;
    bool isWaiting = false;
    std::optional<Color32> ground;  // that everything which waits is drawn on
    std::vector<Piece> pieces;
    std::vector<Brush> brushes;
    std::vector<Area> changed;
};
