#pragma once
// The phone's own reminders: they show while the player is away, and none is left when he comes back.
//
//   Systems().Notification()->Notify().SendNotification(QueueNotifyId(type, index), text, secondsLeft, true);

#include "app/KelSystemManager.h"

enum class EnumUserPreference : int32_t;

// What a reminder is about: each feature's numbers have a range of their own. The player may switch off most kinds.
struct NotifyId {
    int32_t id;
    EnumUserPreference kind;
};
NotifyId QueueNotifyId(int32_t queueType, int32_t queueIndex);
NotifyId RewardNotifyId(int32_t id);
NotifyId RtsNotifyId(int32_t id);
NotifyId BattleTroopNotifyId(int32_t id);
NotifyId OtherNotifyId(int32_t id);

namespace LocalNotification {

int32_t PushNotification(int32_t noticeID, int32_t delaySeconds, const std::string& text, const std::string& type);
int32_t RepeatNotification(int32_t noticeID, int32_t delaySeconds, double interval, const std::string& text,
                           const std::string& type);
void CancelNotification(int32_t noticeID);
void CancelAllNotification();
bool IsStartupFromNotification();  // the player tapped one

}  // namespace LocalNotification

class NotificationSystem;

class NotifyCtrl : public KelSystemController<NotificationSystem> {
public:
    using KelSystemController::KelSystemController;

    void SendNotification(const NotifyId& notify, const std::string& content, int64_t notifyTillSeconds,
                          bool cancelOldNotify);
    void CancelNotify(int32_t notifyId) { LocalNotification::CancelNotification(notifyId); }
};

class NotificationSystem : public KelBaseSystem {
public:
    explicit NotificationSystem(KelSystemManager& manager);

    NotifyCtrl& Notify() { return *notify; }
    void ClearNotification() { LocalNotification::CancelAllNotification(); }

    void OnUnloaded() override { ClearNotification(); }
    void OnSystemResumed() override { ClearNotification(); }

private:
    Ref<NotifyCtrl> notify;
};
