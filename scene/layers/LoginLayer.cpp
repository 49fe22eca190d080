#include "scene/layers/LoginLayer.h"

#include "app/StartProgress.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/plugins/PluginManager.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/DeviceInfoSystem.h"
#include "login/LegalCheckers.h"
#include "login/LoadingProgress.h"
#include "login/LoginSystem.h"
#include "login/PreLoginChecks.h"
#include "login/ThirdChannelLogin.h"
#include "net/NetTiming.h"
#include "scene/core/SceneSystem.h"
#include "ui/loading/LoadingWindow.h"
#include "ui/richtext/UIRichTextController.h"

using Segment = EnumLoadingProgressSegment;

namespace {
constexpr double patience = 0.15;  // seconds of work before the loading window moves on
}

Routine LoginLayer::OnPreEnter(SceneType, SceneType) {
    KelSystemManager& systems = SceneContext.System.Manager();
    ThirdChannelLoginHelper::BeginLogin(false);
    const int32_t behaviors = LoginSystem::LoginBehaviors();
    const bool showsLoading = behaviors & ShowLoadingView, reloadsConfig = behaviors & ReloadServerConfig;
    if (showsLoading) {
        while (systems.Login()->IsShowingLawView()) co_await Wait::Frame();
        systems.Login()->ShowLoading(false);
        LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::End(Segment::LoadingView));
        co_await Wait::Frame();
    }
    if (reloadsConfig) {
        systems.Login()->ReloadUserDefault();
        LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::End(Segment::ServerConfig));
        co_await Wait::Frame();
    }
    systems.TriggerEvent(EnumSystemEventType::ConfigDatabaseLoaded);
    if (behaviors & LoadLanguage) {
        LocalizationService& texts = LocalizationService::Instance();
        texts.UpdateCurrentLanguage();
        texts.Load();
        co_await texts.GetAssemblyResult();
        if (showsLoading) {
            LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::End(Segment::Language));
            co_await Wait::Frame();
        }
    }
    co_await InstallSystems(showsLoading || reloadsConfig);

    SpriteCollectionManager::AddMemoryResidentCollection();
    UIRichTextController::Instance()->RegisterUIRichTextLoader(Make<UIRichTextSpriteLoader>());
    if (Ptr<AudioSystem> audio = systems.Audio(); audio.WasSet()) audio->PlayBgm("sfx_logo_loading");
    if (showsLoading) {
        LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::End(Segment::BackgroundMusic));
        co_await Wait::Frame();
    }
    if (PublishHelper::IsKEL_ThirdChannel_Android_CN()) co_await LogInToStore();
    LoadingEvent::Trace("ChannelId:" + PublishHelper::ChannelId());
    DoLogin();
    co_await WaitForLogin(showsLoading || reloadsConfig);
}

Routine LoginLayer::InstallSystems(bool showsProgress) {
    KelSystemManager& systems = SceneContext.System.Manager();
    const int count = systems.GetSupportedSystemCount();
    double workedSince = Clock::RealTime();
    for (int step = 0; step < 2 * count; ++step) {
        if (step < count)
            systems.InstallSystemByIndex(step);
        else
            systems.PreloadSystemByIndex(step - count);
        if (!showsProgress || Clock::RealTime() - workedSince <= patience) continue;
        LoadingWindow::PresentedProgress().SetValue(LoadingProgressHelper::Start(Segment::Systems) +
                                                    LoadingProgressHelper::Duration(Segment::Systems) *
                                                        static_cast<float>(step) / static_cast<float>(2 * count));
        co_await Wait::Frame();
        workedSince = Clock::RealTime();
    }
}

// On the builds for Chinese app stores, whose accounts come first.
Routine LoginLayer::LogInToStore() {
    if (PublishHelper::IsKEL_Android_XiaoMi_CN()) {
        Ref<XiaoMiRuleChecker> rule = Make<XiaoMiRuleChecker>();
        while (rule->CheckingRoutine() != EnumPreLoginCheckResult::Passed) co_await Wait::Frame();
        ThirdChannelLoginHelper::BeginLogin(true);
    }
    while (ThirdChannelLoginHelper::CurChannelLoginStatus() != ChannelLoginStatus::LoginSuccessed) {
        ThirdChannelLoginHelper::CheckChannelLoginStatus();
        co_await Wait::Frame();
    }
}

void LoginLayer::DoLogin() {
    LoginSystem& login = *SceneContext.System.Manager().Login();
    LoadingEvent::Trace("LoginLayer.DoLogin");
    PluginManager& plugins = PluginManager::Instance();
    plugins.SetUserToken(SceneContext.System.Manager().DeviceInfo()->DeviceID());
    plugins.Setup();
    login.AfterLogin.AddListener({&SceneContext.System, [this] { SceneContext.Layers.AfterLogin(); }});
    login.Login();
    if (!(LoginSystem::LoginBehaviors() & ShowLoadingView)) LoadingWindow::PresentedProgress().SetValue(1);
}

// The bar creeps on while the server is silent; the time serves to read tables.
Routine LoginLayer::WaitForLogin(bool showsProgress) {
    const float end = LoadingProgressHelper::End(Segment::LoginCommand);
    float progress = LoadingProgressHelper::Start(Segment::LoginCommand);
    NetTiming::Start(EnumNetTimingType::LoadDatabase);
    auto login = [this]() -> LoginSystem& { return *SceneContext.System.Manager().Login(); };
    while (login().LoginStatus < EnumLoginStatus::PushInit) {
        if (showsProgress) {
            if (progress + 0.01f < end && login().LoginStatus >= EnumLoginStatus::RequestGsl)
                LoadingWindow::PresentedProgress().SetValue(progress += 0.01f);
            DBConfigLoader::PreLoadDbWhenIdle();
        }
        co_await Wait::Frame();
    }
    NetTiming::End(EnumNetTimingType::LoadDatabase);
    while (!login().LoginSucessReady) co_await Wait::Frame();
    if (showsProgress) LoadingWindow::PresentedProgress().SetValue(end);
    while (!SceneContext.System.Manager().Building()->IsInitialized()) co_await Wait::Frame();
    StartProgress::Reach("login");
}

Routine LoginLayer::OnPostEnter(SceneType, SceneType) {
    hasJumped = false;
    return {};
}

Routine LoginLayer::OnClear(SceneType) {
    LoadingEvent::Trace("LoginLayer:OnClear");
    SceneContext.System.Manager().Login()->ClearWhenLeave();
    return {};
}

void LoginLayer::OnLateUpdate() {
    if (hasJumped) return;
    switch (SceneContext.System.Manager().Login()->PreLoginChecker().CheckingRoutine()) {
        case EnumPreLoginCheckResult::Pending: return;
        case EnumPreLoginCheckResult::Failed: return PlatformHelper::Quit();
        case EnumPreLoginCheckResult::Passed: break;
    }
    hasJumped = true;
    Callback<> callback = LoginSystem::AfterLoginJumpCallBack();
    LoginSystem::ResetBehaviorsAndJumpTarget();
    SceneContext.System.TrySwitchScene(SceneType::Home, callback);
}
