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

namespace BigSmash {

namespace {

class BigSmashTroopListCell : public UIItem {
public:
    Callback<> JoinCallBack;

    void Binding(const BigSmashTroopModel& troop) {
        const int32_t places = GetActivity<BigSmashActivity>()->PanelModel.MaxMember;
        const bool isOwn = troop.Has(Me().Uid);
        std::vector<SeatedPlayer> members;
        for (const BigSmashTroopMemberModel& member : troop.Members)
            members.push_back({member.Uid, member.Name, member.PicVer});
        mPlayerList->ShowSeats(places, members);
        mText->SetText(Lang::GetString("pve_event_stages", troop.PointPass, troop.PointTotal));
        mButton->SetActive(!isOwn && std::ssize(members) < places);
        mOwn->SetActive(isOwn);
        mImageSelect->SetActive(false);
    }

    void SetSelected() {
        constexpr float seconds = 2;
        mImageSelect->SetActive(true);
        UITweenHelper::CustomFaded(mImageSelect, /*changeInteractable=*/true, seconds, 1, 0);
    }

private:
    void OnBind(Binder& node) override {
        node("mOwn", mOwn)("mImageSelect", mImageSelect)("Rows/Top/mText", mText)("Rows/mPlayerList", mPlayerList);
        node("Rows/Top/mButton", mButton, [this] { JoinCallBack(); });
    }

    Ref<StyledText> mText;
    Ref<Node> mOwn, mButton, mImageSelect;
    Ref<HeadSeats> mPlayerList;
};

}  // namespace

BigSmashMainView::BigSmashMainView() : mActivity(GetActivity<BigSmashActivity>()) {}

void BigSmashMainView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mNodeTabBtn", mTabBtn)("mContent1", mTroopsPage)("mContent2", mRankingPage);
    node("mContent1/mText1", mLblFightsLeft)("mContent1/Troops/mTableView", mTableView);
    node("mContent1/Troops/mTextContent", mLblNoTroops);
    node("mContent1/mNodeBtns/mBtnBottom", mBtnBottom, &BigSmashMainView::OnClickBottom);
}

void BigSmashMainView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mTabBtn->InitTabs({Lang::GetString("pve_event_3"), Lang::GetString("brick_tower_7")});  // "Troops", "Ranking"
    mTabBtn->onTabChanged.AddListener({this, &BigSmashMainView::OnTabChanged});
    mActivity->PanelChanged.Subscribe({this, &BigSmashMainView::ShowTroops}).AddTo(Disposables());
    mActivity->OpenPanel();
}

void BigSmashMainView::OnTabChanged(int32_t index) {
    enum Tab { Troops, Ranking };
    mTroopsPage->SetActive(index == Troops);
    mRankingPage->SetActive(index == Ranking);
    if (index != Ranking) return;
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
    mLblFightsLeft->SetText(
        Lang::GetString("pve_event_2", panel.ChallengeTotal - panel.ChallengeTimes, panel.ChallengeTotal));
    mLblNoTroops->SetActive(troops.empty());
    // "My troop", "Create a troop"
    mBtnBottom->SetButtonText(Lang::GetString(mActivity->MyTroop() ? "pve_event_8" : "pve_event_5"));
    ShowRows<BigSmashTroopListCell>(mTableView, troops,
                                    [this](BigSmashTroopListCell& row, const BigSmashTroopModel& troop) {
                                        row.JoinCallBack = {this, [this, id = troop.TroopId] { JoinTroop(id); }};
                                        row.Binding(troop);
                                    });
    ScrollToInviter();
}

void BigSmashMainView::ScrollToInviter() {
    const std::string inviter = std::exchange(mActivity->JumpToTroopMemberUid, "");
    if (inviter.empty()) return;
    const std::vector<BigSmashTroopModel> troops = mActivity->ShownTroops();
    const auto wanted = std::ranges::find_if(troops, [&](const auto& troop) { return troop.Has(inviter); });
    if (wanted == troops.end()) return ToastOf("pve_event_47");  // "This troop isn't looking for members any more."
    const int row = static_cast<int>(wanted - troops.begin());
    mTableView->Settle();
    mTableView->ScrollToCellIndex(row);
    if (const auto cell = RowAt<BigSmashTroopListCell>(mTableView, row)) cell->SetSelected();
}

void BigSmashMainView::OnClickBottom() {
    if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAlliance);
    if (mActivity->PanelModel.MaxMember == 0) return mActivity->OpenPanel();  // the panel's data haven't come
    if (mActivity->MyTroop()) return BigSmashTroopInfoView::Open();
    if (!mActivity->PanelModel.HasChallenge()) return ToastOf("pve_event_49");  // "You have no fights left."
    mActivity->CreateTroop(&BigSmashTroopInfoView::Open);
}

void BigSmashMainView::JoinTroop(const std::string& troopId) {
    const auto join = [event = mActivity.Raw(), troopId] { event->JoinTroop(troopId, &BigSmashTroopInfoView::Open); };
    if (mActivity->MyTroop())
        UIManager::CreateConfirmAlert(Lang::GetString("pve_event_46"), {mActivity, join});  // "You leave your troop..."
    else if (mActivity->PanelModel.HasChallenge())
        join();
    else
        ToastOf("pve_event_49");  // "You have no fights left."
}

}  // namespace BigSmash
