/*
 * Plays through the life of a kingdom on a development server: wars for the throne and the
 * strongholds, the king's powers, and moves to other kingdoms. The tests change the server's
 * stored data directly, and the client learns of it by a new login, a push or a request of its
 * own. Skip moves the time on by seconds and is mostly followed by Run or WaitUntil, so that the
 * client can catch up before anything is checked. Many checks come in pairs, one on what the
 * server has stored and one on what the client shows or holds.
 */
#include "alliance/core/AllianceManager.h"
#include "alliance/core/AllianceSystem.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/views/BuffEntranceView.h"
#include "login/session/SessionSystem.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/kingdom/CrossKingdomThreeHourTele.h"
#include "worldmap/kingdom/FightInfoModel.h"
#include "worldmap/kingdom/KindomOfficerModel.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/kingdom/throne/ThroneTileViews.h"
#include "worldmap/kingdom/throne/ThroneViews.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

using enum EnumBigThroneState;

class KingdomTest : public MapTest {
protected:
    void BeforeLogin() override { Server->Activities = {57037}; }  // "The New King"

    // These must be the places where the server has its forts. The toast with "556:640" in a test
    // below repeats the stronghold's position, so both have to change together.
    static constexpr RapidVector2Int bigThrone{600, 600}, smallThrone{556, 640}, turret{594, 594};

    // Fetched anew on each call, since a login or a move to another kingdom can replace the whole
    // map system, and a reference kept from before would belong to the old one.
    static WorldMapThroneController& Throne() { return World().ThroneController(); }
    // The new place is written only into the server's data. The client still has the old one until
    // the login, and the windows which that brings up would cover the map.
    void LiveNear(RapidVector2Int place) {
        Player()["world"]["point"] = DevWorld::PointOf(place);
        Relogin();
        CloseWindows();
    }
    void BeKing() {
        DevKingdom::Crown(Player());
        Relogin();
        CloseWindows();
    }
    // Looks at the other kingdom, taps its ground, and moves there.
    static void GoTo(int32_t kingdom, RapidVector2Int place, const std::string& way) {
        Enter();
        World().EnterWorldWithCheck(kingdom, place.x, place.y);
        // The other kingdom has to be on the screen before the tile's position is worked out
        // below, or the tap would land elsewhere.
        Run(6);
        TapAt(OnScreen(World().TargetLayer->GetTileCenterInWorld(place, 1, 0)));
        // The button's text decides the kind of move: "Move here" is for good, "Join the war" is
        // for three hours.
        Press(way);
        Run(1);
        Look("cross-ask");
        Tap("m_goBtn");
        Run(1);
        Look("cross-place");
        Tap("BtnMove");
        Press("OK");
    }
    static void OpenTab(EnumBigThroneStatusType tab) {
        BigThroneStatusView::Open(tab);
        Run(1);
    }
};

// ---- numbers ----

TEST_F(KingdomTest, AWarFollowsItsFourTimes) {
    const int64_t now = Server->Now();
    const struct {
        // When the throne opens, when the next war starts, when its fighting begins and when it
        // ends. Negative numbers lie in the past.
        int64_t open, start, ready, end;  // seconds from now
        EnumBigThroneState state;
        // Counts to the start in peace and before the opening, to the fighting in ReadyTime, and
        // to the end in WarTime. After a war it turns negative: with the start 300 seconds ago it
        // is -300. The last case has a start still to come, but the fighting has begun and the end
        // is ahead, so it is WarTime all the same.
        int32_t left;
    } cases[] = {{100, 200, 300, 400, OpenNoKing, 200},     {-100, 200, 300, 400, PeaceTime, 200},
                 {-300, -100, 300, 400, ReadyTime, 300},    {-300, -200, -100, 400, WarTime, 400},
                 {-400, -300, -200, -100, PeaceTime, -300}, {-300, 500, -100, 400, WarTime, 400}};
    for (const auto& expected : cases) {
        // The calendar takes milliseconds. The 50 on top and the tolerance of one second below
        // make up for the time that passes while the cases run.
        const auto at = [&](int64_t seconds) { return now + seconds * 1000 + 50; };
        const ThroneCalendar throne{at(expected.open), at(expected.start), at(expected.ready), at(expected.end)};
        EXPECT_EQ(throne.BigThroneState(), expected.state) << expected.open;
        EXPECT_NEAR(throne.LeftTime(), expected.left, 1) << expected.open;
    }
    EXPECT_EQ(ThroneCalendar().BigThroneState(), NotOpen);
    EXPECT_EQ(ThroneCalendar().LeftTime(), 0);
}

TEST_F(KingdomTest, ACityMovesNearASmallThroneForFreeOnceADay) {
    // The tiles a city covers, relative to its position: its own and the next one at x - 1.
    const std::vector<RapidVector2Int> cells{{0, 0}, {-1, 0}};
    Throne().ParsePushInit(DevValue{
        {"small_throne", {{"sids", DevValue::List({DevWorld::PointOf({100, 100})}, SFSType::LongArray)}, {"range", 5}}}}
                               .ToObject());
    // 98 and 102 are both two away from the throne's 100, yet only 98 is in range. It doesn't
    // reach equally far to both sides.
    EXPECT_TRUE(Throne().IsTileInSmallThroneRange({98, 101}));
    EXPECT_FALSE(Throne().IsTileInSmallThroneRange({102, 100}));
    // All tiles of the city must be in range. At 99 it covers 99 and 98, which is allowed. At 98
    // it would also cover 97, which is outside.
    EXPECT_TRUE(Throne().CheckCanMoveToSmallThroneRangeByFree({99, 100}, cells));
    EXPECT_FALSE(Throne().CheckCanMoveToSmallThroneRangeByFree({98, 100}, cells));
    // Stands for a move made just now, which uses up the free one until a whole day of 86,400
    // seconds has gone by.
    Throne().RefreshLastMoveCityTime();
    EXPECT_FALSE(Throne().CheckCanMoveToSmallThroneRangeByFree({99, 100}, cells));
    Skip(86'400);
    EXPECT_TRUE(Throne().CheckCanMoveToSmallThroneRangeByFree({99, 100}, cells));
}

// ---- by finger ----

TEST_F(KingdomTest, FightsForTheThrone) {
    LiveNear({604, 604});
    Visit(bigThrone);
    ASSERT_TRUE(At<BigThroneTileModel>(bigThrone));
    EXPECT_EQ(At<BigThroneTileModel>(bigThrone)->BigThroneState(), PeaceTime);
    Look("throne-peace");
    TapTile(bigThrone);
    Look("throne-popup");
    Press("Info");
    Run(1);
    EXPECT_TRUE(Sees("Greta"));
    Look("throne-king");
    CloseWindows();

    // 1,300 seconds are the twenty minutes and 100 seconds more, so that the war has surely begun.
    Skip(1'300);  // the war begins after twenty minutes
    Run(2);
    Visit(bigThrone);
    EXPECT_EQ(At<BigThroneTileModel>(bigThrone)->BigThroneState(), WarTime);
    Look("throne-war");
    // A hundred soldiers are too few against the guards, so the owner stays the same. The 1,400
    // sent next are enough.
    SendTroopsTo(bigThrone, 100);
    EXPECT_EQ(At<BigThroneTileModel>(bigThrone)->OwnerName, "Greta") << "she has sent guards";
    SendTroopsTo(bigThrone, 1'400);
    EXPECT_EQ(At<BigThroneTileModel>(bigThrone)->OwnerName, Player()["user"]["name"].Text());
    ThroneHistoryKingView::Open(EnumTileType::Throne, DevWorld::PointOf(bigThrone));
    Run(1);
    EXPECT_TRUE(Sees("has taken the Throne from"));
    Look("throne-fights");
    CloseWindows();

    // Half an hour is 1,800 seconds, and ten more let the server notice it. Holding the throne
    // that long ends the war early, hence the peace below.
    Skip(1'810);  // he has held it for half an hour
    Run(2);
    EXPECT_EQ(At<BigThroneTileModel>(bigThrone)->BigThroneState(), PeaceTime);
    WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; });
    ThroneHistoryKingView::Open(EnumTileType::Throne, DevWorld::PointOf(bigThrone));
    WaitUntil([] { return Sees("has kept the Throne until the end"); });
    EXPECT_TRUE(Sees("Commander has held the Throne against")) << "others want it, too";
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "first_king_mail"));
    // The office is checked after a new login, so it has to come from what the server has stored.
    Relogin();
    EXPECT_TRUE(Throne().IsOfficerKingAndInSelfServer());
}

TEST_F(KingdomTest, WhoHoldsTheThroneWhenTheWarEndsKeepsItInPeace) {
    const int64_t throne = DevWorld::PointOf(bigThrone);
    LiveNear({604, 604});
    Skip(8'200);  // the war ends in about three minutes
    Run(2);
    SendTroopsTo(bigThrone, 1'400);
    // More than what is left of the war, but far less than the half hour that would win it early.
    // He becomes king only because he holds the throne at the end.
    Skip(210);
    Run(2);
    EXPECT_EQ(Player()["user"]["officer"].Text(), OfficersModel::King);
    EXPECT_TRUE(Throne().IsOfficerKingAndInSelfServer()) << "he hears of it in his city";
    // Kept for comparison: if holding the throne on into peace counted as another victory, the
    // next war would be put at a new time.
    const int64_t nextWar = Player().Kingdom()["throne"]["st"].Long();
    Skip(900);  // by now he has held it for as long as wins it during a war
    Run(2);
    EXPECT_EQ(Player().Kingdom()["throne"]["st"].Long(), nextWar);

    // This march is called back before it arrives. It must not take along the soldiers who already
    // stand on the throne, so he remains the holder.
    DevMarches::Recall(Player(), DevMarches::Send(Player(), {.Point = throne, .Soldiers = {{107000, 100}}}));
    const DevWorld world(Player());
    EXPECT_EQ(DevForts::HolderOf(world, *DevForts::At(world, throne)), &Player()) << "they were never there";

    // The start of the war is stored in seconds while the clock gives milliseconds, hence the
    // division. The 700 seconds on top lead well into the next war.
    Skip(static_cast<double>(nextWar - Player().Now() / 1000) + 700);
    Run(2);
    Skip(3'000);
    Run(2);
    EXPECT_NE(DevForts::HolderOf(world, *DevForts::At(world, throne)), &Player()) << "without guards others take it";
}

TEST_F(KingdomTest, RivalsAlsoWantAThroneThatAnAllyHasLeftToHim) {
    const int64_t throne = DevWorld::PointOf(bigThrone);
    DevPlayer& ally = Server->Player("200004");
    JoinAlliance();
    LiveNear({604, 604});
    Skip(1'300);
    const DevWorld world(Player());
    const auto holder = [&] { return DevForts::HolderOf(world, *DevForts::At(world, throne)); };
    AddTroops(ally, 107000, 5'000);
    // IsAtOnce spares the ally the way, so he holds the throne before the player's soldiers set
    // out.
    const DevMarchOrder order{.Point = throne, .Soldiers = {{107000, 5'000}}, .IsAtOnce = true};
    // The ally's march is remembered by its id, so that exactly this one can be called back later.
    const std::string first = DevMarches::Send(ally, order)["uuid"].Text();
    Run(2);
    ASSERT_EQ(holder(), &ally);
    // The throne belongs to an ally, so these soldiers join him instead of fighting. When he
    // leaves, it passes to the player without a battle.
    SendTroopsTo(bigThrone, 1'400);
    DevMarches::Recall(ally, DevMarches::MarchById(ally, first));
    ASSERT_EQ(holder(), &Player());
    Skip(125);
    // A march of somebody else with the throne as its goal is proof enough. It needn't have
    // arrived yet.
    EXPECT_TRUE(std::ranges::any_of(Player().Kingdom()["marches"], [&](const DevValue& march) {
        return march["dp"].Long() == throne && march["ouid"].Text() != Player().GameUid;
    }));
}

TEST_F(KingdomTest, HisAllianceHoldsOneStrongholdAtMost) {
    JoinAlliance();
    Skip(1'300);
    Run(2);
    // Sums up the effects as the client knows them, so the stronghold's bonus counts only once the
    // client has heard of it.
    const auto attack = [] {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect::FOOT_ARMY_ATK_ADD1).FloatValue();
    };
    const float usual = attack();
    SendTroopsTo(smallThrone, 1'400);
    const int64_t held = DevWorld::PointOf(smallThrone);
    EXPECT_TRUE(Sees("The stronghold at 556:640 is yours!"));
    // The index is the location id of the stronghold that his alliance holds, and 0 if it holds
    // none.
    EXPECT_EQ(Throne().SmallThroneIndex, held);
    EXPECT_NEAR(attack(), usual + 10, 0.01) << "as its page promises";
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("title", "small_throne_name_0"));
    Visit(smallThrone);
    Press("Recall");
    EXPECT_TRUE(Sees("you give up the place"));
    Look("small-throne-recall");
    CloseWindows();
    // Until now the index came with the news of the victory. After a new login it has to come from
    // the login's own data.
    Relogin();
    EXPECT_EQ(Throne().SmallThroneIndex, held);
    // The stronghold falls when his last soldiers leave, so all his marches in the kingdom are
    // called back, not only the one that took it.
    for (DevValue& march : Player().Kingdom()["marches"])
        if (march["ouid"].Text() == Player().GameUid) DevMarches::Recall(Player(), march);
    Run(1);
    // The update has only an announcement in it. Since the index is already 0, a missing field
    // must not bring the old stronghold back.
    Systems().Alliance()->AllianceMgr.UpdateMyAlliance(SFSObject::FromJson(R"({"announce": "We lost it."})"));
    EXPECT_EQ(Throne().SmallThroneIndex, 0) << "what isn't told doesn't change";

    // Set by hand because the stronghold is already lost. Otherwise the check after leaving the
    // alliance would pass without anything having been cleared.
    Throne().SmallThroneIndex = held;
    Systems().Alliance()->AllianceMgr.ClearMyAlliance();
    EXPECT_EQ(Throne().SmallThroneIndex, 0) << "without an alliance he may attack any";
}

TEST_F(KingdomTest, AStrongholdGoesWithItsHolderToHisNextAlliance) {
    JoinAlliance("a1");
    Skip(1'300);
    Run(2);
    SendTroopsTo(smallThrone, 1'400);
    Visit(smallThrone);
    // Looks the tile up on each call, since the changes of alliance reach the map as updates that
    // may replace the tile's model.
    const auto allianceOnMap = [] { return At<HaveOwnerTileModel>(smallThrone)->AllianceName; };
    EXPECT_EQ(allianceOnMap(), "Oak Wardens");
    // His soldiers stay where they are, so he still holds the place, but for no alliance. The
    // tile's alliance name must become empty instead of keeping the old one.
    DevAlliances::Expel(Player());
    Run(1);
    EXPECT_EQ(allianceOnMap(), "");
    JoinAlliance("a2");
    Run(1);
    EXPECT_EQ(allianceOnMap(), "Iron Legion");
    EXPECT_EQ(Throne().SmallThroneIndex, DevWorld::PointOf(smallThrone));
    // The first alliance must have let go of the stronghold as well, or two alliances would count
    // as its holder.
    EXPECT_EQ((*DevAlliances::Find(*Server, "a1"))["pd"].Long(), 0);
}

TEST_F(KingdomTest, SeesSmallThronesAndTurrets) {
    Visit(smallThrone);
    Look("small-throne");
    TapTile(smallThrone);
    EXPECT_TRUE(Sees("Stronghold of Steel"));
    Press("Info");
    Run(1);
    Look("small-throne-status");
    CloseWindows();
    CloseWindows();
    LiveNear({597, 597});
    Visit(turret);
    TapTile(turret);
    Look("turret-popup");
    Press("Info");
    Run(1);
    Look("turret-info");
    // Replaces the server's answer with a single report, and so must come before the tap that asks
    // for it. The report names an attacker but no defender, which makes the text speak of an empty
    // turret. Each report travels as a JSON string within the list.
    Server->Handle("kingdom.fight.bulletin", [](DevPlayer&, const SFSObject&) -> DevValue {
        const DevValue fight{{"type", 0}, {"att", {{"name", "Bo"}}}};
        return {{"result", DevValue::List({fight.ToJson()}, SFSType::UtfStringArray)}};
    });
    Tap("RecordButton");
    WaitUntil([] { return Sees("Bo has taken the empty Turret."); });
}

TEST_F(KingdomTest, RulesAsKing) {
    BeKing();
    Visit(home);
    const std::string neighbour = "200005";
    BigThroneApopointView::Open(neighbour, 0, false);
    Run(1);
    Look("throne-appoint");
    Press("None");
    Press("Appoint");
    Run(1);
    // Read from the server's data, so the appointment must have arrived there and not only show in
    // the window.
    EXPECT_FALSE((*Server->FindPlayer(neighbour))["user"]["officer"].Text().empty());
    Tap("CloseBtnArea");  // of the news

    OpenTab(EnumBigThroneStatusType::Caption);
    ScrollTo("(OAK)Dmitri");
    Look("throne-offices");
    CloseWindows();

    OpenTab(EnumBigThroneStatusType::King);
    Tap("EditKingdomNameImage");
    Type("Sunland", "InputField");
    Run(1);
    Look("throne-rename");
    Tap("ChangeNameButton");
    Press("OK");
    Press("OK");
    Run(1);
    // The kingdom's number is put behind the name he typed: "Sunland" becomes "Sunland#1" in
    // kingdom 1.
    EXPECT_EQ(Throne().KindomOfficerModel.KingdomName, "Sunland#1");
    CloseWindows();

    OpenTab(EnumBigThroneStatusType::Notice);
    Type("To the walls!", "InputField");
    Tap("EditButton");
    Run(1);
    Look("throne-notice");
    CloseWindows();
    // Makes the client forget what was typed, so the notice found afterwards can only be the one
    // the server has kept.
    Relogin();
    OpenTab(EnumBigThroneStatusType::Notice);
    EXPECT_EQ(Throne().KindomOfficerModel.ThroneInfo->Announce, "To the walls!");
}

TEST_F(KingdomTest, AKingWhoWinsAgainHasNewPresents) {
    // The return type has to be a reference. Otherwise the lambda would return a copy, and setting
    // the count below would not reach the server's data.
    const auto given = [&]() -> DevValue& { return Player().Kingdom()["presents"].Get("presentId", 1)["usedCount"]; };
    BeKing();
    given() = 2;
    // He holds the throne and the war ends this very second, so the server crowns him once more.
    // That must set the two presents already given back to 0.
    Player().Kingdom()["forts"].Get("t", EnumTileType::Throne)["holder"] = Player().GameUid;
    Player().Kingdom()["throne"]["et"] = static_cast<int32_t>(Server->Now() / 1000);
    Relogin();
    EXPECT_EQ(given().Int(), 0);
}

TEST_F(KingdomTest, AYearOfFoodAndTheTreasuryBringWhatTheyPromise) {
    const auto foodFields = [&] {
        return std::ranges::count_if(DevWorld(Player()).TilesAround(home, 60), [](const DevValue& tile) {
            return tile["t"] == EnumTileType::Resource && tile["t1"].Int() == int32_t(EnumWorldResourceType::Food);
        });
    };
    BeKing();
    const auto usual = foodFields();
    Throne().SendResourceFlush(2);
    Run(1);
    // More than half as many again: with 20 fields before, there must be at least 31. The margin
    // allows for fields that come and go by chance.
    EXPECT_GT(foodFields(), usual * 3 / 2);
    Throne().SendResourceFlush(1);
    Run(1);
    EXPECT_GT(foodFields(), usual * 3 / 2) << "no other resource can be chosen meanwhile";

    const auto stock = [&] { return Player().Kingdom()["treasury"]["stock"].Get("i", 0)["n"].Long(); };
    const int64_t before = stock();
    for (const RapidVector2Int field : {turret, home})  // only the first is near the throne
        Player().Raise("field.gathered", {{"point", DevWorld::PointOf(field)}, {"type", 0}, {"count", 1000}});
    // Of the 1,000 gathered near the throne, a twentieth goes to the treasury, which is 50. If the
    // field at his home counted too, it would be 100.
    EXPECT_EQ(stock(), before + 50);
}

TEST_F(KingdomTest, TheTreasuryIsReadAnewWheneverItIsShown) {
    DevValue& wood = Player().Kingdom()["treasury"]["stock"].Get("i", 0)["n"];
    OpenTab(EnumBigThroneStatusType::Gift);
    Press("Treasury");
    // Changed behind the client's back while the page is open. Only a second request, made on
    // coming back to the page, can show the new number.
    wood = 1'234'567;
    Press("Offices");
    Press("Gifts");
    EXPECT_TRUE(Sees("1,234,567"));
    EXPECT_EQ(AllSent("king.treasury.panel").size(), 2u);
}

TEST_F(KingdomTest, ADecreeAndTheTotemBringWhatTheyPromise) {
    constexpr const char *royalBuilders = "101", *harvestTotem = "4";
    const auto faster = [] {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect::BUILDING_SPD).FloatValue();
    };
    BeKing();
    Player().Give({{EnumRewardType::R_GOLD, 500}});
    // Measured after the crowning, so that whatever the office itself brings isn't taken for an
    // effect of the decree or the totem.
    const float usual = faster();
    Throne().SendKingBuff(royalBuilders, "");
    Run(2);
    EXPECT_NEAR(faster(), usual + 10, 0.01);
    Throne().SendChangeTotem("9", [] {});
    Run(2);
    PressBack();  // there is no such totem, so he can still choose one
    Throne().SendChangeTotem(harvestTotem, [] {});
    Run(2);
    // The decree's 10 and the totem's 5 add up to 15. After the next login it must still be 15,
    // neither lost nor counted twice.
    EXPECT_NEAR(faster(), usual + 15, 0.01);
    Relogin();
    EXPECT_NEAR(faster(), usual + 15, 0.01);
}

TEST_F(KingdomTest, MovesToAnotherKingdomForGood) {
    Player()["building"].Get("itemId", EnumBuildingType::MAIN)["level"] = 5;
    Player().Kept["came"] = Server->Now();
    Player().Give({DevReward::Goods(CrossServerSpec::ITEM_NEW_PLAYER_FREE_MOVE_CITY, 1)});
    Relogin();
    GoTo(3, {500, 480}, "Move here");
    // The server moves him first. The client follows later, so its own idea of the kingdom is
    // checked only after it has arrived on the map.
    WaitUntil([&] { return Player().KingdomId() == 3; });
    Arrive(SceneType::BigMap);
    EXPECT_EQ(User().CurrentServerId, 3);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, CrossServerSpec::ITEM_NEW_PLAYER_FREE_MOVE_CITY), 0);
}

TEST_F(KingdomTest, RaidsAnotherKingdomForThreeHours) {
    constexpr int32_t item = 210143;
    Player().Give({DevReward::Goods(item, 1)});
    Player()["clientLogSwitches"]["quickServer"] = 1;  // the systems stay on his way, and must forget his kingdom
    Relogin();
    // Loads the king of his own kingdom, so that there is one to forget. Without it the check
    // after the journey would prove nothing.
    Throne().SendKingdomOfficersCommand();
    Run(1);
    EXPECT_TRUE(Throne().KindomOfficerModel.King());
    GoTo(3, {500, 480}, "Join the war");
    Press("OK");  // his shield won't go with him
    WaitUntil([&] { return Player().KingdomId() == 3; });
    Arrive(SceneType::BigMap);
    EXPECT_TRUE(World().CrossServerController().IsInCrossServerState());
    EXPECT_FALSE(Throne().KindomOfficerModel.King());
    Throne().SetOfficer(OfficersModel::King);
    EXPECT_FALSE(Throne().IsOfficerKingAndInLookSelfServer()) << "a king rules only at home";
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, item), 0);
    Run(5);
    Look("raid");
    // Leaves one minute of the three hours. The soldiers sent out now are still away from the city
    // when the time runs out, and he must get home nonetheless.
    Skip(3 * 3'600 - 60);
    const int64_t camp = DevWorld(Player()).FreeNear({512, 488}, 1);
    SendTroopsTo(WorldMapSpec::LocationIdToLogicPosition(camp), 200);
    Skip(60);
    WaitUntil([] { return Sees("You will soon be taken back to your kingdom."); });
    WaitUntil([&] { return Player().KingdomId() == 1; }, 60);
    Arrive(SceneType::BigMap);
    EXPECT_FALSE(World().CrossServerController().IsInCrossServerState());
    // The kingdom he came from is only set during a raid. Anything below 1 means that he is at
    // home.
    EXPECT_LT(User().CrossServerSrcServerId, 1);
    WaitUntil([] { return Sees("Your city is home again."); });
    EXPECT_EQ(World().GetHomePosition(), home);
}

TEST_F(KingdomTest, ArrivesAlsoIfTheLineIsLostOnTheWay) {
    Player().Give({DevReward::Goods(210143, 1)});
    Relogin();
    // Holds on to the old map system until the end of the test. If it were freed, the new one
    // might get the same address, and comparing the two would say nothing.
    const Ref<WorldMapSystem> before(&World());
    // The answer to the move gets lost, so the client can't tell whether it worked. It has to find
    // out by connecting again, and then arrive in the new kingdom.
    Server->Answer("cks.move.city", {.drop = "unknown"});
    GoTo(3, {500, 480}, "Join the war");
    Press("OK");
    Run(20);
    Arrive(SceneType::BigMap);
    EXPECT_TRUE(World().CrossServerController().IsInCrossServerState());
    EXPECT_NE(&World(), before.Raw()) << "the old kingdom's map";
    EXPECT_FALSE(Sees("can't be reached"));

    // A message without a text in the language files. He must still be brought home, but no window
    // may open for it.
    Player().Kept["visit"]["over"]["msg"] = "no_such_text";
    Skip(3 * 3'600);
    WaitUntil([&] { return Player().KingdomId() == 1; });
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_FALSE(Sees("OK")) << "a window without a word";
}

TEST_F(KingdomTest, LooksAtAllKingdoms) {
    Enter();
    WaitUntil([] { return World().ServerListController().CheckServerIdValid(3); });
    World().ShowServerListView();
    Run(1);
    EXPECT_TRUE(Sees("Northmarch"));
    Look("kingdom-map", {"SearchButtonImage"});  // it floats over the map
    Press("Redwater");
    Run(3);
    EXPECT_TRUE(Systems().WorldMap()->TargetLayer);

    const std::string holder = "200005";
    // Gives the turret in kingdom 2 a holder of its own, so that a window showing the data of the
    // player's own kingdom would name the wrong one.
    Server->Kingdom(2)["forts"].Get("t", EnumTileType::Trebuchet)["holder"] = holder;
    ASSERT_TRUE(At<TrebuchetTileModel>(turret));
    TrebuchetInfoView::Open(At<TrebuchetTileModel>(turret));
    Run(1);
    EXPECT_TRUE(Sees((*Server->FindPlayer(holder))["user"]["name"].Text())) << "not who holds the one at home";
    PressBack();

    // The present is used up in part at home only. The page of kingdom 2 must therefore still show
    // the full number.
    Player().Kingdom()["presents"].Get("presentId", 1)["usedCount"] = 1;
    OpenTab(EnumBigThroneStatusType::Gift);
    EXPECT_TRUE(Sees("2/2")) << "only his own king has given one away";
    PressBack();
    Player().Push("push.kingdom.res", {{"resType", 2}});
    OpenTab(EnumBigThroneStatusType::Res);
    EXPECT_TRUE(Sees("Year of Food"));
    EXPECT_FALSE(SeesNode("mNodeTimeBar")) << "only his own king has chosen it";
    PressBack();
    BuffEntranceView::Open()->ShowView(BuffEntranceView::INDEX_TABTYPE_BATTLEFIELD_BUFF);
    ScrollTo("Crown Totem");  // that of his own kingdom
    EXPECT_FALSE(Sees("Sword Totem"));
    PressBack();

    (*Server->FindPlayer("200013"))["user"]["serverId"] = 1;  // the third kingdom's only lord is away
    // A kingdom without any lord still has to show its name on the king's page.
    World().EnterWorldWithCheck(3, bigThrone.x, bigThrone.y);
    Run(6);
    OpenTab(EnumBigThroneStatusType::King);
    EXPECT_TRUE(Sees("Stonefield"));
}

TEST_F(KingdomTest, Gallery) {
    BeKing();
    const struct {
        const char* name;
        // Plain function pointers, so the lambdas below can't capture anything. That works because
        // the helpers they call are static.
        void (*open)();
    } windows[] = {
        {"gifts", [] { OpenTab(EnumBigThroneStatusType::Gift); }},
        {"treasury",
         [] {
             OpenTab(EnumBigThroneStatusType::Gift);
             Press("Treasury");
         }},
        {"hand-out",
         [] {
             OpenTab(EnumBigThroneStatusType::Gift);
             Press("Treasury");
             Tap("ResButton");
             Press("Dmitri");
             Run(1);
             Slide(0.5);
         }},
        {"buffs", [] { OpenTab(EnumBigThroneStatusType::Res); }},
        {"decrees",
         [] {
             OpenTab(EnumBigThroneStatusType::Res);
             Press("Decrees");
         }},
        {"war-time",
         [] {
             OpenTab(EnumBigThroneStatusType::King);
             Tap("SetTimeBtn");
         }},
        {"past-kings",
         [] {
             OpenTab(EnumBigThroneStatusType::King);
             Press("Past kings");
         }},
        {"war-notice", [] { BigThroneWarNotice::Open(); }},
        {"flags", [] { CountryChooseFlagView::Open("UN"); }},
        {"totems", [] { CountryChooseTotemView::Open(); }},
        {"rules-big", [] { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Big); }},
        {"rules-small", [] { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Small); }},
        {"cross", [] { CrossKingdomThreeHourTele::Open(EnumCrossServerType::CrossKingdom, 2, {500, 480}); }}};
    // The king may set the hour of the war only while it isn't chosen yet. The client has to ask
    // for the offices again to learn of the change.
    Player().Kingdom()["throne"]["chosen"] = false;  // the event has named the hour
    Throne().SendKingdomOfficersCommand();
    Run(1);
    for (const auto& window : windows) {
        window.open();
        Run(1);
        Look(std::string("kingdom-") + window.name);
        CloseWindows();
    }
}

}  // namespace
