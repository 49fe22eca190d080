#pragma once
// Scroll areas inside scroll areas, and areas that scroll both ways. They decide which area a drag moves, and in which
// direction.

#include "ui/lists/TableView.h"

// A table inside a table: a swipe on the inner one turns the outer one's pages, too.
class NestTableView : public TableView {
public:
    void OnStart() override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;

private:
    Ref<TableView> mParentTable;
};

// Passes a drag to the enclosing scroll area unless its judge, asked when the drag begins, returns true. No template
// has this or the next one yet.
//
//   scroll->SetJudge({scroll, &BehaviourScrollRect::SelfMoveLimitVertical});
class BehaviourScrollRect : public ScrollArea {
public:
    void SetJudge(Function<bool, PointerEvent*> judge) { mJudge = std::move(judge); }
    void SetParentScrollRect(Ptr<ScrollArea> rect) { mParentScrollRect = rect; }

    // Judges by the direction of the drag. The first two keep drags along their axis. The last two keep all drags
    // except those along the axis that would pull this list beyond its end.
    bool SelfIsHorizontal(PointerEvent* event);
    bool SelfIsVertical(PointerEvent* event);
    bool SelfMoveLimitHorizontal(PointerEvent* event) { return CanMove(event, 0); }
    bool SelfMoveLimitVertical(PointerEvent* event) { return CanMove(event, 1); }

    void OnStart() override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;

private:
    bool CanMove(PointerEvent* event, int axis) const;
    bool ScrollsItself() const { return mKeepsDrag || !mParentScrollRect; }

    Function<bool, PointerEvent*> mJudge;
    Ref<ScrollArea> mParentScrollRect;
    bool mKeepsDrag = true;
};

// Scrolls in one direction at a time: the main direction of the finger's movement.
class LockDirScrollRect : public ScrollArea {
public:
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;

private:
    enum class DirectionType { None, Horizontal, Vertical };

    Vector2 mLastPosition;
    DirectionType mDirectionType = DirectionType::None;
    bool mHasDirection = false;  // the finger has moved since it was put down
};
