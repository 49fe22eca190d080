// "E000002" is a refusal without a reason: no text comes, and OnError never hears of it.
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "alliance/cooperation/tasks/AllianceTaskController.h"
#include "alliance/core/AllianceCommon.h"
#include "alliance/core/AllianceManager.h"
#include "alliance/core/AllianceSettingManager.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/control/OutputController.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/ArmyController.h"
#include "heroes/core/growth/HeroArmband.h"
#include "net/SFSCommand.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/marches/MarchContext.h"
#include "worldmap/marches/control/WorldMapAirAttackController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

// Sends a table of commands that change something on the player's side at once, has the server
// refuse each with IgnoreErrorCode, and checks that the change is undone without a text or a
// popup. The preparation has to come before the table is run: the building queue and the ladder's
// cities arrive only with answers, so the test waits for both before it enters the map. The
// senders and readers capture those local objects by reference, so they work only inside the test
// body.
class SilentRefusalTest : public MapTest {
protected:
    void BeforeLogin() override { Server->Activities = {57051}; }
};

TEST_F(SilentRefusalTest, WhatWasBookedAheadComesBackWithoutAText) {
    const auto stamina = [] { return World().DataRef().CurrentPlayerWorldInfo()->Stamina.Value(); };

    ResBuilding& farm = *Cast<ResBuilding>(City().GetBuildModelByPos(52));
    const auto collect = [&] { Systems().Building()->OutputController().TryCollectResource(farm); };

    const std::string upgraded = City().GetBuildModelByPos(50)->UUID;
    Systems().Building()->BuildController().TryUpgrade(upgraded, BuildCommandType::NORMAL, 0);
    const auto upgrade = [&] { return Queues().TryGetQueueByBuildingUuid(upgraded); };
    // CallHelp is given this queue and the reader of its case dereferences it, so it has to exist
    // first. It is looked up anew at each use instead of being kept.
    WaitUntil([&] { return bool(upgrade()); });

    Ladder::LadderCompetitionActivity& ladder = *GetActivity<Ladder::LadderCompetitionActivity>();
    ladder.AskForCities();
    WaitUntil([&] { return !ladder.Model->ListCityInfos.empty(); });

    Enter();
    constexpr const char* tanks = "107000";
    const auto march = [&] {
        const Ref<MarchContext> troops = Make<MarchContext>();
        troops->AddTroop(tanks, 50);
        World().MarchController().SendMarch(At(monster), troops);
    };

    bool isWaiting = false;  // a page, whose buttons take no press until it hears of the end
    const Callback<> failed([&] { isWaiting = false; });
    // An answer that reported success would leave isWaiting at true and fail the case, so these
    // callbacks have to be called with false.
    const Callback<bool> ended([&](bool isDone) { isWaiting = isDone; });
    const auto waits = [&] { return isWaiting; };
    const Ref<RTSChestContainer> chests = Make<RTSChestContainer>();

    // All states are read as int64_t, so that one comparison serves timestamps, troop counts and
    // flags alike; a bool becomes 0 or 1.
    const struct {
        const char* command;
        std::function<void()> send;
        std::function<int64_t()> state;
    } cases[] = {
        {"build.collect.all", collect, [&] { return farm.LastCollectTimestamp; }},
        {"al.callhelp", [&] { Alliances::System().AllianceMgr.CallHelp(upgrade()); },
         [&] { return upgrade()->HasSendHelp; }},
        {"ladder.fight", [&] { ladder.SendLadderCompetitionFightCommand(0); },
         [&] { return ladder.IsAttackingPlayer; }},
        {"world.march", march, [] { return OwnTroops().GetArmyModelById(tanks)->Free.Value(); }},
        {"item.sk.fm", [&] { World().AirAttackController().SendAirAttackCommand(DevWorld::PointOf(monster), "", 5); },
         stamina},
        {"world.march.retreat", [&] { World().MarchController().MarchRetreat("1", failed); }, waits},
        {"toy.soldier.hq.access", [&] { ToySoldierDataProvider::CrossBattlefield(failed); }, waits},
        {"al.attr", [&] { Alliances::System().Setting.RequestChangeCorpsRequirements(1, 1, ended); }, waits},
        {"get.al.user.task.reward.new",
         [&] {
             Alliances::System().AllianceTaskController.SendAllianceTaskGetItemRewardCommand(Make<AllianceTaskModel>(),
                                                                                             nullptr, failed);
         },
         waits},
        {"hero.armband.up.level", [&] { HeroArmbandSpec::UpLevel("1", {}, ended); }, waits},
        {"rts.kaiyun.chest.reward", [&] { chests->SendGetChestReward(1, ended); }, waits},
    };
    for (const auto& [command, send, state] : cases) {
        SCOPED_TRACE(command);
        // For the cases that read isWaiting, the state goes from 0 here to 1 just before sending,
        // and back to 0 when the callback comes.
        isWaiting = false;
        const int64_t before = state();
        // The half second keeps the refusal away until the changed state has been seen; the one
        // second run afterwards is long enough for it to arrive.
        Server->Answer(command, {.delay = 0.5, .errorCode = SFSCommand::IgnoreErrorCode});
        isWaiting = true;
        send();
        ASSERT_NE(state(), before);
        Run(1);
        EXPECT_EQ(state(), before);
        // The bare code must not be shown in place of a text, either.
        EXPECT_FALSE(Sees(SFSCommand::IgnoreErrorCode));
        EXPECT_FALSE(UIManager::IsShowingPopupView()) << WhatHeSees();
    }
}

}  // namespace
