/*
 * Shows how long the player has waited and how many players have gathered, and lets him ask for
 * the search to be cancelled. The two labels are written independently: a timer drives the time, a
 * server push the number, with the activity's MaxPlayerNum as its upper figure. The background and
 * the back key can't close the alert until a cancel request has been refused.
 */
#include "activities/battles/singlepvp/ActivitySinglePVPReadyDialog.h"

#include "activities/battles/singlepvp/ActivitySinglePVP.h"
#include "activities/framework/ActivitySystem.h"
#include "engine/time/Timer.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"

namespace SinglePvp {

ActivitySinglePVPReadyDialog::ActivitySinglePVPReadyDialog() : mActivity(GetActivity<ActivitySinglePVP>()) {}

void ActivitySinglePVPReadyDialog::OnBind(Binder& node) {
    node("mLblPlayerNumber", mPlayerCount)("mLblTime", mWaitTime);
    node("Bottom/mBtnConfirm", &ActivitySinglePVPReadyDialog::OnCancel);
}

void ActivitySinglePVPReadyDialog::OnInitializeComponent() {
    const auto onNumber = [this](const SFSObject& push) {
        if (push.ContainsKey("num")) ShowPlayers(push.EnsureGetInt("num"));
    };
    Systems().Net()->SFS().AddPushCommandHandler("push.battle.royale.match.num", {this, onNumber}).AddTo(Disposables());
    Timer::Every(1, {this, &ActivitySinglePVPReadyDialog::ShowTime}).AddTo(Disposables());
    ShowTime();
    Alert()->SetClickBGClose(false);
    Alert()->SetKeyBackEnable(false);
}

void ActivitySinglePVPReadyDialog::OnDestroy() {
    UIAlertBody::OnDestroy();
    // The timer and the push handler end through Disposables(), but this one belongs to the
    // activity and is ended by hand.
    mActivity->UnRegistMatchPush();
}

void ActivitySinglePVPReadyDialog::ShowPlayers(int32_t players) {
    // "Players: {0}/{1}"
    mPlayerCount->SetText(Lang::GetString("tsbg5", players, mActivity->MaxPlayerNum));
}

void ActivitySinglePVPReadyDialog::ShowTime() {
    // "Waiting for {0}"
    mWaitTime->SetText(Lang::GetString("tsbg6", TimeHelper::GetHourTimeStringBySeconds(mWaitSeconds)));
    // Raised after the label is written, so the direct call at the start shows 0 and the next one
    // 1.
    ++mWaitSeconds;
}

void ActivitySinglePVPReadyDialog::OnCancel() {
    // After a refusal he may wait for nothing any more, so he can close this himself.
    const auto letHimGo = [this] {
        Alert()->SetClickBGClose(true);
        Alert()->SetKeyBackEnable(true);
    };
    mActivity->CancelMatch({this, &ActivitySinglePVPReadyDialog::CloseAlert}, {this, letHimGo});
}

}  // namespace SinglePvp
