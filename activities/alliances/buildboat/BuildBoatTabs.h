/*
 * Declares the tabs for the task, the help requests and the board, each a UIItem with its own
 * nodes. They hold no copy of the event's data but a reference to the same activity. OnBind fills
 * the node members, so code that touches them can run only afterwards.
 */
#pragma once
// The three tabs of the page.

#include "ui/core/UIObject.h"

class HeadSeats;
class RewardCardRow;

namespace BuildBoat {

class ActivityBuildBoat;

class BuildBoatTaskView : public UIItem {
public:
    BuildBoatTaskView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    // Redraws everything from the activity's provider, at the start and after each
    // RefreshTaskViewEvent.
    void RefreshView();
    void RefreshAllianceTaskProgress();
    void RefreshTask();
    // Runs only when there is a task; it ends with ShowProgress and ShowButtons.
    void ShowTaskDetails();
    void ShowProgress();
    void ShowButtons();
    void ShowTime();
    void AskForHelp();
    void AskForAnotherTask();
    void OnClickGo();
    void ShowAllianceRwd();

    const Ref<ActivityBuildBoat> mActivity;
    Ref<UIHotImage> mBackground;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Slider> mProgress;
    Ref<StyledText> mProgressText, mTaskCount, mTaskName, mTaskProgress, mTaskScore, mNoTask;
    Ref<AdvancedImage> mAllianceBox;
    // From the left, as many are lit as the task's difficulty says.
    std::vector<Ref<AdvancedImage>> mStars;
    Ref<RewardCardRow> mTaskRewards;
    Ref<Node> mTask, mDifficulty, mRefreshButton, mButtons, mGoButton, mClaimButton;
    Ref<StyledButton> mHelpButton;
};

class BuildBoatHelpView : public UIItem {
public:
    BuildBoatHelpView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityBuildBoat> mActivity;
    Ref<Node> mNoRequests, mMyRequest;
    Ref<TableView> mRequests;
    Ref<StyledText> mTitle, mTip;
    Ref<HeadSeats> mOwnHelpers;
};

class BuildBoatLotteryView : public UIItem {
public:
    BuildBoatLotteryView();
    // Uses mGlow directly, so the tab must have been bound before.
    void HidePartical() { mGlow->SetActive(false); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshCards();
    void OnClickGo();
    void ShowLotteryPool();
    void PlayAni();

    const Ref<ActivityBuildBoat> mActivity;
    bool mIsShuffling = false;  // no card can be opened
    Ref<StyledText> mCost, mHeldCount, mBigPrizeHint;
    Ref<RewardCardRow> mHeldItem, mBigPrize;
    Ref<Node> mCards, mGlow;  // the cards, and the glow over them
    Ref<StyledButton> mBigPrizeButton, mGoButton;
};

}  // namespace BuildBoat
