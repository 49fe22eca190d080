#include "activities/framework/ActivitySystem.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "login/LoginSystem.h"
#include "player/ranks/RankSystem.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {

class BattlefieldTest : public MapTest {
protected:
    static constexpr int32_t field = 9008;
    static constexpr RapidVector2Int flag{113, 359}, ownFlag{85, 359}, mainFlag{131, 360};

    void GoThere(double seconds) {
        const int64_t until = Server->Now() + static_cast<int64_t>(seconds * 1000);
        DevCrossings::Cross(Player(), {.Kingdom = field, .Until = until});
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::WorldMap, "test");
        Arrive(SceneType::BigMap);
        Run(1);
    }
    void Attack(RapidVector2Int place) {
        DevMarches::Send(Player(), {.Point = DevWorld::PointOf(place), .Soldiers = {{107000, 100}}, .IsAtOnce = true});
        Run(2);
    }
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
    Attack(ownFlag);
    Attack(mainFlag);
    Attack(flag);
    EXPECT_EQ(HolderOf(ownFlag), "") << "there is nothing to take";
    EXPECT_EQ(HolderOf(mainFlag), "") << "its flags protect it";
    EXPECT_EQ(HolderOf(flag), Player().GameUid);
    const DevValue& taken = *DevForts::At(world, DevWorld::PointOf(flag));
    EXPECT_TRUE(DevForts::IsFoughtFor(world, taken));
    Skip(120);
    Run(1);
    EXPECT_FALSE(DevForts::IsFoughtFor(world, taken));

    Skip(480);
    WaitUntil([&] { return Player().KingdomId() == 1; }, 180);
    Arrive(SceneType::BigMap);
    EXPECT_EQ(HolderOf(flag), "");
    EXPECT_EQ(World().GetHomePosition(), home);
    EXPECT_EQ(TileMapBridge::sWorldMax(), (RapidVector2Int{1200, 1200}));
}

TEST_F(BattlefieldTest, HeComesHomeAfterTheNextStart) {
    const auto startAgain = [this] {
        if (Server) Server->Save();
        Server = nullptr;
        Server = Make<DevServer>();
        Server->Remember();
    };
    startAgain();
    const int64_t city = Player()["world"]["point"].Long();
    DevCrossings::Cross(Player(), {.Kingdom = field, .Until = Server->Now() + 60'000, .Side = 2});
    startAgain();
    EXPECT_EQ(Player().KingdomId(), field);
    EXPECT_EQ(DevCrossings::SideOf(Player()), 2);
    Skip(61);
    startAgain();
    Player();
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

    Systems().Activity()->ShowActivityView(KEventTypeFourKing);
    Run(1);
    Press("Buildings");
    EXPECT_TRUE(Sees("#1") && Sees("Mine") && !Sees("#9008"));
    Look("abroad-buildings");
    CloseWindows();

    Systems().Activity()->ShowActivityView(kEventTypeColosseoSub);
    Run(1);
    Press("To the battlefield");
    EXPECT_TRUE(Sees("This works only in your own kingdom."));
    Look("abroad-arena");
}

}  // namespace
