#pragma once
// An approaching march, as far as the watchtower reveals it.

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "worldmap/marches/MarchDetailModel.h"

// A piece of its plane's equipment.
struct EnemyAirForceEquip {
    std::string SpecID;
    int32_t SLevel = 0;             // to which it is strengthened
    std::vector<std::string> Idts;  // ids of its rolled effects

    void ParseFrom(const SFSObject& data);
};

// A further troop that marches with it.
struct EnemyTeam {
    std::string MonsterID, Name, Asn, Pic;
    int32_t Level = 0, TotalTroops = 0;
    std::vector<SoldiersModel> Soldiers;

    void ParseFrom(const SFSObject& data);
};

class EnemyModel : public ISFSModel {
public:
    std::string Uuid, TeamId;
    int32_t Type = 0;                               // EnumMarchMethodType
    int32_t DefType = 0;                            // EnumTileType of its target
    int64_t LocationId = 0, DefenceLocationId = 0;  // where it comes from, and what it attacks
    int64_t ArrivalTime = 0, MarchTime = 0;         // when it arrives, and how long its whole way takes: milliseconds
    int32_t CreateTime = 0;                         // seconds

    // ---- its owner ----
    std::string Uid, Name, Abbr, AllianceId, Pic;
    int32_t PicVer = 0, Level = 0;
    int64_t Power = 0;
    int32_t TurkeyTurn = 0, MonsterCount = 0;  // of an event's attack: its wave, and how many monsters

    // ---- its troops ----
    int32_t TotalTroops = 0;
    std::vector<SoldiersModel> Soldiers;
    std::vector<EnemyTeam> Teams;
    std::vector<HeroesModel> Heros;
    bool BlockHero = false;  // they aren't to be shown; our game server never asks for that
    std::vector<EnemyAirForceEquip> AirForceEquipList;

    // ---- these are empty after an update without them ----
    std::vector<std::string> AirForceSciences, AirForceTetrisList;
    OrderedMap<int32_t, int32_t> Science;
    // Nothing reads these three lines.
    OrderedMap<std::string, int32_t> Generals;
    OrderedMap<int32_t, int32_t> Talents, TradeRes;
    std::vector<int32_t> Abilitys;

    void ParseFrom(const SFSObject& data) override;
};

// The turkeys of an event come in three waves, whose numbers stand in place of a player's uid.
bool IsTurkeyWave(std::string_view uid);
std::string TurkeyHeadOf(std::string_view uid);  // the wave's sprite; empty for anybody else
