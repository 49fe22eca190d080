#pragma once
// The page of the king's blessing. While nothing is drawn, it shows in turn what there is to draw.

#include "activities/draws/kingblessing/KingBlessingActivity.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class CountdownLabel;

namespace KingBlessing {

class ActivityKingBlessingView : public UIItem {
public:
    ActivityKingBlessingView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshUnlessDrawing();
    void RefreshView();
    void ShowPrice();
    void ShowCountdown();
    void ShowDrawnBlessing();
    void ShowDrawableBlessings();
    void EnableButtons();
    void OnClickBlessing();
    void OnClickActivation();
    void PlayDraw();
    void EndDraw();
    void ShowAnotherBlessing();
    void ShowEffectDisplay(const Blessing& blessing);
    void ShowEffectDesc(const Blessing& blessing);

    const Ref<KingBlessingActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mRule, mWellDone, mInvitation, mEffectName, mEffectValue, mEffectDescription, mBlessingsLeft;
    Ref<UIHotImage> mEffectIcon, mGrade;
    Ref<Node> mDigits;
    Ref<Node> mReveal, mLasting;  // glows behind the blessing: when it was drawn, and while it is in force
    Ref<Node> mButtons, mFreeDot, mInForcePart;
    Ref<IconNumberButton> mBlessingButton;
    Ref<StyledButton> mActivationButton;
    Ref<CountdownLabel> mTimeLeft;
    Blessing mRandomBlessing;  // the one that is shown while none is drawn
    SerialDisposable mRandomEffectTimer, mLotteryTimer;
    bool mIsDrawing = false;
};

}  // namespace KingBlessing
