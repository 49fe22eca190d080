#pragma once
// The tutorial's cover: it blocks all taps but those on its hand. After ten seconds without progress the player may
// skip.

#include "ui/core/UIView.h"

class GuideHand;
namespace TD {
class GuideMask;
}

enum class EnumGuideType { UIVIEW = 0, Entity = 1 };  // where the target is: on a canvas, or in the scene

struct GuideViewClickMessage {};  // a tap beside the hand

class GuideView : public UIView {
public:
    static Ref<GuideView> Open();  // without a hand; replaces the last one
    // The hand is the button, and stays over its target. The offset is in pixels.
    void ShowFinger(Ptr<Node> target, EnumGuideType guideType, Callback<> goNext, Vector2 offset = {});
    static void Click(Ptr<Node> target);  // as a finger would

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    struct TargetArea {
        Vector2 OnScreen, Size;  // its middle in pixels, and its size in the units of this view
    };
    TargetArea FindTarget() const;
    void PlaceHand();
    void TurnToRoom(Vector2 place);
    void TouchEdgeOnceStill(Vector2 place, Vector2 size);
    void OnClickCover();
    void ShowWhereToPress();
    void OnClickSkip();

    Ref<Node> mHandPlace, mSkipButton, mTarget;
    Ref<GuideHand> mHand;
    Ref<TD::GuideMask> mVeil;
    EnumGuideType mGuideType{};
    Vector2 mOffset, mLastPlace, mLastSize;
    bool mIsAtEdge = false;  // the hand touches the edge of its target, and no longer covers the middle
};
