#pragma once
// Cuts what lies below its node, and the hits there.

#include "engine/draw/DrawMesh.h"
#include "engine/object/Node.h"
#include "engine/ui/UiPart.h"

class Clip : public Component {
public:
    static constexpr UiPart PartKind = UiPart::Clip;

    virtual std::vector<Vector2> Outline() const = 0;   // convex, in the node's coordinates
    virtual bool ShowsGraphic() const { return true; }  // the one on the same node

private:
    friend struct DrawOrder;
    friend struct Surroundings;
    friend class Canvas;
    friend class Graphic;

    ConvexArea cut;          // on the screen, together with the clips above
    Rect bounds;             // around it
    uint32_t cutNumber = 0;  // a new one for each change; 0: never cut
};

// To the node's rectangle.
class RectClip : public Clip {
public:
    std::vector<Vector2> Outline() const override;
};

// To the picture of the graphic on the same node, which can itself be hidden.
class Mask : public Clip {
public:
    bool ShowsGraphic() const override { return showsGraphic; }
    void SetShowsGraphic(bool show);
    std::vector<Vector2> Outline() const override;
    void ListFields(Fields& f) override;

private:
    bool showsGraphic = true;
};
