#pragma once
// One line of the story, with the portrait and the name of who says it. A tap closes it; a few end in a choice. Its
// template and animations are named "PlotViewCCB", too.

#include "ui/alerts/UIAlertBody.h"

class ClipPlayer;

class PlotViewCCB : public UIAlertBody {
public:
    // Calls `goNext` once, however the view closes, unless the player makes a choice that ends the story there.
    static void Open(int32_t plotId, Callback<> goNext);

private:
    struct Line;
    struct Choice;

    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void ShowLine(const Line& line);
    void ShowPortrait(const Line& line);
    void ShowChoice(int32_t plotId);
    void OfferChoice(UIButton& button, const Choice& choice);  // one that lasts: the button keeps a reference
    void Choose(const Choice& choice);

    Ref<ClipPlayer> mAnimation;
    Ref<AdvancedImage> mLeftPortrait, mRightPortrait, mSmallIcon;
    Ref<StyledText> mName, mText;
    Ref<Node> mAround, mTextPanel, mNextMark, mChoice;
    Ref<UIButton> mConfirmButton, mCancelButton;
    Callback<> mGoNext;
};
