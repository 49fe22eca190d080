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
    void PlaceHand();
    void ClickCover();
    void ClickSkip();

    Ref<Node> mGuideNode, mSkipNode, mTarget;
    Ref<GuideHand> mHand;
    Ref<TD::GuideMask> mVeil;
    EnumGuideType mGuideType{};
    Vector2 mOffset, mPlace, mSize;
    bool mIsTurned = false;  // the hand has moved to the edge of this target
};
