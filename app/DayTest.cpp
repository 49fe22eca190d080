// A day of the settled player, by finger, from his farms to a pack of the shop: what he does counts wherever the game
// shows it, and the next login finds every number as it was.

#include "airforce/core/AirforceSystem.h"
#include "airforce/core/planes/AirplaneControl.h"
#include "alliance/core/AllianceCommon.h"
#include "battle/campaign/CampaignWalkTest.h"
#include "city/operations/PanelSources.h"
#include "city/research/ScienceSystem.h"
#include "config/types/ResourceType.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "progression/quests/QuestSystem.h"
#include "settings/SettingController.h"
#include "towerdefence/test/Defender.h"
#include "ui/lists/TableView.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

class DayTest : public MapTest {
protected:
    using Numbers = std::map<std::string, int64_t>;

    // Takes a snapshot of the account as a flat map from a readable name to a number. Steps
    // compare two of them through Gain, and the test compares the last one with what the next
    // login brings. The prefixes keep the kinds apart, and buildings go by their UUID, so two
    // farms don't share an entry.
    static Numbers WhatHeHas() {
        Numbers all{{"gold", Panels::Lord().Gold.Value()},
                    {"power", Power()},
                    {"wounded", Systems().Troops()->Wounded().TotalWoundedCount.Value()},
                    {"heroes", Systems().Hero()->HeroListManager.GetHeroCount()},
                    {"quests to claim", QuestsToClaim()},
                    {"honour", Alliances::Mine().AllianceHonorPoint}};
        // Type 3 is the one that a farm's harvest raises.
        for (int32_t type = 0; type < 30; ++type)
            all[Format("resource {0}", type)] = Panels::Stock(EnumWorldResourceType{type});
        for (const Ref<ItemInfo>& item : Panels::Bag().AllItems())
            all["item " + item->Name()] = Panels::Bag().GetItemCount(item->Id);
        for (const auto& [id, troops] : Panels::Army().ArmyData()) all["troops " + id] = troops->Free.Value();
        for (const Ref<BuildingModel>& building : Panels::City().ModelCollection())
            all["building " + building->UUID] = building->Level;
        for (const Ref<ScienceModel>& science : Systems().Science()->ScienceCollectionData.Sciences())
            all[Format("research {0}", science->ItemId)] = science->Level;
        for (const int32_t plane : {0, 1})
            all[Format("plane {0}", plane)] =
                Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(plane)->SyncInfo.AirplanePower.Value();
        return all;
    }
    static int64_t Power() { return Panels::Lord().PowerModel.TotalPower.Value(); }
    static int32_t QuestsToClaim() { return Systems().Quest()->RedDotInfo->UIMainTargetRedDotNumber.Value(); }

    // What has grown since.
    static int64_t Gain(const Numbers& before, const std::string& name) {
        // Each call takes a new snapshot, so it has to come after the step has taken effect. Both
        // snapshots must hold the name: at() throws on a missing key, so a misspelt name fails the
        // test instead of counting as 0.
        const Numbers now = WhatHeHas();
        return now.at(name) - before.at(name);
    }
    static void Open(EnumBuildingType building, const char* entry) {
        // A window left open by the step before could take the tap meant for the building.
        CloseWindows();
        TapBuilding(building);
        Tap(entry);
        Run(1);
    }
    static void OpenQuests() {
        CloseWindows();
        Tap("m_targetBG");
        Run(0.5);
    }

    void HarvestsAndUpgradesAFarm() {
        const Numbers before = WhatHeHas();
        Open(EnumBuildingType::FOOD, "CollectRes");
        EXPECT_GT(Gain(before, "resource 3"), 0);
        Open(EnumBuildingType::FOOD, "UpgradeMenuEntry");
        Tap("buildUpgradBtn");
        Run(1);
        // The upgrade has to end within this step, as the check of the power below needs it done.
        Open(EnumBuildingType::FOOD, "CardSpeedUp");
        Press("Use", "1-Hour Construction");
        Press("OK");  // it saves more than is left
        Run(2);
        EXPECT_GT(Gain(before, "power"), 0);
    }
    void TrainsResearchesAndCures() {
        Open(EnumBuildingType::BARRACK1, "Train");
        // The training is left running. WelcomesHisNewTroops expects this same 100 at the end, so
        // the two numbers have to change together.
        Type("100\n");
        Tap("m_trainBtn");
        Open(EnumBuildingType::SCIENCE, "ScienceMenuEntry");
        Press("Basic research");
        Tap("mBtnResearch");
        Look("day-research");
        Tap("m_upBtn");
        Open(EnumBuildingType::HOSPITAL, "Hospital");
        Press("Select all");
        Tap("m_healthBtn");
        CloseWindows();
    }
    void RecruitsAHero() {
        OpenQuests();
        // The draw below fulfils this quest, and ClaimsWhatHeHasEarned later takes its reward.
        ScrollTo("Call 1 heroes");
        Tap("mBtnGo", "Call 1 heroes");
        Press("Recruit");
        Run(1);
        Look("day-recruit");
        Press("Free draw");
        Press("Recruit");
        Run(2);
        Press("Skip");
        Press("OK");
        CloseWindows();
    }
    void FitsAPlane() {
        const Numbers before = WhatHeHas();
        Open(EnumBuildingType::AIRPORT_TERMINAL, "AirForce");
        Tap("AirIcon", "Night Hawk");
        Tap(NodeNamed("airplaneequiplistcell")->Child(0));
        Look("day-plane");
        Tap(NodeNamed("airforceequipitemscrollview")->Get<TableView>()->GetCellByIndex(0));
        Tap("m_btnConfirm");
        CloseWindows();
        // The plane tapped as Night Hawk is number 1 in the snapshot.
        EXPECT_GT(Gain(before, "plane 1"), 0);
    }
    void HuntsAMonsterAndReadsTheReport() {
        Press("World");
        Arrive(SceneType::BigMap);
        TapTile(monster);
        Press("Attack");
        Run(1);
        Tap("RightButton");
        // This wait can't be left out: before the march sets out the count is 0 as well, and the
        // next wait would end at once.
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 1; });
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; }, 120);
        Press("More");
        Press("Mail");
        Press("Monster Reports");
        Run(1);
        Look("day-report");
        CloseWindows();
    }
    void Gathers() {
        // Starts on the map, where HuntsAMonsterAndReadsTheReport has left him, and not in the
        // city.
        TapTile(field);
        Press("Gather");
        Run(1);
        Tap("RightButton");
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 1; });
        // He goes home as soon as the march is out, without waiting for its return.
        Press("Home");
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
        // The button for helping needn't be there right after he has joined, so the test waits for
        // it.
        WaitUntil([] { return SeesNode("uihelpitem"); }, 60);
        // Taken after he has joined, so that the gain in honour comes from the help alone.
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
    void WinsALevelOfTheCampaign() {
        Open(EnumBuildingType::RTS_CLIMB, "RTS");
        Arrive(SceneType::RTSZone);
        Run(2);
        CampaignWalk::TapPlace("GameLevelEntity_0");
        Press("Attack");
        Run(2);
        Tap("m_btnTroops");
        CampaignWalk::Fight();
        Tap("mLabelContinue");
        Arrive(SceneType::RTSZone);
        Run(3);
        CampaignWalk::GoHome();
    }
    void WinsAStageOfTheTowers() {
        Tap("uitdenteritem/Btn");
        Arrive(SceneType::TDBattle);
        Run(2);
        Look("day-towers");
        // Set directly and not by finger, to make the towers strong enough to win within the wait
        // below.
        for (const Ref<TD::Tower>& tower : TD::Tower::GetTowers()) tower->SetLevel(20);
        WaitUntil([this] { return bool(Sent("td.through")); }, 120);
        Run(4);
        Look("day-tower-won");
        Press("City");
        Arrive(SceneType::Home);
    }
    void ClaimsWhatHeHasEarned() {
        const Numbers before = WhatHeHas();
        OpenQuests();
        ScrollTo("Call 1 heroes");
        Tap("mBtnReward", "Call 1 heroes");
        Run(2);
        CloseWindows();
        Press("Events");
        Tap("mBtnGet", "monsters");
        Run(2);
        Look("day-event");
        // The snapshot is older than both claims, so both rewards count: 1 + 3 = 4.
        EXPECT_EQ(Gain(before, "item 5-Minute Speed-up"), 1 + 3);
        CloseWindows();
    }
    void BuysAPack() {
        const Numbers before = WhatHeHas();
        // Reaches the shop through the speed-ups of the barracks, while the training begun in
        // TrainsResearchesAndCures is still under way. WelcomesHisNewTroops ends it, so that step
        // has to come later.
        Open(EnumBuildingType::BARRACK1, "CardSpeedUp");
        Press("Buy More");
        Run(1);
        Look("day-shop");
        ScrollTo("War Chest");
        Tap("mBuyButton");
        Run(3);
        Look("day-shop-bought");
        // An exact number, so nothing else since the snapshot may earn or spend gold.
        EXPECT_EQ(Gain(before, "gold"), 800);
        CloseWindows();
    }
    void ChangesASetting() {
        Press("More");
        Press("Settings");
        Press("Options");
        // The tap flips the switch, and the end of the test expects the music to be off, so it has
        // to be on before.
        Tap("ToggleBtn", "Music");
        CloseWindows();
    }
    void WelcomesHisNewTroops() {
        const Numbers before = WhatHeHas();
        // Two hours, 7200 seconds, are enough for the training to end. The snapshot above has to
        // be older than that and than the tap that brings the troops in.
        Skip(2 * 3600);
        Run(2);
        TapBuilding(EnumBuildingType::BARRACK1);
        WaitUntil([] { return Sees("Trained: Flame Tank (100)"); });
        Run(2);  // his power counts up
        EXPECT_EQ(Gain(before, "troops 107004"), 100);
        EXPECT_GT(Gain(before, "power"), 0);
        CloseWindows();
    }
};

// The steps are one story, and their order matters: gathering starts on the map that the hunt has
// opened, rewards are claimed after the hero and the monster that earn them, and the troops put
// into training in the second step are counted in the last.
TEST_F(DayTest, WhatHeDoesCountsEverywhereAndStays) {
    HarvestsAndUpgradesAFarm();
    TrainsResearchesAndCures();
    RecruitsAHero();
    FitsAPlane();
    HuntsAMonsterAndReadsTheReport();
    Gathers();
    JoinsAnAllianceHelpsAndChats();
    WinsALevelOfTheCampaign();
    WinsAStageOfTheTowers();
    ClaimsWhatHeHasEarned();
    BuysAPack();
    ChangesASetting();
    WelcomesHisNewTroops();

    const Numbers evening = WhatHeHas();
    Relogin();
    Run(2);
    const Numbers morning = WhatHeHas();
    // at() fails the test if an entry is gone after the login, and the comparison of sizes below
    // finds one that is new.
    for (const auto& [name, number] : evening) EXPECT_EQ(morning.at(name), number) << name;
    EXPECT_EQ(morning.size(), evening.size());
    // The setting isn't part of the snapshot, so it needs a check of its own.
    EXPECT_FALSE(GetPreferValue(EnumUserPreference::BackgroundMusic));
}

}  // namespace
