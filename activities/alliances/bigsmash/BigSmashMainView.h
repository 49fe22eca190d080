/*
 * Declares a page with a tab view, a page for the troops and one for the ranking. mActivity is
 * const, so it gets its value while the page is constructed and can't be pointed at another
 * activity later; the widgets can be filled afterwards.
 */
#pragma once
// The event's page: the troops of the alliance, and the ranking.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;

namespace BigSmash {

class BigSmashActivity;

class BigSmashMainView : public UIItem {
public:
    BigSmashMainView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void ShowTroops();
    void ScrollToInviter();
    void OnClickBottom();
    void JoinTroop(const std::string& troopId);

    const Ref<BigSmashActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mTroopsPage, mRankingPage, mNoTroops;
    Ref<StyledText> mFightsLeft;
    Ref<TableView> mTroops;
    Ref<StyledButton> mTroopButton;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

}  // namespace BigSmash
