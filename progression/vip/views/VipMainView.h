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

    void ShowLevel(int32_t level);
    void ShowPoints(int64_t points);
    void ShowTimeLeft(int64_t leftTime);
    void ShowLevels();
    void ShowDailyPacks();
    void OnClickDailyPacks();

    const bool mHasPages;
    int32_t mPage = 0;

    Ref<AdvancedImage> mTimeBar, mLevelBackground, mLevelIcon;
    Ref<StyledText> mLevelOnIcon, mTimeLeft, mPointsText, mCurrentLevel, mNextLevel, mLoginNote;
    Ref<Slider> mPointsBar;
    Ref<UIRedPointDigital> mPointItemsDot;
    Ref<Node> mSuperShine, mActivateArrow, mDailyPart, mDailyButton, mDailyShine, mDailyDot;
    Ref<TableView> mLevels, mBoxes;          // without pages
    Ref<Node> mPreviousButton, mNextButton;  // with them
    Ref<VipActiveView> mLevelPage;
    Ref<VipBoxCell> mLevelBox;
};
