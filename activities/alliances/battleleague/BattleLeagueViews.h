#pragma once
// The league's page. Its first two tabs depend on the stage: sign-up and participants, or the battle and past ones. The
// third has the rankings and rewards.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace BattleLeagues {

class ActivityBattleLeague;
class ActivityBattleLeagueRwdView;

class ActivityBattleLeagueMainView : public UIItem {
public:
    ActivityBattleLeagueMainView();

private:
    enum Tab { BattleTab, ListTab, RewardTab, TabCount };  // before the battle, the first one signs up for it

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void AskForStage();
    void OnStage();
    void ShowTab(int32_t tab);
    void FillTab(int32_t tab);
    void ShowRedDot();

    const Ref<ActivityBattleLeague> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<CountdownLabel> mTimeText;
    Ref<StyledTabView> mTabs;
    Ref<Node> mClock, mNoAlliance;
    std::vector<Ref<Node>> mPages;
    Ref<ActivityBattleLeagueRwdView> mRewardView;
};

}  // namespace BattleLeagues
