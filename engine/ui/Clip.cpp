/*
 * Gives the shapes that DrawOrder::CutClips projects to the screen: the corners of a node's
 * rectangle, or its graphic's outline.
 */
#include "engine/ui/Clip.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

std::vector<Vector2> RectClip::Outline() const {
    Rect rect = GetNode()->LocalRect();
    return {rect.Min(), {rect.x, rect.YMax()}, rect.Max(), {rect.XMax(), rect.y}};
}

std::vector<Vector2> Mask::Outline() const {
    Ptr<Graphic> graphic = Get<Graphic>();
    return graphic ? graphic->Outline() : std::vector<Vector2>();  // without one, nothing below is seen
}

void Mask::SetShowsGraphic(bool show) {
    showsGraphic = show;
    // DrawOrder::Walk stores the answer in Entry::onlyCuts, so an order built earlier no longer
    // fits.
    Canvas::MarkStale(GetNode());
}

void Mask::ListFields(Fields& f) { f("showsGraphic", showsGraphic); }
