/*
 * Schedules reminders on the phone and remembers them in NotifyCtrl, by id. A reminder passes from
 * its feature through SendNotification(), which stores it with its due time and hands it to the
 * phone if the player's preferences allow. SendPendingAgain() runs the stored ones through the
 * same path, so preferences changed meanwhile take effect.
 */
#include "app/notifications/NotificationSystem.h"

#include <algorithm>
#include <limits>

#include "engine/device/PhoneBridge.h"
#include "foundation/utils/time/TimeHelper.h"
#include "settings/PreferenceTypes.h"

using Kind = EnumUserPreference;

// Type 3 with index 2 gives 1000302. The index must stay below 100, or it runs into the numbers of
// the next type.
NotifyId NotifyIdProviderFactory::QueueIdProvider(int32_t queueType, int32_t queueIndex) {
    return {1'000'000 + queueType * 100 + queueIndex, Kind::UpgradeTrain};
}
NotifyId NotifyIdProviderFactory::RewardIdProvider(int32_t id) { return {2'000'000 + id, Kind::Reward}; }
NotifyId NotifyIdProviderFactory::RtsIdProvider(int32_t id) { return {3'000'000 + id, Kind::Rts}; }
NotifyId NotifyIdProviderFactory::BattleTroopIdProvider(int32_t id) { return {4'000'000 + id, Kind::BattleTroop}; }
// Kind::None has no switch of its own: only CloseAll holds these reminders back.
NotifyId NotifyIdProviderFactory::OtherNotifyIdProvider(int32_t id) { return {5'000'000 + id, Kind::None}; }

// ---- the phone's side ----

namespace {
JsonValue Phone(const char* method, const BridgeArguments& arguments = {}) {
    return PhoneBridge::Call("com.petrel.notifylib.GameActivity", method, arguments);
}
}  // namespace

int32_t LocalNotification::PushNotification(int32_t noticeID, int32_t delaySeconds, const std::string& text,
                                            const std::string& type) {
    Phone("PushNotification", {noticeID, delaySeconds, text, type});
    return noticeID;
}
int32_t LocalNotification::RepeatNotification(int32_t noticeID, int32_t delaySeconds, double intervalSeconds,
                                              const std::string& text, const std::string& type) {
    // The interval goes last and loses its fraction: 90.5 becomes 90.
    Phone("RepeatNotification", {noticeID, delaySeconds, text, type, static_cast<int32_t>(intervalSeconds)});
    return noticeID;
}
void LocalNotification::CancelNotification(int32_t noticeID) { Phone("CancelNotification", {noticeID}); }
void LocalNotification::CancelAllNotification() { Phone("CancelAllNotification"); }
bool LocalNotification::IsStartupFromNotification() { return Phone("IsStartupFromNotification").ToBool(); }

// ---- the game's side ----

void NotifyCtrl::SendNotification(const NotifyId& notify, const std::string& content, int64_t notifyTillSeconds,
                                  bool cancelOldNotify) {
    // Comes before the check of the delay, so sending with a time of 0 or less still takes the old
    // reminder back.
    if (cancelOldNotify) CancelNotify(notify.id);
    // The phone gets the delay as 32 bits, so a longer one is cut to the largest value instead of
    // wrapping to a negative one.
    const int64_t delay = std::min<int64_t>(notifyTillSeconds, std::numeric_limits<int32_t>::max());
    if (delay <= 0) return;
    // Also while he has switched them off: he may want them again before it is due.
    mPending.insert_or_assign(notify.id, Pending{notify, content, TimeHelper::GetWorldTimestampInSec() + delay});
    if (GetPreferValue(Kind::CloseAll)) return;
    if (notify.kind != Kind::None && !GetPreferValue(notify.kind)) return;
    LocalNotification::PushNotification(notify.id, static_cast<int32_t>(delay), content, "");
}

// Both places must forget the id: if it stayed in mPending, SendPendingAgain() would bring the
// reminder back.
void NotifyCtrl::CancelNotify(int32_t notifyId) {
    mPending.erase(notifyId);
    LocalNotification::CancelNotification(notifyId);
}

void NotifyCtrl::SendPendingAgain() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The remaining time is computed anew: due at 1000, a reminder gets 300 seconds at 700. At
    // 1300 it gets -300, which removes it without sending.
    for (const auto& [id, each] : std::map(mPending))  // a copy, as sending removes and adds entries
        SendNotification(each.notify, each.content, each.due - now);
}

NotificationSystem::NotificationSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    mNotify = AddController<NotifyCtrl>(this);
}
