#pragma once
// What the server sends about a toy adventure: the team, the cells of its map, the soldiers, reports, events and tasks.

#include "activities/framework/views/ActivityRewardItem.h"
#include "config/combat/MiniGameTables.h"
#include "net/data/SFSObject.h"
#include "ui/windows/SmallMoreDetail.h"

namespace ToyAdventure {

NAMED_ENUM(EnumToyAdventureState, None = 0, Creator = 1, Join = 2, InAdventure = 3)
// By the order of the rows in Toy_Adventure_ArmyConfig, not by their ids.
NAMED_ENUM(EnumToyAdventureSoliderType, None = -1, Solider = 0, Tank = 1, Plane = 2)
// None: he can't reach it; Lock would mean the same, but nothing sets it. Attacking: it was attacked in vain, and its
// monster recovers.
enum class EnumToyAdventureMonsterCellState { None, Lock, Unlock, Attacking, UnderOccupation, Occupied, GivingUp };
enum class EnumToyAdventureMonsterCellOwner { None, Self, Alliance };
NAMED_ENUM(EnumRandomAction, NONE = -1, CURE_ALL_ARMY = 0, ADD_ARMY = 1, ADD_ENERGY = 2, ADD_SCORE_COUNT = 3,
           ADD_ENERGY_PRODUCE_SPEED = 4, ADD_METAL_LEVEL = 5, ADD_MAX_GRID_COUNT = 6, ADD_CURE_SPEED = 7)

std::string CellTitle(const Toy_Adventure_MapConfigLine& cell);
std::string SoliderTypeName(EnumToyAdventureSoliderType type);
std::string GetQualityName(int32_t quality);
std::string GetRandomEventName(EnumRandomAction type, const std::string& para);

// ---- the team ----

struct ToyAdventureTeamMember : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Uid;  // empty: a free place
    std::string Name;
    int32_t Pic = 0, Pic_ver = 0, HqLv = 0;
    bool IsLeader = false;
};

struct ToyAdventureTeam : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string TeamUid;    // that of its leader
    bool IsMyTeam = false;  // he leads it
    RefList<ToyAdventureTeamMember> Members;
};

// ---- the map ----

struct ToyAdventureMonsterModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    // Recovering, being occupied or being given up: each of them lasts until its time below.
    EnumToyAdventureMonsterCellState GetState() const;
    bool IsHeld() const;       // occupied, being occupied or being given up
    int32_t PhaseEnd() const;  // world seconds; 0 for a state without an end

    int32_t Id = 0;
    EnumToyAdventureMonsterCellState State{};
    EnumToyAdventureMonsterCellOwner Owner{};
    EnumToyAdventureSoliderType SoliderType = EnumToyAdventureSoliderType::None;  // none: it wasn't scouted
    int32_t SoliderNum = 0, Blood = 100;                        // Blood: the monster's health in percent
    int32_t OccupiedTime = 0, GiveUpTime = 0, RecoverTime = 0;  // ends, in world seconds
    std::string Name;                                           // of the player who holds it
};

// ---- soldiers, and what befell them ----

struct ToyAdventureSoliderModel {
    EnumToyAdventureSoliderType Id{};
    Ptr<const Toy_Adventure_ArmyConfigLine> Config;
    int32_t CurSolider = 0, WoundSolider = 0;
    int32_t SelectedSolider = 0;  // on the screen that sends or exchanges them
};

struct ToyAdventureBattleReportModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsVictory() const { return MonsterBlood == 0; }

    int32_t Id = 0, Level = 0;  // the cell, and the level that his stage had
    int64_t CreateTime = 0;     // world seconds
    EnumToyAdventureSoliderType MonsterType{};
    int32_t MonsterRemain = 0, MonsterBlood = 0;                 // how many are left, and their health in percent
    std::map<int32_t, int32_t> Buff;                             // percents: 3 for attack, 4 for defence, 5 for life
    std::map<int32_t, int32_t> SoliderSurvival, SoliderWounded;  // by their type
};

struct ToyAdventureBuffModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("id", Type).Take("t", Time).Take("p", Para); }

    EnumRandomAction Type = EnumRandomAction::NONE;
    int32_t Time = 0, Para = 0;  // when it happened, in world seconds; the number in its text
};

// ---- tasks ----

struct ToyAdventureTaskModel : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;
    bool CanReceive() const { return !Received && Progress >= Target; }

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rwd; }

    std::string TaskId, LangId, Param;
    int32_t TaskType = 0, Target = 0, Progress = 0;
    bool Received = false;
    ItemPresenterInfoList Rwd;
};

struct ToyAdventureTaskViewModel {
    void ParseFrom(const SFSObject& data);
    bool IsAllReceived() const;
    bool IsOver() const { return CurLv < 0; }  // the last stage's reward was taken

    int32_t CurLv = 0;  // 1 to 4
    ItemPresenterInfoList StageRwd;
    RefList<ToyAdventureTaskModel> Tasks;
};

// What each level of the stage adds.
class ToyAdventureStagePreviewAnalyzor : public IContentAnalyzor {
public:
    ToyAdventureStagePreviewAnalyzor();
    const std::string& Title() const override { return mTitle; }
    SmallMoreDetailItemDataList Analysis() const override;

private:
    std::string mTitle;
};

}  // namespace ToyAdventure
