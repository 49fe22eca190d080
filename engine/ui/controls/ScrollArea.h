#pragma once
// A part of the canvas that shows a piece of something larger: it follows the finger, flies on and springs back.

#include "engine/core/SafeAction.h"
#include "engine/ui/Events.h"

enum class ScrollMovement { Unrestricted, Elastic, Clamped };
ENUM_NAMES(ScrollMovement, Unrestricted, Elastic, Clamped)

class ScrollArea : public Component, public TakesDrag, public TakesScroll {
public:
    SafeAction<Vector2> Changed;  // the normalised position, whenever the content moved, whoever moved it

    Ptr<Node> Content() const { return content; }
    void SetContent(Ptr<Node> node) { content = node; }
    Ptr<Node> Viewport() const { return viewport ? Ptr<Node>(viewport) : GetNode(); }
    bool Horizontal = true, Vertical = true, Inertia = true;
    ScrollMovement Movement = ScrollMovement::Elastic;
    float Elasticity = 0.1f;          // seconds to spring back
    float DecelerationRate = 0.135f;  // the share of the speed that is left after a second
    float WheelStep = 40;             // units

    Vector2 Velocity() const { return velocity; }
    void SetVelocity(Vector2 speed) { velocity = speed; }
    virtual void StopMovement() { velocity = {}; }
    bool IsDragging() const { return dragging; }
    // 0 at the left and bottom, 1 at the right and top.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);

    void OnDragPossible(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void OnPointerScroll(PointerEvent* event) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

protected:
    virtual void SetContentPosition(Vector2 position);

private:
    Rect ContentRect() const;                  // in the viewport's own points
    Vector2 Overhang(Vector2 movement) const;  // what it takes to bring the content's edges back
    void Glide(float delta);

    Ref<Node> content, viewport;
    Vector2 velocity;                   // units a second
    Vector2 pressPoint, pressPosition;  // where the drag began: in the viewport, and where the content was then
    Vector2 lastPosition;               // of the content, in the frame before
    bool dragging = false;
    int32_t finger = 0;  // that drags it: of several, the one that began last
};
