#pragma once
// A building as the server tells it, and the seats on which buildings stand.

#include "config/BuildingTables.h"
#include "config/types/BuildingType.h"
#include "engine/core/OrderedMap.h"
#include "net/SFSObject.h"

struct Buildeffectparaminfo_Line;

enum TGroup : int32_t {
    NoGroup = 0,
    TrainGroup = 1,  // trains troops, and owns a queue for them
    ResGroup = 2,    // produces a resource
    Recyclable = 4,
    UpStar = 8,
    SpeBuilding = 16,  // one of its kind, without a seat
    ReBuildable = 32   // goes on above level 30
};
namespace BuildingTypeGroups {
bool IsInGroup(EnumBuildingType buildingType, TGroup group);  // in any of several
}

// What the server says a building is doing.
enum class EnumServerOpType {
    NORMAL = 0,
    UPGRADE = 1,
    DESTROY = 2,
    PACKING = 3,
    UNPACKING = 4,
    PACKED = 5,
    REFORM = 6
};

// A line of what the next level brings.
struct BuildUpgradeEffectParams {
    Ptr<const Buildeffectparaminfo_Line> Config;
    std::string LanguageKey, CurrentLevelData, NextLevelData;
    int32_t CurrentLevelValue = 0, NextLevelValue = 0;
};

class BuildingModel : public Counted {
public:
    explicit BuildingModel(EnumBuildingType type) : Type(type) {}

    std::string UUID;
    EnumBuildingType Type;
    Ptr<const BuildingConfigLine> Config;
    int32_t BuildingKey = 0;  // a packed building keeps the one it had
    int32_t Pos = 0, Level = 0, MaxLevel = 0, Exp = 0;
    EnumServerOpType OperationType{};
    std::string QueueUUid;  // of the queue that works on it
    int32_t PackTime = 0, UnPackTime = 0, DestroyTime = 0, SubType = 0, StarNumber = 0;
    float StarRate = 0;
    int64_t EffectEndTimestamp = 0;  // when its boost ends, in world seconds
    double UpdateTime = 0;           // of the server's last change, in local seconds
    std::string Para1, Para2, Para3, Para4, Para5, Para6;
    int32_t RenderPriorityValue = 0;  // higher ones are shown first

    // ---- the next level ----
    int32_t WoodNeed = 0, StoneNeed = 0, IronNeed = 0, FoodNeed = 0, SilverNeed = 0, ToyCoinNeed = 0, SnowFlakeNeed = 0;
    int32_t LordLevelNeed = 0, Time = 0;
    std::string ToolNeed;                                // item;count
    OrderedMap<int32_t, int32_t> UpgradeConditionBuild;  // kinds of buildings with their levels
    std::vector<BuildUpgradeEffectParams> BuildParamsInfo;

    static int32_t GetBuildingKey(EnumBuildingType type, int32_t pos) {
        return static_cast<int32_t>(type) * 1000 + pos;
    }
    void ParseData(const SFSObject& data);
    std::string Name() const;
    bool IsSpeBuilding() const { return BuildingTypeGroups::IsInGroup(Type, SpeBuilding); }
    bool Recyclable() const { return BuildingTypeGroups::IsInGroup(Type, TGroup::Recyclable); }
    bool IsInside() const { return Pos >= 2 && Pos <= 26; }
    bool IsEffectActive() const;
    int32_t UnlockLevel() const;  // of the main building
    bool IsUnlock() const;
    void Pack() { Pos = 0; }
    void UnPack();  // at the seat that Pos names by now

private:
    void MakeBuildParamsInfo(const SFSObject& data);
};

namespace BuildingModelFactory {
Ref<BuildingModel> CreateSpeBuildingModel(EnumBuildingType type);  // its type is its key
}

enum class EnumPosState { _None = 0, Locked = 1, Unopened = 2, UnBuy = 3, Opened = 4 };

class PosModel : public Counted {
public:
    PosModel() = default;  // the seat of what needs none
    explicit PosModel(const PositionConfigLine& line);

    const int32_t ItemId = -1, Pos = -1;
    EnumPosState State() const;  // as the main building's level is now
    void Open() { state = EnumPosState::Opened; }

private:
    EnumPosState state{};
    int32_t requiredBaseLevel = 1;
};
