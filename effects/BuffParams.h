#pragma once
// The circumstances of one calculation: for which building, march, resource or plane it is asked. The caller fills
// one and hands it over with the value; formulas and providers read it by its class.

#include <vector>

#include "engine/core/Ref.h"
#include "engine/math/RapidVector2Int.h"

class AirplaneInfo;
class HeroCardInfo;
enum class EnumBuildingType : int32_t;
enum class EnumMarchMethodType : int32_t;
enum class EnumTileType : int32_t;
enum class EnumWorldResourceType : int32_t;
enum class GameEffect : int32_t;

struct AbsBuffParam {
    virtual ~AbsBuffParam() = default;
};

// A calculation for a march with a plane: the air force adds that plane's effects.
struct IAirplane_BuffParam {
    virtual ~IAirplane_BuffParam() = default;
    Ref<AirplaneInfo> Plane;
};

struct AllianceScience_BuffParam : AbsBuffParam {
    bool IsInMyArea = false;
};

struct ArmyTrainResReduce_BuffParam : AbsBuffParam {
    EnumWorldResourceType ResourceType;
    explicit ArmyTrainResReduce_BuffParam(EnumWorldResourceType resourceType) : ResourceType(resourceType) {}
};

struct BuildIncrease_BuffParam : AbsBuffParam {
    EnumBuildingType BuildingType{};
    float EffectAll = 0;  // an extra rate for all buildings, as a fraction
    bool IsSingleBuild = false;
    float OriginalValue = 0;
    int32_t BuildingKey = 0;
};

// Nobody asks with it now.
struct HeroGarrisonSkillEffect_BuffParam : AbsBuffParam {
    bool IsCalculateDisplay = false;  // the sum of equal skills, afresh; otherwise the best one counts
};

struct HeroOffice_BuffParam : AbsBuffParam {  // nobody makes one yet
    bool IsInclude = false;                   // the building costs that guards save, too
};

// Only isSingleBuild counts now.
struct HospitalMaxCureCapacity_BuffParam : AbsBuffParam {
    int32_t HeroLeader = 0, Factor = 0;
    EnumBuildingType buildingType{};
    int32_t buildingKey = 0;
    bool isSingleBuild = false;  // one hospital, not all together
};

struct MarchSoldierCount_BuffParam : AbsBuffParam, IAirplane_BuffParam {
    int32_t Factor = 0;  // the number is divided by it; callers set 1
    std::vector<Ref<HeroCardInfo>> HeroList;
    EnumMarchMethodType MarchType{};
    int32_t HeroLeader = 0, BuildingBaseK5 = 0;  // both add to the number: the heroes' leadership, and a setting
};

struct MarchTroopLoadParam : AbsBuffParam, IAirplane_BuffParam {};

struct ResOutput_BuffParam : AbsBuffParam {
    int32_t BuildingKey;
    bool ShouldContainDoubleOutputEffect;
    ResOutput_BuffParam(int32_t buildingKey, bool doubleOutput)
        : BuildingKey(buildingKey), ShouldContainDoubleOutputEffect(doubleOutput) {}
};

// One section of a march's route.
struct WorldMarchTime_BuffParam : AbsBuffParam, IAirplane_BuffParam {
    float Speed = 0;
    EnumMarchMethodType MarchMethod{};
    EnumTileType TargetTileType{};
    bool IsOriginal = false;            // without any effect
    float EffectAdd = 0, SlowDown = 0;  // slow-down: a factor; of a planned march, percent, of which none has any now
};

// A planned march as a whole.
struct WorldMarchViewTime_BuffParam : WorldMarchTime_BuffParam {
    RapidVector2Int SrcTilePosition, DstTilePosition;
    bool IsCrossEnemy = false;
    bool IsPumpkin = false;                    // no march is one now
    bool IsInMyArea = false;                   // in the territory of the player's alliance
    float SpaceFolding = 0, LightScience = 0;  // hundredths; seconds
    bool AirplaneChooseFeiKongTing = false;    // its plane is the airship
    bool ArmyHasCavalryOrMounted = false;
    std::vector<Ref<HeroCardInfo>> HeroList;

    // The target is another player's, and an alliance weapon of the player's side that has this effect reaches it.
    bool IsAllianceWeaponEffect(GameEffect effect) const;
};
