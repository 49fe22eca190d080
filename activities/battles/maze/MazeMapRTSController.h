#pragma once
// The troops of the maze: wounds stay, dead heroes can't fight again, and chests make the troops stronger.

#include "battle/modes/RTSWoundedTroops.h"
#include "heroes/core/HeroCardInfo.h"

namespace Maze {

// Its numbers are the rows of Rts_Maze_BuffConfig.
enum class EnumMazeBuffType {
    INFANTRY_HP_ADD = 0,
    INFANTRY_DAMAGE_ADD = 1,
    CAVALRY_HP_ADD = 2,
    CAVALRY_DAMAGE_ADD = 3,
    ARCHER_HP_ADD = 4,
    ARCHER_DAMAGE_ADD = 5,
    CAT_HP_ADD = 6,  // CAT: artillery
    CAT_DAMAGE_ADD = 7,
    ALL_HP_AD = 8,
    ALL_DAMAGE_ADD = 9,
};

struct RTSMazeBuffItemModel {
    int32_t Id = 0;  // among those that a chest offers
    EnumMazeBuffType BuffType = EnumMazeBuffType::INFANTRY_HP_ADD;
    float BuffValue = 0;  // percent

    void ParseFrom(const SFSObject& data) { data.Read("id", Id).Read("type", BuffType).Read("value", BuffValue); }
};

class MazeMapRTSController : public Counted, public RTSSavesWounds {
public:
    MazeMapRTSController();
    static Ptr<MazeMapRTSController> OfActivity();         // none without the event
    static bool IsHeroDeath(const std::string& heroUuid);  // false without the event

    RTSWoundedTroops TroopData;                   // of those who have fought
    std::vector<RTSMazeBuffItemModel> BuffDatas;  // one of each type

    void ParseFrom(const SFSObject& data);  // replaces both
    void AddBuffData(EnumMazeBuffType type, float value);
    void RecoverAllTroops() { TroopData.TroopConfigs.clear(); }

    std::vector<RTSWoundedTroops::HeroData> GetAllHeroData() const;  // all his heroes, the dead last
    static int32_t GetHeroMaxPowerAVGLevel();                        // of his best heroes: sets the difficulty

    // ---- for its battles ----
    float GetAttackBuffValue(const HeroCardInfo& hero) const { return SumOfBuffs(hero, /*ofAttack=*/true); }
    float GetHpBuffValue(const HeroCardInfo& hero) const { return SumOfBuffs(hero, /*ofAttack=*/false); }
    void ResetTroopData();  // keeps what is left of those who fight
    SFSObject CreateAttackerConfigData(bool isWin);

private:
    void ResetAttackerConfigs();
    float SumOfBuffs(const HeroCardInfo& hero, bool ofAttack) const;

    DisposableGroup mDisposables;
};

}  // namespace Maze
