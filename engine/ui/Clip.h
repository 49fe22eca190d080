#pragma once
// Cuts what lies below its node, and the hits there.

#include "engine/object/Node.h"
#include "engine/ui/UiPart.h"

class Clip : public Component {
public:
    static constexpr UiPart InCanvas = UiPart::Clip;
};

// To the node's rectangle.
class RectClip : public Clip {};

// To the picture of the graphic on the same node, which can itself be hidden.
class Mask : public Clip {
public:
    bool ShowsGraphic() const { return showsGraphic; }
    void SetShowsGraphic(bool show);
    void ListFields(Fields& f) override;

private:
    bool showsGraphic = true;
};
