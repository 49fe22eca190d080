#pragma once
// The buildings of the player's home city: what there is, what stands in the scene for it, and which one is selected.

#include <set>

#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/control/OutputController.h"

class BuildEffectProvider;
class BuildingLogic;
class VisitBuildingController;
class HomeLayer;

// Makes what stands in the scene for seats and buildings, and finds it again.
class BuildingLogicCtrl : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    Ptr<BuildingLogic> CreateNormalBuilding(const Ref<BuildingModel>& model);  // the one that stands for it already
    Ptr<BuildingLogic> CreateBuildingBase(const Ref<PosModel>& seat);
    Ptr<BuildingLogic> CreateSpeBuilding(const Ref<BuildingModel>& model);  // none when there was one of its type

    Ptr<BuildingLogic> GetBuildingLogicByPos(int32_t pos) const;
    Ptr<BuildingLogic> GetBuildingLogicByBuildKey(int32_t buildingKey) const;
    Ptr<BuildingLogic> GetBuildingLogicByUuid(const std::string& uuid) const;
    Ptr<BuildingLogic> GetBuildingLogicByModel(const BuildingModel& model) const;
    Ptr<BuildingLogic> GetBuildingLogicByBuildingType(EnumBuildingType type) const;

    void ChangeShowPlane(int32_t planeType);
    void ChangeCrazyRobotDisplay();
    void DisplaySpeBuilding(const Ref<BuildingModel>& model, bool show);
    void DestroyLogic(const BuildingModel& model);
    void TriggerDetectorDecideImmediately(const std::string& uuid);
    void TriggerDetectorDecideImmediately(EnumBuildingType type);

protected:
    void OnUnloaded() override { createdSpeBuildings.clear(); }

private:
    Ptr<HomeLayer> Home() const;
    Ptr<BuildingLogic> Find(const std::function<bool(BuildingLogic&)>& matches) const;

    std::set<EnumBuildingType> createdSpeBuildings;
};

// The selected building. A tap on another one selects that; one on an empty seat or the ground selects none.
class BuildingInputMgr : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    Ptr<BuildingLogic> SelectedBuilding() const { return selected; }
    void OnPickupEvent(const Ref<BuildingLogic>& building);
    void OnUnSelect();

protected:
    void OnLoaded() override;

private:
    Ref<BuildingLogic> selected;
};

class BuildingDataParser : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ParsePushInit(const SFSObject& data);  // whether it tells buildings at all
    void AddPushCommandHandler();
    Ref<BuildingModel> ParseNewBuilding(const SFSObject& data);

private:
    void InitBuildingData(const SFSArray& buildings);
    void InitUnlockPositionData(const std::string& openedPos);
    void InitBuyPositionData(const std::string& openedBuyPos);
    void InitBuildingUnlockData(const SFSObject& levels);
    void HandleBuildingBuffPush(const SFSObject& data);
};

class BuildingSystem : public KelBaseSystem {
public:
    explicit BuildingSystem(KelSystemManager& manager);

    BuildingDataProvider& DataProvider() { return *dataProvider; }
    BuildingDataParser& DataParser() { return *dataParser; }
    BuildEffectProvider& EffectProvider() { return *effectProvider; }
    BuildingLogicCtrl& LogicCtrl() { return *logicCtrl; }
    BuildingInputMgr& InputMgr() { return *inputMgr; }
    ::OutputController OutputController() { return {}; }
    VisitBuildingController& GetVisitBuildingController() { return *visit; }
    int32_t BaseLevel() const { return dataProvider->BaseLevel.Value(); }

    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAddPushCommandHandler() override { dataParser->AddPushCommandHandler(); }

private:
    Ref<BuildingDataParser> dataParser;
    Ref<BuildEffectProvider> effectProvider;
    Ref<BuildingDataProvider> dataProvider;
    Ref<BuildingLogicCtrl> logicCtrl;
    Ref<BuildingInputMgr> inputMgr;
    Ref<VisitBuildingController> visit;
};
