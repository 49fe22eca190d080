#pragma once
// The event's page: his task, who needs help, and the board.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace BuildBoat {

class ActivityBuildBoat;
class BuildBoatLotteryView;

class BuildBoatMainView : public UIItem {
public:
    BuildBoatMainView();
    ~BuildBoatMainView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnAlliance();
    bool CheckTabChange(int32_t tab);  // whether he may leave this tab
    void ShowTab(int32_t tab);
    void ShowRedPoints();

    const Ref<ActivityBuildBoat> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    std::vector<Ref<Node>> mPages;
    Ref<Node> mNoAlliance;
    Ref<BuildBoatLotteryView> mLotteryView;
};

}  // namespace BuildBoat
