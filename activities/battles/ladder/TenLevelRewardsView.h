/*
 * Declares the page that lists the grades, which keeps the activity for as long as it lives, and
 * the window of a single grade, which keeps only widgets and takes its content from the model
 * passed to Open.
 */
#pragma once
// The rewards of the ladder's grades, and the window of one grade.

#include "ui/bars/UIActionBarBaseView.h"

class RewardCardRow;

namespace Ladder {

class LadderCompetitionActivity;
struct LadderGradeRewardModel;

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

    // Holds the row of rewards below, so hiding it hides them, too.
    Ref<Node> mRewardPart;
    Ref<RewardCardRow> mRewards;
    Ref<TableView> mRows;
};

}  // namespace Ladder
