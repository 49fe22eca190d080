#pragma once
// A kind of the player's troops or defences: its config row, and how many he has.

#include <array>

#include "config/combat/ArmsTables.h"
#include "config/types/ArmyType.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

enum class EnumBuildingType : int32_t;
enum class EnumWorldResourceType : int32_t;

// The classes of troops in the world map's data: foot, horse, bow, siege. Live servers may send SENG, which counts
// as foot.
enum class EnumWorldMapArmyType : int32_t { BU = 1, QI, GONG, CHE, SENG };

namespace ArmyConsts {
constexpr int32_t GATHER_RES_GUIDE_SUGGEST_ARMY_ID = 107100;  // the lesson about gathering sends these first
// The elite troops of level 11. Only names: the code asks ArmsConfigLine::IsSpec11Army.
constexpr int32_t LEOPARD_ASSAULT_VEHICLE = 108056, NIGHT_RIDER_TASK_FORCE = 108156, BLACK_SHARK_GUNSHIP = 108266,
                  WEASEL_ONE_MAN_ROCKET_VEHICLE = 108366;
}  // namespace ArmyConsts

class ArmyModel : public ISFSModel {
public:
    ArmyModel() = default;
    explicit ArmyModel(Ptr<const ArmsConfigLine> row);

    std::string Id;  // the row's id as a text
    Ptr<const ArmsConfigLine> ArmsConfig;
    ::ArmyType ArmyType{};
    bool isArmy = false;  // false: a trap or turret
    int32_t Level = 0, Speed = 0, Attack = 0, Defen = 0, Health = 0;
    float Power = 0, Upkeep = 0;
    int32_t Load = 0;  // how much one of them can carry
    EnumBuildingType BelongsToBuild{};
    int32_t UnlockLevel = 0;  // level of that building

    // ---- how many ----
    ReactiveProperty<int32_t> Free;                 // at home
    int32_t March = 0;                              // on their way
    int32_t TrainingCount = 0, UpgradingCount = 0;  // in a queue

    // ---- what one of them costs ----
    int32_t Wood = 0, Food = 0, Iron = 0, Stone = 0;  // to train
    int32_t Time = 0;                                 // to train, in seconds
    int32_t ItemId = 0, ItemCount = 0;                // to train, for a few kinds; 0: none
    int32_t HealRes = 0;                              // hundredths of the price of training
    int32_t HealTime = 0;                             // thousandths of the time of training
    int32_t healSilver = 0;
    int32_t TrainCost(EnumWorldResourceType resource) const;

    // ---- keys to sort by; 0 until the server has told of it ----
    int32_t DisplaySortValue = 0, AttackSortValue = 0;
    int64_t LoadSortValue = 0;
    int64_t GatherResGuideSortValue() const;
    int32_t GetFixedDisplaySortValue() const;  // 4 for infantry down to 1; 0 for defences
    int32_t GetCostSortValue() const;          // lower if they are expensive to replace

    void ParseFrom(const SFSObject& data) override;
    void UpdateCount(int32_t count) { Free.SetValue(std::max(0, count)); }
    bool IsLock() const;  // once unlocked, it stays unlocked
    bool IsSpecialTrainArmy() const { return ArmsConfig && ArmsConfig->Special_Train_Skill > 0; }

    std::string GetName() const;
    std::string getIcon() const { return ArmsConfig->getIcon(); }
    std::string GetHeadIcon() const { return ArmsConfig->GetHeadIcon(); }
    std::string ToString() const;

    ArmyRtsType RtsType() const { return GetRtsType(ArmyType); }
    static ArmyRtsType GetRtsType(::ArmyType armyType);  // None if they aren't soldiers
    static ::ArmyType GetArmyType(EnumWorldMapArmyType type);

private:
    mutable bool mIsLocked = true;
};

// The troops at home, by class: infantry, cavalry, archers, battering.
struct ClassifiedArmyDatas : std::array<RefList<ArmyModel>, 4> {
    RefList<ArmyModel> fortDatas;  // turrets

    void AddArmyModel(const Ref<ArmyModel>& model);
    void ReOrderDatas();  // reverses the order of each class
    size_t MaxLength() const;
};

enum class ArmyModelUnlockType { None = 0, Base, OtherBuild, Science };

struct ArmyModelUnlockInfo {
    ArmyModelUnlockType type = ArmyModelUnlockType::None;
    std::string tip;
};

namespace ArmySpec {
ArmyType ArmyTypeByBuildingType(EnumBuildingType buildingType);  // the one it trains; infantry for any other building
std::string GetTroopIcon(ArmyType armyType, bool isOff);
std::string GetTroopName(ArmyType armyType);
}  // namespace ArmySpec
