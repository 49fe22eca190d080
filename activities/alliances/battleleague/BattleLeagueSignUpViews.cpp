#include "activities/alliances/battleleague/BattleLeagueSignUpViews.h"

#include "activities/alliances/alliancebattle/AllianceBattleSignUpCell.h"
#include "activities/alliances/battleleague/ActivityBattleLeague.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace BattleLeagues {

// ---- the page ----

ActivityBattleLeagueSignInView::ActivityBattleLeagueSignInView() : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueSignInView::OnBind(Binder& node) {
    node("NodeBottom/mLblTip", mTip);
    node("NodeBottom/mBtnSignIn", mSignUpButton, [this] { mActivity->ShowSignInPopup(!mActivity->IsSignIn()); });
}

void ActivityBattleLeagueSignInView::OnInitializeComponent() {
    mActivity->SignUpChanged.Subscribe({this, &ActivityBattleLeagueSignInView::RefreshView}).AddTo(Disposables());
    RefreshView();
    mActivity->GetSignInMemberList({this, &ActivityBattleLeagueSignInView::RefreshView});
}

void ActivityBattleLeagueSignInView::RefreshView() {
    const bool isOpen = mActivity->CurStage == EnumActivityBattleLeagueStage::SignIn;
    const bool isSignedUp = mActivity->IsSignIn();
    mSignUpButton->SetButtonText(Lang::GetString(isSignedUp ? "season_pvp_10" : "sign_up"));  // "Who takes part"
    mSignUpButton->SetActive(isOpen);
    if (!isOpen)  // "The sign-up is over.", "Join in next season!..."
        return mTip->SetText(Lang::GetString("season_pvp_47") + "\n" + Lang::GetString("season_pvp_48"));
    // "Your alliance is signed up.", "Sign up your alliance..."
    mTip->SetText(Lang::GetString(isSignedUp ? "season_pvp_7" : "season_pvp_49"));
}

// ---- the members ----

ActivityBattleLeagueSignInDialog::ActivityBattleLeagueSignInDialog() : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueSignInDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("mLblTip1", mTip)("mMembers", mMembers);
    node("Bottom/mBtn", mSignUpButton, &ActivityBattleLeagueSignInDialog::AskToSignUp);
}

void ActivityBattleLeagueSignInDialog::OnInitializeComponent() {
    const bool isSignedUp = mActivity->IsSignIn();
    // "Members who fight", "Participants"
    mTitle->SetText(Lang::GetString(isSignedUp ? "guildbattle_18" : "season_pvp_18"));
    // "Your alliance is signed up.", "Choose who fights for your alliance."
    mTip->SetText(Lang::GetString(isSignedUp ? "season_pvp_7" : "season_pvp_5"));
    mSignUpButton->SetButtonText(Lang::GetString(isSignedUp ? "sign_up2" : "sign_up"));  // "Signed up"
    mMembers->MostPicked = mActivity->MaxSignInCount;
    mMembers->Caption = Lang::GetString("season_pvp_37");   // "Members"
    mMembers->FullText = Lang::GetString("season_pvp_50");  // "No more members can take part."
    mMembers->IsCountColoured = false;
    mMembers->IsFixed = isSignedUp || mActivity->CurStage != EnumActivityBattleLeagueStage::SignIn;
    mMembers->OnPicked = {this, &ActivityBattleLeagueSignInDialog::RefreshButton};
}

void ActivityBattleLeagueSignInDialog::SetData(const RefList<AllianceBattles::AllianceBattleMemberInfoModel>& members) {
    mMemberCount = static_cast<int32_t>(members.size());
    mMembers->ShowMembers(members);
    RefreshButton();
}

void ActivityBattleLeagueSignInDialog::RefreshButton() {
    mSignUpButton->SetInteractable(!mActivity->IsSignIn() && !mMembers->PickedUids().empty());
}

// ShowSignInPopup has checked the same, but since then he may have lost his rank, or his alliance its power.
void ActivityBattleLeagueSignInDialog::AskToSignUp() {
    if (mActivity->IsSignIn()) return;
    if (!mActivity->IsLeader()) return ToastOf(115272);  // "Your rank doesn't allow that."
    if (!mActivity->HasEnoughMembers(mMemberCount))
        return ToastOf("season_pvp_3", mActivity->MinSignInCount);  // "Your alliance needs at least {0}..."
    if (!mActivity->CheckPower()) return;
    const auto onSignedUp = [this] {
        ToastOf("season_pvp_9");  // "Your alliance is in the league!"
        CloseAlert();
    };
    const auto signUp = [this, onSignedUp] { mActivity->SignIn(mMembers->PickedUids(), {this, onSignedUp}); };
    // "Sign up with these members? You can't change..."
    UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_6"), {this, signUp});
}

// ---- the alliances ----

ActivityBattleLeagueAllianceRankListView::ActivityBattleLeagueAllianceRankListView()
    : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueAllianceRankListView::OnInitializeComponent() {
    RankListTableView::OnInitializeComponent();
    mTable->onTableViewEndDrag.AddListener({this, &ActivityBattleLeagueAllianceRankListView::OnEndDrag});
    mActivity->ForgetSignUps();
    GetMoreData();
}

void ActivityBattleLeagueAllianceRankListView::OnEndDrag() {
    constexpr float beforeEnd = -80;  // so the next page is there when he reaches the end
    if (mTable->IsContentBottom(beforeEnd)) GetMoreData();
}

void ActivityBattleLeagueAllianceRankListView::GetMoreData() {
    mActivity->GetSignInList({this, [this] { SetRankData(mActivity->SignInData); }});
}

}  // namespace BattleLeagues
