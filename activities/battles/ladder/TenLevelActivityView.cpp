#include "activities/battles/ladder/TenLevelActivityView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/RewardSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/TroopController.h"
#include "effects/status/BuffSystemDataController.h"
#include "effects/status/views/ItemStatusView.h"
#include "player/ranks/RankListView.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"

namespace Ladder {

// ---- the page ----

TenLevelActivityView::TenLevelActivityView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelActivityView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Grade/m_sprRank", mGradeIcon, &TenLevelRewardsView::Open);
    node("Grade/Texts/m_lblRank", mRank)("Grade/Texts/mSprProgress", mProgress);
    node("Grade/Texts/mSprProgress/m_lblScore", mScore);
    node("Grade/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("ladder_rank_desc")); });
    node("Ways/Node1", &TenLevelRewardsView::Open)("Ways/Node1/mNodeTips2", mRewardDot);
    node("Ways/Node2", &TenLevelLotteryView::Open);
    node("Ways/Node3", [] { Systems().Rank()->ShowRankListView(EnumRankType::LadderRankList); });
    node("m_btnNode/m_btnEnter", mEnterButton, &TenLevelActivityView::OnEnter);
    node("m_btnNode/m_btnEnter/mNodeTips", mChallengeDot);
    node("m_btnNode/m_btnTroop", [] { Systems().WorldMap()->ShowLadderMarchView(); });
}

void TenLevelActivityView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Decided once: if the season begins while the page is open, he opens it again.
    mEnterButton->SetInteractable(mActivity->State() == EnumActivityState::Open);
    const LadderCompetitionInfoModel& model = *mActivity->Model;
    model.LeftChallengeCount.Subscribe({this, [this](int32_t left) { mChallengeDot->SetActive(left > 0); }})
        .AddTo(Disposables());
    mActivity->Info.HasReward.Subscribe({this, [this](bool has) { mRewardDot->SetActive(has); }}).AddTo(Disposables());
    mActivity->ModelChanged.Subscribe({this, &TenLevelActivityView::RefreshView}).AddTo(Disposables());
    model.CurScore.Subscribe({this, [this](int64_t) { RefreshView(); }}).AddTo(Disposables());
    mActivity->SendLadderViewOpenCommand();
    Systems().Troops()->Troop().RequestLadderFormation(nullptr);  // the marches on the next page show his team
}

void TenLevelActivityView::RefreshView() {
    const LadderCompetitionInfoModel& model = *mActivity->Model;
    if (model.LadderRank < 1) return;  // not known yet
    mGradeIcon->SetHotImageId(model.GradePicture());
    mRank->SetText(model.GradeName());
    mScore->SetText(std::to_string(model.CurScore.Value()) + model.MaxScoreText());
    mProgress->SetValue(model.Progress());
}

void TenLevelActivityView::OnEnter() {
    if (mActivity->Model->HasTroop) return mActivity->ShowLadderCompetitionMainView();
    ToastOf("ladder_no_team");
}

// ---- grades ----

namespace {

// That the grade is his own, or the score at which it begins: one point above the end of the grade below.
std::string StandingOf(int32_t grade) {
    const LadderCompetitionInfoModel& model = *GetActivity<LadderCompetitionActivity>()->Model;
    if (grade == model.LadderRank) return Lang::GetString("ladder_myrank_desc");
    if (grade < 1 || grade > std::ssize(model.GradeScores)) return "";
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
        if (number >= 1 && number <= std::ssize(tones)) mTone->SetColor(tones[number - 1]);
        const bool hasBox = isClaimable || !grade->Rewards.empty();  // this client may not know its rewards
        mBox->SetActive(hasBox && grade->Status != LadderGradeRewardModel::Claimed);
        mBoxLight->SetActive(isClaimable);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { TenLevelRewardCheckView::Open(mModel); });
        node("m_sprTone", mTone)("m_sprRank", mGradeIcon)("Texts/m_lblRank", mRank);
        node("Texts/m_lblScore", mScore)("m_nodeReward", mBox, &TenLevelMedalRewardsCell::OnBox);
        node("m_nodeReward/m_sprLight", mBoxLight);
    }
    void OnBox() {
        const auto view = ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "",
                                                         EnumActivityRewardViewSize::Small, mModel->Rewards);
        const auto claim = [grade = mModel->Grade] {
            GetActivity<LadderCompetitionActivity>()->SendLadderRewardGetCommand(grade);
        };
        view->ShowBottomBtn(Lang::GetString(Lang::Get), claim);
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
    mActivity->GradeRewardsChanged.Subscribe({this, &TenLevelRewardsView::RefreshView}).AddTo(Disposables());
    mActivity->SendLadderRankRewardCommand();
}

// The highest grade stands first.
void TenLevelRewardsView::RefreshView() {
    RefList<LadderGradeRewardModel> grades = mActivity->GradeRewards;
    std::ranges::reverse(grades);
    mOwnScore->SetText(std::to_string(mActivity->Model->CurScore.Value()));
    mProgress->SetValue(mActivity->Model->ProgressOfAllGrades());
    ShowRows<TenLevelMedalRewardsCell>(mGrades, grades);
}

void TenLevelRewardCheckView::Open(const Ref<LadderGradeRewardModel>& model) {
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
    mRewardPart->SetActive(!model.Rewards.empty());
    mRewards->SetRewards(model.Rewards, /*side=*/96, /*maxCount=*/5);
    ShowRows<TenLevelRewardCheckCell>(mRows, model.Ranks);
}

// ---- the lucky draw ----

namespace {

class TenLevelLotteryViewCell : public UIItem {
public:
    void Binding(const Ref<TenLevelLotteryRankModel>& winner, int32_t index) {
        const std::string alliance = winner->AllianceAbbr.empty() ? "" : "(" + winner->AllianceAbbr + ")";
        mRank->SetText(std::to_string(index + 1));
        mName->SetText(Format("K{0} {1}", winner->Server, AsTyped(alliance + winner->Name)));
        mGold->SetText(Format("{0:N0}", winner->Gold));
    }

private:
    void OnBind(Binder& node) override { node("m_lblRank", mRank)("m_lblName", mName)("m_lblGold", mGold); }

    Ref<StyledText> mRank, mName, mGold;
};

}  // namespace

TenLevelLotteryView::TenLevelLotteryView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelLotteryView::Open() { UIManager::CreateActionBarView<TenLevelLotteryView>(); }

void TenLevelLotteryView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("ladder_lucky_reward"));
}

void TenLevelLotteryView::OnBind(Binder& node) {
    node("Pool/m_lblGold", mGold)("Pool/m_btnLottery", mDrawButton, &TenLevelLotteryView::OnDraw);
    node("mTableView", mRows);
}

void TenLevelLotteryView::OnInitializeComponent() {
    mActivity->LotteryChanged.Subscribe({this, &TenLevelLotteryView::RefreshView}).AddTo(Disposables());
    RefreshView();
    mActivity->SendLadderBonusViewCommand(/*lottery=*/false);
}

void TenLevelLotteryView::RefreshView() {
    mGold->SetText(Format("{0:N0}", mActivity->Bonus));
    mDrawButton->SetIconItemId(LadderCompetitionActivity::LotteryItem);
    mDrawButton->SetNumberText(
        std::to_string(LadderCompetitionActivity::CountOf(LadderCompetitionActivity::LotteryItem)));
    ShowRows<TenLevelLotteryViewCell>(mRows, mActivity->LotteryRanks);
}

void TenLevelLotteryView::OnDraw() {
    if (LadderCompetitionActivity::CountOf(LadderCompetitionActivity::LotteryItem) > 0)
        return mActivity->SendLadderBonusViewCommand(/*lottery=*/true);
    // "You have no ticket. Grades and boxes bring some." The page below leads to both.
    UIManager::CreateConfirmAlert(Lang::GetString("ladder_lottery_desc"), {this, [this] { Close(); }});
}

void TenLevelLotteryRewardView::Open(int32_t gold) {
    static constexpr struct {
        int32_t from;
        Color tone;
    } tiers[] = {{5000, {217 / 255.f, 167 / 255.f, 0, 1}},
                 {1000, {196 / 255.f, 0, 243 / 255.f, 1}},
                 {500, {0, 100 / 255.f, 245 / 255.f, 1}},
                 {100, {41 / 255.f, 103 / 255.f, 28 / 255.f, 1}},
                 {INT32_MIN, {124 / 255.f, 124 / 255.f, 124 / 255.f, 1}}};
    const Ref<ItemPresenterInfo> prize = RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, gold, "");
    const auto body = OpenAlert<TenLevelLotteryRewardView>();
    body->mTitleBackground->SetColor(
        std::ranges::find_if(tiers, [=](const auto& tier) { return gold >= tier.from; })->tone);
    body->mPrizeName->SetText(RewardSpec::WithCount(prize->Name(), gold));
    body->mPrize->SetRewards({prize}, /*side=*/128);
}

void TenLevelLotteryRewardView::OnBind(Binder& node) {
    node("", [this] { CloseAlert(); })("mLayerTitleBG", mTitleBackground)("mLayerTitleBG/mLblEquipName", mPrizeName);
    node("mNodeItem", mPrize);
}

// ---- buffs ----

TenLevelBuffView::TenLevelBuffView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelBuffView::Open() { UIManager::CreateActionBarView<TenLevelBuffView>(); }

void TenLevelBuffView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("ladder_buff_title"));
}
void TenLevelBuffView::OnBind(Binder& node) { node("mTableView", mRows); }

void TenLevelBuffView::OnInitializeComponent() {
    mActivity->BuffsChanged.Subscribe({this, &TenLevelBuffView::RefreshView}).AddTo(Disposables());
    mActivity->SendLadderCheckBuffCommand("");
}

void TenLevelBuffView::RefreshView() {
    RefList<ItemStatusTypeData> rows;
    for (const Ref<LadderBuffInfoModel>& buff : mActivity->Buffs) rows.push_back(Make<ItemStatusTypeData>(buff));
    ShowRows<ItemStatusTypeCell>(mRows, rows, [this](ItemStatusTypeCell& cell, const auto& row) {
        cell.BtnBuyLadderBuffCallBack = {mActivity, &LadderCompetitionActivity::SendLadderCheckBuffCommand};
        cell.Binding(row);
    });
}

}  // namespace Ladder
