#pragma once
// The page of both sign-ins, with a tab for each while the paid one runs.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class HeroPhotoItem;
class RewardBar;

namespace MonthCheckIn {

class DeluxeCheckInActivity;
class MonthCheckInActivity;

class MonthCheckInView : public UIItem {
public:
    MonthCheckInView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void RefreshProgressBar();
    void ShowHero(int32_t specId);
    void OnClickBox(int32_t day);

    const Ref<MonthCheckInActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<AdvancedImage> mHeroPicture;
    Ref<StyledText> mTip, mDaysSoFar;
    Ref<RewardBar> mBoxes;
    Ref<TableView> mDays;
};

class DeluxeCheckInView : public UIItem {
public:
    DeluxeCheckInView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<DeluxeCheckInActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<CountdownLabel> mTip;
    Ref<TableView> mDays;
};

class ActivityMonthCheckInMainView : public UIItem {
    enum Tab { Month, Deluxe };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);

    Ref<StyledTabView> mTopTab;
    Ref<Node> mMonthPart, mDeluxePart;
};

}  // namespace MonthCheckIn
