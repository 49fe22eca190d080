#pragma once
// Connects the city's data with its scene.

#include <set>

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"

class BuildingLogic;
class BuildingSystem;
class HomeLayer;

// Creates the scene's objects for seats and buildings, and finds them.
class BuildingLogicCtrl : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    Ptr<HomeLayer> Home() const;
    Ptr<BuildingLogic> CreateNormalBuilding(const Ref<BuildingModel>& model);  // or returns the one that exists
    Ptr<BuildingLogic> CreateBuildingBase(const Ref<PosModel>& seat);
    // Doesn't attach the model yet. Null if one of its type was made before.
    Ptr<BuildingLogic> CreateSpeBuilding(const Ref<BuildingModel>& model);

    Ptr<BuildingLogic> GetBuildingLogicByPos(int32_t pos) const;
    Ptr<BuildingLogic> GetBuildingLogicByBuildKey(int32_t buildingKey) const;
    Ptr<BuildingLogic> GetBuildingLogicByUuid(const std::string& uuid) const;
    Ptr<BuildingLogic> GetBuildingLogicByModel(const BuildingModel& model) const;
    Ptr<BuildingLogic> GetBuildingLogicByBuildingType(EnumBuildingType type) const;

    void ChangeShowPlane(int32_t planeType);
    void ChangeCrazyRobotDisplay();
    void DisplaySpeBuilding(const Ref<BuildingModel>& model, bool show = true);  // not `show`: only creates it
    void ClearPlaceOf(const BuildingModel& model);  // its seat is empty again; what has no seat disappears
    void DestroyLogic(const BuildingModel& model);
    void ResetLogicDetector();  // of all buildings
    void TriggerDetectorDecideImmediately(const std::string& uuid);
    void TriggerDetectorDecideImmediately(EnumBuildingType type);

protected:
    void OnUnloaded() override { mCreatedSpecialBuildings.clear(); }

private:
    Ptr<BuildingLogic> Find(const std::function<bool(BuildingLogic&)>& matches) const;

    std::set<EnumBuildingType> mCreatedSpecialBuildings;
};

// The selected building. A tap on another one selects that one; a tap on an empty seat or the ground deselects.
class BuildingInputMgr : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    Ptr<BuildingLogic> SelectedBuilding() const { return mSelected; }
    void OnPickupEvent(const Ref<BuildingLogic>& building);
    void OnUnSelect();
    void OnHudClear() { OnUnSelect(); }

protected:
    void OnLoaded() override;

private:
    Ref<BuildingLogic> mSelected;
};
