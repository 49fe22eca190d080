#pragma once
// What a finger does on any object of the UI, as plain callbacks. The object needs something that can be hit: a
// NoDrawcallRect where nothing should be seen.

#include "engine/ui/Graphic.h"
#include "engine/ui/controls/ScrollArea.h"

// Draws nothing and takes hits.
class NoDrawcallRect : public Graphic {
public:
    void OnPopulateMesh(MeshBuilder&) override {}
};

class UGUIEventPointer : public Component, public TakesPress, public TakesClick {
public:
    Callback<PointerEvent*> onClick;
    Callback<PointerEvent*, bool> onPress;  // true at the press, false at the release

    void OnPointerClick(PointerEvent* event) override { onClick(event); }
    void OnPointerDown(PointerEvent* event) override { onPress(event, true); }
    void OnPointerUp(PointerEvent* event) override { onPress(event, false); }
};

class UGUIEventDrag : public Component, public TakesPress, public TakesDrag, public TakesDrop {
public:
    Callback<PointerEvent*> onPointerDown, onPointerUp, onBeginDrag, onDrag, onEndDrag;
    Callback<PointerEvent*> onDrop;  // nobody listens

    void CheckScrollRect() { mList = GetNode()->GetAbove<ScrollArea>(); }  // from now on drags scroll it, too

    void OnPointerDown(PointerEvent* event) override { onPointerDown(event); }
    void OnPointerUp(PointerEvent* event) override { onPointerUp(event); }
    void OnDrop(PointerEvent* event) override { onDrop(event); }
    void OnDragPossible(PointerEvent* event) override {
        if (mList) mList->OnDragPossible(event);
    }
    void OnDragBegin(PointerEvent* event) override {
        onBeginDrag(event);
        mScrolls = bool(mList);
        if (mList) mList->OnDragBegin(event);
    }
    void OnDrag(PointerEvent* event) override {
        onDrag(event);
        if (mList) mList->OnDrag(event);
    }
    void OnDragEnd(PointerEvent* event) override {
        onEndDrag(event);
        mScrolls = false;
        if (mList) mList->OnDragEnd(event);
    }
    void OnDisable() override;  // the list hears of no release from a row that has gone

private:
    Ref<ScrollArea> mList;
    bool mScrolls = false;  // its drag moves the list
};

// A long press. Only one can be pending in the whole program; others don't begin meanwhile. The objects around it get
// no click from the same finger. A release at the end of a drag isn't reported.
class UGUIEventLongPress : public Component, public TakesPress, public TakesClick {
public:
    float pressThreshold = 0.85f;           // seconds
    Callback<PointerEvent*, bool> onPress;  // true once it was held that long, false at its release
    Callback<PointerEvent*> onPressCancel;  // released before: a tap

    void OnPressTriggerByGuide() { onPressCancel(nullptr); }

    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerClick(PointerEvent*) override {}
    void OnUpdate() override;
    void OnDisable() override;  // ends a press without a callback
    void OnDestroy() override;
    void ListFields(Fields& f) override { f("pressThreshold", pressThreshold); }

private:
    enum class EnumPressState { None = 0, Pressing = 1, Held = 2 };
    EnumPressState EndPress();  // answers how far it had come

    EnumPressState mState = EnumPressState::None;
    float mSecondsHeld = 0;
    PointerEvent mPress;  // with which it began
};
