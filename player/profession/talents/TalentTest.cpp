/*
 * Plays through the talent windows as a user would: it opens the main view, taps and presses
 * things by name, and compares the lord's points, bonuses and items before and after. Player data
 * is changed directly only to set up a situation, and a new login follows where the result must
 * survive one. The last test takes pictures of each layout and checks no numbers.
 */
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "config/types/ItemIds.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"
#include "player/PlayerSystem.h"
#include "player/controllers/PlayerLevelUpCtrl.h"
#include "player/profession/talents/LordTalentEffectProvider.h"

namespace {

class TalentTest : public PlayTest {
protected:
    static double Bonus(int32_t effect) {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect{effect}).GetSumValue_Double();
    }
    static int64_t Points() { return Resources().GetCurResourceByType(EnumWorldResourceType::LordTalentCrusadePoint); }
};

TEST_F(TalentTest, TalentsAreChosenRaisedAndReset) {
    // The values at the start are kept because the player may already own some of this bonus; the
    // checks below compare differences, not totals.
    const double special = Bonus(1015);
    const int64_t points = Points();
    Systems().Player()->ShowLordTalentMainView();
    Run(1);
    Look("talents");
    Tap("mNodeBigTalent", "Vanguard");
    Press("Spearhead");
    Look("talent-big");
    Press("Choose");
    EXPECT_EQ(Bonus(1015), special + 5);

    Run(5);
    Tap("NodePos5/Place1", "Vanguard");
    Look("talent-small");
    Press("Upgrade");
    EXPECT_TRUE(Sees("The next level costs 2 points."));
    Press("All at once");
    EXPECT_EQ(Points(), points - 15);
    Tap("btn_Close");
    Run(3);
    Look("talents-raised");
    Relogin();
    EXPECT_EQ(Points(), points - 15);
    EXPECT_GE(Bonus(1015), special + 5);

    Systems().Player()->ShowLordTalentMainView();
    const int64_t owned = Owned(ItemIds::TalentReset);
    // The answer is set up to lack item_count, so the check that one reset item is gone has to
    // hold without that field.
    Server->Answer("reset.all.small.talent", {.without = {"item_count"}});
    Tap("RESET");
    Press("OK");
    EXPECT_EQ(Points(), points);
    EXPECT_EQ(Owned(ItemIds::TalentReset), owned - 1);
    EXPECT_TRUE(LordTalents().IsSmallTalentEmpty());
}

TEST_F(TalentTest, PointsThatComeWhileATalentIsOpenCanBeSpent) {
    auto& points = Resources().GetResPropertyByType(EnumWorldResourceType::LordTalentCrusadePoint);
    const int64_t had = points.Value();
    // Without points the talent offers mBtnGo; giving them back below must bring the upgrade
    // button while the same window stays open.
    points.SetValue(0);
    Systems().Player()->ShowLordTalentMainView();
    Run(1);
    Tap("NodePos5/Place1", "Vanguard");
    EXPECT_TRUE(SeesNode("mBtnGo"));
    points.SetValue(had);
    EXPECT_TRUE(SeesNode("mBtnUpgradeAll"));
}

TEST_F(TalentTest, ANewPlayersLevelsBringPointsForHisFirstTalents) {
    PlayAs("new");
    Player()["user"]["level"] = 2;
    Player()["lord"]["levelUp"] = 1;
    Relogin();
    // The login itself must not bring points, which shows that those awaited below come from the
    // reward command.
    EXPECT_EQ(Points(), 0);
    Systems().Player()->LevelUpCtrl.SendRewardCommand();
    WaitUntil([] { return Points() > 0; });
    const Ptr<LordTalentTree> tree = LordTalents().GetTalentTree(EnumLordTalentType::LordTalent_Expedition);
    // Asserted rather than expected, because the next line reads through the pointer.
    ASSERT_TRUE(tree);
    const Ref<SmallTalent> first = tree->TalentList.at(0)->SmallTalentList.at(0);
    EXPECT_TRUE(first->CanUpgrade() && first->HasEnoughItem2UpgardeOrActivied());
    Systems().Player()->ShowLordTalentMainView();
    Run(1);
    Look("talents-new");
}

TEST_F(TalentTest, AllLayoutsAreDrawn) {
    PlayAs("veteran");
    Systems().Player()->ShowLordTalentMainView();
    for (const char* page : {"Vanguard", "Siege", "Conquest"}) {
        ScrollTo(page);
        Look(std::string("talents-") + page);
    }
    Press("Command");
    for (const char* page : {"Foundations", "Industry", "Progress"}) {
        ScrollTo(page);
        Look(std::string("talents-") + page);
    }
}

}  // namespace
