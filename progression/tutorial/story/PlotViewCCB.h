#pragma once
// One line of the story, with who says it. A tap closes it; a few end in a choice. The "CCB" says nothing: its
// template and animations are named so, too.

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
    void ShowView(const Line& line);
    void ShowSpeaker(const Line& line);
    void ShowChoice(int32_t plotId);
    void Choose(const Choice& choice);

    Ref<ClipPlayer> mAnimation;
    Ref<AdvancedImage> mIconSpr, mIconSprR, mNodeSubIcon;
    Ref<StyledText> mNameText, mContentText;
    Ref<Node> mTxtNode, mNextNode, mNodeBtns;
    Ref<UIButton> mConfirmBtn, mCancelBtn;
    Callback<> mGoNext;
};
