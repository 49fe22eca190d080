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
    void ShowButtons();
    void OnClickBlessing();
    void OnClickActivation();
    void PlayDraw();
    void EndDraw();
    void ShowAnotherBlessing();
    void ShowEffectDisplay(const Blessing& blessing);
    void ShowEffectDesc(const Blessing& blessing);

    const Ref<KingBlessingActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledText> mLblWellDone, mLblInvitation, mLblEffectName, mLblEffectValue, mLblEffectDesc, mLblRemainTimesCount;
    Ref<UIHotImage> mSprEffect, mSprEffectLv;
    Ref<Node> mStackPanelValue, mReveal, mLasting;  // the digits; glows behind the blessing
    Ref<Node> mNodeBtns, mNodeTip, mNodeActivationCountDown;
    Ref<IconNumberButton> mBtnBlessing;
    Ref<StyledButton> mBtnActivation;
    Ref<CountdownLabel> mLblActivationCountDown;
    Blessing mCurRandom;
    SerialDisposable mRandomEffectTimer, mLotteryTimer;
    bool mIsDrawing = false;
};

}  // namespace KingBlessing
