#pragma once
// The page of the toy soldiers' headquarters: its ten buildings with the way to the battlefield, and what there is to
// earn.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardBar;

namespace ToySoldierHq {

class ActivityToySoldierHq;
enum class Phase;

class ActivityToySoldierHqView : public UIItem {
public:
    ActivityToySoldierHqView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowPhase();
    void ShowBuildings();
    void ShowTierRewards();
    void ShowGoals();
    void OnClickSelectBuilding(int32_t index);
    void OnClickGo();

    const Ref<ActivityToySoldierHq> mActivity;
    Phase mPhase{};
    SerialDisposable mTimer;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    std::vector<Ref<Node>> mPages, mTiers;
    Ref<StyledText> mSignUpTimeLeft;
    Ref<StyledButton> mGoButton;
    Ref<Node> mEndHint, mTierRewards, mGoals;
    Ref<RewardBar> mProgress;
};

}  // namespace ToySoldierHq
