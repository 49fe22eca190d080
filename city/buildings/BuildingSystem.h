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

    BuildingDataProvider& DataProvider() { return *mDataProvider; }
    BuildingDataParser& DataParser() { return *mDataParser; }
    BuildEffectProvider& EffectProvider() { return *mEffectProvider; }
    BuildingLogicCtrl& LogicCtrl() { return *mLogics; }
    BuildingInputMgr& InputMgr() { return *mInput; }
    ::BuildController& BuildController() { return *mBuild; }
    ::ConstructionProductionController& ConstructionProductionController() { return *mProduction; }
    ModelQueueAttacher& QueueAttacher() { return *mQueueAttacher; }
    ::OutputController& OutputController() { return *mOutput; }
    ::BaseLevelReactiveCtrl& BaseLevelReactiveCtrl() { return *mReactions; }
    VisitBuildingController& GetVisitBuildingController() { return *mVisit; }

    int32_t BaseLevel() const { return mDataProvider->BaseLevel.Value(); }  // the data provider has the reactive value
    Subject<int32_t> BaseLevelObservable;  // levels that were reached without a queue; nothing listens
    void ShowManualView();

    void OnLoaded() override;
    void OnAllSystemsLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAddPushCommandHandler() override;
    void OnAllSystemsInitialized() override { mDataProvider->OnAllSystemsInitialized(); }
    void OnQueryDebugReport(SystemDebugReport& report) override;

private:
    void OnHomeLeft();

    Ref<BuildingDataParser> mDataParser;
    Ref<BuildEffectProvider> mEffectProvider;
    Ref<BuildingDataProvider> mDataProvider;
    Ref<BuildingLogicCtrl> mLogics;
    Ref<BuildingInputMgr> mInput;
    Ref<::BuildController> mBuild;
    Ref<::ConstructionProductionController> mProduction;
    Ref<ModelQueueAttacher> mQueueAttacher;
    Ref<::OutputController> mOutput;
    Ref<::BaseLevelReactiveCtrl> mReactions;
    Ref<VisitBuildingController> mVisit;
};
