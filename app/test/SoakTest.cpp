// An evening in the game: what was played leaves nothing behind.

#include <gmock/gmock.h>
#include <sanitizer/allocator_interface.h>

#include <set>

#include "app/test/AllEvents.h"
#include "app/test/RoadTest.h"
#include "assets/download/DownloadService.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "city/buildings/VisitBuildingController.h"
#include "engine/core/Log.h"
#include "engine/ui/controls/Selectable.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// KEL_SOAK_ROUNDS plays more of them, and opens more windows in each: three of the first test are an hour, and so are
// sixteen of all events; twenty-five of the last are a hundred logins.
const char* const wantedSoak = std::getenv("KEL_SOAK_ROUNDS");
const int soakRounds = wantedSoak ? std::atoi(wantedSoak) : 1;

class SoakTest : public Road {
protected:
    using Buttons = std::set<std::string>;

    void SetUp() override {
        Road::SetUp();
        ComeHome();
    }
    void TearDown() override {
        mLibrary = nullptr;
        Road::TearDown();
    }

    void ExpectNothingLeftBehind(const std::function<void()>& play) {
        const auto playARound = [&] {
            play();
            TheDayBeginsAnew();
        };
        for (int round = 0; round < 2; ++round) playARound();  // the first one of a program has more to do
        const std::map<std::string, int64_t> before = LiveObjects::Count();
        const size_t memory = Memory();
        for (int round = 1; round <= soakRounds; ++round) {
            playARound();
            if (wantedSoak)
                std::printf("round %d, after %.0f minutes: %zu KB, %ld ms\n", round, Clock::RealTime() / 60,
                            Memory() / 1024, std::clock() / (CLOCKS_PER_SEC / 1000));
            std::fflush(stdout);
        }
        for (const auto& [type, count] : LiveObjects::Count()) {
            const auto earlier = before.find(type);
            EXPECT_EQ(count, earlier == before.end() ? 0 : earlier->second) << type;
        }
        EXPECT_LT(Memory(), memory + memory / 100);
        EXPECT_THAT(Warnings(), testing::IsEmpty());
    }

    // The server has forgotten what he did: whatever lives now and didn't this morning was left behind.
    void TheDayBeginsAnew() {
        if (!mLibrary) mLibrary = Server;
        Server = Make<DevServer>(PlayerKind);
        Server->Activities = mEvents;
        Server->ServeThisProgram();
        GameTest::Relogin();
        Run(30);  // what waits for a heartbeat is sent
        RunUntil([] { return DownloadService::GetProgresses().empty(); });
    }

    static void WalkThroughTheCity() {
        for (int place = 0; place < 40; ++place) {
            TapAt(Part(0.1f + 0.2f * static_cast<float>(place % 5), 0.1f + 0.1f * static_cast<float>(place / 5)));
            UIManager::BackToUIMain();
        }
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        Pinch(0.2f, 0.6f);
        Pinch(0.6f, 0.2f);
        PressBack();
        Press("Cancel");
    }

    // Whatever the main screen leads to; in a long soak also what the buildings do, and the buttons in those windows.
    static void OpenWindows() {
        const Buttons ofTheCity = ButtonsHere();
        for (const std::string& button : ofTheCity) Visit([&] { return PressIfThere(button); }, ofTheCity);
        if (!wantedSoak) return;
        std::set<EnumBuildingType> types;
        for (const auto& [key, building] : City().AllBuildingModel) types.insert(building->Type);
        for (const EnumBuildingType type : types) {
            TapBuilding(type);
            const Buttons ofTheBuilding = ButtonsHere();
            const auto open = [type](const std::string& button) {
                TapBuilding(type);
                return PressIfThere(button);
            };
            for (const std::string& button : ofTheBuilding)
                if (!ofTheCity.contains(button)) Visit([&] { return open(button); }, ofTheBuilding);
        }
    }
    // Where a button leads elsewhere, he comes back for the others. The top bar, the same on most pages, is left out.
    static void Visit(const std::function<bool()>& open, const Buttons& known) {
        if (open() && wantedSoak)
            for (const std::string& button : ButtonsHere()) {
                if (known.contains(button) || button.find("/ActionBar/") != button.npos || PressIfThere(button))
                    continue;
                ComeBack();
                if (open()) PressIfThere(button);
            }
        ComeBack();
    }
    static Buttons ButtonsHere() {
        Buttons paths;
        const Sight sight;
        for (const Sight::Thing* each : sight.With<Selectable>()) paths.insert(each->node->Path());
        return paths;
    }
    static bool PressIfThere(const std::string& button) {
        const Sight::Aim aim = Sight().AimAtNode(button);
        if (!aim.point) return false;
        Log::Info("He presses {0}", button);
        TapAt(*aim.point);
        Run(0.5);
        return true;
    }

    static void ComeBack() {
        UIManager::BackToUIMain();
        WaitUntil([] { return !Scenes().LayerManager.InSwitching(); });
        if (!IsHome()) Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
    }

    // To the world map, to another city, to the towers and to a battle, and home.
    static void Travel() {
        Systems().WorldMap()->EnterWorldWithCheck(300, 400);
        Arrive(SceneType::BigMap);
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
        Arrive(SceneType::Visit);
        ComeBack();
        Systems().TDSys()->EnterTowerGame(false);
        Arrive(SceneType::TDBattle);
        Run(20);
        ComeBack();
        Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
        Arrive(SceneType::RTSZone);
        BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
        battle.PreparationData->PveRoomIndex = 1;
        battle.StartClimbAttack(EnumRTSClimbAttack_Type::Attack, 101, 1, EnumRTSGameType::RTS_CLIMBTOWER);
        Press("Attack");
        Arrive(SceneType::RTSBattle);
        Run(10);
        PressBack();
        Press("OK");
        Tap("mBtnReturn");
        Arrive(SceneType::RTSZone);
        ComeBack();
    }

    // All events run from the next login on.
    void BeginAllEvents() {
        AllEvents::Run(*Server);
        mEvents = Server->Activities;
        TheDayBeginsAnew();
    }
    // Their pages, or every tenth of them.
    static void OpenEvents() {
        int32_t page = 0;
        for (const EnumActivityEventType type : AllEvents::Open()) {
            if (!wantedSoak && page++ % 10 > 0) continue;
            OpenEvent(type);
            UIManager::BackToUIMain();
        }
        ComeBack();
    }

    static size_t Memory() { return __sanitizer_get_current_allocated_bytes(); }

private:
    Ref<DevServer> mLibrary;  // the first server: what is downloaded still comes from there
    std::set<int32_t> mEvents;
};

TEST_F(SoakTest, AnEveningInAllScenesLeavesNothingBehind) {
    ExpectNothingLeftBehind([] {
        WalkThroughTheCity();
        OpenWindows();
        Travel();
        Suspend(20);
        Frames(3);
    });
}

// Nothing waits for the next login to be cleared, either; the city alone changes a little with time.
TEST_F(SoakTest, TravelsLeaveNothingBehind) {
    for (int travel = 0; travel < 2; ++travel) Travel();
    std::map<std::string, int64_t> before = LiveObjects::Count();
    for (int travel = 0; travel < 2 * soakRounds; ++travel) Travel();
    constexpr int64_t whatTimeBrings = 5;
    for (const auto& [type, count] : LiveObjects::Count())
        if (type != "SFSBytes")  // the server remembers what he asked
            EXPECT_LE(count, before[type] + whatTimeBrings) << type;
}

TEST_F(SoakTest, EventsLeaveNothingBehind) {
    BeginAllEvents();
    ExpectNothingLeftBehind(OpenEvents);
}

TEST_F(SoakTest, LoginsLeaveNothingBehind) {
    BeginAllEvents();
    ExpectNothingLeftBehind([] {
        Relogin();
        Systems().WorldMap()->EnterWorldWithCheck(300, 400);
        Arrive(SceneType::BigMap);
        Relogin();
        Systems().TDSys()->EnterTowerGame(false);
        Arrive(SceneType::TDBattle);
        Relogin();
    });
}

}  // namespace
