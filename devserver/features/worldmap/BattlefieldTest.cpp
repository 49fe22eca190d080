/*
 * Tests visits to other kingdoms with the server and the client together: how a lord arrives on
 * battlefield 9008, what he can do and see there, and how he gets home. GoThere moves the city on
 * the server and then logs in again, so that the client loads the other map. After that the tests
 * send troops, skip time or open events, and compare what the server keeps with what the windows
 * and the map show. The last test sends the commands for crossing directly, to check how they are
 * refused.
 */
#include "activities/framework/ActivityTypes.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "login/LoginSystem.h"
#include "net/Command.h"
#include "player/ranks/RankSystem.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {

class BattlefieldTest : public MapTest {
protected:
    static constexpr int32_t field = 9008;
    static constexpr RapidVector2Int flag{113, 359}, ownFlag{85, 359}, mainFlag{131, 360};

    // Kingdoms other than the battlefield need a point of their own, as they have no camp to which
    // Cross could bring him. The address that Cross returns isn't used here; it is the login
    // afterwards that takes the client there.
    void GoThere(double seconds, int32_t kingdom = field) {
        const int64_t until = Server->Now() + static_cast<int64_t>(seconds * 1000),
                      point = kingdom == field ? 0 : DevWorld::PointOf({500, 480});  // a battlefield has camps
        DevCrossings::Cross(Player(), {.Kingdom = kingdom, .Until = until, .Point = point});
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::WorldMap, "test");
        Arrive(SceneType::BigMap);
        Run(1);
    }
    // The place must have a fort, because the result of the search is used without a check. An
    // empty text means that nobody holds it.
    std::string HolderOf(RapidVector2Int place) {
        const DevWorld world(*Server.Raw(), field);
        return (*DevForts::At(world, DevWorld::PointOf(place)))["holder"].Text();
    }
};

TEST_F(BattlefieldTest, HisTroopsTakeAndHoldAFlagUntilHisTimeIsUp) {
    GoThere(600);
    EXPECT_EQ(TileMapBridge::sWorldMax(), (RapidVector2Int{400, 400}));
    EXPECT_TRUE(At<CityTileModel>(World().GetHomePosition()));
    Look("battlefield");

    const DevWorld world(Player());
    SendTroopsTo(ownFlag, 100);
    SendTroopsTo(mainFlag, 100);
    SendTroopsTo(flag, 100);
    EXPECT_EQ(HolderOf(ownFlag), "") << "there is nothing to take";
    EXPECT_EQ(HolderOf(mainFlag), "") << "its flags protect it";
    EXPECT_EQ(HolderOf(flag), Player().GameUid);
    // A reference to the fort on the server, so the second check below sees its state after the
    // time that was skipped.
    const DevValue& taken = *DevForts::At(world, DevWorld::PointOf(flag));
    EXPECT_TRUE(DevForts::IsFoughtFor(world, taken));
    // The fight for the flag must have begun when it was taken, and be over after these two
    // minutes.
    Skip(120);
    Run(1);
    EXPECT_FALSE(DevForts::IsFoughtFor(world, taken));

    // With the 120 seconds above this makes the 600 of his visit. He isn't home at once: the
    // troops on the flag are called back first, and he leaves only when they have arrived, hence
    // the wait.
    Skip(480);
    WaitUntil([&] { return Player().KingdomId() == 1; }, 180);
    Arrive(SceneType::BigMap);
    // Going home has also freed the flag that his troops held.
    EXPECT_EQ(HolderOf(flag), "");
    EXPECT_EQ(World().GetHomePosition(), home);
    EXPECT_EQ(TileMapBridge::sWorldMax(), (RapidVector2Int{1200, 1200}));
}

TEST_F(BattlefieldTest, HeComesHomeAfterTheNextStart) {
    // Saves the old server if there is one, and lets go of it before the next one is made, which
    // has to find everything in what was saved.
    const auto startAgain = [this] {
        if (Server) Server->Save();
        Server = nullptr;
        Server = Make<DevServer>();
        Server->Remember();
    };
    startAgain();
    const int64_t city = Player()["world"]["point"].Long();
    // Side 2 rather than the default of 1, so that the check below shows that the side was really
    // kept.
    DevCrossings::Cross(Player(), {.Kingdom = field, .Until = Server->Now() + 60'000, .Side = 2});
    startAgain();
    EXPECT_EQ(Player().KingdomId(), field);
    EXPECT_EQ(DevCrossings::SideOf(Player()), 2);
    // One second more than the 60 of the visit, so his time is already up when the server starts
    // again. The return has to happen then, to the point noted at the beginning.
    Skip(61);
    startAgain();
    Player();  // a new server knows a player, and what is due for him, once it is asked for him
    Server->Update();
    EXPECT_EQ(Player().KingdomId(), 1);
    EXPECT_EQ(Player()["world"]["point"].Long(), city);
}

// On a battlefield, too, events speak of his own kingdom, and know who lives there.
TEST_F(BattlefieldTest, HisKingdomStaysHisOwnAbroad) {
    using enum EnumActivityEventType;
    Server->Activities = {57025, 57051, 57167};
    GoThere(3'600);
    Systems().Rank()->ShowRankListView(EnumRankType::GlobalPowerRank);
    Run(1);
    EXPECT_TRUE(Sees("Greta") && Sees(Player()["user"]["name"].Text()));
    CloseWindows();

    OpenEvent(KEventTypeFourKing);
    Press("Buildings");
    // The event names kingdom 1 as his, although his city stands in 9008 at the moment.
    EXPECT_TRUE(Sees("#1") && Sees("Mine") && !Sees("#9008"));
    Look("abroad-buildings");
    CloseWindows();

    OpenEvent(kEventTypeColosseoSub);
    Press("To the battlefield");
    EXPECT_TRUE(Sees("This works only in your own kingdom."));
    Look("abroad-arena");
}

constexpr const char* notFromHere = "This works only in your own kingdom.";

// Each kingdom has a throne. From a battlefield, whose map is smaller, he can't see it.
TEST_F(BattlefieldTest, AWayToAThroneLeadsThereOrSaysWhyNot) {
    using enum EnumActivityEventType;
    // The visit of ten hours must outlast the two hours that are skipped until the event begins,
    // or he would be home before the check.
    constexpr double whole = 36'000, untilItBegins = 7'200;
    Server->Activities = {57037, 57167};
    const auto goToTheThrone = [] {
        OpenEvent(kEventTypeKingdomFirstKing);
        Press("Go");
        Run(1);
    };
    GoThere(whole);
    Skip(untilItBegins);
    Run(1);
    const RapidVector2Int before = World().TargetLayer->CurrentViewportCenterLogicPos;
    goToTheThrone();
    EXPECT_TRUE(Sees(notFromHere));
    Look("abroad-throne");
    Run(5);
    OpenEvent(KEventTypeFourKing);
    Press("Buildings");
    Tap("mLblPos");
    EXPECT_TRUE(Sees(notFromHere));
    // Neither button may have moved the map, since the throne and the buildings lie in another
    // kingdom.
    EXPECT_EQ(World().TargetLayer->CurrentViewportCenterLogicPos, before);

    // Cross refuses a lord who is away in a different kingdom, so he has to go home between the
    // two visits.
    DevCrossings::GoHome(Player());
    GoThere(whole, 3);
    goToTheThrone();
    Run(2);
    EXPECT_FALSE(World().NavigateController().IsLookAtHomeBattleField());
    // The map may be off by one tile in both directions at most, as 1 + 1 = 2, from the middle of
    // a map of 1200 by 1200.
    EXPECT_LE((World().TargetLayer->CurrentViewportCenterLogicPos - RapidVector2Int{600, 600}).sqrMagnitude(), 2);
}

TEST_F(BattlefieldTest, EventsThatBeginMeanwhilePutTheirTargetsNearHisHome) {
    // The larger of the two distances counts, so the allowed area is a square: 40 tiles off in
    // both directions is near, 41 in one direction isn't.
    const auto isNearHome = [](int64_t point) {
        const RapidVector2Int way = WorldMapSpec::LocationIdToLogicPosition(point) - home;
        return std::max(std::abs(way.x), std::abs(way.y)) <= 40;
    };
    Server->Activities = {57046, 57129, 57139};
    GoThere(3'600);
    // The targets must be among the tiles of his own kingdom, and not on the ground where his city
    // stands now.
    for (const EnumTileType target : {EnumTileType::NpcComing, EnumTileType::AlienDefendCenter}) {
        const DevValue* tile = std::as_const(Player().Kingdom())["tiles"].Find("t", target);
        EXPECT_TRUE(tile && isNearHome((*tile)["i"].Long())) << static_cast<int32_t>(target);
        EXPECT_FALSE(std::as_const(GroundOf(Player()))["tiles"].Find("t", target));
    }
    OpenEvent(EnumActivityEventType::kEventTypeLightDark);
    Tap("mSprMission", "Lantern");
    Press("Activate");
    Run(2);
    const DevValue& things = Player().Kept["activities"]["57139"]["items"];
    EXPECT_TRUE(isNearHome((*things.Find("state", 1))["point"].Long()));
    Press("Go");
    EXPECT_TRUE(Sees(notFromHere));
}

TEST_F(BattlefieldTest, NobodyEntersAnotherKingdomWithoutTheItemForIt) {
    // Returns the code of the refusal, or an empty text if there was none. The kingdom is sent
    // under two keys because the commands differ: "cks.move.city" reads "server", and
    // "cross.world.mv" reads "serverId".
    const auto cross = [](const std::string& item, const char* command = "cks.move.city") {
        std::string refusal;
        Command(command)
            .PutInt("server", 3)
            .PutInt("serverId", 3)
            .PutLong("point", DevWorld::PointOf({500, 480}))
            .PutUtfString("itemUUid", item)
            .OnError([&](const std::string& code) { refusal = code; })
            .Send();
        Run(1);
        return refusal;
    };
    EXPECT_EQ(cross(""), "102198");
    EXPECT_EQ(cross((*Player()["items"].begin())["uuid"].Text()), "102198") << "another item";
    // This command doesn't look at the uuid. It takes an item of a fixed kind from him, and is
    // refused because he has none.
    EXPECT_EQ(cross((*Player()["items"].begin())["uuid"].Text(), "cross.world.mv"), "server_lacks_items");
    EXPECT_EQ(Player().KingdomId(), 1);
}

}  // namespace
