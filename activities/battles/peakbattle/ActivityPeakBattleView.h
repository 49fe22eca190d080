/*
 * Declares the page as a view over the activity: handlers send commands through it, and the Show
 * methods redraw from its Info. RefreshView calls those, so they aren't meant to be run before
 * data has come.
 */
#pragma once
// The peak battle's page: the last winner, the boxes, the ranking, and the next challenge.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardBar;

namespace PeakBattle {

class ActivityPeakBattleRankView;
class PeakBattleActivity;

class ActivityPeakBattleView : public UIItem {
public:
    ActivityPeakBattleView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void ShowLastWinner();
    void ShowBoxes();
    void ShowCoolTime();
    void OnBox(int32_t index);
    void OnChallenge();
    void OnTeam();
    void OnReports();
    void OnHistory();
    void AskToEndWait();
    void AskToPayForEnd();

    // Fetched in the constructor, so it is there before any of the overrides below the constructor
    // run.
    const Ref<PeakBattleActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mTopView, mCenterView, mBottomView, mReadyHint, mWinnerGlow, mReportRedDot;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mWinner;
    Ref<RewardBar> mBoxes;
    Ref<ActivityPeakBattleRankView> mRankView;
    Ref<CountdownLabel> mTimeToChallenge;
};

}  // namespace PeakBattle
