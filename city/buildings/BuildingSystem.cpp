/*
 * Sets up the controllers of the home city and connects them to the scene, the queues, the main
 * screen and the server's data. The constructor creates them all, and the On... methods then hand
 * each event to the controller concerned. OnInitialize tells the first data from data that comes
 * again, since seats, subscriptions and analytics are set up just once. Other systems may be
 * absent, and the steps that need them are then skipped.
 */
#include "city/buildings/BuildingSystem.h"

#include "app/KelSystemManager.h"
#include "app/SystemDebugReport.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/VisitBuildingController.h"
#include "city/buildings/control/BaseLevelReactiveCtrl.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/control/BuildingDataParser.h"
#include "city/buildings/control/BuildingQueueHandlers.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/buildings/control/OutputController.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "city/operations/details/NewSoliderManualView.h"
#include "effects/BuffComputationSystem.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/main/UIMainTD.h"

BuildingSystem::BuildingSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    mDataParser = AddController<BuildingDataParser>(this);
    mEffectProvider = AddController<BuildEffectProvider>(this);
    mDataProvider = AddController<BuildingDataProvider>(this);
    mLogics = AddController<BuildingLogicCtrl>(this);
    mInput = AddController<BuildingInputMgr>(this);
    mBuild = AddController<::BuildController>(this);
    mProduction = AddController<::ConstructionProductionController>(this);
    mQueueAttacher = AddController<ModelQueueAttacher>(this);
    mOutput = AddController<::OutputController>(this);
    mReactions = AddController<::BaseLevelReactiveCtrl>(this);
    mVisit = AddController<VisitBuildingController>(this);
}

void BuildingSystem::OnLoaded() {
    mReactions->RegisterLevelUpHandle(BaseLevelUpHandlers::AirPlaneActivation, /*needBaseLevel=*/12);
    Ptr<SceneSystem> scene = Manager().Scene();
    if (scene == nullptr) return;
    // The two actions are a pair: leaving the home scene sends this system to the back, and the
    // next entry brings it to the front before the scene starts.
    scene->AddSceneStateAction(SceneType::Home, SceneStateType::PostExit, {this, &BuildingSystem::OnHomeLeft});
    scene->AddSceneStateAction(SceneType::Home, SceneStateType::PreEnter, {this, &BuildingSystem::BringToFront});
}

void BuildingSystem::OnAllSystemsLoaded() {
    // A missing layer skips only the main screen; the queue handlers below are registered all the
    // same.
    if (Ptr<UIViewLayer> layer = LayerFinderProperty<UIViewLayer>::TryFindLayer()) RegisterMainScreen(*layer);
    Ptr<QueueSystem> queues = Manager().Queue();
    if (!queues) return;
    queues->Controller().RegisterHandler<UpgradeQueueHandler>(EnumQueueType::BUILDING);
    queues->Controller().RegisterHandler<PackBuildingQueueHandler>(EnumQueueType::BUILDING_PACK);
}

void BuildingSystem::OnHomeLeft() {
    SendToBack();
    mLogics->ResetLogicDetector();
}

bool BuildingSystem::OnInitialize(const SFSObject* data) {
    if (IsInitialized()) {  // after a short loss of the line, with which the reply to an order may have been lost
        // Without data there is nothing to parse again, but the system stays initialized and
        // reports success.
        if (data) mDataParser->ParseAgain(*data);
        return true;
    }
    // The seats come from the config and exist before the buildings are parsed.
    mDataProvider->InitPosModelDictFromConfig();
    // Without data this is false, yet the steps below still run; only the result tells the caller
    // that no buildings came.
    const bool hasBuildings = data && mDataParser->ParsePushInit(*data);
    // Comes after the parsing, so that what the parsing does to the base level is over before the
    // subscription starts. The analytics event below reads the level after it, too.
    mReactions->SubscribeBaseLevelUp();
    AnalyticsHelper::Instance().TriggerEventMainBuildingLevel(BaseLevel());
    return hasBuildings;
}

void BuildingSystem::OnAddPushCommandHandler() { mDataParser->AddPushCommandHandler(); }

void BuildingSystem::ShowManualView() { NewSoliderManualView::Open(); }

void BuildingSystem::OnQueryDebugReport(SystemDebugReport& report) {
    Ptr<BuffComputationSystem> effects = Manager().BuffComputation();
    if (!effects) return;
    // The flag is static and so shared by all who use the effects: it is on only for these two
    // sums and has to be off again afterwards.
    BuffComputationSystem::IsShowBuffResource = true;
    report.Add("BuildSpeed", effects->SumAllEffectAsJson(AttributeType::BuildSpeed));
    report.Add("FootArmyTrainTime", effects->SumAllEffectAsJson(AttributeType::FootArmyTrainTime));
    BuffComputationSystem::IsShowBuffResource = false;
}
