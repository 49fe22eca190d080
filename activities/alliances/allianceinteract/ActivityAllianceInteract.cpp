/*
 * Holds the state of the battery event, sends its requests and works out its red dots. The panel's
 * reply is parsed into ViewModel. A charge changes nothing there by itself: it raises
 * RefreshViewSubject, on which an open page requests the panel again. A claimed task is answered
 * with data for the model, while a claimed achievement is marked here. Each of these updates ends
 * in RefreshRedDots, which tells the page to redraw.
 */
#include "activities/alliances/allianceinteract/ActivityAllianceInteract.h"

#include "activities/alliances/allianceinteract/AllianceInteractView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/friends/SocialPlayerModel.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace AllianceInteract {

ACTIVITY_MAKER(ActivityAllianceInteract, AllianceInteractView)

namespace {

// It shows the alert itself, so a caller just returns on false.
bool CheckAlliance() {
    if (Me().IsInAlliance()) return true;
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::JoinAnAllianceFirst));
    return false;
}

// Live servers may add "errorParm", the values for the placeholders of the code's text. Ours doesn't.
void ShowRefusal(const SFSObject& reply) {
    const std::string params = reply.EnsureGetUtfString("errorParm");
    // "3|5" becomes the two values "3" and "5". They are views into params, which therefore has to
    // live until the text is formatted.
    const std::vector<std::string_view> each = Split(params, '|');
    UIManager::CreateConfirmAlert(
        FormatTexts(Lang::TextOrKey(reply.EnsureGetUtfString("errorCode")), {each.begin(), each.end()}));
}

}  // namespace

// The arguments follow the placeholders' numbers, not the sentence: the text starts with {1}, the
// limit for his own battery.
std::string ActivityAllianceInteract::GetTipStr() {
    // "Charge your battery {1} {1:time|times} a day, and call your..."
    return Lang::GetString("AllianceInteract_7", ViewModel.HelpLimitPerDay, ViewModel.RechargeLimitPerDay,
                           ViewModel.ReceiveHelpMax);
}

// The dot also tells him of a charge that brings no reward yet. It then goes out when he opens the page.
void ActivityAllianceInteract::OnAddPushCommandHandler() {
    // ViewModel still holds the state before the charge, so RefreshRedDots would bring nothing new
    // here. The bulb is set directly, and the next panel reply works it out properly.
    const auto onCharged = [this] {
        Info.Bulb.SetValue(true);
        RefreshViewSubject.OnNext();
    };
    AddPushHandler("push.sponsor.daily.point", {this, onCharged});
}

void ActivityAllianceInteract::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // The model is requested before any page is open, because the bulb depends on it.
    if (CanShow()) GetViewData();
}

// ---- requests ----

void ActivityAllianceInteract::GetViewData() {
    Request("sponsor.daily.panel").Loading().Send({this, &ActivityAllianceInteract::OnData});
}

// With charges left, RechargeSomeOne checks the alliance. With none left, say 3 of 3 used, the
// check has to come here, before help is offered, as SendMsgToAlliance doesn't make it.
void ActivityAllianceInteract::RechargeSelf() {
    if (ViewModel.CanRecharge()) return RechargeSomeOne(Me().Uid);
    if (!CheckAlliance()) return;
    // "You have charged as often as you...", "Ask for help"
    UIManager::CreateConfirmAlert(Lang::GetString("AllianceInteract_6"),
                                  {this, &ActivityAllianceInteract::SendMsgToAlliance},
                                  Lang::GetString("AllianceInteract_5"));
}

// Also used for his own battery, with his own uid. The new counts aren't taken from this reply;
// they come with the panel that an open page then requests.
void ActivityAllianceInteract::RechargeSomeOne(const std::string& uid) {
    if (!CheckAlliance()) return;
    const auto onCharged = [this] {
        ToastOf("alliance_wepaon_charge_succeed");
        RefreshViewSubject.OnNext();
    };
    Request("sponsor.daily.doing")
        .PutUtfString("uid", uid)
        .Waiting()
        .OnErrorDetail(&ShowRefusal)
        .Send({this, onCharged});
}

// The caller has to make sure that he is in an alliance.
void ActivityAllianceInteract::SendMsgToAlliance() {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    const auto tell = [](const char* key) { UIManager::CreateConfirmAlert(Lang::GetString(key)); };
    // With a last call at 1,000 and a pause of 60 seconds, 1,059 is refused and 1,060 goes
    // through. The start value 0 lets the first call pass.
    if (now - mLastRequestHelpTime < ViewModel.RequestHelpCD)
        return tell("AllianceInteract_8");  // "You have just asked..."
    UIManager::BackToUIMain();              // the chat opens over it
    // The first achievement not yet reached gives the call its numbers: at 15 of 30 it says 15
    // charges, and 15 more needed. Null means that no charge is needed any more.
    const auto next = ViewModel.FirstAchivement(EnumAllianceInteractRwdStatus::CantReceive);
    if (!next) return tell("AllianceInteract_12");  // "Your battery has all..."
    // "My battery has {0} {0:charge|charges} and needs..."
    const std::string call = Lang::GetString("AllianceInteract_9", next->Process, next->Target - next->Process);
    // The pause starts only if the chat took the call, so after a failure he can try again at
    // once.
    if (Systems().Chat()->CallAlliance(call, Chat::POST_TYPE_ALLIANCE_INTERACT)) mLastRequestHelpTime = now;
}

void ActivityAllianceInteract::GetTaskRwd() {
    if (!CheckAlliance()) return;
    // The reply goes to OnData, as the panel's does, and so replaces the task and refreshes the
    // dots.
    Request("sponsor.daily.take.mission")
        .PutUtfString("id", ViewModel.CurTask->Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityAllianceInteract::OnData}));
}

void ActivityAllianceInteract::GetAchivementRwd(const std::string& achivementId) {
    if (!CheckAlliance()) return;
    Request("sponsor.daily.take.achievement")
        .PutUtfString("id", achivementId)
        .Waiting()
        .Send(Rewarding("ra", {this, [this, achivementId] { OnAchievementClaimed(achivementId); }}));
}

// ---- replies ----

void ActivityAllianceInteract::OnData(const SFSObject& reply) {
    ViewModel.ParseFrom(reply);
    RefreshRedDots();
}

// The model is changed here rather than requested again. The list is sorted after the change,
// since FirstAchivement and the page rely on its order.
void ActivityAllianceInteract::OnAchievementClaimed(const std::string& achivementId) {
    for (const Ref<AllianceInteractAchivementModel>& achievement : ViewModel.AchivementList)
        if (achievement->Id == achivementId) achievement->Status = EnumAllianceInteractRwdStatus::Received;
    ViewModel.SortAchivements();
    RefreshRedDots();
}

void ActivityAllianceInteract::RefreshRedDots() {
    using enum EnumAllianceInteractRwdStatus;
    const EnumAllianceInteractRwdStatus task = ViewModel.CurTask->Status;
    // Once the task is claimed and no achievement is left to reach, charges he still has raise no
    // dot. With the task claimed and an achievement at 15 of 30, a free charge still does.
    const bool isAllReached = task == Received && !ViewModel.FirstAchivement(CantReceive);
    TaskRedPoint = !isAllReached && (task == CanReceive || ViewModel.CanRecharge());
    AchivementRedPoint = ViewModel.FirstAchivement(CanReceive) != nullptr;
    Info.Bulb.SetValue(TaskRedPoint || AchivementRedPoint);
    // Comes last, because the page reads the two flags as soon as it is told.
    ModelChanged.OnNext();
}

}  // namespace AllianceInteract
