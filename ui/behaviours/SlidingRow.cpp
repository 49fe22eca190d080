#include "ui/behaviours/SlidingRow.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/controls/input/UIEventPointer.h"

namespace {

constexpr float openX = -142;                           // where the button is in sight
constexpr float scrollsFrom = 20, slidesFrom = 10;      // the distance from which a drag counts
constexpr float staysOpenFrom = -105, opensFrom = -36;  // thresholds for a finger that moves right, or left
constexpr double settlingSeconds = 0.4;

}  // namespace

void SlidingRow::OnInitializeComponent() {
    const Ptr<UGUIEventDrag> drag = UGUIEvents::GetDrag(Root()->Find("eventCatcher"), /*checkScrollRect=*/true);
    drag->onPointerDown = {this, [this](PointerEvent*) { OnTouchBegan(); }};
    drag->onDrag = {this, &SlidingRow::OnTouchMoved};
    drag->onPointerUp = {this, &SlidingRow::OnTouchEnded};
}

void SlidingRow::Reset() {
    if (mSettling) mSettling->Kill();
    SlideTo(0);
}

void SlidingRow::SlideTo(float x) { Root()->SetAnchoredPosition({x, Root()->AnchoredPosition().y}); }

Vector2 SlidingRow::MovementOf(const PointerEvent& event) const {
    Vector2 from, to;
    Canvas::LocalPoint(Root()->Parent(), event.PressPosition, from);
    Canvas::LocalPoint(Root()->Parent(), event.Position, to);
    return to - from;
}

void SlidingRow::OnTouchBegan() {
    mIsDragging = false;
    if (mSettling) mSettling->Kill();
    mStartX = Root()->AnchoredPosition().x;
}

void SlidingRow::OnTouchMoved(PointerEvent* event) {
    if (!event) return;
    const Vector2 moved = MovementOf(*event);
    const bool scrolls = std::abs(moved.y) > scrollsFrom, slides = !scrolls && std::abs(moved.x) > slidesFrom;
    if (scrolls || slides) mIsDragging = true;  // also in a row that can't slide: the list scrolls under the finger
    if (!slides || !CanSlide) return;
    SlideTo(std::clamp(mStartX + moved.x, openX, 0.0f));  // it may have been caught on its way
}

void SlidingRow::OnTouchEnded(PointerEvent* event) {
    if (!event || !CanSlide) return;
    const float x = Root()->AnchoredPosition().x;
    const bool opens = x < (MovementOf(*event).x > 0 ? staysOpenFrom : opensFrom);
    mSettling = Tween::MoveAnchoredAxis(Root(), 0, opens ? openX : 0, settlingSeconds);
}
