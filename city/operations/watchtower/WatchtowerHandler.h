#pragma once
// Marches on their way to the player, as far as his watchtower reveals them.

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/core/OrderedMap.h"
#include "heroes/core/skills/SkillValues.h"

class AirplaneEquipInfo;
class EnemyModel;

// A row of the list.
struct EnemyInfoCellData {
    Ref<EnemyModel> Model;
    std::string Name, Pic;
    std::string TitleLabel0, TitleLabel1;  // only for a rally
    std::string TimeLabel;                 // only for other marches: their kind
    bool IsWarning = false;                // colour of TimeLabel
    bool IsTicking = false;                // false: the bar is empty and shows ProgressBarStr
    std::string ProgressBarStr;
};

struct EnemyInfoDetailData {
    using Effects = OrderedMap<std::string, std::string>;  // names with their values: "+5%"
    struct Equip {
        int32_t EquipID = 0, StrengthenLv = 0;
        std::string Serie;
        Effects EquipDict;
    };

    Ref<EnemyModel> Model;
    std::string EnemyName, EnemyMarchInfo, Pos;
    int32_t EnemyLevel = 0;
    bool IsWarning = false;  // the colour of EnemyMarchInfo
    SkillValues HeroEffectList;
    std::vector<std::pair<std::string, std::string>> AirForceScienceList;
    std::vector<Effects> AirForceTetrisList, AirForceEquipSerieList;
    std::vector<Equip> AirForceEquipList;
};

struct TurkeyComingAttackData {
    bool IsStarted = false;
    std::string TurkeyName;  // the wave that came last; empty before the first
    int64_t AttackTime = 0;  // of the next wave, in world seconds; 0 before the first, which isn't announced
    bool WasLast = false;    // no wave comes any more
};

class BuildOperationWatchtowerHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    // What a tower can reveal. Its first para lists these numbers, and others from 2 to 11: where the attacker is,
    // and in EnemyInfoDetailView.cpp the arrival, troops and research.
    enum ShowFlag {
        SHOWFLAG_Attacker = 1,
        SHOWFLAG_Countdown = 3,
        SHOWFLAG_HeroLevel = 20,
        SHOWFLAG_HeroRank = 21,
        SHOWFLAG_AirplaneScience = 22,
        SHOWFLAG_AirplanePlugin = 23,
        SHOWFLAG_HeroSpec = 24,
        SHOWFLAG_AirplaneEquip = 25
    };

    void ShowWatchtowerView(Ptr<BuildingModel> model);
    void ShowEnemyDetailInfo(const EnemyInfoCellData& data);
    bool IsContains(int32_t flag) const { return IsContains(flag, mBuildingKey); }  // for the tower opened last
    static bool IsContains(int32_t flag, int32_t buildKey);

    std::vector<EnemyInfoCellData> GetEnemyInfoCellDataList() const;
    EnemyInfoDetailData GetEnemyInfoDetailData(const Ref<EnemyModel>& enemy) const;
    static Ref<AirplaneEquipInfo> GetAirplaneEquip(const std::string& equipID, int32_t sLevel);  // to show its card
    static TurkeyComingAttackData GetTurkeyComingActivityData();
    static Ptr<struct ScienceModel> GetScienceModelByID(int32_t scienceID);  // also for an enemy's research

private:
    EnemyInfoCellData RowOf(const Ref<EnemyModel>& enemy) const;
    bool RevealsPosition() const;  // the tower opened last tells where the enemy is

    int32_t mBuildingKey = 0;
};
