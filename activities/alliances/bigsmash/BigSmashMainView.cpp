/*
 * Shows the troops a player can join and, on a second tab, the ranking. The troop list is drawn
 * from the activity's PanelModel and redrawn whole whenever PanelChanged fires. Presses go back to
 * the activity as requests, and their replies change the model and fire that signal again, so the
 * page keeps no copy of the troops. The ranking is asked for separately, when its tab is opened.
 */
#include "activities/alliances/bigsmash/BigSmashMainView.h"

#include "activities/alliances/bigsmash/BigSmashActivity.h"
#include "activities/alliances/bigsmash/BigSmashTroopInfoView.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/HeadSeats.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "foundation/utils/ui/UITweenHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace BigSmash {

namespace {

// One row of the troop list. Binding sets everything that depends on the troop, so a row can be
// bound again to another one; SetSelected must come after it, as Binding hides the highlight.
class BigSmashTroopListCell : public UIItem {
public:
    Callback<> JoinCallBack;

    void Binding(const BigSmashTroopModel& troop) {
        const int32_t places = GetActivity<BigSmashActivity>()->PanelModel.MaxMember;
        const bool isOwn = troop.Has(Me().Uid);
        std::vector<SeatedPlayer> members;
        for (const BigSmashTroopMemberModel& member : troop.Members)
            members.push_back({member.Uid, member.Name, member.PicVer});
        mMembers->ShowSeats(places, members);
        mStages->SetText(Lang::GetString("pve_event_stages", troop.PointPass, troop.PointTotal));
        // With three places, a troop of two offers the button to an outsider, and a troop of three
        // doesn't. His own troop shows the mark instead.
        mButton->SetActive(!isOwn && std::ssize(members) < places);
        mOwnMark->SetActive(isOwn);
        mSelected->SetActive(false);
    }

    void SetSelected() {
        constexpr float seconds = 2;
        mSelected->SetActive(true);
        UITweenHelper::CustomFaded(mSelected, /*changeInteractable=*/true, seconds, 1, 0);
    }

private:
    void OnBind(Binder& node) override {
        node("mOwn", mOwnMark)("mImageSelect", mSelected)("Rows/Top/mText", mStages)("Rows/mPlayerList", mMembers);
        // The callback is looked up at the press, so the row can be given a new one after OnBind.
        node("Rows/Top/mButton", mButton, [this] { JoinCallBack(); });
    }

    Ref<StyledText> mStages;
    Ref<Node> mOwnMark, mButton, mSelected;
    Ref<HeadSeats> mMembers;
};

}  // namespace

BigSmashMainView::BigSmashMainView() : mActivity(GetActivity<BigSmashActivity>()) {}

void BigSmashMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent1", mTroopsPage)("mContent2", mRankingPage);
    node("mContent1/mText1", mFightsLeft)("mContent1/Troops/mTableView", mTroops);
    node("mContent1/Troops/mTextContent", mNoTroops);
    node("mContent1/mNodeBtns/mBtnBottom", mTroopButton, &BigSmashMainView::OnClickBottom);
}

void BigSmashMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("pve_event_3"), Lang::GetString("brick_tower_7")});  // "Teams", "Ranking"
    mTabs->onTabChanged.AddListener({this, &BigSmashMainView::OnTabChanged});
    // Subscribed before the panel is asked for, so that the reply can't be missed.
    mActivity->PanelChanged.Subscribe({this, &BigSmashMainView::ShowTroops}).AddTo(Disposables());
    mActivity->OpenPanel();
}

void BigSmashMainView::OnTabChanged(int32_t index) {
    enum Tab { Troops, Ranking };
    mTroopsPage->SetActive(index == Troops);
    mRankingPage->SetActive(index == Ranking);
    if (index != Ranking) return;
    // The view is made on the first visit and kept, but the ranks are asked for on every visit.
    if (!mRankView) {
        mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankingPage);
        mRankView->Look = {.CellScoreTitle = "",
                           .CellScoreDesc = Lang::GetString("pve_event_rank"),
                           .CellScoreDesc_zero = Lang::GetString("brick_tower_10"),  // "Not done yet"
                           .IsShowScoreIcon = false};
    }
    mRankView->AskRanks(mActivity->Request("big.smash.rank.list").Loading());
}

// ---- the troops ----

void BigSmashMainView::ShowTroops() {
    const BigSmashPanelModel& panel = mActivity->PanelModel;
    const std::vector<BigSmashTroopModel> troops = mActivity->ShownTroops();
    // "Fights left: {0}/{1}"
    mFightsLeft->SetText(
        Lang::GetString("pve_event_2", panel.ChallengeTotal - panel.ChallengeTimes, panel.ChallengeTotal));
    mNoTroops->SetActive(troops.empty());
    // "My team", "Create a team"
    mTroopButton->SetButtonText(Lang::GetString(mActivity->MyTroop() ? "pve_event_8" : "pve_event_5"));
    // A total of 0 doesn't count as used up. With 3 fights in total and 1 fought, the text above
    // says 2/3.
    const bool isUsedUp = panel.ChallengeTotal > 0 && !panel.HasChallenge();
    ImageExtension::SetGrayForUI(mTroopButton->BG(), isUsedUp && !mActivity->MyTroop());  // a press says so
    const auto bind = [this](BigSmashTroopListCell& row, const BigSmashTroopModel& troop) {
        // The id is copied, because the list of troops is local and is gone by the time the button
        // is pressed.
        row.JoinCallBack = {this, [this, id = troop.TroopId] { JoinTroop(id); }};
        row.Binding(troop);
    };
    ShowRows<BigSmashTroopListCell>(mTroops, troops, bind);
    ScrollToInviter();
}

void BigSmashMainView::ScrollToInviter() {
    // Taken and cleared in one step, found or not, so that later redraws don't scroll again.
    const std::string inviter = std::exchange(mActivity->JumpToTroopMemberUid, "");
    if (inviter.empty()) return;
    const std::vector<BigSmashTroopModel> troops = mActivity->ShownTroops();
    const auto troopOfInviter = std::ranges::find_if(troops, [&](const auto& troop) { return troop.Has(inviter); });
    if (troopOfInviter == troops.end())
        return ToastOf("pve_event_47");  // "This team isn't looking for members any more."
    // This is the same order ShowTroops has just drawn, so the position in the list is the row:
    // with his own troop at 0, the next one is row 1.
    const int row = static_cast<int>(troopOfInviter - troops.begin());
    mTroops->Settle();
    mTroops->ScrollToCellIndex(row);
    if (const auto cell = RowAt<BigSmashTroopListCell>(mTroops, row)) cell->SetSelected();
}

// The order of the checks matters. Having a troop comes before the fights left, so a member with
// none left can still open his team.
void BigSmashMainView::OnClickBottom() {
    if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAlliance);
    if (mActivity->PanelModel.MaxMember == 0) return mActivity->OpenPanel();  // the panel's data haven't come
    if (mActivity->MyTroop()) return BigSmashTroopInfoView::Open();
    if (!mActivity->PanelModel.HasChallenge()) return ToastOf("pve_event_49");  // "You have no fights left."
    mActivity->CreateTroop(&BigSmashTroopInfoView::Open);
}

void BigSmashMainView::JoinTroop(const std::string& troopId) {
    // Holds the activity and not the page, since the alert's answer needs only the activity.
    // Whoever is in a troop is asked first; the fights left are checked here only for those in
    // none.
    const auto join = [event = mActivity.Raw(), troopId] { event->JoinTroop(troopId, &BigSmashTroopInfoView::Open); };
    if (mActivity->MyTroop())  // "You leave your team..."
        return void(UIManager::CreateConfirmAlert(Lang::GetString("pve_event_46"), {mActivity, join}));
    if (!mActivity->PanelModel.HasChallenge()) return ToastOf("pve_event_49");  // "You have no fights left."
    join();
}

}  // namespace BigSmash
