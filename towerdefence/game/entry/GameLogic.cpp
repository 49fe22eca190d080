/*
 * Runs the game as a chain of three procedures: the start loads what is needed, the login prepares
 * the save and the battle, and the scene opens and closes windows as the battle reports.
 * SetNextProc only notes the next one; Update makes the change at its beginning, so the Tick that
 * asked for it can finish. The procedures and the dispatcher share one slot, which
 * InitStaticMemeber fills and ReleaseStaticMember empties, so Update belongs between these two.
 */
#include "towerdefence/game/entry/GameLogic.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "login/session/SessionSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/assets/ShaderManager.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/game/net/NetworkManager.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/windows/Windows.h"

namespace TD {
namespace {

// The first Tick starts the loader, and the ones after it wait until OnLoaderReady sets Loaded.
// The Tick that finds Loaded then asks for the login.
class StartLogic : public GameLogic {
public:
    void Init() override { mStatus = FirstOpen; }

    void Tick() override {
        if (mStatus == FirstOpen) {
            mStatus = Loading;
            ABLoader::Initialize({this, &StartLogic::OnLoaderReady});
        } else if (mStatus == Loaded) {
            CommonUIManager::Init();
            SetNextProc(LogicType::eLogin);
        }
    }

private:
    enum Status { FirstOpen = 1, Loading, Loaded };

    void OnLoaderReady() {
        ShaderManager::CacheShader();
        Log::Info("init UIRes ok");
        AudioManager::GetInstance().Init(&InitAudio);
        // Set last, so that the shared windows and the login don't begin before the steps above
        // were made.
        mStatus = Loaded;
    }

    // Sounds that he has switched off in the city are off here, too.
    static void InitAudio() {
        RenderAPI::Setup& setup = RenderAPI::GetSetup();
        setup.ButtonClickSound = 1;
        setup.DropdownChangedSound = 2;
        setup.ToggleChangedSound = 3;

        AudioManager& audio = AudioManager::GetInstance();
        audio.SetEnabledListener(true);
        audio.SetUIVolume(VolumeOf(AudioLayerType::Effect));
        audio.SetSound3dVolume(VolumeOf(AudioLayerType::Effect));
        audio.SetBackgroundVolume(VolumeOf(AudioLayerType::Background));
    }

    // Gives 0 for a muted layer and 100 otherwise, also when there is no audio system or it
    // doesn't know the layer.
    static float VolumeOf(AudioLayerType layer) {
        Ptr<AudioSystem> audio = Systems().Audio();
        const AudioLayerInfo* info =
            audio && audio->AudioManager() ? audio->AudioManager()->GetAudioLayerInfo(layer) : nullptr;
        return info && info->mute ? 0 : 100;
    }
};

class LoginLogic : public GameLogic {
public:
    void Init() override {
        mStatus = EnterLoginSceneOK;
        s_Dispatcher().OnLoginGateWayResult.AddListener({this, &LoginLogic::OnLoginGateWayResult});
    }

    void UnInit() override {
        mLoginWindow = nullptr;
        // The dispatcher outlives this procedure's turn, and Init adds the listener again at the
        // next login.
        s_Dispatcher().OnLoginGateWayResult.RemoveListenersOf(this);
    }

    void Tick() override {
        if (mStatus == EnterLoginScene || mStatus == EnteringLoginScene) {  // nobody sets these yet
            mStatus = EnterLoginSceneOK;
        } else if (mStatus == EnterLoginSceneOK) {
            // Set before the work starts, so later Ticks don't start it twice. While the comic
            // runs they find nothing to do.
            mStatus = WaitingForLoginScene;
            // The first visit of a new account begins with the comic.
            if (!GuideProvider::IsNewerBegin() || !ShowComic()) LoginInit();
        } else if (mStatus == ConnectLobbyOK) {
            mStatus = GoLobby;
        }
    }

private:
    // The last three are for the gateway, which nobody connects to yet; after GoLobby nothing would follow.
    enum LoginStatus {
        EnterLoginScene = 1,
        EnteringLoginScene = 2,
        EnterLoginSceneOK = 3,
        WaitingForLoginScene = 5,
        GoLobby = 13,
        ConnectBattleFail = 14,
        ConnectLobbyOK = 16
    };
    static constexpr int32_t music = 4;

    // If the window opens, its ComicCallBack goes on with LoginInit later. If not, the answer is
    // false and Tick calls LoginInit itself, so the login doesn't get stuck.
    bool ShowComic() {
        if (Ptr<SettingSystem> settings = Systems().Setting()) settings->IsFirstLoginGame = false;
        if (Ptr<ComicSystem> comic = Systems().Comic()) comic->LoadComicCanvas();
        mLoginWindow = Cast<login_wnd>(UIManager::OpenWindow("login_wnd"));
        if (!mLoginWindow) return false;
        mLoginWindow->ComicCallBack = {this, [] {
                                           if (Ptr<ComicSystem> comic = Systems().Comic()) comic->ClearComic();
                                           LoginInit();
                                       }};
        return true;
    }

    static void LoginInit() {
        AudioManager::GetInstance().Play2D(music, MuteGroup::Music);
        DataManager::Init();
        // With an m_MaxStage of 4, the functions of stages 1 to 5 are open.
        SaveManager::InitFuncData(SaveManager::GetBattleData().m_MaxStage + 1);  // defeats close nothing
        if (func_open_wnd::IsOpenFunc(FuncId::SpecialTower)) func_open_wnd::AddSpecialTower();
        BattleManager::Init(BattleType::Normal);
        // The scene takes over in the next Update, so the lines below still run first.
        SetNextProc(LogicType::eScene);
        PiecesBuffManager::UpdatePiecesBuff();

        GuideManager& guide = GuideManager::GetInstance();
        guide.SetEnable(Main::GetInstance()->m_EnableGuide);
        if (guide.IsEnable()) guide.Init(User().GameUid);
    }

    // Not called yet, as the battle starts without a gateway.
    void OnLoginGateWayResult(int32_t errorCode) {
        SetProcedureStatus(errorCode == 0 ? ConnectLobbyOK : ConnectBattleFail);
        if (errorCode == 0)
            Log::Info("Connected to the gateway");
        else
            Log::Error("The gateway can't be reached");
    }

    Ref<login_wnd> mLoginWindow;
};

// All in one value, so that assigning an empty one drops the listeners along with the procedures.
struct Procedures {
    EventHF dispatcher;
    Ref<GameLogic> all[3];  // by LogicType
    // A procedure waits in next until Update takes it; null means that no change is due.
    Ref<GameLogic> active, next;
};
Slot<Procedures> procedures;

}  // namespace

// ---- the chain ----

void GameLogic::InitStaticMemeber() {
    *procedures = {};
    UIManager::Init();
    // The indexes must match the values of LogicType, as SetNextProc and s_ProcScene look
    // procedures up by them.
    procedures->all[0] = Make<StartLogic>();
    procedures->all[1] = Make<LoginLogic>();
    procedures->all[2] = Make<CGamePro_Scene>();
    NetworkManager::Init();
    NetworkManager::StartNetwork();
    NetworkManager::StartFightNetwork();
    SetNextProc(LogicType::eStart);
    RenderAPI::GetSetup().LanguageVersion = Global::Int(Global::LanguageVersion);
}

void GameLogic::ReleaseStaticMember() {
    CommonUIManager::Destroy();
    MessageManager::UnregMessages();
    MessageManagerHF::UnregMessages();
    NetworkManager::Destroy();
    DataManager::Destroy();
    // Has to come before the reset below: LoginLogic takes its listener off the dispatcher that
    // the reset replaces, and the scene takes its own off GRenderEvent(), which lasts.
    if (procedures->active) procedures->active->UnInit();
    UIManager::Destroy();
    *procedures = {};
}

void GameLogic::Update() {
    // Asking for the procedure that is already active doesn't start it anew.
    if (procedures->next && procedures->next != procedures->active) {
        if (procedures->active) procedures->active->UnInit();
        // Emptied before Init runs, so Init itself may ask for another procedure, which then
        // follows in the next Update.
        procedures->active = std::exchange(procedures->next, nullptr);
        procedures->active->Init();
    }
    // The copy keeps the procedure alive until its Tick returns, even if the slot is emptied
    // meanwhile.
    if (const Ref<GameLogic> active = procedures->active) active->Tick();
    NetworkManager::Update();
}

EventHF& GameLogic::s_Dispatcher() { return procedures->dispatcher; }
// The same object for the whole visit, whether or not it is the active procedure.
Ptr<CGamePro_Scene> GameLogic::s_ProcScene() {
    return Cast<CGamePro_Scene>(procedures->all[static_cast<int>(LogicType::eScene)]);
}
void GameLogic::SetNextProc(LogicType procedure) { procedures->next = procedures->all[static_cast<int>(procedure)]; }
// Needs an active procedure, and there is none before the first Update. The number means what that
// procedure's own states say.
void GameLogic::SetProcedureStatus(int32_t status) { procedures->active->mStatus = status; }
int32_t GameLogic::GetProcedureStatus() { return procedures->active->mStatus; }

// ---- the scene ----

void CGamePro_Scene::Init() {
    mStatus = Opening;
    RenderAPI::GRenderEvent().OnCallFunction.AddListener({this, &CGamePro_Scene::OnSceneEvent});
}

void CGamePro_Scene::UnInit() { RenderAPI::GRenderEvent().OnCallFunction.RemoveListenersOf(this); }

void CGamePro_Scene::Tick() {
    if (mStatus == BackToLogin) return OnLogin();
    if (mStatus != Opening) return;
    // Set first, so the loading window is opened once for each Init; while Playing, Tick has
    // nothing to do.
    mStatus = Playing;
    loading_wnd::OpenLoading([] { UIManager::CloseWindow("login_wnd"); });
}

void CGamePro_Scene::OnLogin() {
    // The old battle ends here, as the login's LoginInit sets up a new one.
    BattleManager::Destroy();
    SetNextProc(LogicType::eLogin);
}

// Follows the battle's reports by name; other names are ignored, and the answer is empty in each
// case.
std::string CGamePro_Scene::OnSceneEvent(const std::string& func, const std::string& data) {
    const Callback<> openBanner = [] { UIManager::OpenWindow("battle_start_wnd"); };
    if (func == "StartGame") {
        UIManager::CloseWindow("loading_wnd");
        mStageWindow = UIManager::OpenWindow("battle_stage_wnd");
        // The main window is handed the banner's callback here. At "StartGameAgain" the windows
        // already stand, so the banner is opened directly.
        m_BattleMainWnd = UIManager::OpenWindow("battle_main_wnd", nullptr, {openBanner});
        mRightWindow = UIManager::OpenWindow("battle_right_wnd");
    } else if (func == "StartGameAgain") {
        openBanner();
        if (Ptr<battle_stage_wnd> strip = Cast<battle_stage_wnd>(mStageWindow)) strip->OnChangeStage();
    } else if (func == "GameChangeMap_Elite") {  // nobody raises it yet
        loading_wnd::OpenLoading({this, &CGamePro_Scene::GameChangeMap_Elite});
    } else if (func == "BattleResult" || func == "BattleResultElite") {
        // The window gets the "true" or "false" of the result as text, and the kind of battle from
        // the event's name.
        UIManager::OpenWindow("battle_result_wnd", nullptr,
                              {data, func == "BattleResult" ? BattleType::Normal : BattleType::Elite});
    }
    return {};
}

void CGamePro_Scene::GameChangeMap_Normal() { ChangeMap(BattleType::Normal); }
void CGamePro_Scene::GameChangeMap_Elite() { ChangeMap(BattleType::Elite); }

// The order matters: first the windows of the old battle go, then the battle, and then the windows
// that it may have left behind. The new battle's "StartGame" closes the loading window and opens
// the three main ones again.
void CGamePro_Scene::ChangeMap(BattleType type) {
    // The members are emptied as well, so a "StartGameAgain" before the next "StartGame" finds no
    // old strip to change.
    for (Ref<UIAbstract>* window : {&m_BattleMainWnd, &mStageWindow, &mRightWindow})
        UIManager::CloseWindow(std::exchange(*window, nullptr));
    BattleManager::Destroy();
    // Their timers have ended with the battle, so they would stay.
    for (const char* late : {"battle_start_wnd", "battle_result_wnd", "func_open_wnd", "battle_skill_eff_wnd"})
        UIManager::CloseWindow(late);
    UIManager::OpenWindow("loading_wnd");  // until the next map stands
    BattleManager::Init(type);
}

void CGamePro_Scene::Home_GameChangeMap_Normal() {
    RenderAPI::GRenderEvent().OnSwitchHome.Invoke(false);
    Log::Info("Back to the battle");
    BattleManager::SwitchBattle();
}

// Without the scene system nothing happens. Neither the battle nor its windows are ended here.
void CGamePro_Scene::GameHome() {
    if (Ptr<SceneSystem> scenes = Systems().Scene()) scenes->TrySwitchScene(SceneType::Home);
}

}  // namespace TD
