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
    Clip* clip = nullptr;  // the nearest
    uint32_t outer = 0;    // what surrounds the clip

    uint32_t CutNumber() const { return clip ? clip->cutNumber : 0; }
};

// One canvas that is topmost or sorts on its own, with those below it that don't.
struct DrawOrder {
    struct Entry {
        Graphic* graphic;
        uint32_t surroundings;
        bool isHidden;  // a mask that only cuts
    };
    std::vector<Entry> entries;
    std::vector<Surroundings> surroundings;
    bool stale = true;

    DrawOrder();
    void Refresh(Canvas& canvas);
    // Works out the clips on a screen. `toPixels` leads there from the world.
    void CutClips(const Matrix& toPixels);
    void Place(const ScreenView& view);
    void Draw() const;
    // Those rows of the screen's pixels that a single solid picture fills from side to side.
    struct Rows {
        float from, to;  // whole numbers; `to` is beyond the last
    };
    void AddFilledRows(float width, std::vector<Rows>& filled) const;

private:
    static bool IsSolid(const Graphic& graphic);
    void Walk(Node& node, uint32_t around);
    const Canvas* top = nullptr;
    Matrix placedBy;
    float placedScale = 0;
    uint32_t glyphLayout;
};

// The first component of a kind on a node, without a cast by name. Disabled canvases count, as they hide what is below.
template <class T>
T* PartOn(const Node& node) {
    for (const Ref<Component>& component : node.Components())
        if (component->GetUiPart() == static_cast<uint8_t>(T::InCanvas) &&
            (component->IsEnabled() || T::InCanvas == UiPart::Canvas))
            return static_cast<T*>(component.Raw());
    return nullptr;
}

// Where a pixel of the screen lies on a flat thing; `toPixels` leads from the thing's own points to pixels. False when
// it is seen from the side, has no size or lies behind the camera there.
bool PointOnPlane(const Matrix& toPixels, Vector2 pixel, Vector2& point);

// Around a flat thing, in pixels.
Rect BoundsOf(const Matrix& toPixels, const Rect& rect);
