#include "activities/alliances/alliancebattle/AllianceBattleMainView.h"

#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"
#include "activities/alliances/alliancebattle/AllianceBattleSeasonViews.h"
#include "activities/alliances/alliancebattle/AllianceBattleSignUpView.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace AllianceBattles {

class AllianceBattleRuleView : public UIItem {
public:
    AllianceBattleRuleView() : mActivity(GetActivity<AllianceBattleActivity>()) {}

    void Refresh() {
        const AllianceBattleInfoModel& model = *mActivity->Model;
        constexpr float cardSize = 100;
        const auto first = [](const ItemPresenterInfoList& rewards) {
            return rewards.empty() ? rewards : ItemPresenterInfoList{rewards.front()};
        };
        mWinnerReward->SetRewards(first(model.WinnerRewards), cardSize);
        mOtherReward->SetRewards(first(model.OtherRewards), cardSize);
        ShowButton();
    }

private:
    void OnBind(Binder& node) override {
        node("Rewards/First/mNodeReward1", mWinnerReward)("Rewards/Second/mNodeReward2", mOtherReward);
        node("mNodeBtns/mBtnBuff", mActionButton, &AllianceBattleRuleView::OnClickAction);
    }

    // The button changes when the time slot of his alliance begins and ends.
    void OnInitializeComponent() override {
        Timer::Every(1, {this, &AllianceBattleRuleView::ShowButton}).AddTo(Disposables());
    }

    bool HasRank() const { return static_cast<int32_t>(Me().AllianceRank) >= mActivity->Model->R; }

    // How far the battle of his alliance is. The server's match state counts only within its time slot.
    enum class Battle { NotSignedUp, NotYet, SeeksOpponent, HasOpponent, Over };

    Battle BattleNow() const {
        const AllianceBattleInfoModel& model = *mActivity->Model;
        const Ptr<AllianceBattlePeriodModel> slot = model.Period(model.RId);
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        if (mActivity->State() != EnumActivityState::Open) return Battle::Over;
        if (!model.IsAllianceSignedUp()) return Battle::NotSignedUp;
        if (slot && now < slot->St) return Battle::NotYet;
        if (!slot || now >= slot->Et) return Battle::Over;
        return model.MatchState == AllianceBattleInfoModel::NoMatch ? Battle::SeeksOpponent : Battle::HasOpponent;
    }

    // The button is gray while he can't do what it says. A press then tells him why.
    void ShowButton() {
        if (!mActivity->Model) return;
        const bool isComing = mActivity->State() == EnumActivityState::PendingStart;
        const bool canAct = isComing ? HasRank() : BattleNow() == Battle::HasOpponent;
        mActionButton->SetButtonText(Lang::GetString(isComing ? SignUpText() : BattleText()));
        ImageExtension::SetGrayForUI(mActionButton->GetNode(), !canAct);
    }

    const char* SignUpText() const {
        return mActivity->Model->IsAllianceSignedUp() ? "guildbattle_10" : "sign_up";  // "Change members"
    }
    const char* BattleText() const {
        // "Looking for an opponent", "To the battlefield"
        return BattleNow() == Battle::SeeksOpponent ? "guildbattle_32" : "138019";
    }

    void OnClickAction() {
        if (!mActivity->Model) return;
        const EnumActivityState state = mActivity->State();
        if (state == EnumActivityState::End) return ToastOf("guildbattle_16");  // "This battle is over."
        if (state == EnumActivityState::PendingStart) SignUp();
        if (state == EnumActivityState::Open) GoToBattle();
    }

    void SignUp() {
        if (!Me().IsInAlliance()) return ToastOf("guildbattle_38");  // "Join an alliance first."
        if (!HasRank()) return ToastOf("guildbattle_12");  // "Your rank in the alliance is too low for that..."
        OpenAlert<AllianceBattleSignUpView>();
    }

    void GoToBattle() {
        const AllianceBattleInfoModel& model = *mActivity->Model;
        const Battle battle = BattleNow();
        if (!Me().IsInAlliance()) return ToastOf("guildbattle_38");           // "Join an alliance first."
        if (battle == Battle::NotSignedUp) return ToastOf("guildbattle_29");  // "Your alliance has not signed up."
        if (!model.IsSignedUp(User().GameUid))
            return ToastOf("guildbattle_13");  // "You weren't chosen for this battle."
        if (battle == Battle::NotYet || battle == Battle::SeeksOpponent)
            return ToastOf("guildbattle_14");  // "Your battle has not begun yet."
        if (battle == Battle::Over || model.MatchState == AllianceBattleInfoModel::MatchOver)
            return ToastOf("guildbattle_16");  // "This battle is over."
        if (model.MatchState == AllianceBattleInfoModel::MatchReady) ConfirmToBattle();
    }

    static void ConfirmToBattle() {
        if (AllianceBattleActivity::HasWounded()) return ToastOf("guildbattle_56");  // "Heal your wounded troops..."
        UIManager::CreateConfirmAlert(Lang::GetString("guildbattle_15"), [] {  // "Go to the battlefield? Your city..."
            UIManager::BackToUIMain();
            AllianceBattleActivity::CrossBattlefield();
        });
    }

    const Ref<AllianceBattleActivity> mActivity;
    Ref<RewardCardRow> mWinnerReward, mOtherReward;
    Ref<StyledButton> mActionButton;  // signs up, and later leads to the battlefield
};

AllianceBattleMainView::AllianceBattleMainView() : mActivity(GetActivity<AllianceBattleActivity>()) {}

void AllianceBattleMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent{0}", mPages, TabCount);
}

void AllianceBattleMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Season", "Members"
    mTabs->InitTabs(
        {Lang::GetString("activity_rules_text"), Lang::GetString("guildbattle_61"), Lang::GetString("guildbattle_5")});
    mTabs->onTabChanged.AddListener({this, &AllianceBattleMainView::ShowTab});
    mRuleView = AddSubitemToNode<AllianceBattleRuleView>(mPages[Rules]);
    mSeasonView = AddSubitemToNode<AllianceBattleSeasonView>(mPages[Season]);
    ShowTab(Rules);
    mActivity->ModelChanged.Subscribe({this, &AllianceBattleMainView::ShowModel}).AddTo(Disposables());
    mActivity->SendGetInfo();
}

// New data lead back to the rules: their button shows what he can do now.
void AllianceBattleMainView::ShowModel() {
    mRuleView->Refresh();
    mSeasonView->Refresh(*mActivity->Model);
    if (mMembersView) mMembersView->Refresh(*mActivity->Model);
    mTabs->Select(Rules, /*force=*/true);
}

// The members' tab asks for all of them, so it is made only when he opens it.
void AllianceBattleMainView::ShowTab(int32_t tab) {
    if (tab == Members && !mMembersView) {
        mMembersView = AddSubitemToNode<AllianceBattleDetailView>(mPages[Members]);
        if (mActivity->Model) mMembersView->Refresh(*mActivity->Model);
    }
    for (int32_t i = 0; i < std::ssize(mPages); ++i) mPages[i]->SetActive(i == tab);
}

}  // namespace AllianceBattles
