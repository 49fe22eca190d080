#pragma once
// The player's actions in a rally. If one isn't possible, he is told why.

#include "worldmap/marches/rallies/MassMarchTeamModel.h"

namespace RallyActions {

// Whether its leader can send it off before its time.
struct EarlyStart {
    bool IsOffered = false;
    int32_t Count = 0;  // how often; 0: not today
};

EarlyStart EarlyStartOf(const MassMarchTeamModel& rally, int32_t now);
void StartEarly(const MassMarchTeamModel& rally);
void Dismiss(const MassMarchTeamModel& rally);

void Join(const Ref<MassMarchTeamModel>& rally, const Callback<>& onSent);  // `onSent`: if he needs no troops for it
void Support(const MassMarchTeamModel& rally);
void GoHome(const MassMarchTeamModel& rally);

Ptr<MassMarchTeamMemberModel> OwnMemberOf(const MassMarchTeamModel& rally);  // on his side; none: he takes no part

}  // namespace RallyActions
