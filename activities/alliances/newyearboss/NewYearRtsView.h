#pragma once
// The page of a new year's giants: each with its progress, and the ranking of alliances.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardAllianceView;
class SFSObject;

namespace NewYearRts {

class NewYearRTSActivity;

class NewYearRtsView : public UIItem {
public:
    NewYearRtsView();

private:
    enum Tab { Bosses, Ranking };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void ShowCells();
    void ShowRanking(const SFSObject& reply);

    const Ref<NewYearRTSActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mBossPage, mRankPage;
    Ref<TableView> mBosses;
    Ref<ActivityRankRewardAllianceView> mRankView;
};

}  // namespace NewYearRts
