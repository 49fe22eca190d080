/*
 * Builds the alliance controllers, connects them to effects and scenes, and hands them the login's
 * data. The constructor makes the controllers; OnLoaded registers the effect providers and scene
 * actions; OnInitialize passes on the data; OnAllSystemsInitialized then starts the badge's
 * subscriptions and asks the server for what the login didn't bring. AskForMembersData serves both
 * the login, where it spreads its requests over time, and later calls, where it sends them at
 * once.
 */
#include "alliance/core/AllianceSystem.h"

#include "alliance/core/AutoShowAllianceChecker.h"
#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"

template <class Controller>
Controller& AllianceSystem::MakeController() {
    // The reference returned here becomes a member of the system, and the entry in mOwned keeps it
    // valid. mOwned must stay declared above those members: they are initialized in the order of
    // their declaration, and each one pushes into it.
    const Ref<Controller> controller = AddController<Controller>(this);
    mOwned.push_back(controller);
    return *controller;
}

// While this list runs, the references further down aren't bound yet, so a controller's
// constructor mustn't use a controller that is declared after it.
AllianceSystem::AllianceSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      DataHandler(MakeController<AllianceDataHandler>()),
      AllianceMgr(MakeController<AllianceManager>()),
      AllianceTaskController(MakeController<::AllianceTaskController>()),
      ScienceDataProvider(MakeController<AllianceScienceDataProvider>()),
      TerritoryDataProvider(MakeController<AllianceTerritoryDataProvider>()),
      AllianceGiftController(MakeController<::AllianceGiftController>()),
      HelpCtrl(MakeController<AllianceHelpCtrl>()),
      ShopCtrl(MakeController<AllianceShopCtrl>()),
      TreasureChestCtrl(MakeController<AllianceTreasureChestCtrl>()),
      MemberCtrl(MakeController<AllianceMemberCtrl>()),
      BossCtrl(MakeController<AllianceBossCtrl>()),
      ShowAllianceChecker(MakeController<AutoShowAllianceChecker>()),
      Authority(MakeController<AllianceAuthorityMgr>()),
      Setting(MakeController<AllianceSettingManager>()),
      World(MakeController<AllianceWorldMapCtrl>()),
      Events(MakeController<AllianceEventDataProvider>()),
      Friend(MakeController<AllianceFriendController>()) {}

void AllianceSystem::OnLoaded() {
    if (Ptr<BuffComputationSystem> effects = Systems().BuffComputation()) {
        effects->RegisterSystemEffectProvider(SystemEffectType::AllianceScienceEffect, &ScienceDataProvider)
            .AddTo(Disposables());
        effects->RegisterSystemEffectProvider(SystemEffectType::AllianceTerritory, &TerritoryDataProvider)
            .AddTo(Disposables());
    }
    // Without scenes the effect providers above are still registered; only the scene actions are
    // left out.
    const Ptr<SceneSystem> scenes = Systems().Scene();
    if (!scenes) return;
    scenes->AddSceneStateAction(SceneType::Home, SceneStateType::PostExit, {this, &AllianceSystem::SendToBack});
    scenes->AddSceneStateAction(SceneType::Home, SceneStateType::PreEnter, {this, &AllianceSystem::BringToFront});
    // What the checker calls home is the tower battle, not SceneType::Home. OnEnterHome waits
    // until the scene has been entered, and OnExitHome runs before it is left, so the checker's
    // time lies wholly within the visit.
    scenes->AddSceneStateAction(SceneType::TDBattle, SceneStateType::PreExit,
                                {&ShowAllianceChecker, &AutoShowAllianceChecker::OnExitHome});
    scenes->AddSceneStateAction(SceneType::TDBattle, SceneStateType::PostEnter,
                                {&ShowAllianceChecker, &AutoShowAllianceChecker::OnEnterHome});
}

// Also called for each later part of the login's data. The result, whether he has an alliance, isn't used.
bool AllianceSystem::OnInitialize(const SFSObject* data) {
    // The calls below dereference the data, so a null pointer must end here.
    if (!data) return false;
    AllianceMgr.LoadAppliedPrefs2Memry();
    ScienceDataProvider.InitAllianceDataProvider();
    TerritoryDataProvider.InitEffect(*data);
    return DataHandler.ParsePushInit(*data);
}

void AllianceSystem::OnAllSystemsInitialized() {
    // These steps can be repeated after a short loss of the line: ResetFlags acts only the first
    // time, and EnsureSubscribeProperties drops its old subscriptions before it makes new ones.
    // The requests are sent anew.
    ShowAllianceChecker.ResetFlags();
    AllianceMgr.RedDotInfo->EnsureSubscribeProperties();
    AskForMembersData(/*atLogin=*/true);
}

void AllianceSystem::AskForMembersData(bool atLogin) {
    // With the seconds that they wait after the login.
    const std::pair<Callback<>, float> requests[] = {
        {{this, [this] { BossCtrl.RequestAllianceBossInfo(nullptr, EnumAllianceBossType::None); }}, 1},
        {{&AllianceTaskController, &::AllianceTaskController::SendGetAllianceTaskDataCommand}, 1},
        {{&TreasureChestCtrl, &AllianceTreasureChestCtrl::RequestTreasureBoxTipsData}, 1},
        {{&TreasureChestCtrl, &AllianceTreasureChestCtrl::RequestTreasureChestListData}, 1.3f},
        {{&TreasureChestCtrl, &AllianceTreasureChestCtrl::RequestMyTreasureBoxList}, 1.3f},
        {{&TreasureChestCtrl, &AllianceTreasureChestCtrl::RequestHelpTreasureBoxList}, 1.5f},
        {{this, [this, atLogin] { HelpCtrl.RequestAssistsListData(/*isPageWaiting=*/!atLogin); }}, 1.5f},
    };
    // At login three requests wait 1 second, two 1.3 and two 1.5, which keeps them from going out
    // together. Otherwise the delays are ignored.
    for (const auto& [send, delay] : requests) {
        if (atLogin)
            Systems().Net()->GetPendingActionMgr().PendingActionInQueue(send, delay);
        else
            send();
    }
}
