// The classes of Main.h.
#include "towerdefence/game/entry/Main.h"

#include <filesystem>
#include <fstream>

#include "assets/resources/SpecialDirectories.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/io/Files.h"
#include "engine/object/Stage.h"
#include "engine/time/DateTime.h"
#include "towerdefence/game/assets/ABLoader.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/assets/ShaderManager.h"
#include "towerdefence/game/assets/TemplateComponents.h"
#include "towerdefence/game/assets/TextureManager.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/entry/GameLogic.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/game/guide/GuideMask.h"
#include "towerdefence/game/monsters/BezierDrawLine.h"
#include "towerdefence/game/monsters/MonsterHud.h"
#include "towerdefence/game/towers/TowerRender.h"
#include "towerdefence/game/ui/BattleControls.h"
#include "towerdefence/game/ui/LoomUI.h"
#include "towerdefence/game/ui/StageCtrl.h"
#include "towerdefence/windows/Windows.h"

namespace TD {
namespace {

// GameMainObject fills this slot. GetInstance asks IsFilled first, so looking for the game doesn't
// make it.
Slot<Ref<Main>> mainInstance;

std::string DebugConfigPath() { return Files::DataFolder() + "/debug_config.json"; }

// Between two fights, a developer steps down the stages with A and up with D.
void ReadDevelopmentKeys() {
    const auto isTyped = [](const char* letter) {
        return std::ranges::count(Input::Keys(), letter, &KeyPress::text) > 0;
    };
    const Ref<IBattle> battle = BattleManager::GetBattle();
    // D alone passes true and steps up. If both letters are typed in one frame, A wins, because
    // isTyped("a") turns the argument to false. Without a battle the keys do nothing.
    if (battle && (isTyped("a") || isTyped("d"))) battle->BattleRestart(!isTyped("a"));
}

}  // namespace

Ptr<Main> Main::GetInstance() { return mainInstance.IsFilled() ? *mainInstance : nullptr; }

// The first call makes the node and adds Main to it; later calls find the component in the slot
// and return the same node. The game doesn't run yet after this: that takes StartTDGame.
Ptr<Node> Main::GameMainObject() {
    if (!*mainInstance) {
        const Ref<Node> node = Node::Create("TDGameMain");
        Stage::Keep(node);
        *mainInstance = node->Add<Main>();
    }
    return (*mainInstance)->GetNode();
}

// A start while the game runs ends the old run first; otherwise DestoryTDGame returns at once.
// mIsRunning is set before the procedures are prepared, because OpenWindow returns null as long as
// it is false.
void Main::StartTDGame() {
    DestoryTDGame();
    mIsRunning = true;
    Log::Info("GameDll Start Ok");
    GameLogic::InitStaticMemeber();
}

// The procedure comes before the battle, so what it changes there is in place when UpdateRender
// runs in the same frame. The component can outlive a run, and then the check on mIsRunning keeps
// its frame calls idle.
void Main::OnUpdate() {
    if (!mIsRunning) return;
    GameLogic::Update();
    BattleManager::UpdateRender();
    CounterManager::GetInstance()->Update();
    if (Device::IsDebugBuild()) ReadDevelopmentKeys();
}

void Main::DestoryTDGame() {
    // The flag is read and cleared in one go, so the steps run once for each start, even when
    // OnDestroy follows an earlier call. They already run with the flag false: windows can't be
    // opened through Main any more.
    if (!std::exchange(mIsRunning, false)) return;
    // The battle goes first, while the managers of sounds, shaders and textures still exist, and
    // ABLoader goes after those managers. The lambdas capture nothing, so they convert to plain
    // function pointers and can stand beside the static functions. GuideManager closes its window
    // through UIManager, since Main::CloseWindow does nothing by now.
    void (*const steps[])() = {BattleManager::Destroy,
                               GameLogic::ReleaseStaticMember,
                               [] { AudioManager::GetInstance().Destory(); },
                               ShaderManager::Destory,
                               TextureManager::Destory,
                               ABLoader::Destroy,
                               [] { GuideManager::GetInstance().Clear(); }};
    for (auto step : steps) Guard("the end of the tower defence", step);
}

// The first half guards the second: without a battle the answer is false.
bool Main::IsBattleReady() const { return BattleManager::GetBattle() && BattleManager::GetBattle()->IsBattleReady(); }

// The game needn't be ended before this, as the component's OnDestroy calls DestoryTDGame.
void Main::Exit() { Destroy(GetNode()); }

// ---- windows ----

Ptr<UIAbstract> Main::OpenWindow(const std::string& classEnum, Ptr<UIAbstract> parent, WindowData param) {
    // An empty name is logged even while the game doesn't run; in both cases the caller gets null
    // and must be ready for it.
    if (classEnum.empty()) Log::Error("classEnum is null");
    return mIsRunning && !classEnum.empty() ? UIManager::OpenWindow(classEnum, parent, std::move(param)) : nullptr;
}

void Main::CloseWindow(Ptr<UIAbstract> winClass) {
    if (!winClass) return Log::Error("classEnum is null");
    if (mIsRunning) UIManager::CloseWindow(winClass);
}

// The arguments must hold exactly the types named in the casts. A string literal put into a
// std::any is a const char*, so the cast to std::string throws std::bad_any_cast; an argument that
// is missing makes at() throw.
std::any Main::CallGameDllFunction(std::string_view function, const WindowData& data) {
    if (!mIsRunning) return {};
    // The parent's place must exist but may be empty, while the third argument can be left out: a
    // name and an empty std::any are enough, but a name alone throws at data.at(1). The result
    // holds a Ptr<UIAbstract> even if that pointer is null, so has_value() doesn't tell whether a
    // window was opened.
    if (function == "GameDll_UIManager_WindowOpen")
        return OpenWindow(std::any_cast<std::string>(data.at(0)),
                          data.at(1).has_value() ? std::any_cast<Ptr<UIAbstract>>(data[1]) : nullptr,
                          data.size() > 2 && data[2].has_value() ? std::any_cast<WindowData>(data[2]) : WindowData());
    if (function == "GameDll_UIManager_WindowClose") CloseWindow(std::any_cast<Ptr<UIAbstract>>(data.at(0)));
    if (function == "open_loading_wnd") loading_wnd::OpenLoading(nullptr);
    if (function == "close_loading_wnd") loading_wnd::CloseLoading(/*delayMs=*/20, nullptr);
    if (function == "PrintGuide") GuideManager::GetInstance().PrintGuide(std::any_cast<Ptr<Node>>(data.at(0)));
    // In spite of its name, true switches it on.
    if (function == "CloseGuide") GuideManager::GetInstance().SetEnable(std::any_cast<bool>(data.at(0)));
    // The calls without a result end here, and so do unknown names, which aren't reported.
    return {};
}

// ---- for developers ----

// A byte for each flag.
void Main::LoadDebugConfig() {
    // Without the file, the flags keep the values they have.
    const std::optional<std::string> bytes = Files::Read(DebugConfigPath());
    if (!bytes) return;
    Guard("reading the debug configuration", [&] {
        // The flags are set one by one, and at() throws when the bytes run out. A file of two
        // bytes therefore changes m_EnableLog and m_FixBug and leaves m_PreviewVersion as it was.
        m_EnableLog = bytes->at(0) != 0;
        m_FixBug = bytes->at(1) != 0;
        m_PreviewVersion = bytes->at(2) != 0;
        if (m_PreviewVersion) return;
        Log::Warning("The log is shown: {0}", m_EnableLog);
        Log::Warning("Errors are mended: {0}", m_FixBug);
    });
}

void Main::CreateDebugConfig() const {
    // The order must match the indices in LoadDebugConfig. The bytes are the numbers 0 and 1, not
    // digits: the defaults give 0, 1, 0, whereas a typed "0" would be read as true, since its
    // character code isn't zero.
    Files::Write(DebugConfigPath(), std::string{m_EnableLog, m_FixBug, m_PreviewVersion});
}

void LogHelper::Write(std::string_view message, std::string fileName) {
    // A name of nothing but blanks counts as none. Any other name is used just as it was given,
    // and its folder must exist already: only the default folder is made here, because
    // std::ofstream doesn't make any.
    if (Trim(fileName).empty()) {
        const std::string folder = Files::DataFolder() + "/" + LocalSpecialDirectorySpec::PlatformName;
        std::filesystem::create_directories(folder);
        fileName = folder + "/log.txt";
        Log::Info("{0}", fileName);
    }
    std::ofstream file(fileName, std::ios::app);
    // Only developers read the file: no program depends on the form of its lines.
    file << Format("{0:yyyy年MM月dd日 HH:mm:ss}：{1}\n", DateTime::LocalNow(), message) << std::flush;
    // The flush before this check matters: a short line could otherwise wait in the buffer, and a
    // failure to write it would show only when the file is closed, where nobody would notice.
    if (!file) throw std::runtime_error("can't write " + fileName);
}

// A component that templates are to name needs an entry in one of the two lists. An entry opens
// the class to downloaded maps as well, so consider first what it could do in their hands.
void AddContentTypes() {
    ComponentTypes::Add({
        COMPONENT(BackAreaEff),       COMPONENT(BezierDrawLine), COMPONENT(BloodCtrl),   COMPONENT(BoomEff),
        COMPONENT(CameraConfig),      COMPONENT(FireEff),        COMPONENT(FlyCoinCtrl), COMPONENT(GameTimeCtrl),
        COMPONENT(GuideMask),         COMPONENT(HurtNumber),     COMPONENT(MonsterHud),  COMPONENT(PlacementArea),
        COMPONENT(PlacementAreaList), COMPONENT(ShortLived),     COMPONENT(SkillCDCtrl), COMPONENT(StageCtrl),
        COMPONENT(StageData),         COMPONENT(TemplatePool),   COMPONENT(TipCtrl),     COMPONENT(TowerHud),
        COMPONENT(TowerRender),
    });
    // Of these, the present templates name only ShadersList. Downloaded maps are templates, too: so what writes files
    // or sends requests (UpdateManager, CheckIp) isn't among them.
    ComponentTypes::Add({
        COMPONENT(AssetHolder),
        COMPONENT(Billboard),
        COMPONENT(ComponentBridge),
        COMPONENT(CoroutineCom),
        COMPONENT(DelayCall),
        COMPONENT(DelayDestroy),
        COMPONENT(HudBinder),
        COMPONENT(LUIButton),
        COMPONENT(LUIProgress),
        COMPONENT(LUITable),
        COMPONENT(LUITableTitle),
        COMPONENT(LUIText),
        COMPONENT(LUIToggle),
        COMPONENT(MaskEx),
        COMPONENT(SetLayer),
        COMPONENT(ShadersList),
        COMPONENT(StartAnimation),
        COMPONENT(TemplateHolder),
        COMPONENT(TemplateLightmapData),
        COMPONENT(TextureDelayLoader),
        COMPONENT(TextureFitScreen),
        COMPONENT(UIArray),
        COMPONENT(UIArray2),
        COMPONENT(UICircleLayoutGroup),
        COMPONENT(UIClickPass),
        COMPONENT(UIDepth),
        COMPONENT(UIDraggable),
        COMPONENT(UIPositionBy3D),
        COMPONENT(UIRTRenderer),
        COMPONENT(UIRotateModel),
    });
}

}  // namespace TD
