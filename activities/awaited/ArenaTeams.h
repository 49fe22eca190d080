#pragma once
// What the march screen asks of the events in which the player fights with a fixed team. Find answers none while the server
// doesn't list the event.

#include "city/troops/formations/FormationInitializers.h"
#include "city/troops/formations/SavedMarchFormationInfo.h"
#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class MarchContext;

struct LadderTeam {
    static Ptr<LadderTeam> Find() { return Unbuilt(); }
    void SetHasTroop(bool hasTroop) { Unbuilt(); }
};

struct WorldArenaMessage_RefreshTeamView {
    int32_t Index;
};

struct WorldArenaLineUp {
    static Ptr<WorldArenaLineUp> Find() { return Unbuilt(); }
    bool IsClientChangeTeamData = false;
    Ptr<SavedMarchFormationInfo> Team(int32_t index) { return Unbuilt(); }
    bool IsTeamValid() const { return Unbuilt(); }  // each of them
    void SendSaveTeamCommand(Callback<> onSaved) { Unbuilt(); }
};

class WorldArenaBattleFormationInitializer : public SavedFormationInitializer {
public:
    using SavedFormationInitializer::SavedFormationInitializer;
    void InitArmies(FormationContext& context) override { Unbuilt(); }
};

class WorldArenaViewFormationInitializer : public SavedFormationInitializer {
public:
    using SavedFormationInitializer::SavedFormationInitializer;
    void InitArmies(FormationContext& context) override { Unbuilt(); }
};

struct SmileyTeam {
    static Ptr<SmileyTeam> Find() { return Unbuilt(); }
    Ref<SavedMarchFormationInfo> FormationInfo;
    void SendSaveTeamCommand(Callback<> onSaved) { Unbuilt(); }
};
