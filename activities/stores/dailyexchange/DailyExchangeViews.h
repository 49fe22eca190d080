/*
 * Declares the views of the two daily events: a window with its own action bar, and an item that
 * serves as a page. Each holds its activity and the nodes that OnBind fills in. Models reach them
 * through RefreshView and aren't stored, so whatever a later tap needs has to be captured there.
 */
#pragma once
// The window of "Daily Top-Up", and the page of "Top-Up Steps".

#include "ui/bars/UIActionBarBaseView.h"

// Declarations are enough here, as the class holds these types just through Ref. The .cpp includes
// what defines them.
class ActivityCommonTimeNode;
class ActivityTaskList;
class DiscountIcon;
class RewardBar;

namespace DailyExchange {

class DailyExchangeActivity;
class DailyRechargeActivity;
struct DailyExchangeModel;
struct GrandTotalRewardInfo;

class DailyExchangeView : public UIActionBarBaseView {
public:
    DailyExchangeView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView(const Ref<DailyExchangeModel>& data);
    void OnClickGrandTotalItem(const GrandTotalRewardInfo& reward);

    const Ref<DailyExchangeActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mDescription;
    Ref<RewardBar> mDaysBar;
    Ref<ActivityTaskList> mSteps;
};

class DailyRechargeView : public UIItem {
public:
    DailyRechargeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView(const Ref<DailyExchangeModel>& data);

    const Ref<DailyRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<DiscountIcon> mDiscountIcon;
    Ref<ActivityTaskList> mSteps;
};

}  // namespace DailyExchange
