/*
 * Shows the personal bosses and keeps their page in step with the panel data. At its start the
 * page subscribes to Panel and requests fresh data; each panel that arrives runs RefreshView,
 * which fills the rows and sets up two waits, one for the end of the rest and one for the next
 * attack given back. Both waits lead to a new request, whose reply starts the round again. The
 * rows only show the state and send the attack.
 */
#include "activities/hunts/personalboss/ActivityPersonalBossView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/personalboss/RTSPersonalBossActivity.h"
#include "app/specs/SmallSpecs.h"
#include "battle/views/CrazyRobot3DView.h"
#include "engine/time/DateTime.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace PersonalBoss {

namespace {

// Binding must come before ShowButton: it sets mPass, which ShowButton and the click on the attack
// button read.
class ActivityPersonalBossViewCell : public UIItem {
public:
    void Binding(const Ref<PersonalBossPassModel>& pass) {
        constexpr float cardSide = 80;
        mPass = pass;
        mRobot->ShowRobot(pass->BossTypeID);
        // "{0} Lv.{1}"
        mPassName->SetText(Lang::GetString("rts_personal_boss_1", Lang::GetString(pass->BossName), pass->BossGrade));
        mRecommendedPower->SetText(Lang::GetString("rts_personal_boss_recomand", pass->RecommandFightPower));
        mRewards->SetRewards(pass->RewardItems, cardSide, /*maxCount=*/3);
        // "Opens at Command Centre level {0}"
        mUnlockTip->SetText(Lang::GetString("artsmonster_levels_open_desc5", pass->CampLimitGrade));
        mUnlockTip->SetActive(!pass->IsUnlock);
        mLock->SetActive(!pass->IsUnlock);
    }

    // If he has attacks left but must wait for the next one, the time replaces the button.
    void ShowButton(const PersonalBossPanelModel& panel) {
        const bool hasAttacks = panel.Left() > 0;
        // Without attacks left the rest doesn't matter. With 3 of 3 made, the attack button stays
        // but turns grey; with 1 of 3 made and a rest running, the countdown takes its place. A
        // locked boss shows neither.
        const bool mustWait = hasAttacks && panel.IsResting();
        mCooldownButton->SetActive(mPass->IsUnlock && mustWait);
        mAttackButton->SetActive(mPass->IsUnlock && !mustWait);
        ImageExtension::SetGrayForChildren(mAttackButton, !hasAttacks);
        // Kept for the click, since the grey button can still be pressed and then explains itself.
        mHasAttacks = hasAttacks;
        if (mustWait) mCooldownTimeLeft->UntilMs(panel.CanAttackTime);
    }

private:
    void OnBind(Binder& node) override {
        node("Robot/mRobot", mRobot)("PassInfoNode/PassName", mPassName);
        node("PassInfoNode/RecommendStren", mRecommendedPower);
        node("PassInfoNode/RewardNode", mRewards)("UnlockMask", mLock)("StateNode/UnlockTip", mUnlockTip);
        node("StateNode/AttackBtn", mAttackButton, &ActivityPersonalBossViewCell::OnClickAttack);
        node("StateNode/CoolTimeBtn", mCooldownButton,
             [] { UIManager::CreateConfirmAlert(Lang::GetString("rts_personal_boss_cdTips")); });
        node("StateNode/CoolTimeBtn/CoolTimeText", mCooldownTimeLeft);
    }

    void OnClickAttack() {
        // The cast drops the alert's result, so that a void method can return in the same
        // statement.
        if (!mHasAttacks) return void(UIManager::CreateConfirmAlert(Lang::GetString("rts_personal_boss_nocount")));
        RTSPersonalBossActivity::SendRTSPersonalBossCommand(*mPass);
    }

    Ref<PersonalBossPassModel> mPass;
    bool mHasAttacks = false;
    Ref<CrazyRobot3DView> mRobot;
    Ref<StyledText> mPassName, mRecommendedPower, mUnlockTip;
    Ref<RewardCardRow> mRewards;
    Ref<Node> mAttackButton, mCooldownButton, mLock;
    Ref<CountdownLabel> mCooldownTimeLeft;
};

}  // namespace

ActivityPersonalBossView::ActivityPersonalBossView() : mActivity(GetActivity<RTSPersonalBossActivity>()) {}

void ActivityPersonalBossView::OnBind(Binder& node) {
    node("TimeNode", mTime)("PassNode", mBosses);
    node("ChallengeCount", mAttacksLeft)("Desc", mNextAttack);
}

void ActivityPersonalBossView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Subscribed before the request, so that its reply can't be missed; the subscription ends with
    // the page's other disposables.
    mActivity->Panel.Subscribe({this, &ActivityPersonalBossView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetPanelData();
    // Both lines are needed: the second puts the red dot out now, the first keeps Info.ParseFrom
    // from lighting it again while attacks are left.
    mActivity->Info.HasFirstOpenView = true;
    mActivity->Info.Bulb.SetValue(false);
}

void ActivityPersonalBossView::RefreshView() {
    const Ref<PersonalBossPanelModel> panel = mActivity->Panel.Value();
    // There is no panel before the first reply. The two methods called at the end rely on this
    // check and read the panel without one of their own.
    if (!panel) return;
    mAttacksLeft->SetText(Lang::GetString("ladder_left_times_label") + std::to_string(panel->Left()));
    // The panel is captured by value, so the rows keep the one they were made for even if a reply
    // replaces it.
    ShowRows<ActivityPersonalBossViewCell>(
        mBosses, panel->Passes, [panel](ActivityPersonalBossViewCell& cell, const Ref<PersonalBossPassModel>& pass) {
            cell.Binding(pass);
            cell.ShowButton(*panel);
        });
    AskAfterRest();
    ShowNextAttack();
}

// The countdowns in the rows can't ask: all rows may be locked, or out of view.
void ActivityPersonalBossView::AskAfterRest() {
    // The old timer goes first, so that none is left running if the new panel has no rest.
    mRestCheck = Disposable();
    const Ref<PersonalBossPanelModel> panel = mActivity->Panel.Value();
    // Milliseconds become seconds, the unit of the event's end: 300,999 gives 300.
    const int64_t restEnd = panel->CanAttackTime / DateTime::Second;
    if (!panel->IsResting() || !ComesBeforeEnd(restEnd, mActivity->Info.EndTime)) return;
    const auto askOnceRested = [this, panel] {
        if (panel->IsResting()) return;
        // This calls AskAfterRest again, which drops the running timer and, as the rest is over,
        // starts no other. So the request below goes out once for each rest.
        RefreshView();  // he can attack again, even if no answer comes
        mActivity->CmdGetPanelData();
    };
    mRestCheck = Timer::Every(1, {this, askOnceRested});
}

void ActivityPersonalBossView::ShowNextAttack() {
    const int64_t next = mActivity->Panel.Value()->NextAddCountTime;
    // A time that is 0 or gone by can't be counted down to, so a general text stands there
    // instead.
    if (next < TimeHelper::GetWorldTimestampInSec())
        return mNextAttack->SetText(Lang::GetString("rts_personal_boss_des1"));  // "New attacks come after a..."
    mNextAttack->Pattern = Lang::GetString("rtspersonalboss_time_desc");
    mNextAttack->Write = &TimeSpec::SecondsToTimeString;
    AskForNext(*mNextAttack, next, *mActivity, {mActivity, &RTSPersonalBossActivity::CmdGetPanelData});
}

}  // namespace PersonalBoss
