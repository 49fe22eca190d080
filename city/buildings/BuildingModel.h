#pragma once
// Buildings, with the server's data about them, and the seats on which they stand.

#include "city/buildings/BuildingPara.h"
#include "config/general/BuildingTables.h"
#include "config/types/BuildingType.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"

struct Buildeffectparaminfo_Line;

enum TGroup : int32_t {
    NoGroup = 0,
    TrainGroup = 1,    // trains troops, and owns a queue for them
    ResGroup = 2,      // produces a resource
    Recyclable = 4,    // can be packed
    UpStar = 8,        // no building belongs to it
    SpeBuilding = 16,  // one of its kind, without a seat
    ReBuildable = 32   // can be rebuilt above level 30
};
namespace BuildingTypeGroups {
bool IsInGroup(EnumBuildingType buildingType, TGroup group);  // `group` may combine several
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

// An improvement that the next level brings.
struct BuildUpgradeEffectParams {
    Ptr<const Buildeffectparaminfo_Line> Config;
    std::string LanguageKey, CurrentLevelData, NextLevelData;
    int32_t CurrentLevelValue = 0, NextLevelValue = 0;
};

// What the panels show of a building, or of one that can be built on a seat.
class IBuildDisplayModel : public Counted {
public:
    explicit IBuildDisplayModel(EnumBuildingType type) : Type(type) {}

    std::string UUID;
    EnumBuildingType Type;
    Ptr<const BuildingConfigLine> Config;
    int32_t Level = 0;

    // ---- the next level ----
    int32_t WoodNeed = 0, StoneNeed = 0, IronNeed = 0, FoodNeed = 0;
    int32_t Time = 0;                                    // seconds, before effects
    std::string ToolNeed;                                // item;count|item;count
    OrderedMap<int32_t, int32_t> UpgradeConditionBuild;  // kinds of buildings with their levels
    std::vector<BuildUpgradeEffectParams> BuildParamsInfo;

    virtual std::string Name() const;
    std::string DisplayName() const { return Name(); }
    virtual std::vector<std::string_view> Unlocks() const;  // the next level that unlocks something, and what
};

// A building that isn't built yet: its next level is the first.
class DefaultDisplayModel : public IBuildDisplayModel {
public:
    explicit DefaultDisplayModel(EnumBuildingType type);
    std::vector<std::string_view> Unlocks() const override;
};

class BuildingModel : public IBuildDisplayModel {
public:
    using IBuildDisplayModel::IBuildDisplayModel;

    int32_t BuildingKey = 0;  // a packed building keeps its old key
    int32_t Pos = 0, MaxLevel = 0;
    int32_t Exp = 0;  // like a hero's towards his next rank; only the level of the move skill depends on it
    int32_t SilverNeed = 0, ToyCoinNeed = 0, SnowFlakeNeed = 0, LordLevelNeed = 0;  // of the next level
    int32_t PackTime = 0, UnPackTime = 0, DestroyTime = 0;                          // seconds
    int32_t SubType = 0, StarNumber = 0;                                            // as sent; nothing reads the stars
    float StarRate = 0;
    EnumServerOpType OperationType{};
    std::string QueueUUid;           // of the queue that works on it
    int64_t EffectEndTimestamp = 0;  // when its boost ends, in world seconds
    double UpdateTime = 0;           // of the server's last change, in local seconds
    std::string Para1, Para2, Para3, Para4, Para5, Para6;
    int32_t RenderPriorityValue = 0;  // higher ones are shown first

    static int32_t GetBuildingKey(EnumBuildingType type, int32_t pos) {
        return static_cast<int32_t>(type) * 1000 + pos;
    }
    // Changes only this model: use BuildingDataParser::ParseBuilding for the player's own buildings.
    virtual void ParseData(const SFSObject& data);
    std::string Name() const override;
    std::string ToString() const;
    int64_t Para(int32_t number) const;  // Para1 to Para6 as a number; 0 if missing
    bool IsSpeBuilding() const { return BuildingTypeGroups::IsInGroup(Type, SpeBuilding); }
    bool Recyclable() const { return BuildingTypeGroups::IsInGroup(Type, TGroup::Recyclable); }
    bool IsInside() const { return Pos >= 2 && Pos <= 26; }  // the seats within the wall
    bool IsEffectActive() const;
    bool IsQueueRunning() const;  // while its queue isn't known, OperationType decides here and in IsUpgrading
    bool IsUpgrading() const;
    virtual int32_t UnlockLevel() const;  // of the main building
    bool IsUnlock() const;
    void Pack() { Pos = 0; }
    void UnPack();  // at the seat given by Pos

protected:
    bool IsOwnQueueRunning() const;  // the queue that belongs to its kind of building

private:
    void MakeBuildParamsInfo(const SFSObject& data);
};

// Produces Para1 of a resource per hour, and stores up to Para2.
class ResBuilding : public BuildingModel {
public:
    using BuildingModel::BuildingModel;

    int64_t LastCollectTimestamp = 0;  // in world seconds
    int32_t ActiveEffectItemId = 0;    // of the last boost
    int64_t MaxResStorage = 0;

    void ParseData(const SFSObject& data) override;
    int32_t GetOrignalOutputPerHour() const { return static_cast<int32_t>(Para(BuildingPara::Output)); }
    int32_t GetOutputPerHour(bool shouldContainDoubleOutputEffect) const;
    int64_t GetProduceOutputUntilNow() const;

private:
    float OutputOfEndedBoost(int32_t perHour) const;
};

class BarracksBuilding : public BuildingModel {
public:
    using BuildingModel::BuildingModel;
    bool IsTraining() const { return IsOwnQueueRunning(); }
};

class TrainFieldBuilding : public BuildingModel {
public:
    using BuildingModel::BuildingModel;
    bool IsPromoting() const { return IsOwnQueueRunning(); }
};

// A building that belongs to a feature, which may set the level at which it unlocks. Its key is its type, unless it
// comes from the server's list of buildings.
class SpeBuildingModel : public BuildingModel {
public:
    explicit SpeBuildingModel(EnumBuildingType type) : BuildingModel(type) { BuildingKey = static_cast<int32_t>(type); }

    int32_t UnlockLevelProperty = 0;  // of the main building; 0: always open
    int32_t UnlockLevel() const override { return UnlockLevelProperty; }
};

namespace BuildingModelFactory {
Ref<BuildingModel> Create(EnumBuildingType type);
Ref<SpeBuildingModel> CreateSpeBuildingModel(EnumBuildingType type);
}  // namespace BuildingModelFactory

enum class EnumPosState { _None = 0, Locked = 1, Unopened = 2, UnBuy = 3, Opened = 4 };

class PosModel : public Counted {
public:
    PosModel() = default;  // for buildings that need no seat
    explicit PosModel(const PositionConfigLine& line);

    const int32_t ItemId = -1, Pos = -1;  // its row in PositionConfig, and its number
    const Ptr<const PositionConfigLine> ConfigLine;
    EnumPosState State() const;  // at the current level of the main building
    void Open() { mState = EnumPosState::Opened; }

private:
    EnumPosState mState{};
    int32_t mRequiredBaseLevel = 1;
};
