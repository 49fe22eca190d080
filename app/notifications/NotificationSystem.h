#pragma once
// The phone's own reminders, for a player who is away. The phone gets each at once, as the game may end without a
// pause. When he returns, it forgets them, and when he leaves again, it gets those that are still due. A job that ends
// while he plays takes its reminder back; whether one that is due in that moment still appears is up to the phone.
//
//   Systems().Notification()->GetNotifyCtrl().SendNotification(NotifyIdProviderFactory::QueueIdProvider(type, index),
//                                                              text, secondsLeft);

#include <map>

#include "app/KelSystemManager.h"
#include "app/notifications/ChurnPushController.h"

enum class EnumUserPreference : int32_t;

// The subject of a reminder. Each feature has its own range of numbers. The player can switch off most kinds.
struct NotifyId {
    int32_t id;
    EnumUserPreference kind;
};
namespace NotifyIdProviderFactory {
NotifyId QueueIdProvider(int32_t queueType, int32_t queueIndex);
NotifyId RewardIdProvider(int32_t id);
NotifyId RtsIdProvider(int32_t id);
NotifyId BattleTroopIdProvider(int32_t id);
NotifyId OtherNotifyIdProvider(int32_t id);
}  // namespace NotifyIdProviderFactory

// The type is for the phone's side; so far it is always empty.
namespace LocalNotification {

int32_t PushNotification(int32_t noticeID, int32_t delaySeconds, const std::string& text, const std::string& type);
int32_t RepeatNotification(int32_t noticeID, int32_t delaySeconds, double intervalSeconds, const std::string& text,
                           const std::string& type);
void CancelNotification(int32_t noticeID);
void CancelAllNotification();
bool IsStartupFromNotification();  // the player tapped one

}  // namespace LocalNotification

class NotificationSystem;

class NotifyCtrl : public KelSystemController<NotificationSystem> {
public:
    using KelSystemController::KelSystemController;

    // Without `cancelOldNotify` the phone isn't told that the earlier one of this subject is void.
    void SendNotification(const NotifyId& notify, const std::string& content, int64_t notifyTillSeconds,
                          bool cancelOldNotify = true);
    void CancelQueueNotify(const NotifyId& notify) { CancelNotify(notify.id); }  // of any kind
    void CancelNotify(int32_t notifyId);
    void SendPendingAgain();
    void ForgetPending() { mPending.clear(); }

private:
    struct Pending {
        NotifyId notify;
        std::string content;
        int64_t due;  // world seconds
    };
    std::map<int32_t, Pending> mPending;  // by id
};

class NotificationSystem : public KelBaseSystem {
public:
    explicit NotificationSystem(KelSystemManager& manager);

    NotifyCtrl& GetNotifyCtrl() { return *mNotify; }
    ChurnPushController ChurnPushCtrl;
    void ClearNotification() { LocalNotification::CancelAllNotification(); }

    void OnUnloaded() override {  // the next login may be another player's
        ClearNotification();
        mNotify->ForgetPending();
    }
    void OnSystemPaused() override { mNotify->SendPendingAgain(); }
    void OnSystemResumed() override { ClearNotification(); }

private:
    Ref<NotifyCtrl> mNotify;
};
