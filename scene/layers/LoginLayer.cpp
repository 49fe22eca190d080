#include "scene/layers/LoginLayer.h"

#include "app/DebugToggles.h"
#include "app/StartProgress.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/plugins/PluginManager.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/LoadingProgress.h"
#include "login/LoginAlert.h"
#include "login/LoginSystem.h"
#include "login/PreLoginChecks.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/legal/LegalCheckers.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDCommandController.h"
#include "ui/core/UIManager.h"
#include "ui/loading/LoadingWindow.h"
#include "ui/richtext/UIRichTextController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

using Segment = EnumLoadingProgressSegment;

namespace {

constexpr double workSecondsPerFrame = 0.15;  // so that the loading window keeps moving

void SetProgress(float progress) { LoadingWindow::PresentedProgress().SetValue(progress); }

Routine ShowEndOf(Segment segment) {
    SetProgress(LoadingProgressHelper::End(segment));
    co_await Wait::Frame();
}

}  // namespace

Routine LoginLayer::OnPreEnter(SceneType, SceneType) {
    KelSystemManager& systems = Systems();
    ThirdChannelLoginHelper::BeginLogin(/*ruleAccepted=*/false);
    const int32_t behaviors = LoginSystem::LoginBehaviors();
    const bool showsLoading = behaviors & ShowLoadingView, reloadsConfig = behaviors & ReloadServerConfig;
    if (showsLoading) co_await OpenLoadingWindow();
    if (reloadsConfig) {
        systems.Login()->ReloadUserDefault();
        co_await ShowEndOf(Segment::ServerConfig);
    }
    systems.TriggerEvent(EnumSystemEventType::ConfigDatabaseLoaded);  // no system uses it yet
    if (behaviors & LoadLanguage) co_await LoadTexts(showsLoading);
    co_await InstallSystems(showsLoading || reloadsConfig);
    if (systems.Building() == nullptr) {  // without its city there is no game
        systems.Login()->OnInitError();
        for (;;) co_await Wait::Frame();
    }

    SpriteCollectionManager::AddMemoryResidentCollection();
    if (showsLoading) co_await ShowEndOf(Segment::ResidentPackedTextures);
    if (Ptr<AudioSystem> audio = systems.Audio(); audio != nullptr) audio->PlayBgm("sfx_logo_loading");
    UIRichTextController::Instance()->RegisterUIRichTextLoader(Make<UIRichTextSpriteLoader>());
    if (showsLoading) co_await ShowEndOf(Segment::BackgroundMusic);
    if (PublishHelper::IsKEL_ThirdChannel_Android_CN()) co_await LogInToStore();
    SetPlugin();
    // Only developers assign one.
    if (systems.DeviceInfo()->UseAssignedDeviceID()) DebugToggles::IsEnableDebugWindow = true;
    LoadingEvent::Trace("ChannelId:" + PublishHelper::ChannelId());
    DoLogin();
    co_await WaitForLogin(showsLoading || reloadsConfig);
}

// Some countries require a notice that is shown first.
Routine LoginLayer::OpenLoadingWindow() {
    KelSystemManager& systems = Systems();
    while (systems.Login()->IsShowingLawView()) co_await Wait::Frame();
    systems.Login()->ShowLoading();
    co_await ShowEndOf(Segment::LoadingView);
}

Routine LoginLayer::LoadTexts(bool showsProgress) {
    LocalizationService& texts = LocalizationService::Instance();
    texts.UpdateCurrentLanguage();
    texts.Load();
    co_await texts.GetAssemblyResult();
    if (showsProgress) co_await ShowEndOf(Segment::Language);
}

Routine LoginLayer::InstallSystems(bool showsProgress) {
    KelSystemManager& systems = Systems();
    const int count = systems.GetSupportedSystemCount(), steps = 2 * count;
    double workedSince = Clock::RealTime();
    for (int step = 0; step < steps; ++step) {
        if (step < count)
            systems.InstallSystemByIndex(step);
        else
            systems.PreloadSystemByIndex(step - count);
        if (!showsProgress || Clock::RealTime() - workedSince <= workSecondsPerFrame) continue;
        const float share = static_cast<float>(step) / static_cast<float>(steps);
        SetProgress(LoadingProgressHelper::Start(Segment::Systems) +
                    LoadingProgressHelper::Duration(Segment::Systems) * share);
        co_await Wait::Frame();
        workedSince = Clock::RealTime();
    }
}

// Only in builds for Chinese app stores, where the player logs in to the store first.
Routine LoginLayer::LogInToStore() {
    if (PublishHelper::IsKEL_Android_XiaoMi_CN()) {
        Ref<XiaoMiRuleChecker> rule = Make<XiaoMiRuleChecker>();
        while (rule->CheckingRoutine() != EnumPreLoginCheckResult::Passed) co_await Wait::Frame();
        ThirdChannelLoginHelper::BeginLogin(/*ruleAccepted=*/true);
    }
    while (ThirdChannelLoginHelper::CurChannelLoginStatus() != ChannelLoginStatus::LoginSuccessed) {
        ThirdChannelLoginHelper::CheckChannelLoginStatus();
        co_await Wait::Frame();
    }
}

void LoginLayer::SetPlugin() {
    PluginManager& plugins = PluginManager::Instance();
    plugins.SetUserToken(Systems().DeviceInfo()->DeviceID());
    plugins.Setup();
}

void LoginLayer::DoLogin() {
    LoginSystem& login = *Systems().Login();
    const int32_t behaviors = LoginSystem::LoginBehaviors();
    const bool showsLoading = behaviors & ShowLoadingView;
    LoadingEvent::Trace(Format("LoginLayer.DoLogin({0}) {1}", showsLoading ? "True" : "False", Clock::FrameNumber()));
    login.AfterLogin.AddListener({this, &LoginLayer::OnLoggedIn});
    const bool asksDeveloper = showsLoading && !(behaviors & WithoutTestUi) && DebugToggles::LoginTest;
    if (asksDeveloper)
        login.LoginForTest(/*showLogin=*/true);
    else
        login.Login();
    if (!showsLoading) SetProgress(1);  // nothing else moves the bar then, except on journeys between kingdoms
}

void LoginLayer::OnLoggedIn() { SceneContext.LayerManager.AfterLogin(); }

// Tells the player after a while that his data haven't arrived. They may only be late, so the wait goes on.
class LoginLayer::DataWatch {
public:
    void Look() {
        constexpr double patienceSeconds = 30;
        if (!Systems().Login()->LoginSucessReady) startTime = Clock::RealTime();
        if (hasTold || Clock::RealTime() - startTime <= patienceSeconds) return;
        hasTold = true;
        Systems().Login()->OnInitError();
    }
    void End() const {
        if (hasTold) UIManager::AlertViewManager().CloseAllView();
    }

private:
    double startTime = Clock::RealTime();
    bool hasTold = false;
};

// The bar moves on slowly while the server doesn't answer. Meanwhile tables are read.
Routine LoginLayer::WaitForLogin(bool showsProgress) {
    KelSystemManager& systems = Systems();
    DataWatch watch;
    int percent = static_cast<int>(LoadingProgressHelper::Start(Segment::LoginCommand) * 100);
    const int lastPercent = static_cast<int>(LoadingProgressHelper::End(Segment::LoginCommand) * 100);
    NetTiming::Start(EnumNetTimingType::LoadDatabase);
    while (systems.Login()->LoginStatus < EnumLoginStatus::PushInit) {
        if (showsProgress) {
            if (percent < lastPercent && systems.Login()->LoginStatus >= EnumLoginStatus::RequestGsl) {
                ++percent;
                SetProgress(static_cast<float>(percent) * 0.01f);
            }
            DBConfigLoader::PreLoadDbWhenIdle();
        }
        watch.Look();
        co_await Wait::Frame();
    }
    NetTiming::End(EnumNetTimingType::LoadDatabase);
    // The data may come while he is still asked something, such as whether to update.
    while (!systems.Login()->LoginSucessReady) co_await Wait::Frame();
    if (showsProgress) SetProgress(static_cast<float>(lastPercent) * 0.01f);
    while (!systems.Building()->IsInitialized()) {
        watch.Look();
        co_await Wait::Frame();
    }
    co_await Wait::Frame();
    watch.End();
    StartProgress::Reach("login");
}

Routine LoginLayer::OnPostEnter(SceneType, SceneType) {
    hasEnteredGame = false;
    return {};
}

Routine LoginLayer::OnPostExit(SceneType to) {
    Ptr<WorldMapSystem> world = Systems().WorldMap();
    if (world != nullptr && (to == SceneType::BigMap || to == SceneType::Home))
        world->CrossServerController().SendCrossCompleteCommand();  // if he has travelled to another kingdom
    return {};
}

Routine LoginLayer::OnClear(SceneType) {
    LoadingEvent::Trace("LoginLayer:OnClear");
    Systems().Login()->ClearWhenLeave();
    return {};
}

namespace {

// Guests and minors have a limited playing time. False: it is over, and the player is told.
bool CheckMayPlay() {
    Ptr<PlayerSystem> player = Systems().Player();
    if (!player) return true;
    CertificationController& limits = player->CertificationController;
    if (limits.IsNewCertificationPlayer) return !limits.NewCheckGuestFreeTime();
    if (!limits.CanShowAntiAddictionAlert()) return true;
    limits.ShowAntiAddictionAlert(/*isImposed=*/true, /*force=*/false);
    return false;
}

}  // namespace

void LoginLayer::OnLateUpdate() {
    if (!CheckMayPlay()) return;
    if (hasEnteredGame) return LeaveWithoutTowers();
    switch (Systems().Login()->PreLoginChecker().CheckingRoutine()) {
        case EnumPreLoginCheckResult::Pending: return;
        case EnumPreLoginCheckResult::Failed: return PlatformHelper::Quit();
        case EnumPreLoginCheckResult::Passed: break;
    }
    hasEnteredGame = true;
    entersTowers = false;
    EnterGame();
    LoginSystem::ResetBehaviorsAndJumpTarget();
}

// Sessions that are only about the world, and journeys to another kingdom, begin on the world map. All others begin
// with the tower defence. Without it they continue on the map if the connection was lost there, or else in the city,
// where they also begin after a game that the towers' map has ended.
void LoginLayer::EnterGame() {
    KelSystemManager& systems = Systems();
    const Callback<> callback = LoginSystem::AfterLoginJumpCallBack();
    const EnumLoginJumpTarget target = LoginSystem::AfterLoginJumpTarget();
    const UserSession& user = systems.Session()->User();
    Ptr<TDSystem> towers = TDSystem::GuardsTheCity() ? systems.TDSys() : nullptr;
    const bool travels = LoginSystem::LoginBehaviors() & ReloadServerConfig;
    const bool continuesOnMap = target == EnumLoginJumpTarget::WorldMap && (travels || towers == nullptr);
    if (continuesOnMap || user.IsSinglePVP() || user.IsBattleLeague()) {
        LoadingEvent::Trace("Login->WorldMap");
        systems.WorldMap()->EnterWorldWithCheck(/*autoClick=*/false, callback);
        // If his Command Centre is too low for the map, he begins like all others.
        if (SceneContext.CurrentSceneType() != SceneType::Login) return;
    } else if (target == EnumLoginJumpTarget::Comic) {
        return systems.Comic()->PlayComic();
    }
    if (towers != nullptr && !towers->BeginsAtHome()) {
        LoadingEvent::Trace("Login->TDScence");
        return EnterTowers();
    }
    LoadingEvent::Trace("Login->Home");
    systems.Scene()->TrySwitchScene(SceneType::Home, callback);
}

void LoginLayer::EnterTowers() {
    entersTowers = true;
    askedTowersAt = Clock::RealTime();
    Systems().TDSys()->EnterTowerGame(/*showHangUpAlert=*/true);
}

// Called if the server refuses the tower defence or doesn't answer. Otherwise the full bar would stay for good.
void LoginLayer::LeaveWithoutTowers() {
    KelSystemManager& systems = Systems();
    if (!entersTowers || systems.TDSys()->CommandCtrl->IsEntering()) return;
    if (SceneContext.LayerManager.InSwitching() || !systems.Net()->SFS().IsConnected()) return;
    entersTowers = false;
    if (systems.TDSys()->IsUnlockHome()) return systems.Scene()->TrySwitchScene(SceneType::Home);
    // The line was lost with the answer, and is back: the first new try needs no press.
    if (askedTowersAt > 0 && systems.Net()->SFS().NetworkClient().LastLoginTime > askedTowersAt) {
        EnterTowers();
        askedTowersAt = 0;
        return;
    }
    LoginAlert(Lang::GetString("E100085"), {"try_again", {this, &LoginLayer::EnterTowers}},  // "The server can't be..."
               {"E100089", &PlatformHelper::Quit});                                          // "Quit"
}
