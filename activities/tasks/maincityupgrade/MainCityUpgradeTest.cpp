/*
 * Checks the level rewards from the first claim to the end of the event. The first test claims
 * several levels in quick succession, follows the jump to the building, upgrades it and claims the
 * new level. The second uses a player at the top level, for whom the event closes once nothing is
 * left to claim. The fixture raises the wall to the main level beforehand, since the upgrade would
 * otherwise be refused.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/maincityupgrade/MainCityUpgradeActivity.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "progression/tutorial/QuestJumperController.h"
#include "ui/tools/Sight.h"

namespace {

class MainCityUpgradeTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57076};
        // The Command Centre's next level waits for the wall.
        if (DevValue* wall = Player()["building"].Find("pos", 1)) (*wall)["level"] = Player().MainLevel();
    }
    static bool HasDot() { return GetActivity<MainCityUpgrade::MainCityUpgradeActivity>()->BoolNotify().Value(); }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return Sees("Command Centre level"); });
    }
};

TEST_F(MainCityUpgradeTest, EachLevelOfTheCommandCenterBringsItsReward) {
    EXPECT_TRUE(HasDot());
    OpenPage();
    Look("hq-ladder");
    // Slows down the list that is fetched after the first claim, so that the next two taps fall
    // into the wait.
    Server->Answer("hq.upgrade.info", {.delay = 2});
    TapAt(*Sight().AimAtNode("mBtnGet", "level 5").point);
    Run(1);  // the list is fetched anew
    for (const char* level : {"level 10", "level 15"})
        TapAt(*Sight().AimAtNode("mBtnGet", level).point);  // before the answer to the one above
    Look("hq-ladder-busy");
    Run(6);
    // One claim each for levels 5, 10 and 15. None may be lost or sent twice while the list is
    // being fetched, and 15 has to be the last.
    EXPECT_EQ(AllSent("hq.upgrade.reward").size(), 3u);
    EXPECT_EQ(Sent("hq.upgrade.reward").GetInt("lv"), 15);
    EXPECT_FALSE(HasDot());

    // This level isn't reached yet, so the same button leads to the main building instead of
    // claiming.
    Tap("mBtnGet", "level 17");
    EXPECT_EQ(QuestJumperController::Current()->RunningJumper->JumpData.BuildingType, EnumBuildingType::MAIN);
    Run(2);
    CloseWindows();
    Systems().Building()->BuildController().TryUpgrade("b1", BuildCommandType::GOLD_INSTANT, 1000);
    Press("Upgrade now");
    // The page is closed, so no new list brings this dot. It comes from OnBaseLevelChanged, as the
    // last reply had set 17 as the next level with a reward.
    WaitUntil(HasDot);
    Relogin();
    EXPECT_TRUE(HasDot());
    OpenPage();
    Tap("mBtnGet", "level 17");
    Run(3);
    EXPECT_FALSE(HasDot());
    ScrollTo("level 10");
    Look("hq-ladder-claimed");
}

TEST_F(MainCityUpgradeTest, WhoHasClaimedAllAtTheTopIsDone) {
    PlayAs("veteran");
    OpenPage();
    // The progress shows the player's level, capped at the top level of 30, even when the reward
    // needs only 20.
    EXPECT_TRUE(Sees("30/20"));
    // Changes the server's state only. The activity learns of it from the reply to the next
    // opening, finds everything received at the top level, and closes the event.
    for (DevValue& task : ActivityState(Player(), 57076)["tasks"]) task["taken"] = 1;
    CloseWindows();
    OpenPage();
    Run(2);
    EXPECT_FALSE(IsActivityOpen(EnumActivityEventType::kEventMainCityUpgrade));
}

}  // namespace
