#include "ui/lists/VirtualScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Bind.h"
#include "engine/core/Log.h"
#include "engine/math/Spring.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/Layout.h"

namespace {

constexpr float smallestSpeed = 1, wheelStep = 40;
constexpr Color listColor{0.2f, 0.22f, 0.27f, 1};

struct ScrollFacts {
    Vector2 vector;  // from the start of the list to its end
    Vector2 edge;    // the middle of the edge where it starts
};
constexpr ScrollFacts scrollDirections[] = {
    {{0, -1}, {0.5f, 1}},  // TopDown
    {{0, 1}, {0.5f, 0}},   // BottomUp
    {{1, 0}, {0, 0.5f}},   // LeftToRight
    {{-1, 0}, {1, 0.5f}},  // RightToLeft
};
const ScrollFacts& FactsOf(VirtualDirection direction) { return scrollDirections[static_cast<size_t>(direction)]; }

float Along(Vector2 movement, VirtualDirection direction) {
    const Vector2 vector = FactsOf(direction).vector;
    return movement.x * vector.x + movement.y * vector.y;
}

}  // namespace

// ---- adapter ----

void VirtualScrollRect::SetAdapter(Ptr<BaseListViewAdapter> adapter) {
    if (m_Adapter && m_Adapter != adapter) {
        RemoveAll();
        for (const Ref<Node>& cell : std::exchange(m_Caches, {})) m_Adapter->DestroyCell(cell);
        m_Adapter->RegisterListViewDataObserver(nullptr);
    }
    m_Adapter = adapter;
    if (m_Adapter) m_Adapter->RegisterListViewDataObserver(this);
    Rebuild();
}

void VirtualScrollRect::OnDestroy() {
    if (Ref<BaseListViewAdapter> adapter = std::exchange(m_Adapter, nullptr)) adapter->OnListViewDestroy();
}

void VirtualScrollRect::SetDirection(LayoutDirection direction) {
    m_Direction = EnumText(direction).empty() ? LayoutDirection::TopDown : direction;
    Rebuild();
}

Ptr<Node> VirtualScrollRect::GetCellByIndex(int index) {
    for (const VirtualElement& element : m_Linked)
        if (element.index == index) return element.cell;
    return nullptr;
}

Vector2 VirtualScrollRect::GetScrollVelocity() { return FactsOf(m_Direction).vector * -m_Velocity; }

void VirtualScrollRect::MarkShown() {
    for (VirtualElement& element : m_Linked) element.isDirty = true;
}

// ---- the shown rows ----

float VirtualScrollRect::ViewLength() const { return GetNode()->Size()[Axis()]; }

// If a binding asks for a change, it runs in the next late update.
void VirtualScrollRect::UpdateRenderElements(int newFirst) {
    m_Dirty |= updating || !IsOn();
    if (updating || !IsOn() || !m_Adapter) return;
    Ref<VirtualScrollRect> held = this;  // a row may close its window
    Ref<BaseListViewAdapter> heldAdapter = m_Adapter;
    updating = true;
    Guard("laying out a list", [&] {
        if (newFirst >= 0) BeginWith(newFirst);
        Arrange();
    });
    updating = false;
}

void VirtualScrollRect::BeginWith(int index) {
    RemoveAll();
    if (AddElement(index, /*atEnd=*/true) && index == Count() - 1)
        m_Linked.front().start = ViewLength() - m_Linked.front().length;
}

void VirtualScrollRect::Arrange() {
    while (!m_Linked.empty() && m_Linked.back().index >= Count()) RemoveElement(/*atEnd=*/true);
    if (Count() < 1) return;
    if (m_Linked.empty() && !AddElement(0, /*atEnd=*/true)) return;
    for (VirtualElement& element : m_Linked)
        if (element.isDirty) BindElement(element);
    ChainElements();

    while (m_Linked.size() > 1 && m_Linked.front().End() < 0) RemoveElement(/*atEnd=*/false);
    while (m_Linked.front().index > 0 && m_Linked.front().start - m_Space > 0)
        if (!AddElement(m_Linked.front().index - 1, /*atEnd=*/false)) break;
    while (m_Linked.size() > 1 && m_Linked.back().start > ViewLength()) RemoveElement(/*atEnd=*/true);
    while (m_Linked.back().index + 1 < Count() && m_Linked.back().End() + m_Space < ViewLength())
        if (!AddElement(m_Linked.back().index + 1, /*atEnd=*/true)) break;

    for (const VirtualElement& element : m_Linked)
        element.cell->SetAnchoredPosition(FactsOf(m_Direction).vector * element.start);
}

// Its size follows from what it shows.
void VirtualScrollRect::BindElement(VirtualElement& element) {
    element.isDirty = false;
    Guard("showing a row of a list", [&] { m_Adapter->ShowView(element.index, element.cell); });
    Layout::Rebuild(element.cell);
    element.length = element.cell->Size()[Axis()];
}

bool VirtualScrollRect::AddElement(int index, bool atEnd) {
    Ref<Node> cell;
    if (m_Caches.empty()) {
        cell = m_Adapter->MakeCell(m_Prefab, GetNode(), GetNode()->Size().x);
        if (!cell) return false;
    } else {
        cell = m_Caches.front();
        m_Caches.pop_front();
    }
    const Vector2 edge = FactsOf(m_Direction).edge, size = cell->Size();
    cell->SetActive(true);
    cell->SetAnchors(edge, edge);
    cell->SetPivot(edge);
    cell->SetSize(size);

    VirtualElement element{cell, index, 0, false, 0};
    BindElement(element);
    if (m_Linked.empty()) {
        m_Linked.push_back(element);
    } else if (atEnd) {
        element.start = m_Linked.back().End() + m_Space;
        m_Linked.push_back(element);
    } else {
        element.start = m_Linked.front().start - m_Space - element.length;
        m_Linked.push_front(element);
    }
    return true;
}

void VirtualScrollRect::RemoveElement(bool atEnd) {
    const VirtualElement gone = atEnd ? m_Linked.back() : m_Linked.front();
    atEnd ? m_Linked.pop_back() : m_Linked.pop_front();
    Guard("hiding a row of a list", [&] { m_Adapter->HideView(gone.index, gone.cell); });
    gone.cell->SetActive(false);
    m_Caches.push_back(gone.cell);
}

void VirtualScrollRect::RemoveAll() {
    while (!m_Linked.empty()) RemoveElement(/*atEnd=*/true);
}

// Rows may have grown since they were bound.
void VirtualScrollRect::ChainElements() {
    for (VirtualElement& element : m_Linked) element.length = element.cell->Size()[Axis()];
    for (size_t i = 1; i < m_Linked.size(); ++i) m_Linked[i].start = m_Linked[i - 1].End() + m_Space;
}

// ---- places ----

void VirtualScrollRect::GoToIndex(int index) {
    if (index < 0 || index >= Count() || updating) return;
    mAwaited = IsOn() ? -1 : index;
    if (!IsOn()) return;
    if (std::exchange(m_Dirty, false)) UpdateRenderElements();           // new rows count, too
    const bool showsAll = static_cast<int>(m_Linked.size()) == Count();  // a list that is pulled away shows only some
    if (!showsAll || !IsTotalSizeInsideBounds()) UpdateRenderElements(index);
}

void VirtualScrollRect::Move(float distance) { SetOffsetDelta(FactsOf(m_Direction).vector * distance); }

void VirtualScrollRect::SetOffsetDelta(Vector2 delta) {
    if (m_Linked.empty()) return;
    delta[1 - Axis()] = 0;
    mTotalOffset += delta;
    SetOffset(m_Linked.front().start + Along(delta, m_Direction));
}

void VirtualScrollRect::SetOffset(float distance) {
    if (m_Linked.empty()) return;
    m_Linked.front().start = distance;
    UpdateRenderElements();
}

bool VirtualScrollRect::IsTotalSizeInsideBounds() const {
    return m_Linked.back().End() - m_Linked.front().start < ViewLength();
}

// How far the list must move to cover the view from its start to its end.
float VirtualScrollRect::GetBoundsOffset() const {
    const bool hasFirst = m_Linked.front().index == 0, hasLast = m_Linked.back().index == Count() - 1;
    if (hasFirst && m_Linked.front().start > 0) return -m_Linked.front().start;
    if (!hasLast) return 0;
    if (hasFirst && IsTotalSizeInsideBounds()) return -m_Linked.front().start;
    return std::max(0.0f, ViewLength() - m_Linked.back().End());
}

bool VirtualScrollRect::IsContentTop(float topOffset) const {
    return m_Linked.empty() || (m_Linked.front().index == 0 && m_Linked.front().start > topOffset);
}

bool VirtualScrollRect::IsContentBottom(float) const {
    if (mAwaited >= 0) return mAwaited == Count() - 1;
    return !m_Linked.empty() && m_Linked.back().index == Count() - 1 && m_Velocity <= 0;
}

// ---- movement ----

void VirtualScrollRect::OnDragPossible(PointerEvent* event) {
    if (event) StopMovement();
}

void VirtualScrollRect::OnDragBegin(PointerEvent* event) {
    if (!event || !IsOn()) return;
    m_DragDelta = 0;
    mFinger = event->Finger;
    m_Dragging = Canvas::LocalPoint(GetNode(), event->Position, lastPoint);
}

void VirtualScrollRect::OnDrag(PointerEvent* event) {
    Vector2 point;
    if (!m_Dragging || !event || event->Finger != mFinger) return;
    if (!Canvas::LocalPoint(GetNode(), event->Position, point)) return;
    const Vector2 movement = point - std::exchange(lastPoint, point);
    m_DragDelta -= Along(movement, m_Direction);
    SetOffsetDelta(movement);
}

void VirtualScrollRect::OnDragEnd(PointerEvent* event) {
    if (event && event->Finger != mFinger) return;
    if (!std::exchange(m_Dragging, false)) return;
    m_DragDelta = 0;
    onTableViewEndDrag.Invoke(this);
}

void VirtualScrollRect::OnPointerScroll(PointerEvent* event) {
    if (!event) return;
    Move(event->Movement.y * wheelStep);
    if (!m_Dragging) onTableViewEndDrag.Invoke(this);  // it counts as a short drag: a chat gets its older messages then
}

void VirtualScrollRect::OnLateUpdate() {
    if (std::exchange(m_Dirty, false)) UpdateRenderElements();
    GoToIndex(std::exchange(mAwaited, -1));
    if (const float delta = static_cast<float>(Clock::FrameTime()); delta > 0 && !m_Linked.empty()) RunPhysics(delta);
}

void VirtualScrollRect::RunPhysics(float delta) {
    if (m_Dragging) {
        if (m_Inertia > 0) m_Velocity = Lerp(m_Velocity, std::exchange(m_DragDelta, 0.0f) / delta, delta * 10);
        return;
    }
    float step = 0;
    if (const float bounds = GetBoundsOffset(); bounds != 0) {
        float speed = -m_Velocity;
        step = SpringTo(0, bounds, speed, m_Elasticity, delta);
        if (std::abs(speed) < smallestSpeed) {
            speed = 0;
            step = bounds;
        }
        m_Velocity = -speed;
    } else {
        m_Velocity = m_Inertia > 0 ? m_Velocity * std::pow(m_Inertia, delta) : 0;
        if (std::abs(m_Velocity) < smallestSpeed) m_Velocity = 0;
        step = -m_Velocity * delta;
    }
    if (step != 0) Move(step);
}

// ---- its template ----

void VirtualScrollRect::OnWake() {
    if (m_Prefab && m_Prefab->IsUnder(GetNode())) m_Prefab->SetActive(false);  // a sample row in the template
}

void VirtualScrollRect::ListFields(Fields& f) {
    f("prefab", m_Prefab)("direction", m_Direction)("space", m_Space)("elasticity", m_Elasticity)("inertia", m_Inertia);
    f("endDrag", onTableViewEndDrag);
}

void VirtualScrollRect::OnGrown() {
    GrowSize(this, {620, 320});
    if (!Get<Graphic>()) GetNode()->Add<Image>()->SetColor(listColor);
    GetNode()->GetOrAdd<RectClip>();
    m_Space = 4;
}
