/*
 * Declares a view that keeps one activity for its whole life and shows it through bound child
 * nodes, split into a packs part and a days part.
 */
#pragma once
// Two tabs: the packs that he may take, and the boxes for days with a recharge.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardBar;

namespace ChristmasOverflow {

class ChristmasOverflowFeedBackActivity;
struct ChristmasOverflowFeedBackExtraModel;

class ChristmasOverflowFeedBackView : public UIItem {
public:
    ChristmasOverflowFeedBackView();

private:
    // PacksTab is 0 and DaysTab is 1, so the order of the names matters wherever ShowTab's plain
    // index is matched against them.
    enum Tab { PacksTab, DaysTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void RefreshView();
    void ShowStage();
    void ShowDays();
    void ShowBoxes();
    void OnClickBox(const ChristmasOverflowFeedBackExtraModel& box);

    const Ref<ChristmasOverflowFeedBackActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mPacksPart, mDaysPart;
    Ref<CountdownLabel> mStageTimeLeft;
    Ref<TableView> mPacks;
    Ref<StyledText> mPaidToday, mDaysTip, mDaysSoFar;
    Ref<RewardBar> mBar;
};

}  // namespace ChristmasOverflow
