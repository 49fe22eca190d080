#pragma once
// The event's page: the wishes, the ranking of alliances, and the mines that the best alliances may place.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardAllianceView;

namespace NewYearWish {

class NewYearWishActivity;

class NewYearWishView : public UIItem {
public:
    NewYearWishView();

private:
    enum Tab { Wishes, Ranks, Mines, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void ShowRanks();
    void ShowRedPoints();

    const Ref<NewYearWishActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    RefList<Node> mContents;
    Ref<ActivityRankRewardAllianceView> mRankView;
};

}  // namespace NewYearWish
