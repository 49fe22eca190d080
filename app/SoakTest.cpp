// An evening in the game: what was played leaves nothing behind.

#include <gmock/gmock.h>
#include <sanitizer/allocator_interface.h>

#include "app/RoadTest.h"
#include "assets/download/DownloadService.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "city/buildings/VisitBuildingController.h"
#include "engine/ui/Selectable.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// Plays the same round of taps, windows, journeys, relogins and suspensions over and over, and
// compares the count of live objects and the allocated bytes before and after. PlayAMinute does
// one round and relies on OpenAllWindows and Travel to return to the home scene, for which both
// use ComeBack. The test takes its baseline only after two rounds and after running downloads have
// ended, and finishes with a round of the same kind, so that both counts are taken at the same
// point.
class SoakTest : public Road {
protected:
    void SetUp() override {
        Road::SetUp();
        ComeHome();
    }

    // A minute that ends as it began.
    void PlayAMinute(int minute) {
        // The steps below count towards the 60 seconds; the loop near the end only waits for what
        // is left of them.
        const double end = Clock::RealTime() + 60;
        for (int place = 0; place < 40; ++place) {
            // A grid of 5 columns and 8 rows: place 7 gives column 2 and row 1, so the tap is at
            // Part(0.5, 0.2).
            TapAt(Part(0.1f + 0.2f * static_cast<float>(place % 5), 0.1f + 0.1f * static_cast<float>(place / 5)));
            UIManager::Instance().BackToUIMain();
        }
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        Pinch(0.2f, 0.6f);
        Pinch(0.6f, 0.2f);
        PressBack();
        Press("Cancel");
        OpenAllWindows();
        Travel();
        // Minute 0 passes this test and the one for 7, so PlayAMinute(0) includes both the relogin
        // and the suspension.
        if (minute % 5 == 0) {
            LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
            Frames(3);
            ComeHome();
        }
        if (minute % 7 == 0) {
            Suspend(20);
            Frames(3);
        }
        while (Clock::RealTime() < end) Frames(1);
        // What the server recorded would otherwise grow with each minute and count as memory left
        // behind.
        Server->Received.clear();
    }

    // Whatever a button of the city's screen leads to.
    static void OpenAllWindows() {
        // Paths are kept instead of nodes, since a tap can change the screen; each button is
        // looked up afresh before its tap and skipped if it has no point to tap.
        std::vector<std::string> buttons;
        const Sight atHome;
        for (const Sight::Thing* each : atHome.With<Selectable>()) buttons.push_back(each->node->Path());
        for (const std::string& button : buttons) {
            const Sight::Aim aim = Sight().AimAtNode(button);
            if (!aim.point) continue;
            TapAt(*aim.point);
            Run(0.5);
            UIManager::Instance().BackToUIMain();
            ComeBack();
        }
    }
    static void ComeBack() {
        WaitUntil([] { return !Scene().LayerManager.InSwitching(); });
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
        Run(2);
        ComeBack();
        Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
        Arrive(SceneType::RTSZone);
        BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
        battle.PreparationData->PveRoomIndex = 1;
        battle.StartClimbAttack(EnumRTSClimbAttack_Type::Attack, 101, 1, EnumRTSGameType::RTS_CLIMBTOWER);
        Press("Attack");
        Arrive(SceneType::RTSBattle);
        Run(2);
        PressBack();
        Press("OK");
        Tap("mBtnReturn");
        Arrive(SceneType::RTSZone);
        ComeBack();
    }

    static size_t Memory() { return __sanitizer_get_current_allocated_bytes(); }
};

// KEL_SOAK_MINUTES plays longer.
TEST_F(SoakTest, TimeLeavesNothingBehind) {
    const char* wanted = std::getenv("KEL_SOAK_MINUTES");
    // Text that isn't a number gives 0 minutes, which leaves only the rounds before and after the
    // loop.
    const int minutes = wanted ? std::atoi(wanted) : 10;
    for (int login = 0; login < 2; ++login) PlayAMinute(0);  // the first one of a program has more to do
    RunUntil([] { return DownloadService::GetProgresses().empty(); });
    const std::map<std::string, int64_t> before = LiveObjects::Count();
    const size_t memory = Memory();
    for (int minute = 1; minute <= minutes; ++minute) {
        PlayAMinute(minute);
        if (wanted)
            std::printf("minute %d: %zu KB, %ld ms\n", minute, Memory() / 1024, std::clock() / (CLOCKS_PER_SEC / 1000));
    }
    PlayAMinute(0);
    for (const auto& [type, count] : LiveObjects::Count()) {
        if (type == "SFSBytes") continue;  // the server's, who remembers his last answers
        const auto earlier = before.find(type);
        EXPECT_EQ(count, earlier == before.end() ? 0 : earlier->second) << type;
    }
    // Growth must stay below 1 percent: from 200,000,000 bytes to less than 202,000,000.
    EXPECT_LT(Memory(), memory + memory / 100);
    EXPECT_THAT(Warnings(), testing::IsEmpty());
}

}  // namespace
