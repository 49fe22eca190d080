#pragma once
// The buildings of the player's home city: their data, their objects in the scene, and the player's actions.
//
//   control/      the server's data, commands and queues     logic/    what stands in the scene, and how kinds differ
//   conditions/   what an upgrade needs                      hud/      what is shown over a building
//   effects/      what buildings give, and the lines that say so

#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"

class BaseLevelReactiveCtrl;
class BuildController;
class BuildEffectProvider;
class BuildingDataParser;
class ConstructionProductionController;
class ModelQueueAttacher;
class OutputController;
class VisitBuildingController;

class BuildingSystem : public KelBaseSystem {
public:
    explicit BuildingSystem(KelSystemManager& manager);

    BuildingDataProvider& DataProvider() { return *dataProvider; }
    BuildingDataParser& DataParser() { return *dataParser; }
    BuildEffectProvider& EffectProvider() { return *effectProvider; }
    BuildingLogicCtrl& LogicCtrl() { return *logicCtrl; }
    BuildingInputMgr& InputMgr() { return *inputMgr; }
    ::BuildController& BuildController() { return *build; }
    ::ConstructionProductionController& ConstructionProductionController() { return *production; }
    ModelQueueAttacher& QueueAttacher() { return *queueAttacher; }
    ::OutputController& OutputController() { return *output; }
    ::BaseLevelReactiveCtrl& BaseLevelReactiveCtrl() { return *reactions; }
    VisitBuildingController& GetVisitBuildingController() { return *visit; }

    int32_t BaseLevel() const { return dataProvider->BaseLevel.Value(); }  // the data provider has the reactive value
    Subject<int32_t> BaseLevelObservable;  // levels that were reached without a queue; nobody listens yet
    void ShowManualView();

    void OnLoaded() override;
    void OnAllSystemsLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override { dataProvider->OnAllSystemsInitialized(); }
    void OnQueryDebugReport(SystemDebugReport& report) override;

private:
    void OnHomeLeft();

    Ref<BuildingDataParser> dataParser;
    Ref<BuildEffectProvider> effectProvider;
    Ref<BuildingDataProvider> dataProvider;
    Ref<BuildingLogicCtrl> logicCtrl;
    Ref<BuildingInputMgr> inputMgr;
    Ref<::BuildController> build;
    Ref<::ConstructionProductionController> production;
    Ref<ModelQueueAttacher> queueAttacher;
    Ref<::OutputController> output;
    Ref<::BaseLevelReactiveCtrl> reactions;
    Ref<VisitBuildingController> visit;
};
