#pragma once
// The player's home city: its buildings, packed ones too, their seats, and what unlocks at which level.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"
#include "city/operations/workshop/ProduceBluePrintCtrl.h"
#include "engine/reactive/ReactiveMap.h"
#include "engine/reactive/ReactiveProperty.h"

class BigBookDataProvider;
class BuildingLogic;
class BuildingSystem;
class QueueInfo;
enum class EnumWorldResourceType : int32_t;

enum class PosAttribute { Inside = 1, Outside = 2, All = 3 };  // seats within the wall, or beyond it

// A page of the building manual: what a level of the main building unlocks.
struct BuildManualModel {
    int32_t Level = 0;
    std::string Unlock;  // ids of New_Solider_ManualConfig: 1,2
};

class BuildingDataProvider : public KelSystemController<BuildingSystem> {
public:
    explicit BuildingDataProvider(BuildingSystem& system);

    OrderedMap<int32_t, Ref<BuildingModel>> AllBuildingModel;          // those on a seat, by building key
    OrderedMap<std::string, Ref<BuildingModel>> PackedBuildingModels;  // by uuid
    OrderedMap<int32_t, Ref<PosModel>> PosModelDict;                   // seats by their numbers
    OrderedMap<EnumBuildingType, Ref<BuildingModel>> SpeBuildings;     // the Game Box, and his plane once he has one
    OrderedMap<EnumBuildingType, int32_t> UnlockData;                  // the main building's level that each needs
    int32_t UnlockSeatNeedItemCount = 0;
    std::vector<BuildManualModel> BuildManualDict;
    ::ProduceBluePrintCtrl ProduceBluePrintCtrl;

    ReactiveProperty<int32_t> BaseLevel{1};                    // of the main building
    ReactiveMap<EnumBuildingType, int32_t> BuildMaxLevelDict;  // the highest level of each kind, without packed ones

    const Ref<BigBookDataProvider> BigBook;

    void InitPosModelDictFromConfig();
    void OnAllSystemsInitialized();

    // ---- changes ----
    void AddBuildingModel(const Ref<BuildingModel>& model);  // does nothing if there is one at its place
    void RemoveBuilding(int32_t buildingKey);
    // Both add a building without data if there is none yet.
    Ref<BuildingModel> EnsureGetValidBuildingModel(int32_t buildingKey, EnumBuildingType type);
    Ref<BuildingModel> EnsureGetPackedBuildingModel(const std::string& uuid, EnumBuildingType type);
    void UpdateBuildMaxLevelDictWhenAddBuild(const BuildingModel& model);
    void UpdateBuildMaxLevelDictWhenRemoveBuild(EnumBuildingType type);
    void UpdateResBuildingRefreshTime(const std::string& uuid, int64_t refreshTime);    // milliseconds
    void UpdateResBuildingBuffActiveTime(const std::string& uuid, int64_t activeTime);  // its boost's end, milliseconds

    // ---- the course of building, upgrading and packing (BuildingFlows.cpp) ----
    void HandleLevelUpBuilding(const Ref<BuildingModel>& model);  // a queue has started to work on it
    void InstantUpgradeFinish(const Ref<BuildingModel>& model, bool reloadHud);
    void UpgradeQueueFinish(const Ref<BuildingModel>& model);
    void OnBuildingCreateFinished(const BuildingModel& model);
    void UpgradeQueueCancel(BuildingModel& model);
    void HandleCreateQueueCancel(const Ref<BuildingModel>& model);
    void PackStart(BuildingModel& model, const QueueInfo& queue);
    void PackingFinish(const Ref<BuildingModel>& model);
    void UnPackStart(const Ref<BuildingModel>& model, const QueueInfo& queue);  // onto the seat given by its Pos
    void OnUnPackCancel(const Ref<BuildingModel>& model);
    void OnUnPackingFinish(const Ref<BuildingModel>& model);
    static constexpr int32_t BindAccountLevel = 5;  // of the main building
    static void TriggerGuideBindAccount();

    // ---- questions; of several equals the first one wins ----
    Ptr<BuildingModel> TryGetModelWithBuildingKey(int32_t key) const { return AllBuildingModel.Get(key); }
    Ptr<BuildingModel> TryGetModelWithUuid(const std::string& uuid) const;
    // Packed buildings are searched last.
    Ptr<BuildingModel> TryGetModelWithFilter(const std::function<bool(BuildingModel&)>& filter) const;
    Ptr<BuildingModel> GetBuildModelByPos(int32_t pos) const;
    Ptr<PosModel> GetPosModel(int32_t pos) const { return PosModelDict.Get(pos); }
    Ptr<BuildingModel> getMaxLvBuildByType(EnumBuildingType type, PosAttribute posAttribute = PosAttribute::All) const;
    int32_t GetMaxLvOfBuildByType(EnumBuildingType type) const;  // 0 without one
    int32_t NumberOfValidBuilding(EnumBuildingType type) const;
    int32_t NumberOfPackedBuilding(EnumBuildingType type) const;
    bool IsBuildingUnlock(EnumBuildingType type) const { return GetMaxLvOfBuildByType(type) > 0; }
    bool IsExistBuildByTypeLv(EnumBuildingType type, int32_t minLevel) const;
    // Changes when he gets or loses such a building. Only a signal: those that the login brings aren't counted.
    ReactiveProperty<int32_t> GetValidBuildingNumberProperty(EnumBuildingType type) { return mBuildingCounts[type]; }
    int64_t ParaOfHighest(EnumBuildingType type, int32_t para) const;                  // 0 without such a building
    int32_t SumAllParaValueByBuildingType(EnumBuildingType type, int32_t para) const;  // `para`: 1 to 6
    // The types that may stand on the seat, and his packed buildings that may.
    std::vector<int32_t> GetBuildingIDsByPos(int32_t pos) const;
    std::vector<Ref<BuildingModel>> GetPackedBuildingModelsByPos(int32_t pos) const;
    // Returns the highest one that has no boost at the moment.
    Ptr<BuildingModel> GetCanBoostBuild(EnumBuildingType type, PosAttribute posAttribute = PosAttribute::All) const;
    static EnumBuildingType ConvertWorldResToBuildingType(EnumWorldResourceType type);
    RefList<ResBuilding> GetResBuildingsByWorldResType(EnumWorldResourceType type) const;
    RefList<BuildingModel> ModelCollection() const { return AllBuildingModel.Values(); }
    Ptr<BuildingLogic> GetUpingBuildingLogic(Ptr<QueueInfo> queue) const;  // the one that the queue works on
    int32_t GetBuildFreeTime() const;                                      // seconds at a queue's end that are free

    struct NextUnlock {
        int32_t Level = BuildingConfigLine::ArmyUnlockByScienceLv;  // above all levels of the building
        std::string Name;                                           // name of the troops; empty: nothing more to unlock
    };
    static NextUnlock GetBarracksNextUnlock(const BuildingModel& model);

    // ---- what the campaign's building gives ----
    int32_t GetRTSUnlockSlot() const;  // how many places of the line-up are open
    struct MovePower {
        int32_t Power = 0, BuildLevel = 1;  // Power 0: he has no move skill; only whether it is 0 counts
    };
    MovePower GetMovePower() const;

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    Ptr<BuildingModel> Highest(EnumBuildingType type, PosAttribute posAttribute, bool mustBeUnboosted) const;
    void ApplyLevel(const Ref<BuildingModel>& model);
    void AddPowerOf(const BuildingModel& model);
    void GuideToBindAccountWhenFree();
    void OnViewClosedForGuide(class UIView*);
    void MoveToStorage(const Ref<BuildingModel>& model);

    OrderedMap<EnumBuildingType, ReactiveProperty<int32_t>> mBuildingCounts;
};

BuildingDataProvider& City();
int32_t BaseLevel();  // of his Command Centre; 0 before the login
