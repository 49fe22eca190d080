#pragma once
// The ladder's page, and what opens from it: the grades' rewards, the lucky draw, the buffs.

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace Ladder {

class LadderCompetitionActivity;
struct LadderGradeRewardModel;

class TenLevelActivityView : public UIItem {
public:
    TenLevelActivityView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnEnter();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mGradeIcon;
    Ref<StyledText> mRank, mScore;
    Ref<Slider> mProgress;
    Ref<StyledButton> mEnterButton;
    Ref<Node> mChallengeDot, mRewardDot;
};

// ---- grades ----

class TenLevelRewardsView : public UIActionBarBaseView {
public:
    TenLevelRewardsView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<StyledText> mOwnScore;
    Ref<Slider> mProgress;
    Ref<TableView> mGrades;
};

class TenLevelRewardCheckView : public UIActionBarBaseView {
public:
    static void Open(const Ref<LadderGradeRewardModel>& model);

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void ShowView(const LadderGradeRewardModel& model);

    Ref<Node> mRewardPart;
    Ref<RewardCardRow> mRewards;
    Ref<TableView> mRows;
};

// ---- the lucky draw ----

class TenLevelLotteryView : public UIActionBarBaseView {
public:
    TenLevelLotteryView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnDraw();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<StyledText> mGold;
    Ref<IconNumberButton> mDrawButton;
    Ref<TableView> mRows;
};

class TenLevelLotteryRewardView : public UIAlertBody {
public:
    static void Open(int32_t gold);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mTitleBackground;
    Ref<StyledText> mPrizeName;
    Ref<RewardCardRow> mPrize;
};

// ---- buffs ----

class TenLevelBuffView : public UIActionBarBaseView {
public:
    TenLevelBuffView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<TableView> mRows;
};

}  // namespace Ladder
