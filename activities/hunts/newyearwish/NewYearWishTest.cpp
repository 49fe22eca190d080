/*
 * Plays both phases of the event through the client against the development server: boxes and
 * chests, summoning and rallying against a beast, and the leader's mines. Many steps change the
 * server's record of the player and then log in again, since the client learns of such changes
 * only from the server. The last test works on the bar's model alone, without page or server.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "city/items/bag/BagItemMgr.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "worldmap/seasonal/FestivalTest.h"
#include "worldmap/seasonal/NewYearWishTiles.h"
#include "worldmap/seasonal/PlaceNewYearControllers.h"

namespace {

using enum EnumTileType;

class NewYearWishTest : public FestivalTest {
protected:
    NewYearWishTest() : FestivalTest(57234) {}
    // Dereferenced without a check, so it may be used only while the event is there.
    static NewYearWish::NewYearWishActivity& Event() { return *GetActivity<NewYearWish::NewYearWishActivity>(); }
};

TEST_F(NewYearWishTest, BoxesOnTheMapFillThoseOfTheScore) {
    Event().Info.Festival = "spring2031";  // a live server's, of which we have no texts
    OpenEvent();
    EXPECT_TRUE(Sees("Your score: 40") && Sees("3d 23:"));
    Look("wish-page");
    // The chest for 40 points can be claimed at once, because the score is exactly 40.
    Tap("mSprRewardBox", "40");
    Press("Claim");
    EXPECT_EQ(Sent("new.year.wish.score.reward").GetInt("id"), 1);
    CloseWindows();
    OpenEvent();
    Press("Go");
    Arrive(SceneType::BigMap);
    Run(2);
    Look("wish-boxes");

    const RapidVector2Int box = Nearest(NEWYEAR_WISH);
    TapTile(box);
    Run(1);
    EXPECT_TRUE(Sees("Wishing Boxes") && Sees("Wishing Star: 0/3"));
    Look("wish-box");
    Press("Attack");
    EXPECT_TRUE(Sees("March"));
    CloseWindows();
    // Sends the march directly instead of going through the window that was just closed.
    SendTroopsTo(box, EnumMarchMethodType::MethodNewYearWishBox);
    TapTile(box);
    Run(1);
    EXPECT_TRUE(Sees("Wishing Star: 1/3"));
    Press("Attack");
    EXPECT_TRUE(Sees("on their way to the Wishing Boxes already"));
    // The new login makes the page show the server's score, which the box raised from 40 to 80.
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Your score: 80"));
}

TEST_F(NewYearWishTest, ABeastIsCalledForTheAlliance) {
    Player().Give({DevReward::Goods(213280, 1)});
    Relogin();
    OpenEvent();
    // The page stays open during both rounds: with 0 drums the lock shows, with 1 it has to vanish
    // without the page being opened again.
    for (const int32_t drums : {0, 1}) {  // he gets one while he looks
        Bag().UpdateItemCount(213280, drums);
        Run(1);
        EXPECT_EQ(static_cast<bool>(SeesNode("MonsterLock")), drums == 0);
    }
    Tap("Center/Monster");
    EXPECT_TRUE(Sees("Drum of the Old Year") && Sees("Attacks left: 3"));
    Look("wish-beast-page");
    Press("Call a beast");
    Arrive(SceneType::BigMap);
    Run(3);
    Look("wish-placing");
    PlaceBeside(World().NewYearWishController());
    // Summoning uses up the single drum.
    EXPECT_EQ(Bag().GetItemCount(213280), 0);

    const RapidVector2Int beast = Nearest(NEWYEAR_WISH_MONSTER);
    TapTile(beast);
    Run(1);
    EXPECT_TRUE(Sees("New Year's Beast") && Sees("Rallies: 0 of 3"));
    Look("wish-beast");
    Press("Rally");
    EXPECT_TRUE(Sees("Rally"));
    CloseWindows();

    const DevValue command = *Player()["building"].Find("itemId", EnumBuildingType::SMITHY);
    // The building is taken away but kept in a variable, so that it can be put back once the
    // message for players without it has been seen.
    Player()["building"].RemoveWhere("itemId", EnumBuildingType::SMITHY);
    Relogin();
    Enter();
    TapTile(beast);
    Run(1);
    EXPECT_TRUE(Sees("Rallies: 0 of 3") && Sees("You have no Joint Command"));
    Look("wish-beast-without-command");
    Press("Go home");
    Arrive(SceneType::Home);
    Player()["building"].Add(command);
    Relogin();
    Enter();

    const DevValue tile = DevWorld(Player()).TileAt(DevWorld::PointOf(beast));
    // Three attacks of three are used, which the client must learn from the push alone, without a
    // new login.
    Push("push.new.year.wish.monster.att", {{"c", 3}});
    EXPECT_FALSE(NewYearWish::HasAttackTime());
    TapTile(beast);
    Run(1);
    Press("Rally");
    WaitUntil([] { return bool(Sees("no attacks on the beast left today")); });
    // 86,400 seconds are one day, so midnight passes whatever the hour was, and the count returns
    // to 0.
    Skip(86'400);
    Run(2);
    EXPECT_TRUE(NewYearWish::HasAttackTime());  // a new day

    // The beast is put back with an end at the next midnight, so that the day just skipped doesn't
    // leave the rally without a target.
    DevWorld(Player()).Put(tile.With({{"until", Player().NextMidnight()}}));
    // With 2 of 3 attacks used, one is left for the first rally. The second is refused because the
    // first is still gathering.
    DevTasks::Today(Player(), ActivityState(Player(), 57234))["attacks"] = 2;  // of 3
    const DevMarchOrder rally{
        .Point = DevWorld::PointOf(beast), .Method = EnumMarchMethodType::MethodRally, .Soldiers = {{107000, 50}}};
    DevMarches::Send(Player(), rally);
    EXPECT_THROW(DevMarches::Send(Player(), rally), DevError) << "the last one still gathers";
}

TEST_F(NewYearWishTest, TheBestAlliancesLeaderPlacesMines) {
    OpenEvent();
    Press("Mines");
    EXPECT_TRUE(Sees("The best 3 alliances"));
    Press("Place");
    EXPECT_TRUE(Sees("Only your alliance's leader"));
    CloseWindows();
    // Rank 5 is what the client demands of a leader. The next refusal is therefore about the time
    // and no longer about the rank.
    DevAlliances::Membership(Player())["rank"] = 5;
    Relogin();
    OpenEvent();
    Press("Mines");
    Press("Place");
    EXPECT_TRUE(Sees("when the wishes are over"));
    CloseWindows();
    OpenEvent();
    Press("Alliance Ranking");
    Look("wish-ranking");
    // The first phase now ends in 60,000 milliseconds. Skipping 60 seconds later reaches that
    // moment, and IsDemandTime is already true when the time is equal.
    Player()["activity"].Get("id", 57234)["rwdTime"] = Player().Now() + 60'000;
    Relogin();
    OpenEvent();
    Press("Mines");
    Skip(60);  // the wishes end while he looks
    Run(1);
    Look("wish-mines");
    Press("Place");
    EXPECT_TRUE(Sees("Choose a place on its own ground"));

    CloseWindows();
    Enter();
    constexpr RapidVector2Int mine{571, 655};
    // The mine is told to the client as a finished tile, as this part is only about how it looks
    // and what it offers.
    Tell({Tile(mine, 100, {{"taid", "a1"}, {"tabbr", "OAK"}, {"tlv", 1}, {"tres", 3}, {"truid", "m"}, {"trstat", 3}})});
    TapTile(mine);
    EXPECT_TRUE(Sees("(OAK) New Year") && Sees("Gather"));
    Look("wish-mine");
    const Ref<NewYearWishResourceTileModel> model = At<NewYearWishResourceTileModel>(mine);
    // The details arrive separately from the tile and must replace both the state and the
    // remaining quantity.
    model->ParseTileDetailModel(DevValue{{"stat", EnumAreaState::Astate_Destroy}, {"tq", 500}}.ToObject());
    EXPECT_EQ(model->AreaState(), EnumAreaState::Astate_Destroy) << "somebody gathers there now";
    EXPECT_EQ(model->Area().LiveQuantity(), 500);
}

TEST_F(NewYearWishTest, TheBarIsFullWithTheLastBox) {
    NewYearWish::NewYearWishMainViewModel model;
    model.Items = {{1, 100}, {2, 200}, {3, 300}};
    // Each chest has a third of the bar. 100 gives (1 - 0.5) / 3 = 1/6, the middle of the first
    // part; 49 stays empty by the clamp; 300 passes the last chest and fills the bar completely.
    for (const auto& [score, fill] : {std::pair{0, 0.0f}, {49, 0.0f}, {100, 1 / 6.0f}, {250, 2 / 3.0f}, {300, 1.0f}}) {
        model.Score = score;
        EXPECT_FLOAT_EQ(model.Progress(), fill) << score;
    }
    model.Items = {};
    // Without chests the loop would be skipped and the bar would come out full, so the empty list
    // needs its own answer.
    EXPECT_EQ(model.Progress(), 0);
}

}  // namespace
