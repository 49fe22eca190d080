/*
 * Plays the national war against the development server, from the event's page to the field and
 * back. The tests mostly act as a player would, tapping tiles and pressing buttons, and then check
 * the texts on screen, the client's data or the server's own state. Two of them go around the
 * page: one feeds login data straight to the data provider, the other raises the end of the war on
 * the server.
 */
#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "player/PlayerSystem.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/tools/minimap/MiniMapView.h"

namespace {

class NationalWarTest : public MapTest {
protected:
    static constexpr RapidVector2Int flag{113, 359}, ownFlag{85, 359}, mainFlag{131, 360}, crate{91, 355};

    // Set before the login, so that the client gets this event and this name with its first data.
    void BeforeLogin() override {
        Server->Activities = {57246};
        Player()["user"]["name"] = "Bo<i>";  // Look fails if a view takes it for markup
    }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
};

TEST_F(NationalWarTest, HeFightsForFlagsAndEarnsPoints) {
    OpenPage();
    EXPECT_TRUE(Sees("Your kingdom fights Redwater!"));
    Look("national-war");
    Press("To the battle");
    Arrive(SceneType::BigMap);
    Run(2);
    Look("national-war-field");
    MiniMapView::Open();
    Run(2);
    Look("national-war-minimap");
    EXPECT_FALSE(SeesNode("minimapview/TitleBgImage/State")) << "no throne stands here";
    CloseWindows();

    TapTile(ownFlag);
    EXPECT_FALSE(Sees("Attack")) << "his own side's";
    TapTile(mainFlag);
    EXPECT_FALSE(Sees("Attack")) << "its flags protect it";
    TapTile(crate);
    Look("national-war-crate");
    TapTile(flag);
    EXPECT_TRUE(Sees("Attack"));
    Look("national-war-flag");
    CloseWindows();
    // Both marches leave before the clock is skipped, so they travel during the same 120 seconds.
    // The count expected below is 1 although two marches went out.
    SendTroopsTo(flag);
    SendTroopsTo(crate);
    Skip(120);
    Run(2);
    EXPECT_EQ(Systems().Player()->NationWarDataProvider.ServerModels.at(0)->OccupiedNum, 1);
    Look("national-war-taken");

    OpenPage();
    EXPECT_TRUE(Sees("fights 5% harder"));
    Press("My points");
    EXPECT_TRUE(Sees("250"));
    Look("national-war-points");
    Press("Ranking");
    EXPECT_TRUE(Sees(Player()["user"]["name"].Text()));
    Press("Kingdoms");
    EXPECT_TRUE(Sees("Redwater"));
    Look("national-war-rounds");
    Press("Ranking");
    Look("national-war-kingdoms");
    CloseWindows();

    // The troops sent out above haven't been called back, so the move is refused even after he
    // confirms it.
    Press("Leave");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("Your city can't move while your troops are out."));
}

TEST_F(NationalWarTest, CountrymenFightEachOtherForOutposts) {
    constexpr RapidVector2Int outpost{99, 350};
    OpenPage();
    Press("To the battle");
    Arrive(SceneType::BigMap);
    DevPlayer& countryman = Server->Player("200004");
    // The countryman joins the same field on the player's own side, for one hour (3'600'000
    // milliseconds).
    DevCrossings::Cross(countryman,
                        {.Kingdom = 9008, .Until = Player().Now() + 3'600'000, .Side = DevCrossings::SideOf(Player())});
    const DevWorld field(Player());
    DevValue& fort = *DevForts::At(field, DevWorld::PointOf(outpost));
    // The outpost starts in the countryman's hands, so the last check passes only if the march
    // took it from someone of the same side.
    DevForts::SetHolder(countryman, fort, /*isTaken=*/true);
    SendTroopsTo(outpost);
    EXPECT_EQ(DevForts::HolderOf(field, fort), &Player());
}

TEST_F(NationalWarTest, FlagsAreKnownUntilTheNextWar) {
    NationWarDataProvider& war = Systems().Player()->NationWarDataProvider;
    // Stands for a login. The start time is what tells one war from the next.
    const auto logIn = [&](int64_t start) {
        war.ParsePushInit(DevValue{{"start_time", start}, {"black_s", 20}}.ToObject());
    };
    logIn(1'000'000);
    war.SetEnemyBlackAreaList(mainFlag);
    logIn(1'000'000);
    EXPECT_TRUE(war.IsEnemyBlackArea(mainFlag)) << "he had only lost the line";
    // Another start time means another war, so what was noted in the last one must be gone.
    logIn(2'000'000);
    EXPECT_FALSE(war.IsEnemyBlackArea(mainFlag));
}

TEST_F(NationalWarTest, ItsEndSaysThatTheRewardsAreInHisMail) {
    Server->Kingdom(9008)["war"]["points"][Player().GameUid] = int64_t{250};
    Player().Raise("national.war.over");
    Run(2);
    EXPECT_TRUE(Sees("The National War is over") && Sees("rewards that you have reached")) << WhatHeSees();
    const DevValue winner = DevWorld(*Server, 9008).TileAt(DevWorld::PointOf({99, 338}));
    EXPECT_EQ(winner["uid"].Text(), Player().GameUid) << "his city stands on the field of the next war";
}

TEST_F(NationalWarTest, AnOpenPageFollowsItsRounds) {
    OpenPage();
    EXPECT_TRUE(Sees("Your kingdom fights Redwater!"));
    // Skips one whole round with the page left open, so the opponent's text can only go away if
    // the page refreshes itself.
    Skip(Player().Server.Kingdom(9008)["nationalWar"]["roundSeconds"].Int());
    Run(2);
    EXPECT_FALSE(Sees("Your kingdom fights Redwater!"));
    Look("national-war-next");
}

}  // namespace
