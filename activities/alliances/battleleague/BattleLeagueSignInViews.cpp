#include "activities/alliances/battleleague/BattleLeagueSignInViews.h"

#include "activities/alliances/alliancebattle/AllianceBattleSignUpCell.h"
#include "activities/alliances/battleleague/ActivityBattleLeague.h"
#include "activities/framework/ActivitySystem.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace BattleLeagues {

// ---- the page ----

ActivityBattleLeagueSignInView::ActivityBattleLeagueSignInView() : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueSignInView::OnBind(Binder& node) {
    node("NodeBottom/mLblTip", mLblTip);
    node("NodeBottom/mBtnSignIn", mBtnSignIn, [this] { mActivity->ShowSignInPopup(!mActivity->IsSignIn()); });
}

void ActivityBattleLeagueSignInView::OnInitializeComponent() {
    mActivity->SignInChanged.Subscribe({this, &ActivityBattleLeagueSignInView::RefreshView}).AddTo(Disposables());
    RefreshView();
    mActivity->GetSignInMemberList({this, &ActivityBattleLeagueSignInView::RefreshView});
}

void ActivityBattleLeagueSignInView::RefreshView() {
    const bool isOpen = mActivity->CurStage == EnumActivityBattleLeagueStage::SignIn, isIn = mActivity->IsSignIn();
    // "Your alliance is signed up.", "Sign up your alliance...", "The sign-up is over.", "Be there for the next..."
    mLblTip->SetText(isOpen ? Lang::GetString(isIn ? "season_pvp_7" : "season_pvp_49")
                            : Lang::GetString("season_pvp_47") + "\n" + Lang::GetString("season_pvp_48"));
    mBtnSignIn->SetButtonText(Lang::GetString(isIn ? "season_pvp_10" : "sign_up"));  // "Who takes part"
    mBtnSignIn->SetActive(isOpen);
}

// ---- the members ----

ActivityBattleLeagueSignInDialog::ActivityBattleLeagueSignInDialog() : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueSignInDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("mLblTip1", mLblTip1)("mMembers", mMembers);
    node("Bottom/mBtn", mBtn, &ActivityBattleLeagueSignInDialog::OnBtnSignIn);
}

void ActivityBattleLeagueSignInDialog::OnInitializeComponent() {
    const bool isIn = mActivity->IsSignIn();
    mTitle->SetText(Lang::GetString(isIn ? "guildbattle_18" : "season_pvp_18"));  // "Members who fight", "Participants"
    // "Your alliance is signed up.", "Choose who fights for your alliance."
    mLblTip1->SetText(Lang::GetString(isIn ? "season_pvp_7" : "season_pvp_5"));
    mBtn->SetButtonText(Lang::GetString(isIn ? "sign_up2" : "sign_up"));  // "Signed up"
    mMembers->Most = mActivity->MaxSignInCount;
    mMembers->Caption = Lang::GetString("season_pvp_37");  // "Members"
    mMembers->OnFull = Lang::GetString("season_pvp_50");   // "No more members can take part."
    mMembers->IsFixed = isIn || mActivity->CurStage != EnumActivityBattleLeagueStage::SignIn;
    mMembers->OnPicked = {this, &ActivityBattleLeagueSignInDialog::RefreshButton};
}

void ActivityBattleLeagueSignInDialog::SetData(const RefList<AllianceBattles::AllianceBattleMemberInfoModel>& members) {
    mMemberCount = static_cast<int32_t>(members.size());
    mMembers->ShowMembers(members);
    RefreshButton();
}

void ActivityBattleLeagueSignInDialog::RefreshButton() {
    mBtn->SetInteractable(!mActivity->IsSignIn() && !mMembers->PickedUids().empty());
}

// ShowSignInPopup has checked all this, but it may have changed since the list opened.
void ActivityBattleLeagueSignInDialog::OnBtnSignIn() {
    if (mActivity->IsSignIn()) return;
    // "Your rank may not do that."
    if (Me().AllianceRank != AllianceRankType::Rank_5) return ToastOf(115272);
    // "Your alliance needs at least {0} {0:member|members}."
    if (mMemberCount < mActivity->MinSignInCount) return ToastOf("season_pvp_3", mActivity->MinSignInCount);
    // "Your alliance needs a power of {0:N0}."
    if (Systems().Alliance()->AllianceMgr.MyAlliance->Fightpower < mActivity->MinSignInPower)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_4", mActivity->MinSignInPower)));
    const auto onSignedIn = [this] {
        ToastOf("season_pvp_9");  // "Your alliance is in the league!"
        CloseAlert();
    };
    UIManager::CreateConfirmAlert(
        Lang::GetString("season_pvp_6"),  // "Sign up with these members? You can't change..."
        {this, [this, onSignedIn] { mActivity->SignIn(mMembers->PickedUids(), {this, onSignedIn}); }});
}

// ---- the alliances ----

ActivityBattleLeagueAllianceRankListView::ActivityBattleLeagueAllianceRankListView()
    : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueAllianceRankListView::OnInitializeComponent() {
    RankListTableView::OnInitializeComponent();
    mTable->onTableViewEndDrag.AddListener({this, &ActivityBattleLeagueAllianceRankListView::OnEndDrag});
    mActivity->ForgetSignInList();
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
