#pragma once
// The shield that the server raises each day at a time that the player has booked.

#include "engine/core/Callback.h"
#include "engine/reactive/Subject.h"

class SFSObject;

class AppointmentProtectData : public Counted {
public:
    static constexpr int32_t AppointmentProtectTime = 8;  // hours that it lasts

    bool AutoSet = false;  // he hasn't chosen a time
    bool CurStatus = true;
    int64_t LocalAppointmentTime = 0;  // world seconds plus the zone's offset: read as UTC, it is what his clock shows
    int64_t LimitTime = 0;             // world seconds before which he can't choose another
    Subject<> Changed;

    void Init(const SFSObject& data);

    // Each changes the booking at its reply. The default time is shown at once.
    void BookDefaultTime();
    void BookTime(int64_t worldTimeInSec, Callback<> onBooked);
    void Switch(bool on);

private:
    void SendSetTimeCommand(int64_t worldTimeInSec, bool isAuto, Callback<> onBooked);
};
