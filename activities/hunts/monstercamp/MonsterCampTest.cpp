/*
 * Plays the camp from the first free shot to the opened box, and also the ways to get bullets, the
 * advanced mode and the assistant. Camp() and Bullets() read what the client believes, while
 * Player().Kept is the server's record; a change to the record reaches the client when the page is
 * opened or he logs in again. The last test needs no page and checks the arithmetic of the cells
 * alone.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/monstercamp/MonsterCampActivity.h"
#include "city/resources/ResourceSystem.h"
#include "devserver/PlayTest.h"

namespace {

class MonsterCampTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57017}; }
    // A reference to the live model, so each call sees the state after the latest reply.
    static const MonsterCamp::MonsterCampModel& Camp() {
        return GetActivity<MonsterCamp::MonsterCampActivity>()->Model;
    }
    static int64_t Bullets() { return Resources().BulletCount.Value(); }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return SeesNode("monstercampview"); });
        Run(1);
    }
    // Waits until the reply has come and the burst is over, which takes 1.1 seconds. A tap during
    // a pending request would send no attack.
    static void Fire() {
        Tap("Field/mNodeClickBG");
        Run(2);
    }
};

TEST_F(MonsterCampTest, EachShotBurstsACellAndAFallenCampLeavesHimABox) {
    EXPECT_TRUE(GetActivity<MonsterCamp::MonsterCampActivity>()->Info.Bulb.Value());
    OpenPage();
    Look("monster-camp");
    // The first shot is refused. He opens the page again and fires once more, and the count of 1
    // below shows that the refused one wasn't counted.
    Server->Answer("attack.monster.train", {.errorCode = "monstercamp_fallen"});
    Fire();
    CloseWindows();
    OpenPage();
    Tap("Field/mNodeClickBG");
    // Falls within the 0.6 seconds in which the cell's picture fades.
    Run(0.2);
    Look("monster-camp-burst");
    Run(2);
    EXPECT_EQ(Camp().AttackTimes, 1);
    EXPECT_FALSE(GetActivity<MonsterCamp::MonsterCampActivity>()->Info.Bulb.Value());

    // The next one isn't free, and he has bullets only in his bag.
    Fire();
    Look("monster-camp-bullets");
    Press("Use");
    Run(1);
    Look("monster-camp-use");
    Tap("m_useBtn");
    Run(1);
    EXPECT_GE(Bullets(), 50);
    CloseWindows();
    // Written to the record only; the page asks for the data when it opens and thereby brings the
    // new number.
    Player().Kept["bullets"] = 500;
    OpenPage();
    EXPECT_EQ(Bullets(), 500);
    for (int shot = 2; shot <= 10; ++shot) {
        Fire();
        EXPECT_EQ(Camp().AttackTimes, shot);
    }
    // The first shot was free, and the nine from 2 to 10 took 10 bullets each: 500 - 90 = 410.
    EXPECT_EQ(Bullets(), 410);
    Look("monster-camp-boxes");
    Tap("m_layerLottery2/m_btnBox");
    Run(3);
    Look("monster-camp-opened");
    // The reply to the choice has already brought a new camp. The relogin below proves that the
    // server has kept it, too.
    EXPECT_EQ(Camp().AttackTimes, 0);
    CloseWindows();
    Relogin();
    EXPECT_EQ(Camp().AttackTimes, 0);
    EXPECT_EQ(Bullets(), 410);
}

TEST_F(MonsterCampTest, TheNextFreeAttackLightsTheDotAlsoWithoutThePage) {
    OpenPage();
    Fire();
    CloseWindows();
    const auto isLit = [] { return GetActivity<MonsterCamp::MonsterCampActivity>()->Info.Bulb.Value(); };
    EXPECT_FALSE(isLit());
    // The record counts in milliseconds and Skip in seconds. The extra second gets past the moment
    // itself, and the short run afterwards gives the job of each second its turn.
    Skip(static_cast<double>(Player().Kept["activities"]["57017"]["today"]["next"].Long() - Player().Now()) / 1000 + 1);
    Run(1.5);
    EXPECT_TRUE(isLit());
    OpenPage();
    Fire();
    EXPECT_EQ(Camp().AttackTimes, 2);
    // He has no bullets, so the second attack can only have been free.
    EXPECT_EQ(Bullets(), 0);
}

TEST_F(MonsterCampTest, APackOpensTheAdvancedMode) {
    OpenPage();
    Tap("monstercampview/mBtn");
    Run(1);
    Look("monster-camp-pack");
    CloseWindows();
    // Stands in for the purchase: the record is changed directly, and the page learns of it on
    // opening.
    Player().Kept["activities"]["57017"]["advanced"] = true;
    OpenPage();
    Press("Switch to the advanced mode");
    Press("OK");
    Run(1);
    EXPECT_EQ(Camp().Mode, MonsterCamp::EnumMonsterCampMode::Advanced);
    Look("monster-camp-advanced");
}

TEST_F(MonsterCampTest, WithoutBulletsInHisBagTheStoreSellsThem) {
    // With these goods gone, the bag has nothing to use and the button leads to the store.
    Player().Take({DevReward::Goods(210138, 2)});
    Relogin();
    OpenPage();
    Press("Bullets");
    Run(1);
    Look("monster-camp-store");
    EXPECT_TRUE(Sees("Limit: 20/20"));
    Tap("BuyCustomButton");
    Press("OK");
    Run(1);
    Look("monster-camp-bought");
    EXPECT_EQ(Bullets(), 10);  // a single item is used as soon as it is bought
}

TEST_F(MonsterCampTest, TheAssistantFiresForHimAndOpensABoxOfEachCamp) {
    Player().Kept["bullets"] = 100;
    // Two more attacks bring down this camp, and three free ones are already used up today.
    Player().Kept["activities"]["57017"].Merge(
        {{"attacks", 8}, {"today", {{"used", 3}, {"until", Player().NextMidnight()}}}});
    Relogin();
    Press("Assistant");
    ScrollTo("Hit the monster in its camp");
    Look("monster-camp-assistant");
    Press("Hit");
    Run(1);
    EXPECT_EQ(Sent("solider.assistant.action").GetInt("times"), 5);
    // Five attacks, of which three were paid with 10 bullets each: 100 - 30 = 70.
    EXPECT_EQ(Bullets(), 70);  // two were free
    // 8 + 5 = 13 attacks: the camp fell at 10, and the next one has had 3.
    EXPECT_EQ(Player().Kept["activities"]["57017"]["attacks"].Int(), 3);
}

TEST_F(MonsterCampTest, ACellStandsForATenthOfItsAttacks) {
    // Covers rounding up (17 of 20 left are 8.5 cells, shown as 9; 2 of 3 are 6.7, shown as 7), a
    // model without data, and more attacks than the camp withstands.
    const struct {
        int32_t Total, Done, Cells;
    } cases[] = {{10, 3, 7}, {20, 3, 9}, {20, 20, 0}, {3, 1, 7}, {0, 0, 0}, {10, 12, 0}};
    for (const auto& [total, done, cells] : cases) {
        MonsterCamp::MonsterCampModel model;
        model.TotalAttack = total;
        model.AttackTimes = done;
        EXPECT_EQ(model.CellsLeft(), cells) << done << " of " << total;
    }
}

}  // namespace
