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
    void SendLadderMarchCommand(const MarchContext& team, Callback<> onSaved) { Unbuilt(); }
    void SetHasTroop(bool hasTroop) { Unbuilt(); }
};

// Each marks its event as having troops before it calls back.
inline void SendPeakBattleSetTroopsCommand(const MarchContext& team, int64_t power, Callback<> onSaved) { Unbuilt(); }
inline void SendSetSinglePVPTroopsCommand(const MarchContext& team, int64_t power, Callback<> onSaved) { Unbuilt(); }

struct WorldArenaMessage_RefreshTeamView {
    int32_t Index;
};

struct WorldArenaLineUp {
    static Ptr<WorldArenaLineUp> Find() { return Unbuilt(); }
    static SFSObject ParamsForTeam(const MarchContext& team, int32_t index, int64_t power) { return Unbuilt(); }
    bool IsClientChangeTeamData = false;
    void ParseTeamModel(int32_t index, const SFSObject& team) { Unbuilt(); }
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
    static SFSObject ParamsForTeam(const MarchContext& team) { return Unbuilt(); }
    Ref<SavedMarchFormationInfo> FormationInfo;
    void SendSaveTeamCommand(Callback<> onSaved) { Unbuilt(); }
};
