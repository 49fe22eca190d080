/*
 * Declares a page with two tabs, one for draws and one for achievements, which reads its data from
 * the activity and hands the player's draws back to it.
 */
#pragma once
// The lucky treasure's page: the draws, and the achievements.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ItemPriceButton;
class RewardCardRow;

namespace LuckyTreasure {

class ActivityLuckyTreasure;
struct LuckyTreasureDraw;

class ActivityLuckyTreasureView : public UIItem {
public:
    ActivityLuckyTreasureView();

private:
    // The values are the tab indexes, so their order has to match the titles passed to InitTabs.
    enum Tab { SearchTab, AchievementsTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnData();
    void ShowTab(int32_t tab);
    void ShowAchievements();
    void OnClickDraw(const LuckyTreasureDraw& draw);

    const Ref<ActivityLuckyTreasure> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mSearchPage, mAchievementPage;
    Ref<RewardCardRow> mRewards;
    Ref<ItemPriceButton> mOnceButton, mTenButton;
    Ref<TableView> mAchievements;
};

}  // namespace LuckyTreasure
