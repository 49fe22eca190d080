#pragma once
// What lies on the canvases, from back to front; for the files of this folder.

#include "engine/math/Rotation.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Graphic.h"

// How a canvas is seen.
struct ScreenView {
    Matrix toPixels;       // from the world, to pixels from the top left
    float height = 0;      // of the screen, in pixels
    float pixelScale = 1;  // pixels for a unit
};

// What the nodes above do to a graphic.
struct Surroundings {
    float alpha = 1;
    bool takesHits = true;
    Clip* clip = nullptr;     // the nearest
    uint32_t outerIndex = 0;  // of what surrounds the clip

    uint32_t CutNumber() const { return clip ? clip->cutNumber : 0; }
};

// One canvas that is topmost or sorts on its own, with those below it that don't.
struct DrawOrder {
    struct Entry {
        Graphic* graphic;
        uint32_t surroundingsIndex;
        bool onlyCuts;  // a mask whose picture isn't shown
    };
    // Those of the screen's pixels.
    struct RowRange {
        float from, to;  // whole numbers; `to` is beyond the last
    };
    std::vector<Entry> entries;
    std::vector<Surroundings> surroundings;
    bool isStale = true;

    DrawOrder();
    void Refresh(Canvas& canvas);
    // Works out the clips on a screen. `toPixels` leads there from the world.
    void CutClips(const Matrix& toPixels);
    void Place(const ScreenView& view);
    void Draw() const;
    // Those rows that a single solid picture fills from side to side.
    void AddFilledRows(float width, std::vector<RowRange>& filled) const;

private:
    static bool IsSolid(const Graphic& graphic);
    void Walk(Node& node, uint32_t aroundIndex);  // of what surrounds the node
    uint32_t AddSurroundings(const Surroundings& inside);
    const Canvas* topCanvas = nullptr;
    Matrix placedBy;        // the view's toPixels at the last placing
    float placedScale = 0;  // pixels for a unit when the letters were drawn; 0: never yet
    uint32_t glyphLayout;   // Font::GlyphLayout at that time
};
