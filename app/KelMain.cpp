#include <malloc.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <thread>

#include "app/DebugToggles.h"
#include "app/KelGame.h"
#include "app/Options.h"
#include "app/StartProgress.h"
#include "assets/resources/SpecialDirectories.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "devserver/DevLine.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/draw/Window.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"
#include "engine/time/Workers.h"
#include "heroes/core/HeroListMgr.h"
#include "net/NetConfig.h"
#include "scene/core/SceneContext.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

using WallClock = std::chrono::steady_clock;
constexpr auto patience = std::chrono::seconds(60);  // for a start-up with --until

// True once he is on his way, which he can't be before he has arrived at home.
bool GoToTheMap() {
    if (!StartProgress::HasReached("home") || Scenes().LayerManager.InSwitching()) return false;
    Systems().WorldMap()->EnterWorldWithCheck();
    return true;
}

// The first level of the campaign, with his strongest heroes.
bool GoToBattle() {
    constexpr int32_t firstLevel = 101, maxHeroes = 2;
    if (!StartProgress::HasReached("home") || Scenes().LayerManager.InSwitching()) return false;
    const Ref<BattleMapArrangement> arrangement = RTSBattleLayer::Find()->BattleMapArrangement;
    arrangement->PreparationData->PveRoomIndex = 1;
    const auto begin = [arrangement = arrangement.Raw()] {
        arrangement->SetAttackers(OwnHeroes().GetStrongestHeroes(maxHeroes));
        arrangement->PrepareMap();
    };
    arrangement->StartClimbAttack(EnumRTSClimbAttack_Type::Attack, firstLevel, /*pos=*/1,
                                  EnumRTSGameType::RTS_CLIMBTOWER, {arrangement, begin});
    return true;
}

std::string NothingIsKept(const std::string& folder) { return "Nothing can be kept: " + folder + " can't be written."; }

// The data folder is the player's phone: the client keeps there which lessons he has seen, and the game server that
// comes with the program how far he has got. So each of that server's players has his own folder, and only one game at
// a time plays in a folder: each would save its own state over the other's. A start that only goes up to a stage gets a
// new folder, which is deleted in the end.
class PlayersFolder {
public:
    explicit PlayersFolder(const Options& options) {
        if (!options.server.empty()) {
            Lock(Files::DataFolder() + "/lock");
            CheckAccess(Files::DataFolder());
            return;
        }
        std::string folder = Files::DataFolder() + "/players/" + options.player;
        if (options.until.empty())
            Lock(folder + ".lock");
        else
            mTemporary = folder += "-" + std::to_string(getpid());
        if (options.fresh || !mTemporary.empty()) std::filesystem::remove_all(folder);
        if (options.until.empty()) CheckAccess(folder);
        setenv("KEL_DATA", folder.c_str(), /*replace=*/1);
    }
    ~PlayersFolder() {
        std::error_code ignored;
        if (!mTemporary.empty()) std::filesystem::remove_all(mTemporary, ignored);
    }

private:
    static void Lock(const std::string& path) {
        if (!Files::Lock(path)) throw std::runtime_error("The game is already open.");
    }

    // After one start with sudo, files there can't be read any more, and he would begin anew.
    static void CheckAccess(const std::string& folder) {
        constexpr uintmax_t leastFree = 10 << 20;
        std::error_code ignored;
        std::filesystem::create_directories(folder, ignored);
        bool isFine =
            access(folder.c_str(), W_OK) == 0 && std::filesystem::space(folder, ignored).available >= leastFree;
        for (std::filesystem::recursive_directory_iterator at(folder, ignored), end; isFine && at != end;
             at.increment(ignored)) {
            if (at->path().filename() == "players")
                at.disable_recursion_pending();  // theirs are checked when they play
            isFine = access(at->path().c_str(), R_OK | W_OK) == 0;
        }
        if (!isFine) throw std::runtime_error(NothingIsKept(folder));
    }

    std::string mTemporary;  // the folder, if it is deleted in the end
};

// Throws if the program was copied out of its checkout without what it reads there.
void CheckItsPlace(const Options& options) {
    std::vector<std::filesystem::path> needed{AssetBundleSpec::PackagePath()};
    if (options.server.empty()) needed.emplace_back(DevServer::DataFolder());
    for (const std::filesystem::path& path : needed)
        if (!std::filesystem::exists(path))
            throw std::runtime_error(path.lexically_normal().string() +
                                     " is missing: was the program copied out of its checkout?");
}

Ref<DevServer> StartOwnServer(const Options& options) {
    auto server = Make<DevServer>(options.player);
    server->FollowsRota = true;
    server->Remember();
    server->OnNotSaved = [] { UIManager::CreateConfirmAlert(NothingIsKept(Files::DataFolder())); };
    DevLine::Current().Lateness = options.late;
    server->ServeThisProgram();
    return server;
}

// Whoever only looks on for a while needs no more of them than the lowest setting has.
int FramesPerSecond() {
    constexpr int framesForOnlookers = 30;
    constexpr auto aWhile = std::chrono::seconds(20);
    static WallClock::time_point lastPlayed = WallClock::now();
    if (!Input::Touches().empty() || !Input::Keys().empty()) lastPlayed = WallClock::now();
    const int wanted = AppBase::TargetFrameRate();
    return WallClock::now() - lastPlayed < aWhile ? wanted : std::min(wanted, framesForOnlookers);
}

// The program's result, once a start with --until has reached its stage or failed. Without a stage there is none.
std::optional<int> ResultOfStart(const std::string& stage, WallClock::time_point deadline) {
    if (stage.empty()) return {};
    if (StartProgress::HasReached(stage)) return 0;
    std::string problem = StartProgress::Problem();
    if (problem.empty() && WallClock::now() > deadline) problem = "it took longer than a minute";
    if (problem.empty()) return {};
    std::fprintf(stderr, "%s was not reached: %s\n", stage.c_str(), problem.c_str());
    return 1;
}

// Plays until the player quits or the wanted stage is reached.
int Play(const Options& options) {
    const auto deadline = WallClock::now() + patience;
    bool goesToMap = options.map, goesToBattle = options.battle;
    while (!Engine::IsQuitting()) {
        const auto nextFrame = WallClock::now() + std::chrono::milliseconds(1000 / FramesPerSecond());
        Engine::RunFrame();
        if (goesToMap) goesToMap = !GoToTheMap();
        if (goesToBattle) goesToBattle = !GoToBattle();
        if (const std::optional<int> result = ResultOfStart(options.until, deadline)) return *result;
        std::this_thread::sleep_until(nextFrame);
    }
    return 0;
}

// The whole game, from the first window to what it saves at its end.
int RunGame(const Options& options) {
    Workers::Run([folder = Files::DataFolder(),
                  yesterday = Clock::UtcMs() - DateTime::Day] { Files::RemoveRemains(folder, yesterday); },
                 nullptr);
    const Ref<DevServer> server = options.server.empty() ? StartOwnServer(options) : nullptr;
    if (!server) NetConfig::Instance().PlayOn(options.server, options.port);
    TDSystem::SetGuardsTheCity(options.until != "home" && !options.map && !options.battle);
    DebugToggles::IsEnableDebugWindow = options.tools;
    Ptr<KelGame> game = KelGame::Start();
    if (server) server->ServeContent();
    if (options.headless)
        game->EnterGame();
    else
        game->ShowSplash();
    const int result = Play(options);
    // As on a phone, a game that is closed is paused first. What it sends then goes out with one more frame, or
    // with two if it is late on purpose.
    Engine::Pause(true);
    Engine::RunFrame();
    if (options.late > 0) {
        std::this_thread::sleep_for(std::chrono::duration<double>(options.late));
        Engine::RunFrame();
    }
    if (server) server->Save();
    Engine::Stop();
    return result;
}

}  // namespace

int main(int count, char** arguments) {
    // Memory of dropped pictures goes back to the system at once; by default, that ends with the first large one.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    umask(077);  // chats and downloads are his alone, also in a folder that he has made himself
    Options options;
    try {
        options = Options::Parse(count, arguments);
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
    if (options.help) {
        std::fputs(Options::Help(), stdout);
        return 0;
    }
    std::optional<PlayersFolder> folder;
    // A window answers these itself.
    if (options.headless)
        for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { Engine::Quit(); });
    try {
        CheckItsPlace(options);
        folder.emplace(options);
        Engine::Start({.window = !options.headless, .title = "Kel"});
    } catch (const std::runtime_error& error) {
        std::fprintf(stderr, "%s%s\n", error.what(),
                     folder && !options.headless ? "; --headless plays without a window" : "");
        // Whoever clicked on an icon sees no console, and a script that waits for a stage no window.
        if (!options.headless && options.until.empty()) Window::Tell("Kel", error.what());
        return 1;
    }
    Device::Facts().arguments.assign(arguments + 1, arguments + count);
    return RunGame(options);
}
