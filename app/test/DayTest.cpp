// A day of the settled player, by finger, from his farms to a pack of the shop: what he does counts wherever the game
// shows it, and the next login finds every number as it was.

#include "app/test/NumbersTest.h"
#include "battle/campaign/CampaignWalkTest.h"
#include "city/buildings/BuildingDataProvider.h"
#include "settings/SettingController.h"
#include "towerdefence/test/Defender.h"
#include "ui/lists/TableView.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

// The steps share one player and one running game, so they can't be reordered freely: the campaign
// is fought on the map that recruiting leaves open, the bounty needs the monster hunted before,
// and the last step collects what training, research and gathering have brought. Most steps take
// the numbers first and check what was gained since.
class DayTest : public NumbersTest {
protected:
    // Starts from a city without windows, so that the building can be tapped. The waits give its
    // menu, and then the window behind the entry, time to appear.
    static void Open(EnumBuildingType building, const char* entry) {
        CloseWindows();
        TapBuilding(building);
        Run(0.5);
        if (!SeesNode(entry)) TapBuilding(building);  // his finger met the bubble that asks his allies for help
        Tap(entry);
        Run(1);
    }
    static void OpenQuests() {
        CloseWindows();
        Tap("m_targetBG");
        Run(0.5);
    }

    void HarvestsAndUpgradesAFarm() {
        // Taken before the harvest and used for both checks: the food gained at once and the power
        // gained by the finished upgrade.
        const Numbers before = WhatHeHas();
        Open(EnumBuildingType::FOOD, "CollectRes");
        EXPECT_GT(Gain(before, "resource 3"), 0);
        Open(EnumBuildingType::FOOD, "UpgradeMenuEntry");
        Tap("buildUpgradBtn");
        Run(1);
        Open(EnumBuildingType::FOOD, "CardSpeedUp");
        // Ends the upgrade within this step, as its power is counted below.
        Press("Use", "1-Hour Construction");
        Press("OK");  // it saves more than is left
        Run(2);
        EXPECT_GT(Gain(before, "power"), 0);
    }
    // Checks nothing itself: training and research run on, and FindsWhatHasBecomeOfIt looks for
    // their results after two hours.
    void TrainsResearchesAndCures() {
        Open(EnumBuildingType::BARRACK1, "Train");
        // The last step expects exactly this number of tanks.
        Type("100\n");
        Tap("m_trainBtn");
        Open(EnumBuildingType::SCIENCE, "ScienceMenuEntry");
        Press("Basic research");
        Tap("mBtnResearch", "Crop Rotation");
        Look("day-research");
        Tap("m_upBtn");
        Open(EnumBuildingType::HOSPITAL, "Hospital");
        Press("Select all");
        Tap("m_healthBtn");
        CloseWindows();
    }
    // The heroes' button stands on the campaign's map.
    void RecruitsAHero() {
        Open(EnumBuildingType::RTS_CLIMB, "RTS");
        Arrive(SceneType::RTSZone);
        Run(2);
        Tap("mHeroNode");
        Press("Recruit");
        Run(1);
        Look("day-recruit");
        Press("Free draw");
        Press("Recruit");
        Run(2);
        Press("Skip");
        Press("OK");
        // Closes the windows but stays on the campaign's map, where the next step begins.
        CloseWindows();
    }
    void WinsALevelOfTheCampaign() {
        CampaignWalk::TapPlace("GameLevelEntity_0");
        Press("Attack");
        Run(2);
        Tap("m_btnTroops");
        CampaignWalk::Fight();
        Tap("mLabelContinue");
        Arrive(SceneType::RTSZone);
        Run(3);
        CampaignWalk::TapPlace("GameLevelEntity_1");
        Run(0.5);
        // The second level offers an attack only if the victory on the first was counted.
        EXPECT_TRUE(Sees("Attack")) << "the next level is open";
        // The next step taps a building and needs the city again.
        CampaignWalk::GoHome();
    }
    void FitsAPlane() {
        const Numbers before = WhatHeHas();
        Open(EnumBuildingType::AIRPORT_TERMINAL, "AirForce");
        Tap("AirIcon", "Night Hawk");
        // The first place on the plane and then the first item in the list are taken, so the test
        // depends on no item's name.
        Tap(NodeNamed("airplaneequiplistcell")->Child(0));
        Look("day-plane");
        Tap(NodeNamed("airforceequipitemscrollview")->Get<TableView>()->GetCellByIndex(0));
        Tap("m_btnConfirm");
        CloseWindows();
        EXPECT_GT(Gain(before, "plane 1"), 0);
    }
    void HuntsAMonsterAndReadsTheReport() {
        const Numbers before = WhatHeHas();
        Press("World");
        Arrive(SceneType::BigMap);
        TapTile(monster);
        Press("Attack");
        Run(1);
        Tap("RightButton");
        // Both waits are needed: the count is 0 before the march has set out too, so waiting for 0
        // alone could end at once.
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 1; });
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; }, 120);
        EXPECT_EQ(Gain(before, "unread mail"), 1);
        // The number on the button must agree with the one in the data, however much mail was
        // unread before.
        EXPECT_EQ(TextOf("uimoreitem/Num"), std::to_string(WhatHeHas().at("unread mail")));
        Press("More");
        Press("Mail");
        Press("Monster Reports");
        Run(1);
        Look("day-report");
        CloseWindows();
        // Reading the report brings the number back to where it was, which need not be zero.
        EXPECT_EQ(Gain(before, "unread mail"), 0);
    }
    void Gathers() {
        TapTile(field);
        Press("Gather");
        Run(1);
        Tap("RightButton");
        // He leaves the map only once the march is under way. It gathers while he does other
        // things, and the last step counts its load.
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 1; });
        Press("City");
        Arrive(SceneType::Home);
        Run(1);
    }
    void JoinsAnAllianceHelpsAndChats() {
        Tap("uiallianceitem");
        WaitUntil([] { return Sees("(OAK)Oak Wardens"); });
        Press("Oak Wardens");
        Tap("BtnJoinAlliance");
        Run(1);
        CloseWindows();
        // The button appears once there is something to help with, which may take a while after
        // joining.
        WaitUntil([] { return SeesNode("uihelpitem"); }, 60);
        // Taken after joining, so that only his help can account for the honour.
        const Numbers before = WhatHeHas();
        Tap("uihelpitem");
        Press("Help everybody");
        Look("day-help");
        EXPECT_GT(Gain(before, "honour"), 0);
        CloseWindows();
        Tap("mChatNode/mClickArea");
        Type("Good morning!\n", "mInputField");
        EXPECT_TRUE(Sees("Good morning!"));
        CloseWindows();
    }
    void WinsAStageOfTheTowers() {
        Tap("uitdenteritem/Btn");
        Arrive(SceneType::TDBattle);
        Run(2);
        Look("day-towers");
        const Numbers before = WhatHeHas();
        // Strong towers make the victory certain enough to wait for it.
        for (const Ref<TD::Tower>& tower : TD::Tower::GetTowers()) tower->SetLevel(20);
        WaitUntil([] { return SeesNode("m_battle_success"); }, 120);
        Look("day-tower-won");
        // The text is made once from the number before the battle and copied into the lambda, so
        // the wait is for the stage after the one just won.
        WaitUntil([next = Format("Stage {0}", before.at("tower stage") + 1)] { return Sees(next); });
        // Checks both the message that was sent and the stage counted from it.
        EXPECT_TRUE(Sent("td.through").GetBool("win"));
        EXPECT_EQ(Gain(before, "tower stage"), 1);
        Press("City");
        Arrive(SceneType::Home);
    }
    void ClaimsWhatHeHasEarned() {
        Player().Raise("deed", {{"kind", "monster"}, {"count", 4}});  // the bounty asks for five, and he has hunted one
        // Taken before either reward is claimed. The five monsters are enough for both, as the
        // quest asks for three.
        const Numbers before = WhatHeHas();
        OpenQuests();
        ScrollTo("Hunt 3 monsters");
        Tap("mBtnReward", "Hunt 3 monsters");
        Run(2);
        CloseWindows();
        Press("Events");
        Tap("mBtnGet", "monsters");
        Run(2);
        Look("day-event");
        // Both rewards are of the same item, so one sum checks them together: it is 4 only if
        // neither is missing or paid twice.
        EXPECT_EQ(Gain(before, "item 5-Minute Speed-up"), 1 + 3);  // the quest's and the bounty's
        CloseWindows();
    }
    void BuysAPack() {
        const Numbers before = WhatHeHas();
        // Reaches the shop by way of speeding up the barracks, where his tanks are still in
        // training.
        Open(EnumBuildingType::BARRACK1, "CardSpeedUp");
        Press("Buy more");
        Run(1);
        Look("day-shop");
        ScrollTo("War Chest");
        Tap("mBuyButton");
        Press("Use vouchers");
        Run(3);
        Look("day-shop-bought");
        EXPECT_EQ(Gain(before, "gold"), 800);
        CloseWindows();
    }
    // The result is checked at the end of the test, after the next login.
    void ChangesASetting() {
        Press("More");
        Press("Settings");
        Press("Options");
        Tap("ToggleBtn", "Music");
        CloseWindows();
    }
    void FindsWhatHasBecomeOfIt() {
        const Numbers before = WhatHeHas();
        for (DevValue& troops : Player()["army"]) troops["upkeep"] = 0;  // so that nothing of it is eaten meanwhile
        // Two hours are enough for the field to be emptied and the hundred tanks to be finished.
        Skip(2 * 3600);
        Run(2);
        // Waits for the load to arrive before the exact amount is compared; a check right after
        // the skip could come too early.
        WaitUntil([&] { return Gain(before, "resource 3") > 0; });
        EXPECT_EQ(Gain(before, "resource 3"), 40'000) << "all that the field had";
        EXPECT_GT(Gain(before, "food an hour"), 0) << "by his research";
        CloseWindows();  // what he has reached in the events' rounds
        TapBuilding(EnumBuildingType::BARRACK1);
        WaitUntil([] { return Sees("Trained: Flame Tank (100)"); });
        Run(2);  // his power counts up
        // The hundred typed in at the barracks, counted in the data after the window has named
        // them.
        EXPECT_EQ(Gain(before, "troops 107004"), 100);
        EXPECT_GT(Gain(before, "power"), 0);
        CloseWindows();
    }
};

TEST_F(DayTest, WhatHeDoesCountsEverywhereAndStays) {
    HarvestsAndUpgradesAFarm();
    TrainsResearchesAndCures();
    RecruitsAHero();
    WinsALevelOfTheCampaign();
    FitsAPlane();
    HuntsAMonsterAndReadsTheReport();
    Gathers();
    JoinsAnAllianceHelpsAndChats();
    WinsAStageOfTheTowers();
    ClaimsWhatHeHasEarned();
    BuysAPack();
    ChangesASetting();
    FindsWhatHasBecomeOfIt();

    // Comes after all the steps, so that it covers what each of them has changed.
    ExpectTheSameAtTheNextLogin();
    // The one tap in ChangesASetting switched the music off, and that must have outlived the login
    // too.
    EXPECT_FALSE(GetPreferValue(EnumUserPreference::BackgroundMusic));
}

}  // namespace
