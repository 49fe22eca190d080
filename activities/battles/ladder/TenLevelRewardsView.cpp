/*
 * Lists the ladder's grades with their reward boxes, and opens a second window for the grade that
 * he taps. The list asks the activity for the rewards when it is initialised, and RefreshView
 * fills it whenever GradeRewardsChanged fires. A row keeps the model that it was last bound to,
 * and both of its taps work from that model: one opens the grade's window, the other a reward
 * window whose button sends the claim. Both pages share one help text.
 */
#include "activities/battles/ladder/TenLevelRewardsView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace Ladder {

namespace {

// That the grade is his own, or the score at which it begins: one point above the end of the grade below.
std::string StandingOf(int32_t grade) {
    const LadderCompetitionInfoModel& model = *GetActivity<LadderCompetitionActivity>()->Model;
    if (grade == model.LadderRank) return Lang::GetString("ladder_myrank_desc");
    // Grades count from 1. An unknown grade gets an empty text, and this check also keeps the
    // index below within GradeScores.
    if (grade < 1 || grade > std::ssize(model.GradeScores)) return "";
    // Grade 3 reads GradeScores[1], the entry of grade 2: if that ends at 1999, the text is
    // "2000". Grade 1 has no grade below it and so gets words instead of a number.
    return grade == 1 ? Lang::GetString("ladder_first_grade") : std::to_string(model.GradeScores[grade - 2]->Max + 1);
}

class TenLevelMedalRewardsCell : public UIItem {
public:
    void Binding(const Ref<LadderGradeRewardModel>& grade) {
        static constexpr Color tones[] = {{149 / 255.f, 113 / 255.f, 78 / 255.f, 1},
                                          {166 / 255.f, 174 / 255.f, 175 / 255.f, 1},
                                          {227 / 255.f, 203 / 255.f, 70 / 255.f, 1},
                                          {235 / 255.f, 244 / 255.f, 1, 1},
                                          {137 / 255.f, 209 / 255.f, 1, 1}};
        const int32_t number = grade->Grade;
        const bool isClaimable = grade->Status == LadderGradeRewardModel::Claimable;
        mModel = grade;
        mRank->SetText(LadderCompetitionInfoModel::GradeName(number));
        mGradeIcon->SetHotImageId(LadderCompetitionInfoModel::GradePicture(number));
        mScore->SetText(StandingOf(number));
        // The first tone belongs to grade 1 and the fifth to grade 5; a grade outside that range
        // leaves the colour as it is.
        if (number >= 1 && number <= std::ssize(tones)) mTone->SetColor(tones[number - 1]);
        const bool hasBox = isClaimable || !grade->Rewards.empty();  // this client may not know its rewards
        // A claimable grade shows its box even with an empty reward list, so that he can still
        // claim it. Once it is claimed the box goes, whatever the list holds.
        mBox->SetActive(hasBox && grade->Status != LadderGradeRewardModel::Claimed);
        mBoxLight->SetActive(isClaimable);
    }

private:
    void OnBind(Binder& node) override {
        // The model is read at the tap and not here, so a cell that has since been bound to
        // another grade opens that one.
        node("", [this] { TenLevelRewardCheckView::Open(mModel); });
        node("m_sprTone", mTone)("m_sprRank", mGradeIcon)("Texts/m_lblRank", mRank);
        node("Texts/m_lblScore", mScore)("m_nodeReward", mBox, &TenLevelMedalRewardsCell::OnBox);
        node("m_nodeReward/m_sprLight", mBoxLight);
    }
    void OnBox() {
        const auto view = ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "",
                                                         EnumActivityRewardViewSize::Small, mModel->Rewards);
        // Takes the grade's number by value, so the claim goes to the grade whose box was opened,
        // even if the cell shows another by then.
        const auto claim = [grade = mModel->Grade] {
            GetActivity<LadderCompetitionActivity>()->SendLadderRewardGetCommand(grade);
        };
        view->ShowBottomBtn(Lang::GetString(Lang::ClaimIt), claim);
        // The box also opens before the grade can be claimed; then the window is only a preview
        // with its button disabled.
        view->SetButtonEnable(mModel->Status == LadderGradeRewardModel::Claimable);
    }

    Ref<LadderGradeRewardModel> mModel;
    Ref<AdvancedImage> mTone;
    Ref<UIHotImage> mGradeIcon;
    Ref<StyledText> mRank, mScore;
    Ref<Node> mBox, mBoxLight;
};

class TenLevelRewardCheckCell : public UIItem {
public:
    void Binding(const Ref<LadderGradeRewardRankModel>& rank) {
        // Ranks 4 to 10 become "4~10", while a range of one rank, with Min and Max both 1, becomes
        // "1".
        const std::string range =
            rank->Min == rank->Max ? std::to_string(rank->Min) : Format("{0}~{1}", rank->Min, rank->Max);
        mRankRange->SetText(Lang::GetString(Lang::Rank) + " " + range);
        mRewards->SetRewards(rank->Rewards, /*side=*/88, /*maxCount=*/5);
    }

private:
    void OnBind(Binder& node) override { node("mLblTip", mRankRange)("mStackRewards", mRewards); }

    Ref<StyledText> mRankRange;
    Ref<RewardCardRow> mRewards;
};

void ShowGradeHelp() { GameHelpSpec::ShowHelpTips(Lang::GetString("ladder_grades_help")); }

}  // namespace

TenLevelRewardsView::TenLevelRewardsView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelRewardsView::Open() { UIManager::CreateActionBarView<TenLevelRewardsView>(); }

void TenLevelRewardsView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("ladder_MedalReward"));
}
void TenLevelRewardsView::OnCLickedHelpItem() { ShowGradeHelp(); }

void TenLevelRewardsView::OnBind(Binder& node) {
    node("Score/m_lblCurScore", mOwnScore)("mSprProgress", mProgress)("m_layerContent", mGrades);
}

void TenLevelRewardsView::OnInitializeComponent() {
    // Subscribes before the request below goes out, so that its answer can't come before someone
    // listens. The subscription is tied to the view's disposables.
    mActivity->GradeRewardsChanged.Subscribe({this, &TenLevelRewardsView::RefreshView}).AddTo(Disposables());
    mActivity->SendLadderRankRewardCommand();
}

// The highest grade stands first.
void TenLevelRewardsView::RefreshView() {
    RefList<LadderGradeRewardModel> grades = mActivity->GradeRewards;
    std::ranges::reverse(grades);
    // Score and progress are read from the model at each refresh, so they change together with the
    // rows.
    mOwnScore->SetText(std::to_string(mActivity->Model->CurScore.Value()));
    mProgress->SetValue(mActivity->Model->ProgressOfAllGrades());
    ShowRows<TenLevelMedalRewardsCell>(mGrades, grades);
}

void TenLevelRewardCheckView::Open(const Ref<LadderGradeRewardModel>& model) {
    // The view is created first and gets its grade afterwards, which is why OnCreateProvider sets
    // an empty title and ShowView replaces it. ShowView uses the fields that OnBind fills, so
    // binding must be done before it is called.
    UIManager::CreateActionBarView<TenLevelRewardCheckView>()->ShowView(*model);
}

void TenLevelRewardCheckView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, ""); }
void TenLevelRewardCheckView::OnCLickedHelpItem() { ShowGradeHelp(); }

void TenLevelRewardCheckView::OnBind(Binder& node) {
    node("mLayerReward", mRewardPart)("mLayerReward/mStackRewards", mRewards)("mTableView", mRows);
}

void TenLevelRewardCheckView::ShowView(const LadderGradeRewardModel& model) {
    ActionProvider->SetTitle(
        Format("{0} ({1})", Lang::GetString("ladder_MedalReward"), LadderCompetitionInfoModel::GradeName(model.Grade)));
    // A grade without rewards of its own hides that whole part; the table of its rank ranges is
    // filled all the same.
    mRewardPart->SetActive(!model.Rewards.empty());
    mRewards->SetRewards(model.Rewards, /*side=*/96, /*maxCount=*/5);
    ShowRows<TenLevelRewardCheckCell>(mRows, model.Ranks);
}

}  // namespace Ladder
