/*
 * Holds the booking of the daily shield and sends the player's changes to the server. The server's
 * times are in milliseconds, the fields here in seconds. Replies update the fields first and fire
 * Changed last, so listeners see a complete booking.
 */
#include "effects/status/AppointmentProtectData.h"

#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"

void AppointmentProtectData::Init(const SFSObject& data) {
    const SFSObject booking = data.GetSFSObject("order_shield");
    // Data without a booking leaves the former one in place and fires nothing.
    if (!booking) return;
    booking.Read("auto", AutoSet).Read("on", CurStatus);
    LocalAppointmentTime = TimeHelper::Utc2LocalTimeByDaylightOffset(booking.EnsureGetLong("time") / DateTime::Second);
    // Kept without the zone's offset, unlike the appointment time, because it is a world time.
    LimitTime = booking.EnsureGetLong("et") / DateTime::Second;
    Changed.OnNext();
}

void AppointmentProtectData::BookDefaultTime() {
    constexpr int64_t secondsBeforeMidnight = 30 * TimeHelper::ONE_MINUTE;
    // Half an hour before the next day begins, which is 23:30.
    const int64_t start = TimeHelper::GetTomorrowTimeInSec() - secondsBeforeMidnight;
    LocalAppointmentTime = TimeHelper::Utc2LocalTimeByDaylightOffset(start);
    SendSetTimeCommand(start, /*isAuto=*/true, nullptr);
}

void AppointmentProtectData::BookTime(int64_t worldTimeInSec, Callback<> onBooked) {
    SendSetTimeCommand(worldTimeInSec, /*isAuto=*/false, std::move(onBooked));
}

void AppointmentProtectData::SendSetTimeCommand(int64_t worldTimeInSec, bool isAuto, Callback<> onBooked) {
    constexpr int64_t secondsUntilNextChoice = 12 * TimeHelper::ONE_HOUR;
    const auto onReply = [=, this] {
        // Only a time that he chose himself starts the wait: booked at world second 1000000, it
        // ends at 1043200. The default time leaves the former limit alone.
        if (!isAuto) LimitTime = TimeHelper::GetWorldTimestampInSec() + secondsUntilNextChoice;
        LocalAppointmentTime = TimeHelper::Utc2LocalTimeByDaylightOffset(worldTimeInSec);
        AutoSet = isAuto;
        // Booking a time also turns the shield on, even if it was switched off before.
        CurStatus = true;
        Changed.OnNext();
        onBooked();
    };
    Command("set.order.shield.time")
        .PutLong("time", worldTimeInSec * DateTime::Second)
        .PutBool("auto", isAuto)
        .Waiting()
        .Send({this, onReply});
}

void AppointmentProtectData::Switch(bool on) {
    // Nothing changes until the reply arrives, so the old state stays visible while the command is
    // under way.
    const auto onReply = [this, on] {
        CurStatus = on;
        AutoSet = false;  // or the default would turn it on again
        Changed.OnNext();
    };
    Command("set.order.shield.status").PutBool("on", on).Waiting().Send({this, onReply});
}
