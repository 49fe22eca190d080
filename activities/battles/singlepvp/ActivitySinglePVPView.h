#pragma once
// The page of the war of single players: its hours, his team, the way into a match, the ranks' rewards, the shop.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace SinglePvp {

class ActivitySinglePVP;

class ActivitySinglePVPView : public UIItem {
public:
    ActivitySinglePVPView();

private:
    enum Tab { MatchTab, RankTab, ShopTab, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab();
    void ShowClock();
    void RefreshView();
    void RefreshShop();
    void OnClickMatch();

    const Ref<ActivitySinglePVP> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    std::vector<Ref<Node>> mPages;
    Ref<StyledText> mClock, mOpenHours, mScore, mPointCount;
    SerialDisposable mPointListener;
    Ref<StyledButton> mMatchButton;
    Ref<TableView> mRankRewards, mGoods;
};

}  // namespace SinglePvp
