#pragma once
// The state of the adventure that runs: its stage, its map and its soldiers. The event feeds them with each reply.

#include <set>

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "engine/reactive/ReactiveProperty.h"

namespace ToyAdventure {

class ToyAdventureDataProvider {
public:
    void ParseFrom(const SFSObject& data);  // missing fields keep their values
    void RefreshStageRedPoint();
    Ptr<const Toy_Adventure_BuffConfigLine> GetCurLevelCfg() const;

    int32_t Quality = 0, Level = 0;  // the stage of its tasks, below 0 after the last one; its level
    int32_t MaxEnergy = 0, ScoutEnergy = 0, FreeScoutNum = 0;
    ReactiveProperty<int32_t> Spd;  // energy a minute
    ReactiveProperty<int32_t> CurEnergy;
    ReactiveProperty<bool> MailRedPoint, TaskRedPoint, StageRedPoint;
    RefList<ToyAdventureBattleReportModel> BattleReportModels;
    RefList<ToyAdventureBuffModel> BuffModels;  // the newest first
};

class ToyAdventureMonsterDataProvider {
public:
    static constexpr int32_t MaxCellCount = 2;

    Subject<> Changed;

    void ParseFrom(const SFSObject& data);
    static std::vector<Ptr<const Toy_Adventure_MapConfigLine>> GetFloorCellList(int32_t floor);
    static std::vector<int32_t> GetNeighorList(int32_t id);  // at most six, in a tower of floors
    Ref<ToyAdventureMonsterModel> GetMonsterModel(int32_t id);
    bool IsSelfRange(int32_t id) const { return mReachableCells.contains(id); }  // he can scout and attack it
    int32_t GetMaxCellCount() const;
    bool IsMaxCellLimit() const;
    bool IsMinCellLimit() const;  // he has only one left, which he can't give up
    bool IsVictory(int32_t id);   // after a fight for the cell
    // When the state of a cell next ends, in world seconds; 0: never. An ally's occupation is left out: its end changes
    // nothing on the map.
    int32_t NextChange() const;

private:
    void OpenReachableCells();
    void OpenAround(int32_t id);
    int32_t CountOwn(EnumToyAdventureMonsterCellState lastState) const;

    std::map<int32_t, Ref<ToyAdventureMonsterModel>> mMonsterModels;  // by cell
    std::set<int32_t> mReachableCells;
    int32_t mExtraCellUntil = 0;  // until then he may hold one cell more
};

class ToyAdventureSoliderDataProvider {
public:
    ToyAdventureSoliderDataProvider();
    void SetArmy(const SFSObject& data);  // without "army" he has no soldiers
    void SetWoundArmy(const SFSObject& data);
    int32_t CountAll() const;
    bool HasWoundArmy() const;

    std::vector<ToyAdventureSoliderModel> SoliderModels;  // by their type
    int32_t CureSpeed = 0;                                // soldiers a minute
    int32_t CureEndTime = 0;                              // world seconds: all are healed
    ReactiveProperty<int32_t> BuffEndTime;                // likewise: until then they heal faster
};

}  // namespace ToyAdventure
