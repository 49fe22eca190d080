#pragma once
// The armband, which raises its hero's power and skills. It is fed with materials, and climbs levels within stages.

#include "config/combat/HeroTables.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"

class AbsSkill;
class HeroCardInfo;
class HeroMaterialCardInfo;
class SFSObject;

struct HeroArmbandSyncInfo {
    ReactiveProperty<int32_t> Level{1}, Stage{1}, Exp{0};  // the experience is that within the level
};

class HeroArmband : public Counted {
public:
    HeroArmband() : Config(GetConfigLine(1, 1)) {}

    HeroArmbandSyncInfo SyncInfo;
    Ptr<const ArmbandConfigLine> Config;  // none where the table ends

    int32_t Stage() const { return SyncInfo.Stage.Value(); }
    int32_t Level() const { return SyncInfo.Level.Value(); }
    int32_t Exp() const { return SyncInfo.Exp.Value(); }
    int32_t OverallLevel() const { return Level() + (Stage() - 1) * 10; }  // ten in each stage
    float GetCurExpProcess() const;

    void ParseFrom(const SFSObject& hero);
    void SetArmband(int32_t stage, int32_t level, int32_t exp);

    static std::span<const ArmbandConfigLine* const> GetLineListByStage(int32_t stage);
    static Ptr<const ArmbandConfigLine> GetConfigLine(int32_t stage, int32_t level);
};

// One of the player's materials, and how many of it are picked.
struct ArmbandMaterial {
    Ref<HeroMaterialCardInfo> Card;
    int32_t Amount = 0;
    bool operator==(const ArmbandMaterial&) const = default;
};
using ArmbandMaterials = std::vector<ArmbandMaterial>;

namespace HeroArmbandSpec {

bool CheckHeroIllegal(Ptr<HeroCardInfo> hero);                  // the hero is neither the player's nor on trial
Ref<HeroArmband> GetArmbandInfo(int32_t stage, int32_t level);  // one for show
bool IsArmbandFilter(const AbsSkill& skill);                    // the armband doesn't raise it
// With 1, the fraction by which it raises the hero's power where that is shown; HeroCardInfo::Power leaves it out. Else
// the percentage for the skills, and in battles that the player fights also for the troops' attack and life.
float GetSkillAddValue(Ptr<HeroArmband> armband, int32_t power);
float SkillPercent(Ptr<HeroArmband> armband);  // that percentage
float PowerFactor(Ptr<HeroArmband> armband);   // 1 without one, as the next
float SkillFactor(Ptr<HeroArmband> armband);
std::string StageName(const HeroArmband& armband);  // "Silver " or "Gold ", to be followed by the level

// ---- limits ----
Ptr<const ArmbandConfigLine> GetMaxStageLevelConfigLine();  // the last of all
int32_t GetMaxStage();
int32_t GetCurStageMaxLevel(Ptr<HeroArmband> armband);
int32_t GetUpgradeMaxLevel(const HeroCardInfo& hero);  // that the hero's level allows
int32_t GetMaxLevelNeedExp(const HeroCardInfo& hero);

// ---- feeding ----
ArmbandMaterials GetMaterials_UpLv(HeroCardInfo& hero);  // those that the player has and that suit; none picked
ArmbandMaterials QuickSelectedMaterialList_UpLv(HeroCardInfo& hero);  // with enough picked to reach the limit
Ref<HeroArmband> CalculateUpgrade(HeroCardInfo& hero, const ArmbandMaterials& materials);

// ---- requests ----
void Activate(const std::string& heroUuid, Callback<bool> onResponse);
void UpLevel(const std::string& heroUuid, const ArmbandMaterials& materials, Callback<bool> onResponse);

}  // namespace HeroArmbandSpec
