#pragma once
// A march that is on its way to the player, as far as the watchtower reads it.

#include <string>
#include <vector>

#include "worldmap/marches/MarchDetailModel.h"

struct EnemyAirForceEquip {
    std::string SpecID;
    int32_t SLevel = 0;
    std::vector<std::string> Idts;
};

class EnemyModel : public Counted {
public:
    std::string Uuid, Uid, Name, Abbr, AllianceId, Pic;
    int32_t PicVer = 0, Level = 0, TurkeyTurn = 0;
    int32_t Type = 0;     // EnumMarchMethodType
    int32_t DefType = 0;  // EnumTileType of its target
    int64_t LocationId = 0;
    int64_t ArrivalTime = 0, MarchTime = 0;  // milliseconds
    std::vector<HeroesModel> Heros;
    std::vector<std::string> AirForceSciences, AirForceTetrisList;
    std::vector<EnemyAirForceEquip> AirForceEquipList;
};
