/*
 * Takes the server's question from its arrival to the reward or to the end of the game. A push
 * stores the question and its times, opens the window and starts a timer that ticks each second.
 * The timer brings the window back once and ends the game when the time is up. An answer goes to
 * the server, whose reply either clears everything and pays the reward or updates the count of
 * wrong answers. ResPedLarVerifyViewShowSwitch stays true from the first push to the right answer,
 * even while the window is closed.
 */
#include "player/profile/ResPedLarVerifyController.h"

#include "app/platform/PlatformHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/Timer.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/profile/ResPedLarVerifyView.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"

namespace {

void ReportQuiz(const std::string& text) { Systems().Net()->SendClientDebugCommand("ResPedLarVerify", text); }

}  // namespace

void ResPedLarVerifyController::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.auth.hang.captcha", {this, &ResPedLarVerifyController::UpdateResPedLarVerifyData})
        .AddTo(Disposables());
}

bool ResPedLarVerifyController::IsAllowed() const {
    return ResPedLarVerifySwitch && !GuideProvider::IsInTutorial() && BaseLevel() >= UnLock_Level;
}

void ResPedLarVerifyController::UpdateResPedLarVerifyData(const SFSObject& data) {
    if (!IsAllowed())
        return ReportQuiz(Format("can not show ResPedLarVerifySwitch = {0} IsInTutorial = {1}", ResPedLarVerifySwitch,
                                 GuideProvider::IsInTutorial()));
    data.Take("type", mTriggerType).Take("qt", VerifyQuestionContent);
    data.Take("wrong_times", mErrorCount).Take("max_times", mMaxErrorCount);
    // Kept from before the message, to tell a new end from a repeated one. If 0 was stored and the
    // new end is 60 seconds past, the two differ and mEndsGame becomes false. If the same end
    // comes again, mEndsGame stays as it is, even when a lost reply has cleared it.
    const int32_t endTimeBefore = VerifyEndTime;
    data.Take("end_time", VerifyEndTime).Take("seconde_display", mReDisplayTime);
    // Otherwise an old question that comes again would throw him out at each login.
    if (VerifyEndTime != endTimeBefore) mEndsGame = TimeHelper::GetWorldTimestampInSec() < VerifyEndTime;
    if (data.ContainsKey("reward")) VerifyRewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("reward"));
    // Window and timer belong to the question already open, so only its contents are announced.
    // OnWrongAnswer comes this way too.
    if (ResPedLarVerifyViewShowSwitch.Value()) return QuestionChanged.OnNext();
    // Must come before the window is shown, because MainEntranceShow asks for it and nothing would
    // open otherwise.
    ResPedLarVerifyViewShowSwitch.SetValue(true);
    ShowResPedLarVerifyView("from push message");
    mTimer = Timer::Every(1, {this, &ResPedLarVerifyController::TickSeconds});
}

void ResPedLarVerifyController::ShowResPedLarVerifyView(const std::string& reason) {
    // While a window is still there, a second call does nothing. The reference is weak, so it
    // doesn't keep a closed window alive.
    if (!MainEntranceShow() || mQuestionView.Lock()) return;
    ReportQuiz("show auth view = " + reason + " ");
    const Ptr<UIAlertView> window = ResPedLarVerifyView::Open();
    mQuestionView = Weak<UIAlertView>(window.Raw());
    window->OnViewClosed.AddListener({this, [reason] { ReportQuiz("close auth view = " + reason); }});
}

// A long frame or a pause may skip the very second.
void ResPedLarVerifyController::TickSeconds() {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    // The end is looked at first. If a long pause has passed both times, only the exit alert
    // appears, not the question as well.
    if (mEndsGame && now >= VerifyEndTime) {
        ShowExitGameView();
        ReportQuiz("time out exit game");
    } else if (mReDisplayTime != 0 && now >= mReDisplayTime) {
        // Cleared before the window is shown, so it comes back no more than once. The chance is
        // also used up if the window was open all along.
        mReDisplayTime = 0;
        ShowResPedLarVerifyView("from redisplay timer");
    }
}

void ResPedLarVerifyController::SendResPedLayVerifyCommand(const std::string& answer) {
    if (EndIfOutOfTries()) return;
    Command("auth.hang.up.answer")
        .PutInt("type", mTriggerType)
        .PutUtfString("as", answer)
        .Waiting()
        .OnNoReply({this, [this] { mEndsGame = false; }})  // it may have been right: now only the server knows
        .Send({this, &ResPedLarVerifyController::OnAnswered});
}

void ResPedLarVerifyController::OnWrongAnswer(const SFSObject& reply) {
    UpdateResPedLarVerifyData(reply);  // it has the count of wrong answers, and may have another question
    // Looked at after the update, with the new count. At 3 wrong answers of 3 the exit alert comes
    // in place of one that says 0 tries are left.
    if (EndIfOutOfTries()) return;
    // "That's wrong. Wrong answers: {0}. Tries left: {1}."
    UIManager::CreateCustomConfirmAlert(Lang::GetString("res_pedlar_07", mErrorCount, mMaxErrorCount - mErrorCount));
}

void ResPedLarVerifyController::OnAnswered(const SFSObject& reply) {
    if (reply.EnsureGetInt("result") != 1) return OnWrongAnswer(reply);
    // The time may have run out while the answer was on its way.
    for (const Weak<UIAlertView>& alert : {mQuestionView, mExitView})
        if (const Ref<UIAlertView> open = alert.Lock()) open->Close();
    ToastOf("res_pedlar_06");  // "That's right!"
    // Stops the timer as well, so the end of a question already answered can't throw him out.
    ResetData();
    if (const SFSArray rewards = reply.GetSFSArray("ra"); rewards.Size() > 0)
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
}

// Shows the exit alert itself when it returns true, so callers just stop. The counts are both 0
// when there is no question, which also gives true: call it only while one is open.
bool ResPedLarVerifyController::EndIfOutOfTries() {
    if (mErrorCount < mMaxErrorCount) return false;
    ShowExitGameView();
    return true;
}

void ResPedLarVerifyController::ShowExitGameView() {
    // Without this, each further tick would open another alert.
    mTimer.Dispose();
    // "The question wasn't answered. Please start the game again."
    const auto alert = UIManager::CreateCustomConfirmAlert(Lang::GetString("res_pedlar_08"), &PlatformHelper::Quit,
                                                           Lang::GetString("E100089"), {ViewLayer::Notice});  // "Quit"
    // A tap beside the alert and the Back key are both shut off, which leaves Quit. OnAnswered can
    // still close it through mExitView if a right answer arrives late.
    alert->SetClickBGClose(false);
    alert->SetSpecialCloseType(CloseTypeNone);
    mExitView = Weak<UIAlertView>(alert.Raw());
}

// With the end back at 0, the next question's end counts as a new one. The switch goes last, so
// whoever watches it finds the rest already cleared.
void ResPedLarVerifyController::ResetData() {
    mTimer.Dispose();
    mTriggerType = mMaxErrorCount = mErrorCount = VerifyEndTime = mReDisplayTime = 0;
    mEndsGame = false;
    VerifyQuestionContent.clear();
    VerifyRewards.clear();
    ResPedLarVerifyViewShowSwitch.SetValue(false);
}
