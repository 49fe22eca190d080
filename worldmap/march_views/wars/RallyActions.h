#pragma once
// The player's actions in a rally. If one isn't possible, he is told why.

#include "worldmap/marches/rallies/MassMarchTeamModel.h"

namespace RallyActions {

// Whether its leader can send it off before its time.
struct EarlyStart {
    bool IsOffered = false;
    int32_t Count = 0;  // how often he can still do it today
};

EarlyStart EarlyStartOf(const MassMarchTeamModel& rally, int32_t now);
void StartEarly(const MassMarchTeamModel& rally);
void Dismiss(const MassMarchTeamModel& rally);

// `onSent` runs only at a raindrop: there he needs no troops, so the request is sent at once.
void Join(const Ref<MassMarchTeamModel>& rally, const Callback<>& onSent);
void Support(const MassMarchTeamModel& rally);
void Recall(const MassMarchTeamModel& rally);

// The player himself in the rally; none: he takes no part.
Ptr<MassMarchTeamMemberModel> PlayerIn(const MassMarchTeamModel& rally);

}  // namespace RallyActions
