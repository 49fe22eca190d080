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
    void RefreshView();
    void RefreshAllianceTaskProgress();
    void RefreshTask();
    void ShowTime();
    void AskForHelp();
    void AskForAnotherTask();
    void OnClickGo();
    void ShowAllianceRwd();

    const Ref<ActivityBuildBoat> mActivity;
    Ref<UIHotImage> mBg;
    Ref<CountdownLabel> mLblCountdown;
    Ref<Slider> mProgress;
    Ref<StyledText> mLblProcess, mLblTaskTitle, mLblTaskName, mLblTaskProgress, mLblTaskScore, mLblNoTask;
    Ref<AdvancedImage> mAllianceRwd;
    std::vector<Ref<AdvancedImage>> mStars;
    Ref<RewardCardRow> mTaskRwd;
    Ref<Node> mTask, mDifficultyNode, mBtnRefresh, mBtnNode, mGoBtn, mRwdBtn;
    Ref<StyledButton> mHelpBtn;
};

class BuildBoatHelpView : public UIItem {
public:
    BuildBoatHelpView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityBuildBoat> mActivity;
    Ref<Node> mLblNoItem, mMyRequest;
    Ref<TableView> mTableView;
    Ref<StyledText> mLblTitle, mLblTip;
    Ref<HeadSeats> mPlayerList;
};

class BuildBoatLotteryView : public UIItem {
public:
    BuildBoatLotteryView();
    void HidePartical() { mDi->SetActive(false); }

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
    Ref<StyledText> mLblLotteryConsume, mLblConsume, mLblBigRwd;
    Ref<RewardCardRow> mNodeConsume, mNodeBigRwd;
    Ref<Node> mAniRoot, mDi;  // the cards, and the glow over them
    Ref<StyledButton> mBtnBigRwd, mGoBtn;
};

}  // namespace BuildBoat
