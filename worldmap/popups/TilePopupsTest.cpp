/*
 * Plays through the tile pop-ups as a player would: taps tiles, presses buttons, and checks what
 * is seen, what was sent and what the player has afterwards. The fixture enters the map before
 * each of its tests, which then change tiles or delay the server's replies to reach late, failing
 * and outdated details. Run lets time pass, so a check before it and one after it ask about
 * different moments. MonsterDropTest stands apart and needs only the parser.
 */
#include "city/items/ItemSystem.h"
#include "config/types/ItemIds.h"
#include "effects/GameEffectGeneralProvider.h"
#include "scene/camera/CameraLayer.h"
#include "ui/ViewParts.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/popups/TilePopups.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"

namespace {

// Entries are split at semicolons. In the first case a bare 2001 counts once; in the last, the
// empty entries, "x", "exp" without a number, "7:y" and "1:2:3" all drop out, and only 9:2 is
// left.
TEST(MonsterDropTest, BadEntriesAreSkipped) {
    const std::pair<const char*, std::vector<MonsterDrop>> cases[] = {
        {"exp:500;2001;3001:5", {{6, 500}, {2001, 1}, {3001, 5}}},
        {"", {}},
        {";;x;exp;7:y;1:2:3;9:2;", {{9, 2}}},
    };
    for (const auto& [text, drops] : cases) EXPECT_EQ(MonsterDrop::Parse(text), drops) << text;
}

class TilePopupsTest : public MapTest {
protected:
    // These have to match what the test world puts there; `home`, `field` and `monster` come from
    // MapTest.
    static constexpr RapidVector2Int giant{560, 652}, camp{563, 660}, boss{565, 664}, carla{575, 664}, bare{566, 655};

    void SetUp() override {
        MapTest::SetUp();
        Enter();
    }
};

TEST_F(TilePopupsTest, EachKindOfTileOpensItsOwn) {
    const struct {
        const char* picture;
        RapidVector2Int place;
        std::vector<const char*> says;
    } tiles[] = {
        {"popup-own-city", home, {"Commander", "Boosts", "563:655", "Night Killer"}},
        {"popup-city", carla, {"Carla", "Profile", "Attack", "Rally"}},
        {"popup-camp", camp, {"Ada", "Profile", "Attack"}},
        {"popup-field", field, {"Lv.2 Food", "40,000", "None", "Gather"}},
        {"popup-ground", bare, {"Grassland", "Camp", "Move city"}},
        {"popup-monster", monster, {"Stray Bandits Lv.1", "100.0", "Attack"}},
        {"popup-giant", giant, {"Rust Walker"}},
        {"popup-boss", boss, {"Furnace Titan", "100.0%"}},
    };
    Player()["profession"]["up"] = 1;
    for (const auto& [picture, place, says] : tiles) {
        TapTile(place);
        Look(picture);
        for (const char* words : says) EXPECT_TRUE(Sees(words)) << words;
    }
    // This presses the button of the last row's pop-up, so the boss has to stay at the end of the
    // table.
    Press("Attack");
    EXPECT_TRUE(Sees("Attack anyway?"));

    TapTile(carla);
    Press("Profile");
    EXPECT_FALSE(TopAlert<BigMapPlayerCityView>());
    // 200004 is Carla's uid, so the request must name the lord of the tapped city and not the
    // player.
    EXPECT_EQ(Sent("get.user.info").GetUtfString("uid"), "200004");
    TapTile(home);
    Press("Enter");
    Arrive(SceneType::Home);
}

// The ground under the finger is another tile's, as these are higher than their own.
TEST_F(TilePopupsTest, WhatStandsInFrontIsPressed) {
    const std::pair<RapidVector2Int, const char*> bodies[] = {{giant, "Rust Walker"}, {carla, "Carla"}};
    for (const auto& [place, name] : bodies) {
        TapTile(place);
        // The first tap's pop-up is closed, so the name seen below can only come from the second
        // tap, which aims at a point on the screen.
        CloseWindows();
        TapAt(OnScreen(World().TargetLayer->GetTileCenterInWorld(place, 1, 1)));
        Run(0.8);
        EXPECT_TRUE(Sees(name)) << name;
    }
}

TEST_F(TilePopupsTest, AGiantIsPressedWhereHeIsDrawn) {
    // The points are in the picture's own units: 0.6 to the side still hits him at a height of
    // 1.1, but no longer at 1.6.
    const std::tuple<const char*, Vector3, bool> places[] = {{"head", {0, 1.38f, 0}, true},
                                                             {"shoulder", {-0.6f, 1.1f, 0}, true},
                                                             {"beside his head", {-0.6f, 1.6f, 0}, false}};
    for (const auto& [name, place, isHe] : places) {
        TapTile(giant);
        CloseWindows();
        Run(0.5);
        const auto render = World().TileController().TileRenderManager->GetRenderByModel(DevWorld::PointOf(giant));
        ASSERT_TRUE(render);
        TapAt(OnScreen(render->BodyRender->BodyParent()->Find("Figure/Picture")->WorldPoint(place)));
        Run(0.8);
        EXPECT_EQ(Sees("Rust Walker"), isHe) << name;
    }
}

TEST_F(TilePopupsTest, APressCloseBehindABodyMeansTheGroundThere) {
    const Ptr<TileRenderManager> renders = World().TileController().TileRenderManager;
    TapTile(monster);
    CloseWindows();
    Run(0.5);
    const Camera& camera = *Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera()->Target();
    Vector2 above = OnScreen(World().TargetLayer->GetTileCenterInWorld(monster, 1, 0));
    // The search starts well above the body and goes down pixel by pixel until the body is met,
    // which finds its upper edge. If PixelSize().x is 1000, it starts 200 pixels up, and the tap
    // then lands 10 pixels above that edge.
    above.y += 0.2f * camera.PixelSize().x;
    const Ptr<BaseTileRender> body = renders->GetRenderByModel(DevWorld::PointOf(monster));
    // The loop below ends only when it meets this body, so there has to be one.
    ASSERT_TRUE(body);
    while (renders->GetRenderSeenAt(camera, above) != body) --above.y;
    TapAt(above + Vector2{0, 0.01f * camera.PixelSize().x});
    Run(0.8);
    EXPECT_FALSE(Sees("Stray Bandits Lv.1"));
}

TEST_F(TilePopupsTest, NoneOpensOverAPageThatHeHasOpenedMeanwhile) {
    // The wait of 1.5 seconds gives a late pop-up time to appear over the bag, which would fail
    // the check.
    const auto openBag = [] {
        Systems().Item()->ShowItemView();
        Run(1.5);
        EXPECT_FALSE(TopAlertBody());
        CloseWindows();
    };
    // Both ways to a pop-up are tried: a tap on the tile, and further down an arrival with
    // autoClick. The bag opens right after each, before the pop-up can.
    World().EnterWorldWithCheck(bare.x, bare.y);
    Run(0.5);
    TapAt(OnScreen(World().TargetLayer->GetTileCenterInWorld(bare, 1, 0)));
    openBag();
    World().EnterWorldWithCheck(bare.x, bare.y, /*autoClick=*/true);
    openBag();
}

TEST_F(TilePopupsTest, ABossOfAnotherKingdomIsOnlyLookedAt) {
    // The model is fetched before the player leaves, and its pop-up is then opened directly, as
    // the boss isn't on the map he goes to.
    const Ref<WorldBossTileModel> titan = At<WorldBossTileModel>(boss);
    ASSERT_TRUE(titan);
    World().EnterWorldWithCheck(2, 600, 600);
    Arrive(SceneType::BigMap);
    BigMapWorldBossTileView::Open(titan);
    Run(0.5);
    EXPECT_FALSE(NodeNamed("Actions/AttackButton")->Get<Selectable>()->IsInteractable());
}

TEST_F(TilePopupsTest, AFieldFollowsItsGatherer) {
    TapTile(field);
    // There is no second tap: the open pop-up has to take over the new details by itself, with afn
    // "ABC" and name "Bob" read as "(ABC)Bob".
    Change(field, DevWorld::OwnerKeys(Player()).With({{"detail", {{"tq", 700}, {"name", "Bob"}, {"afn", "ABC"}}}}));
    EXPECT_TRUE(Sees("(ABC)Bob") && Sees("700") && Sees("Troops"));
    Press("Return");
    Press("OK");  // its pop-up has gone

    Change(field, {{"t1", "103"}, {"o", "Ada"}});
    TapTile(field);
    Look("popup-held-field");
    EXPECT_TRUE(Sees("Also found here") && Sees("Scout"));
    Press("Info");
    Look("resource-info");
    EXPECT_TRUE(Sees("What is Food for?"));

    // Details with a tq of 0 leave no pop-up open, and the map is asked for again with a world.get
    // of type 1.
    Change(field, {{"detail", {{"tq", 0}}}}, false);
    TapTile(field);
    EXPECT_FALSE(TopAlertBody());
    EXPECT_EQ(Sent("world.get").GetInt("type"), 1);
}

TEST_F(TilePopupsTest, NobodyWaitsForEverForDetails) {
    // The reply takes longer than the half second after which the busy indicator shows, and
    // "Gather" must stay hidden until then. Running 3 seconds after closing lets the reply arrive
    // when its pop-up has gone.
    Server->Answer("world.get.detail", {.delay = 3});
    TapTile(field);
    EXPECT_TRUE(SeesNode("BusyIndicator"));
    EXPECT_FALSE(Sees("Gather"));
    Tap("BtnClose");
    Run(3);

    Server->Answer("world.get.detail", {.delay = 3});
    TapTile(monster);
    Look("popup-monster-first");
    // Unlike the field's, the monster's pop-up offers its button before the details are there.
    EXPECT_TRUE(Sees("Attack"));
    PressBack();
    Run(3);

    Server->Answer("world.get.detail", {.errorCode = "player_not_found"});
    TapTile(camp);
    EXPECT_FALSE(TopAlert<BigMapPlayerCampView>());
}

TEST_F(TilePopupsTest, ACampThatHasGoneMeanwhileClosesItsPopup) {
    const Ref<CampTileModel> seen = At<CampTileModel>(camp);
    ASSERT_TRUE(seen);
    // Removed without a push, the camp still looks present to the player. The pop-up therefore
    // opens, and closes only when its request for details is answered.
    DevWorld(Player()).Remove(seen->LocationId, /*push=*/false);
    BigMapPlayerCampView::Open(seen);
    EXPECT_TRUE(TopAlertBody());
    Run(1);
    EXPECT_FALSE(TopAlertBody());
}

TEST_F(TilePopupsTest, SpiesFindOutHowLongAShieldLasts) {
    constexpr int32_t shield = GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1;
    DevPlayer& lord = Server->Player("200004");
    lord["effectState"][std::to_string(shield)] = Player().Now() + 7'200'000;
    DevWorld::ShowCity(lord);
    Player().Give({DevReward::Goods(ItemIds::StealthScout, 1)});
    Player().PushItem(ItemIds::StealthScout);
    TapTile(carla);
    // With one item in the bag the press leads to the question that "OK" answers; with none it
    // would lead to the offer of packs.
    Press("Stealth scout");
    Press("OK");
    EXPECT_EQ(Player().Item(ItemIds::StealthScout)["count"].Int(), 0);
    const DevValue* mail = Player().Kept["mails"].Find("title", "new_goods_201810");
    ASSERT_TRUE(mail);
    // The shield was set to last 7,200,000 from now and shrinks while the test runs, so only the
    // leading 7 is compared.
    EXPECT_TRUE((*mail)["contents"].Text().starts_with("new_goods_201815|Carla|7"));
}

TEST_F(TilePopupsTest, PlanesAlsoStrikeWithAnItemForStrongerMonsters) {
    constexpr int32_t upToLevel2 = 210165;
    Player().Give({DevReward::Goods(upToLevel2, 1)});
    Player().PushItem(upToLevel2);
    TapTile(monster);
    Look("popup-air-strike");
    Press("Air strike");
    WaitUntil([] { return At<FieldMonsterTileModel>(monster)->CurrentHp.Value() == 300; });
    EXPECT_EQ(Player().Item(upToLevel2)["count"].Int(), 0);
}

TEST_F(TilePopupsTest, AMonstersPopupFollowsItsHealth) {
    // The reward text has the form that MonsterDrop::Parse reads, here with an empty entry in the
    // middle.
    Change(monster, {{"detail",
                      {{"rewardInfo", "exp:5;;200201"},
                       {"zodiac_field_monster", {{"icon", "ab_buff_2"}, {"n", "160802"}, {"des", "killnian_21"}}}}}});
    TapTile(monster);
    Change(monster, {{"mchp", 150}});
    // 150 shown as 25.0 percent means a full health of 600, so the air strike that leaves 300
    // takes half of it.
    EXPECT_TRUE(Sees("25.0"));
    Look("popup-wounded-monster");
    Tap("BuffNode/bigmapmonsterviewbuffitem/Icon");
    Look("monster-buff");
    PressBack();
    Change(monster, {{"mchp", 0}});
    EXPECT_FALSE(TopAlertBody());

    // The health is raised again so that only `rt`, 3 seconds ahead, can close the pop-up: it
    // opens now and has gone after 4 seconds.
    Change(monster, {{"mchp", 150}, {"rt", TimeHelper::GetWorldTimestampInSec() + 3}});
    TapTile(monster);
    EXPECT_TRUE(TopAlertBody());
    Run(4);
    EXPECT_FALSE(TopAlertBody());
}

}  // namespace
