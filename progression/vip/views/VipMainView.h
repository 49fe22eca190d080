#pragma once
// The player's VIP level with its points and its time, what each level grants, and its box. The server's switch chooses
// between two forms: all levels in a grid, or a page for each.

#include "ui/bars/UIActionBarBaseView.h"

class UIRedPointDigital;
class VipActiveView;
class VipBoxCell;

class VipMainView : public UIActionBarBaseView {
public:
    VipMainView();
    static Ref<VipMainView> Open();
    void JumpPage(int32_t page);  // 0: level 1

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void OnVipLevelChange(int32_t level);
    void UpdateVipPointsLabel(int64_t points);
    void OnActiveLeftTimeChange(int64_t leftTime);
    void RefreshLevels();
    void RefreshSVipDaily();
    void OnClickSuperDaily();

    const bool mHasPages;
    int32_t mCurPage = 0;

    Ref<AdvancedImage> mSprTitle, mSprCurVIPBG, mSprCurVIP;
    Ref<StyledText> mLbCurVIP, mLbVipLeftTime, mLbPointValue, mLbCurVipLv, mLbNextVipLv, mLbLoginDay;
    Ref<Slider> mVipPointSliderBar;
    Ref<UIRedPointDigital> mRedTip;
    Ref<Node> mEffectNode, mArrow, mWelfareNode, mDailyWelfare, mWelfareEffect, mWelfareRedPoint;
    Ref<TableView> mVIPScroll, mVIPBoxScroll;  // without pages
    Ref<Node> mPrePage, mNextPage;             // with them
    Ref<VipActiveView> mVipActiveView;
    Ref<VipBoxCell> mVipBoxCell;
};
