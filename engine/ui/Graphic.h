#pragma once
// What is drawn on a canvas and can be hit there: the base of images, texts and the game's own.

#include "engine/object/Node.h"
#include "engine/ui/UiPart.h"

class Camera;
class Canvas;

class Graphic : public Component {
public:
    static constexpr UiPart InCanvas = UiPart::Graphic;

    const Color& GetColor() const { return color; }
    virtual void SetColor(const Color& newColor);
    // Whether pointers can hit it; one that draws nothing still takes hits.
    bool IsHitTarget() const { return hitTarget; }
    void SetHitTarget(bool take) { hitTarget = take; }
    // Asked for a screen point inside the rectangle.
    virtual bool IsHitAt(Vector2 screenPoint, Ptr<Camera> camera) { return true; }

    Ptr<Canvas> GetCanvas() const;

    void ListFields(Fields& f) override;

private:
    Color color;
    bool hitTarget = true;
};
