#pragma once
// Reminders for a player who stays away: after two, five and ten days.

struct ChurnPushController {
    void AddChurnNotification();  // replaces the pending ones; needs the main building's level set by the server
};
