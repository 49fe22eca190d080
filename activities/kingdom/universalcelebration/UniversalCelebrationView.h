/*
 * Holds the widgets of a tabbed page and the activity that feeds them. OnBind fills the references
 * and OnInitializeComponent wires them; after that the refresh methods run on the activity's
 * signals, on tab changes and on countdowns.
 */
#pragma once
// The celebration's page: the day's questions, the achievements and the alliances' ranking.

#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardAllianceView;
class RewardCardRow;

namespace UniversalCelebration {

class UniversalCelebrationView : public UIItem {
public:
    UniversalCelebrationView();

private:
    // The values are both tab numbers and indexes into mContents, so their order must match the
    // titles given to InitTabs. TabCount has to stay last.
    enum Tab { Questions, Achievements, Ranks, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnTabChanged(int32_t index);
    void ShowRedPoints();
    void RefreshQuestionTab();
    void ShowQuestion();
    void EndQuestion();
    void ShowWaiting();
    void ShowBarLeft(int32_t seconds);
    void RefreshRankTab();

    const Ref<ActivityUniversalCelebration> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    std::vector<Ref<Node>> mContents;
    Ref<UIHotImage> mPoster;
    Ref<Node> mWaitPart, mNextTip, mQuestionPart, mAnswers, mLateFill;
    Ref<CountdownLabel> mWaitTimeLeft, mAnswerTimeLeft;
    Ref<StyledText> mPacketsToday, mPacketsInAll, mQuestion;
    Ref<Slider> mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<ActivityTaskList> mAchievements;
    // Null until the first ranks have come.
    Ref<ActivityRankRewardAllianceView> mRankView;
    bool mHasRanks = false;  // asked for once, when he first opens their tab
};

}  // namespace UniversalCelebration
