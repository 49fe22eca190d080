/*
 * Shows the player's grade, score and remaining time, and leads to the grades' rewards, the lucky
 * draw, the ranking, the team and the stage. On opening it subscribes to the activity and its
 * model, then asks the server for news; answers reach the page through the model and not through a
 * callback. Both red dots follow their own values, while the grade's texts and bar are refilled
 * together by RefreshView.
 */
#include "activities/battles/ladder/TenLevelActivityView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/ladder/TenLevelLotteryView.h"
#include "activities/battles/ladder/TenLevelRewardsView.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/TroopController.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSystem.h"

namespace Ladder {

TenLevelActivityView::TenLevelActivityView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelActivityView::OnBind(Binder& node) {
    // The grade's icon and the first of the ways below open the same rewards page.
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
    // Subscribed besides ModelChanged, so that a change of score alone also moves the bar.
    model.CurScore.Subscribe({this, [this](int64_t) { RefreshView(); }}).AddTo(Disposables());
    // Sent after the subscriptions, so that its answer finds them in place.
    mActivity->SendLadderViewOpenCommand();
    Systems().Troops()->Troop().RequestLadderFormation(nullptr);  // the marches on the next page show his team
}

void TenLevelActivityView::RefreshView() {
    const LadderCompetitionInfoModel& model = *mActivity->Model;
    // Grades count from 1, and 0 is the value before the first answer. Going on would ask for the
    // name and picture of a grade 0.
    if (model.LadderRank < 1) return;  // not known yet
    mGradeIcon->SetHotImageId(model.GradePicture());
    mRank->SetText(model.GradeName());
    // Score 1500 of 3000 reads "1500/3000" with the bar half full; in the endless grade it reads
    // "1500/max" with a full bar.
    mScore->SetText(std::to_string(model.CurScore.Value()) + model.MaxScoreText());
    mProgress->SetValue(model.Progress());
}

void TenLevelActivityView::OnEnter() {
    // Goes by what the model last heard and asks nothing here. Without a team he stays on the page
    // and gets a toast.
    if (mActivity->Model->HasTroop) return mActivity->ShowLadderCompetitionMainView();
    ToastOf("ladder_no_team");
}

}  // namespace Ladder
