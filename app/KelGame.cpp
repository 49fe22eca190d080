/*
 * Runs the application from start to quit and passes on what happens outside the game to its
 * systems. OnInitInstance sets up the services and makes the system manager; then the splash leads
 * to EnterGame, which switches to the login scene, and the frame calls keep the systems running.
 * Messages from the phone arrive as strings at handlers that look up the system concerned. Pauses
 * and returns go through OnPause and OnResume, which decide whether the player must log in again.
 * Links are stored until DeepLinkOpenUI can open them or gives up.
 */
#include "app/KelGame.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "app/ConfigFiles.h"
#include "app/ContentTypes.h"
#include "app/PerformenceAdaptor.h"
#include "app/StartAgent.h"
#include "app/StartProgress.h"
#include "app/SystemRegistration.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/DisplayModeHelper.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameSpecMgr.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/device/Screen.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"
#include "engine/ui/PressMemory.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/basic/logging/QNLogger.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/device/CameraBridge.h"
#include "foundation/utils/device/GameExceptionHandler.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/session/SessionSystem.h"
#include "net/CommandPrompts.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"
#include "net/NetworkHelper.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/PayCenter.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/debug/DebugTools.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"
#include "ui/loading/Splash.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataController.h"

namespace {

// Filled first thing in OnInitInstance; until then Instance() is null and HasSystems() false.
Slot<Ref<KelGame>> instance;
Slot<double> sentAwayAt;  // real time of the reason for which his next return is ignored

constexpr double longAbsence = 60, longAbsenceFromBattle = 11, lostOrderDelay = 30;  // seconds
constexpr int maxLinkTries = 5;

// Players of a release see no technical details: those are in the log.
void ShowException(const std::string& message, const std::exception& error) {
    if (Device::IsDebugBuild())
        UIManager::CreateConfirmAlert(Format("Exception:{0}\n{1}", message, error.what()), nullptr, "Ok",
                                      {ViewLayer::Max});
}

// Sets what the player sees while commands wait for the server or fail.
void ShowCommandPrompts() {
    CommandPrompts& prompts = CommandPrompts::Instance();
    prompts.ShowWaitInterface.AddListener([] { UIManager::ShowWaitInterface(); });
    prompts.HideWaitInterface.AddListener(&UIManager::HideWaitInterface);
    prompts.CreateToast.AddListener([](const std::string& text) { UIManager::CreateToast(text); });
    prompts.CreateConfirmAlert.AddListener([](const std::string& text, const Callback<>& closed) {
        // The callback hangs on the closing of the view, not on a button.
        UIManager::CreateCustomConfirmAlert(text)->OnViewClosed.AddListener(closed);
    });
    prompts.OfferGold.AddListener([] { UIManager::ShowGoldRechargeShopView(); });
}

// Full screen, unless the player or his device don't want it.
void StartDisplayMode() {
    // -1 stands for "never stored", and then the device's default decides. A stored 0 asks for
    // full screen, a stored 1 doesn't.
    const int32_t fullScreen = UserDefaultSecured::GetIntForKey("isSafeBoundOn", -1);
    DisplayModeHelper::OnApplicationInitialize(fullScreen < 0 ? DisplayModeHelper::GetDefaultNavigationBarVisible()
                                                              : fullScreen == 0);
    // The same call that OnApplicationPause makes on a return from the background, made here once
    // for the start.
    DisplayModeHelper::OnApplicationResume();
}

// Handed to AnalyticsHelper as a function, so each call reads the current values. Without a player
// or building system, the fields that come from it keep their defaults. Systems() is used
// unchecked, so the manager must exist by then.
AnalyticsPlayer TrackedPlayer() {
    const UserSession& user = User();
    AnalyticsPlayer player;
    player.Uid = user.GameUid;
    player.IsOfPreviousJapanChannel = PublishHelper::IsPreviousJapanChannel();
    player.RegisterTimeInSec = user.RegisterTimeInSec;
    if (Ptr<PlayerSystem> playerSystem = Systems().Player(); playerSystem != nullptr) {
        player.Name = playerSystem->PlayerInfo.Name.Value();
        player.AllianceRank = static_cast<int32_t>(playerSystem->PlayerInfo.AllianceRank);
        player.Level = playerSystem->PlayerInfo.Level.Value();
    }
    if (Ptr<BuildingSystem> city = Systems().Building(); city != nullptr) player.MainBuildingLevel = city->BaseLevel();
    return player;
}

// ---- where links lead. Each of these returns whether something was opened ----

bool OpenAnniversary() {
    using enum EnumActivityEventType;
    const Ptr<ActivitySystem> events = Systems().Activity();
    if (!events) return false;
    // The order is a ranking: the first type that is open is shown, and the rest are not looked
    // at.
    for (auto type : {kEventTypeFourKingdoms, kEventTypeBreak30, kEventTypeAnniversaryRecharge}) {
        if (!IsActivityOpen(type)) continue;
        events->ShowActivityView(type);
        return true;
    }
    return false;
}

// Prefers the special group if it has at least one entry. Otherwise it opens the ordinary group
// without checking for entries, and still counts as opened.
bool OpenEvents() {
    using enum EnumActivityDisplayGroup;
    const Ptr<ActivitySystem> events = Systems().Activity();
    if (!events) return false;
    const bool hasSpecial = !events->DataProvider().GetActivityEntryList(Special).empty();
    events->UIControl().ShowDefaultView(hasSpecial ? Special : Activity);
    return true;
}

// The pack's id is the first piece behind a "_".
bool OpenPack(const std::string& url) {
    const Ptr<IAPSystem> shop = Systems().IAP();
    if (!shop) return false;
    const size_t id = url.find('_') + 1;
    const auto pack = shop->DataProvider.GetGoldExchangeItem(url.substr(id, url.find('_', id) - id));
    // An unknown id gives false, which leaves the link pending for another try.
    if (pack) shop->ShowPackageListView(pack);
    return pack != nullptr;
}

// Places are searched for anywhere in the url. False means either that no place is known or that
// the place couldn't be opened now; the caller treats both alike and tries again later.
bool OpenLink(const std::string& url) {
    const auto leadsTo = [&](const char* place) { return url.find(place) != url.npos; };
    return (leadsTo("kel://A_ZNQ") && OpenAnniversary()) || (leadsTo("kel://KEL_HJDT") && OpenEvents()) ||
           (leadsTo("kel://Gift_") && OpenPack(url));
}

// ---- what the phone tells ----

Ptr<IStorePay> StorePayment() {
    // The phone is listened to before the manager is made, so a message about payments may find no
    // systems yet. Callers get null then, as they do without a shop.
    Ptr<IAPSystem> shop = HasSystems() ? Systems().IAP() : nullptr;
    return shop ? shop->PayCenter.StorePayment : nullptr;
}

void CallPayFailed(const std::string& json) {
    const JsonValue failure = JsonValue::Parse(json);
    if (Ptr<IStorePay> store = StorePayment())
        store->OnPurchaseFailedInStore(Truncate32(failure["failedType"].ToDouble()), failure["failedMsg"].ToText());
}

void CallPaySuccess(const std::string& json) {
    // A payment that isn't null proves that both the manager and the shop exist, so they are used
    // here without further checks.
    if (StorePayment()) Systems().IAP()->PayCenter.OnPurchaseSucessInStore(json);
}

// An empty answer doesn't overwrite the prices saved earlier, but the store is still told of it.
void OnQueryedIapList(const std::string& json) {
    if (!json.empty()) {
        UserDefaultSecured::SetStringForKey("IAP_PRICE", json);
        UserDefaultSecured::Flush();
        NetworkHelper::HTTP_SendSimpleLog("OnQueryedIapList", json);
    }
    if (Ptr<IStorePay> store = StorePayment()) store->OnQueryedIapList(json);
}

void OnOpenKeyboard(const std::string& heightInPixels) {
    constexpr float margin = 20;  // above the keyboard
    const float height = std::strtof(heightInPixels.c_str(), nullptr);
    // Converts screen pixels to the units of the window. With a screen 2000 high, a window 1000
    // high and a keyboard of 800 pixels, the chat gets 800 / 2000 * 1000 + 20 = 420. Text that
    // isn't a number is read as 0 and ignored, like any height below 1.
    if (Ptr<ChatSystem> chat = Systems().Chat(); chat && height >= 1)
        chat->OnKeyBoradOpen.OnNext(height / Screen::Size().y * Agent::windows()->Size().y + margin);
}

void OnCloseKeyboard(const std::string&) {
    if (Ptr<ChatSystem> chat = Systems().Chat()) chat->OnKeyBoradClose.OnNext(true);
}

void OnResponseBindPlatform(const std::string& json) {
    if (Ptr<SettingSystem> settings = Systems().Setting()) settings->AccountBindHandler.OnResponsedBindPlatform(json);
}

}  // namespace

Ptr<KelGame> KelGame::Instance() { return instance.IsFilled() ? instance.Get() : nullptr; }

Ptr<KelGame> KelGame::Start() {
    Node::Create("KelGame")->Add<KelGame>();
    return Instance();
}

// Systems() follows both pointers unchecked, so code that may run before OnInitInstance has made
// the manager must ask HasSystems() first.
bool HasSystems() { return KelGame::Instance() != nullptr && KelGame::Instance()->mSystems != nullptr; }
KelSystemManager& Systems() { return *KelGame::Instance()->mSystems; }

void KelGame::OnInitInstance() {
    // Comes before everything else, so that whatever is called below can already reach the game
    // through Instance().
    instance.Get() = this;
    QNLogger::InitDebug();
    Device::Facts().packageId = "com.qor.kel";
    AppBase::OnInitInstance();
    AddContentTypes();
    PressMemory::Use();
    StartAgent(GetNode());
    CriticalEvent::DebugAlert() = &ShowException;
    GameExceptionHandler::SetCrashTracker(&GMTrackerUtils::TrackCrash);
    AnalyticsHelper::Instance().SetPlayer(&TrackedPlayer);
    OpenConfigTables();
    AssetBundleLoader::PreLoad();
    NetConfig::Instance().InitializeOnLoad();
    LocalizationService::Instance().UpdateCurrentLanguage();
    // The manager doesn't exist yet at this point, so handlers can't take it for granted.
    HearThePhone();

    ShowCommandPrompts();
    // Stored before LazyInit runs, so code called from there finds the manager through Systems().
    // While Make is still at work, HasSystems() is false.
    mSystems = Make<KelSystemManager>(RegisteredSystems());
    mSystems->LazyInit();
    UILoginAutoPopManager& pops = UIManager::AutoPopManager();
    pops.DeepLinkOpenUI = {this, &KelGame::DeepLinkOpenUI};
    pops.IsInTutorial = &IsBeingTaught;
}

// Ties each message name to its handler. The names must match those that the phone's side sends,
// and the single string is JSON, a number or a plain name, depending on the message.
void KelGame::HearThePhone() {
    PhoneBridge::Hear("CallPayFailed", &CallPayFailed);
    PhoneBridge::Hear("CallPaySuccess", &CallPaySuccess);
    PhoneBridge::Hear("OnQueryedIapList", &OnQueryedIapList);
    PhoneBridge::Hear("OnOpenKeyboard", &OnOpenKeyboard);
    PhoneBridge::Hear("OnCloseKeyboard", &OnCloseKeyboard);
    PhoneBridge::Hear("OnResponseBindPlatform", &OnResponseBindPlatform);
    PhoneBridge::Hear("OnHelpDeskMissing", [](const std::string& article) {
        // Whoever is refused at the login has no city to be told about.
        if (Scenes().CurrentSceneType() == SceneType::Login) return ToastOf("help_desk_on_phones");
        // An article "x" is looked up as "help_x"; if there is no such text, the general one is
        // shown.
        const std::string text = Lang::Find("help_" + article);
        UIManager::ShowNoticeAlert(text.empty() ? Lang::GetString("help_desk_missing") : text);
    });
    PhoneBridge::Hear(NativeCamera::CameraMissing, [](const std::string&) { ToastOf("camera_missing"); });
    PhoneBridge::Hear(NativeCamera::AlbumEmpty, [](const std::string& folder) {
        UIManager::ShowNoticeAlert(Lang::GetString("photo_album_empty", AsTyped(folder)));
    });
    PhoneBridge::Hear("OnCallThirdChannelSDKBlock", &ThirdChannelLoginHelper::OnCallThirdChannelSDKBlock);
    PhoneBridge::Hear("OnWakeUpAppFromOutside", {this, &KelGame::OnWakeUpAppFromOutside});
    // Goes through Report, so it is dropped while there is no connection to the game server.
    PhoneBridge::Hear("LogTrackToLoom", {this, [this](const std::string& text) { Report("GooglePayV3Impl", text); }});
}

void KelGame::ShowSplash() {
    mSplash = UIManager::CreateView<SplashVideoDelgate>(ViewLayer::Cover);
    mSplash->OnEnd = {this, &KelGame::EnterGame};
}

// Called when the splash ends. It uses the manager unchecked, which OnInitInstance has made by
// then.
void KelGame::EnterGame() {
    GameSpecMgr::Instance().Fire(GameSpecEvent::GameStartup);
    if (Device::Facts().platform == RuntimePlatform::Android) StartDisplayMode();
    mSystems->Login()->ShowPreLoading();
    mSystems->Scene()->TrySwitchScene(SceneType::Login);
    StartProgress::Reach("window");
}

void KelGame::OnFrame(float) {
    if (mSystems) mSystems->Update();
    DownloadService::Update();
    DebugTools::Update();
}

void KelGame::OnLateFrame(float) {
    if (mSystems) mSystems->LateUpdate();
    PerformenceAdaptor::Instance().LateUpdate();
}

void KelGame::OnFixedFrame(float) {
    if (mSystems) mSystems->FixedUpdate();
}

void KelGame::OnApplicationQuit() { CriticalEvent::Trace(CriticalEventType::UserSession, "Game.OnExitInstance;"); }

void KelGame::OnLowMemory() {
    LoadingEvent::Trace("OnLowMemory!!");
    // Reaches the server only while connected; the trace above is made in either case.
    Report("OnLowMemory", "true");
}

// ---- going away, and coming back ----

namespace {

// For returns outside a battle: leads back to the home scene and ends a running tutorial. The
// return from a battle calls Relogin itself, with another target, and leaves the tutorial alone.
void LogInAgain(const char* reason) {
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, reason);
    GuideProvider::StopTutorial();
}

}  // namespace

// A reason that isn't empty lets the next return pass without the relogin for a long absence. An
// empty one takes the mark away, which OnResume uses when no second reason waits.
void KelGame::IgnoreNextResumeWithReload(const std::string& reason) {
    if (Instance() == nullptr) return;
    Instance()->mSentAwayFor = reason;
    *sentAwayAt = Clock::RealTime();
}
// Waits behind the first reason: when OnResume has spent that one, this takes its place with a
// fresh time. So two returns in a row can be ignored.
void KelGame::IgnoreNextResumeWithReloadSecondTime(const std::string& reason) {
    if (Instance() != nullptr) Instance()->mSentAwayAgainFor = reason;
}

void KelGame::OnApplicationPause(bool pause) {
    LoadingEvent::Trace(pause ? "OnPause" : "OnResume");
    if (pause) {
        DisplayModeHelper::OnApplicationPause();
        // Must be set before OnPause, which compares it with the time of the reason.
        mPausedAt = Clock::RealTime();
        OnPause();
    } else {
        DisplayModeHelper::OnApplicationResume();
        // A resume without a pause before it counts as no absence, whatever an old mPausedAt says.
        OnResume(mIsPaused ? Clock::RealTime() - mPausedAt : 0);
    }
}

void KelGame::OnPause() {
    mIsPaused = true;
    // A desktop's player stays in the game: if the machine sleeps hours later, he is away for another reason.
    constexpr double secondsToLeave = 300;
    // A reason given at 100 still holds for a pause at 110, but for one at 500 it is 400 seconds
    // old and is dropped.
    if (mPausedAt - *sentAwayAt > secondsToLeave) mSentAwayFor.clear();
    Report("appEnterBackground", mSentAwayFor);
    if (mSystems) mSystems->PauseAll(true);
}

// The order of the checks decides. Away for 20 seconds, a player in a battle logs in again, while
// one in the city plays on if his connection held. After 90 seconds the latter logs in again, too,
// unless a reason was given. A lost connection comes before the reason, so a reason doesn't
// prevent that relogin.
void KelGame::OnResume(double duration) {
    if (!mSystems) return;
    if (duration >= longAbsenceFromBattle &&
        mSystems->Scene()->SceneContext().CurrentSceneType() == SceneType::TDBattle) {
        mIsPaused = false;  // the layer ends its game when it is left, and the login resumes the systems
        return LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::TdScence, "KelGame.OnResume.TDBattle");
    }
    if (Ptr<NetSystem> net = mSystems->Net(); net != nullptr) net->OnResume();
    mSystems->PauseAll(false);
    // Cleared here, before the early returns below, while the old value is still needed to judge
    // the lost connection.
    const bool wasPaused = std::exchange(mIsPaused, false);
    // The result also serves as the test of whether the connection outlived the pause.
    const bool hasLine = Report("appExitBackground", mSentAwayFor);
    // Kept for a store that would send him away to pay: those that we have tell by themselves how it ended.
    if (Ptr<IAPSystem> shop = mSystems->IAP(); shop && hasLine && mSentAwayFor == "Pay")
        shop->PayCenter.AddTimerToQueryLostOrder(lostOrderDelay);
    // Report is false without a net system, too, hence the check for null. Someone who wasn't
    // logged in has no session to restore and stays where he is.
    const bool lostLine = !hasLine && wasPaused && mSystems->Net() != nullptr && mSystems->Net()->SFS().IsLogined();
    if (lostLine) return LogInAgain("KelGame.OnResume.disconnect");
    // Spent only here: if one of the cases above logs him in again, his next return may be ignored, too.
    if (!mSentAwayFor.empty()) return IgnoreNextResumeWithReload(std::exchange(mSentAwayAgainFor, ""));
    if (duration >= longAbsence) return LogInAgain("KelGame.OnResume.60s");
    // Reached after a short absence without a reason and with no lost login; a return that was
    // ignored ends above and doesn't come here.
    if (Ptr<WorldMapSystem> world = mSystems->WorldMap(); world != nullptr) world->DataController().ProcessResume();
}

// ---- links ----

void KelGame::OnWakeUpAppFromOutside(const std::string& link) {
    // Stored first, as DeepLinkOpenUI reads it from there, perhaps much later. A new link replaces
    // one that is still pending.
    PublishHelper::SetDeepLinkUrlStr(link);
    if (UIManager::IsShowingPopupView())
        UIManager::TryCloseTopView();  // when the last one has closed, the link is opened automatically
    else
        DeepLinkOpenUI();
}

// Returns whether something was opened. A link that is malformed or of another scheme is forgotten
// at once; one that comes at a bad moment is kept.
bool KelGame::DeepLinkOpenUI() {
    const std::string pending = PublishHelper::DeepLinkUrlStr();
    if (pending.empty()) return false;
    // Returns false so that the failing branches can return it directly; after a success its
    // result is ignored.
    auto forget = [this] {
        PublishHelper::SetDeepLinkUrlStr("");
        mDeepLinkTries = 0;
        return false;
    };
    const JsonValue link = JsonValue::Parse(pending);
    const std::string url = link["fullURL"].ToText();
    if (url.empty() || link["scheme"].ToText() != "kel") return forget();

    // In a tutorial or outside the home and map scenes the link stays pending, and this doesn't
    // count as a try.
    const SceneType scene = mSystems->Scene()->SceneContext().CurrentSceneType();
    if (UIManager::AutoPopManager().IsInTutorial() || (scene != SceneType::Home && scene != SceneType::BigMap))
        return false;
    if (UIManager::IsShowingPopupView()) UIManager::TryCloseTopView();
    ++mDeepLinkTries;
    // Tries 1 to 5 may open the link; the sixth call gets here with 6 and drops it, so a link that
    // leads nowhere isn't tried forever.
    if (mDeepLinkTries > maxLinkTries) return forget();
    const bool isOpened = OpenLink(url);
    if (isOpened) forget();
    return isOpened;
}

// True means that there was a connection, not that the report arrived: an error while sending
// stays inside the guard. OnResume relies on this. May be called before the manager exists, and
// then returns false.
bool KelGame::Report(const std::string& key, const std::string& value) {
    Ptr<NetSystem> net = mSystems != nullptr ? mSystems->Net() : nullptr;
    if (net == nullptr || !net->SFS().IsConnected()) return false;
    Guard("a report to the game server", [&] { net->SendClientDebugCommand({{key, value}}); });
    return true;
}
