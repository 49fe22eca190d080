#pragma once
// Reminders for a player who stays away.

#include "engine/core/Unbuilt.h"

struct ChurnPushController {
    void AddChurnNotification() { Unbuilt(); }
};
