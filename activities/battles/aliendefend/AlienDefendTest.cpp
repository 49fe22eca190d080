/*
 * Plays the alien defence against the development server, through the client's windows and, where
 * those would be in the way, straight through the server. The first test follows one base from its
 * standing wall to the taken crate and the claimed reward. The second delays the server's details
 * to see what the windows show meanwhile. The third covers the limit of attacks and the end of the
 * event. Crate and wall are looked up on the map at each call, so their places change once a base
 * has fallen.
 */
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/ui/controls/Selectable.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/behaviour/HeroBehaviorFilterFactory.h"
#include "worldmap/seasonal/AlienDefendTiles.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class AlienDefendTest : public FestivalTest {
protected:
    static constexpr int32_t panelId = 57129;

    AlienDefendTest() : FestivalTest(panelId) {}

    // The main wall stands beside the crate.
    RapidVector2Int Crate() { return Nearest(EnumTileType::AlienDefendCenter); }
    // Taps first by tile and closes what that opens, then taps by place on the screen. The second
    // tap relies on the map standing where the first one left it.
    void TapCrate() {
        TapTile(Crate());
        CloseWindows();
        Run(0.6);                   // until he has seen the map
        TapAt(Part(0.45f, 0.49f));  // beside the tower that stands before it
        Run(0.8);
    }
    // Reckoned from the nearest crate, so it names another base's wall once this crate is taken.
    RapidVector2Int Wall() { return Crate() + RapidVector2Int{1, 0}; }
    // Reads the server's record of one kind of soldier, 107000; the wounded are counted under
    // "dead".
    int32_t Wounded() { return Player()["hospital"].Ensure("id", "107000")["dead"].Int(); }
};

TEST_F(AlienDefendTest, OnceTheWallIsDownItsCrateCanBeTaken) {
    OpenEvent();
    EXPECT_TRUE(Sees("Your score: 0 of at most 5,000"));
    Look("alien-rewards");
    Press("Alliance Ranking");
    Look("alien-ranking");
    Press("Rewards");
    Press("Find a wall");
    Arrive(SceneType::BigMap);
    WaitUntil([] { return bool(Sees("Wall: 3,000/3,000")); });
    Run(1);
    EXPECT_TRUE(Sees("Costs 10% of the troops"));
    Look("alien-wall");
    CloseWindows();
    World().EnterWorldWithCheck(2, 600, 600);
    Arrive(SceneType::BigMap);
    OpenEvent();
    Press("Find a wall");  // leads home from another kingdom's map
    WaitUntil([] { return bool(Sees("Wall: 3,000/3,000")); });
    const auto filter = HeroBehaviorFilterFactory::CreateBehaviorMarch({.TitleType = EnumTileType::AlienDefendWall});
    // Every hero that the wall names must pass the filter used when choosing heroes for a march on
    // it. The ids are texts, hence stoi.
    for (const std::string& kind : At<AlienDefendWallTileModel>(Wall())->HeroList)
        EXPECT_TRUE(filter->IsFilterHeroSkill(*Make<HeroCardInfo>(std::stoi(kind), EnumHeroDataSource::Others)))
            << kind << " doesn't suit";

    // Kept as values, because after the fall of the base Crate() and Wall() would find another
    // one.
    const RapidVector2Int crate = Crate(), wall = Wall();
    TapCrate();
    Look("alien-crate");
    // While the wall stands, the crate can't be attacked: after the OK he sees the wall, still at
    // full strength.
    Tap("AttackButton");
    Press("OK");
    EXPECT_TRUE(Sees("Wall: 3,000/3,000"));
    CloseWindows();
    Look("alien-base");

    const int32_t before = Wounded();
    // Three marches bring the wall down. The 15 wounded are a tenth of 150 soldiers, or 50 to a
    // march.
    for (int attacks = 0; attacks < 3; ++attacks) SendTroopsTo(wall, EnumMarchMethodType::MethodAlienDefend);
    EXPECT_EQ(Wounded() - before, 15);  // a tenth of those who were sent
    EXPECT_FALSE(At(wall));
    Run(15);  // they come home
    Look("alien-wall-gone");
    TapCrate();
    Tap("AttackButton");
    Look("alien-march");
    PressBack();
    SendTroopsTo(crate, EnumMarchMethodType::MethodAlienDefend);
    EXPECT_NE(Crate(), crate);  // there is another base

    // After a new login the score and the stages have to come from the server again.
    Relogin();
    OpenEvent();
    Press("Stages");
    Look("alien-stages");
    // The text picks the row: 400 points where 100 are needed. Higher stages may show a button of
    // the same name.
    Tap("mBtnGet", "400/100");
    Run(3);
    EXPECT_TRUE(Sees("Claimed"));
    Look("alien-stages-claimed");
}

TEST_F(AlienDefendTest, NobodyAttacksBeforeHeKnowsWhatItCosts) {
    // Looks twice at a window whose details take 3 seconds: after 0.5, when the cost is unknown
    // and the button must be locked, and after 3.5, when it must be open and in the same place.
    const auto check = [](const std::string& what) {
        const auto canAttack = [] { return NodeNamed("AttackButton")->GetBelow<Selectable>()->IsInteractable(); };
        Run(0.5);
        Look(what + "-asked");
        EXPECT_FALSE(Sees("Free"));
        EXPECT_FALSE(canAttack());
        const Vector3 place = NodeNamed("AttackButton")->Position();
        Run(3);
        Look(what + "-known");
        EXPECT_TRUE(canAttack());
        EXPECT_EQ(NodeNamed("AttackButton")->Position(), place) << "it stays under his finger";
    };
    Enter();
    Server->Answer("get.alien.defend.point", {.delay = 3});
    TapTile(Wall());
    check("alien-wall");
    CloseWindows();

    const auto crate = At<AlienDefendCenterTileModel>(Crate());
    crate->TotalHp = 0;  // live servers may tell it only with the details
    Server->Answer("get.alien.defend.point", {.delay = 3});
    AlienDefendCenterTileView::Open(crate);
    // With no total health there is nothing to take a percentage of, so the bar has no text until
    // the details arrive.
    EXPECT_EQ(TextOf("Health/HpSlider"), "");
    check("alien-crate");
    EXPECT_EQ(TextOf("Health/HpSlider"), "100.0%");
}

TEST_F(AlienDefendTest, AnItemAllowsMoreAttacks) {
    ActivityState(Player(), panelId)["attacks"] = 5;  // all that he has without the item
    Enter();
    TapTile(Wall());
    Tap("AttackButton");
    Look("alien-limit");
    Press("Use");
    Run(1);
    TapTile(Wall());
    // Using the item lets him attack again, so the wall no longer counts him as out of attacks.
    EXPECT_FALSE(At<AlienDefendWallTileModel>(Wall())->IsOut);

    ActivityState(Player(), panelId)["attacks"] = 9;  // of 10
    const auto attack = [&] {
        DevMarches::Send(Player(), {.Point = DevWorld::PointOf(Wall()),
                                    .Method = EnumMarchMethodType::MethodAlienDefend,
                                    .Soldiers = {{107000, 50}}});
    };
    attack();
    // Nine of ten are used and the first call takes the tenth. The second must fail although that
    // march hasn't arrived, so attacks count from the sending.
    EXPECT_THROW(attack(), DevError) << "the last one is still on its way";

    // Taken before the time jump, since afterwards there may be no crate left to reckon from.
    const RapidVector2Int wall = Wall();
    Skip(259'200);
    Run(2);
    EXPECT_FALSE(At(wall)) << "the event is over";
}

}  // namespace
