#pragma once
// What the march screen asks of the events in which the player fights with a fixed team. Find answers none while the server
// doesn't list the event.

#include "city/troops/formations/SavedMarchFormationInfo.h"
#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

struct SmileyTeam {
    static Ptr<SmileyTeam> Find() { return Unbuilt(); }
    Ref<SavedMarchFormationInfo> FormationInfo;
    void SendSaveTeamCommand(Callback<> onSaved) { Unbuilt(); }
};
