#pragma once
// The player's home city: buildings on their seats, packed ones, seats, and what unlocks when.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"
#include "city/operations/ProduceBluePrintCtrl.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveMap.h"
#include "engine/reactive/ReactiveProperty.h"

class BuildingSystem;

enum class PosAttribute { Inside = 1, Outside = 2, All = 3 };

// An entry of the building manual.
struct BuildManualModel {
    int32_t Level = 0;
    std::string Unlock;
};

class BuildingDataProvider : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<BuildingModel>> AllBuildingModel;          // those on a seat, by building key
    OrderedMap<std::string, Ref<BuildingModel>> PackedBuildingModels;  // by uuid
    OrderedMap<int32_t, Ref<PosModel>> PosModelDict;                   // seats by their numbers
    OrderedMap<EnumBuildingType, Ref<BuildingModel>> SpeBuildings;
    OrderedMap<EnumBuildingType, int32_t> UnlockData;  // levels of the main building
    int32_t UnlockSeatNeedItemCount = 0;
    std::vector<BuildManualModel> BuildManualDict;
    ::ProduceBluePrintCtrl ProduceBluePrintCtrl;

    ReactiveProperty<int32_t> BaseLevel{1};  // of the main building
    ReactiveMap<EnumBuildingType, int32_t> BuildMaxLevelDict;

    void InitPosModelDictFromConfig();

    // ---- changes ----
    void AddBuildingModel(const Ref<BuildingModel>& model);  // unless there is one at its place
    void RemoveBuilding(int32_t buildingKey);
    Ref<BuildingModel> EnsureGetValidBuildingModel(int32_t buildingKey, EnumBuildingType type);
    Ref<BuildingModel> EnsureGetPackedBuildingModel(const std::string& uuid, EnumBuildingType type);
    void UpdateBuildMaxLevelDictWhenAddBuild(const BuildingModel& model);
    void UpdateBuildMaxLevelDictWhenRemoveBuild(EnumBuildingType type);
    void UpdateResBuildingBuffActiveTime(const std::string& uuid, int64_t activeTime);

    // ---- questions; of several equals the first one wins ----
    Ptr<BuildingModel> TryGetModelWithBuildingKey(int32_t key) const { return AllBuildingModel.Get(key); }
    Ptr<BuildingModel> TryGetModelWithUuid(const std::string& uuid) const;
    Ptr<BuildingModel> TryGetModelWithFilter(
        const std::function<bool(BuildingModel&)>& filter) const;  // packed ones last
    Ptr<BuildingModel> GetBuildModelByPos(int32_t pos) const;
    Ptr<PosModel> GetPosModel(int32_t pos) const { return PosModelDict.Get(pos); }
    Ptr<BuildingModel> getMaxLvBuildByType(EnumBuildingType type, PosAttribute posAttribute) const;
    BuildingModel* GetCanBoostBuild(EnumBuildingType type, PosAttribute posAttribute) const { return Unbuilt(); }
    int32_t GetMaxLvOfBuildByType(EnumBuildingType type) const;  // 0 without one
    int32_t NumberOfValidBuilding(EnumBuildingType type) const;
    int32_t NumberOfPackedBuilding(EnumBuildingType type) const;
    bool IsBuildingUnlock(EnumBuildingType type) const { return GetMaxLvOfBuildByType(type) > 0; }
    bool IsExistBuildByTypeLv(EnumBuildingType type, int32_t minLevel) const;
    // A reactive count, for whoever waits for a change of it.
    ReactiveProperty<int32_t> GetValidBuildingNumberProperty(EnumBuildingType type) { return counters[type]; }
    int32_t SumAllParaValueByBuildingType(EnumBuildingType type, int32_t para) const;  // 1 to 6
    std::vector<int32_t> GetBuildingIDsByPos(int32_t pos) const;
    std::vector<Ref<BuildingModel>> GetPackedBuildingModelsByPos(int32_t pos) const;
    int32_t GetRTSUnlockSlot() const;

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    OrderedMap<EnumBuildingType, ReactiveProperty<int32_t>> counters;
};
