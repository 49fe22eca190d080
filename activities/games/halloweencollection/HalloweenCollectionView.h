#pragma once
// The collection: nine pieces of a tab, and the rewards for its score.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class RewardBar;

namespace HalloweenCollection {

class HalloweenCollectionActivity;
struct HalloweenCollectionRewardModel;

class HalloweenCollectionView : public UIActionBarBaseView {
public:
    HalloweenCollectionView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTabs();
    void ShowTab(int32_t index);
    void ShowRewards();
    void OnClickReward(const HalloweenCollectionRewardModel& reward);
    void ShowNewPiece();

    const Ref<HalloweenCollectionActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<StyledText> mDescription;
    Ref<RewardBar> mPoints;
    Ref<Node> mPieces;
    std::set<int32_t> mCheckedTabs;  // already checked for new pieces
};

}  // namespace HalloweenCollection
