#pragma once
// The purpose of a formation: a march, a saved formation, or an event's team.

#include <string>

#include "config/types/ResourceType.h"
#include "engine/core/Ref.h"
#include "worldmap/MarchMethodType.h"

class BaseTileModel;

class MarchParams : public Counted {
public:
    // ---- a march ----
    Ref<BaseTileModel> DstTileModel;  // null for formations and teams
    EnumMarchMethodType MarchMethod = EnumMarchMethodType::MethodBattle;
    int32_t RallyTimeIndex = 0;  // how long a new rally waits: the choice, from 1
    int32_t RallyTime = 0;       // the same in minutes
    bool IsStrongRally = false;  // its leader's bonuses reach all its troops
    std::string TeamID;          // the rally to join
    int32_t MaxSoldier = 0;      // the target's limit; 0: any number

    // ---- what follows from its target ----
    bool TargetIsResourceTile = false, IsOtherPlayer = false;
    EnumWorldResourceType TargetResourceType{};
    int32_t LeftResouceNumber = 0;

    // ---- formations and teams ----
    bool IsEditFormation = false;
    int32_t FormationIndex = 0;  // the one to edit or use; 0: none
    bool IsLadderMarch = false, IsPeakBattle = false, IsSinglePVP = false, IsSmileBattle = false;
    bool IsWorldArenaBattle = false, IsWorldArenaView = false;  // to edit; only to view

    void InitProperty();  // once DstTileModel is set; replaces LeftResouceNumber for an alliance's mine
    bool IsGathering() const { return TargetIsResourceTile && !IsOtherPlayer; }
    bool IsWorldArena() const { return IsWorldArenaBattle || IsWorldArenaView; }
    bool IsEventTeam() const { return IsLadderMarch || IsPeakBattle || IsSinglePVP || IsSmileBattle || IsWorldArena(); }
};
