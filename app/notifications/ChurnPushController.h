#pragma once
// Reminders for a player who stays away: after two, five and ten days.

struct ChurnPushController {
    void
    AddChurnNotification();  // in place of those that wait, from the main building's level on that the server names
};
