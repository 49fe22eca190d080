/*
 * Schedules the reminders for an absent player through NotifyCtrl, if a client switch and the
 * level of his main building allow it.
 */
#include "app/notifications/ChurnPushController.h"

#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"

void ChurnPushController::AddChurnNotification() {
    struct Reminder {
        int32_t id, days;  // any id that no other reminder has
        const char* text;
    };
    constexpr Reminder reminders[] = {
        {2222, 2, "pushforlogin01"}, {3333, 5, "pushforlogin02"}, {4444, 10, "pushforlogin03"}};
    const int32_t neededLevel = Tuning().Switch.ClientSwitches.ChurnPushSwitch;  // 0: nobody is reminded
    if (neededLevel == 0 || BaseLevel() < neededLevel) return;
    // The ids are fixed and SendNotification() cancels the earlier reminder of an id by default,
    // so each call starts the two, five and ten days anew.
    for (const Reminder& reminder : reminders)
        Systems().Notification()->GetNotifyCtrl().SendNotification(
            NotifyIdProviderFactory::OtherNotifyIdProvider(reminder.id), Lang::GetString(reminder.text),
            reminder.days * TimeHelper::ONE_DAY);
}
