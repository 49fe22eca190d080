#pragma once
// Scroll areas inside scroll areas, and those that scroll both ways: which of them, and which way, a drag means.

#include "ui/lists/TableView.h"

// A table inside a table: a swipe on the inner one turns the outer one's pages, too.
class NestTableView : public TableView {
public:
    void OnStart() override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;

private:
    Ref<TableView> mParentTableView;
};

// Hands a drag to the enclosing scroll area unless its judge says that it is its own; asked at the drag's begin.
//
//   scroll->SetJudge({scroll, &BehaviourScrollRect::SelfMoveLimitVertical});
class BehaviourScrollRect : public ScrollArea {
public:
    void SetJudge(Function<bool, PointerEvent*> judge) { mJudge = std::move(judge); }
    void SetParentScrollRect(Ptr<ScrollArea> rect) { mParentScrollRect = rect; }

    // Judges by the way that the pointer takes. The first two keep a drag along their axis; the last two keep any, except
    // one along it that would pull this list beyond its end.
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
    bool IsOwn() const { return mIsSelf || !mParentScrollRect; }

    Function<bool, PointerEvent*> mJudge;
    Ref<ScrollArea> mParentScrollRect;
    bool mIsSelf = true;
};

// Scrolls one way at a time: the one that the finger mainly takes at the moment.
class LockDirScrollRect : public ScrollArea {
public:
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;

private:
    enum class DirectionType { None, Horizontal, Vertical };

    Vector2 lastPosition;
    DirectionType directionType = DirectionType::None;
    bool isDecide = false;
};
