/*
 * Plays through the march screen, saved formations and event teams, then checks the chosen troops
 * and heroes, the requests sent and the saved data. Tests of the screen open it and read its
 * context through Shown(); tests of the rules alone build a context with Begin() from march
 * parameters. Keep() replaces the saved formations directly, while Relogin() is used where saved
 * data must survive a new login. Heroes and planes take part only after ShowHeroesAndPlanes(),
 * which the tests call before they open a screen.
 */
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/formation/HeroMarchViewV2.h"
#include "ui/ViewParts.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/territory/AllianceBossTile.h"

namespace {

class FormationsTest : public MapTest {
protected:
    FormationsTest() { Downloads = true; }

    using Troops = std::map<std::string, int32_t>;
    using Status = EnumFormationArmyStatusType;

    // The result of the cast is dereferenced unchecked, so HeroMarchViewV2 must be the top view.
    // Close any window above it first, and do not keep the reference after the screen has closed.
    static FormationContext& Shown() { return UIManager::TryGetTopViewAsType<HeroMarchViewV2>()->Formation(); }
    // Copies the selection into a map, so that it can be compared as a whole and still be used
    // after the screen is gone, as the first test does after its second login.
    static Troops Chosen(const FormationContext& formation = Shown()) {
        Troops troops;
        for (const auto& [id, count] : formation.GetBuffParamSelectedTroops()) troops[id] = count;
        return troops;
    }
    static Ref<FormationContext> Begin(const Ref<MarchParams>& param) {
        const auto formation = Make<FormationContext>();
        formation->InitWithMarchParam(param);
        return formation;
    }
    // Takes a JSON array and wraps it under "fi", the key that is read back at once. The doubled
    // braces are escapes for Format: "[]" becomes {"fi": []}.
    static void Keep(const char* formations) {
        Formations::Troop().HandleTroopFormationData(
            SFSObject::FromJson(Format("{{\"fi\": {0}}}", formations)).GetSFSArray("fi"));
    }
    static void ShowHeroesAndPlanes() {
        auto& switches = Tuning().Switch.ItemSwitch;
        switches.TowerDefence_HideHeroSwitch = switches.TowerDefence_HideAirforceSwitch = false;
    }
};

TEST_F(FormationsTest, OneIsSavedAtTheDrillGroundBesideTheOthers) {
    // Formation 1 exists beforehand with 7 soldiers, so that saving formation 2 can be shown to
    // leave it alone. Each kind in "fm" is written as id, comma, count and a closing bar.
    Player()["fi"].Add({{"idx", 1}, {"pi", -1}, {"fn", 7}, {"h", ""}, {"fm", "107200,7|"}});
    Relogin();
    TapBuilding(EnumBuildingType::TRAIN_FIELD);
    Tap("TroopsInfo");
    Run(1);
    Tap("mBtnFormation");
    Press("Formation 2");
    Run(1);
    Type("250\n");
    Look("formation-edit");
    const Troops chosen = Chosen();
    ASSERT_EQ(chosen.size(), 1u);
    Tap("SaveButton");
    WaitUntil([] { return Sees("The formation is saved."); });
    const SFSArray sent = Sent("save.formation.information").GetSFSArray("fi");
    // With 250 typed for the only chosen kind, the whole string must be that id followed by
    // ",250|".
    EXPECT_EQ(sent.GetSFSObject(0).GetUtfString("fm"), chosen.begin()->first + ",250|");

    Relogin();
    EXPECT_EQ(Formations::Troop().TryGetSavedFormation(1)->TroopCountMap.Get("107200"), 7);
    World().ShowEditFormationMarchView(2);
    Run(1);
    EXPECT_EQ(Chosen(), chosen);
}

TEST_F(FormationsTest, HeroesRaiseTheCapAndSlidersStopAtIt) {
    ShowHeroesAndPlanes();
    // So many of each kind that the cap, and not the supply, is what limits the sliders.
    for (const char* id : {"107000", "107001", "107100", "107200", "107300"}) OwnTroops().SetTroopsFree(id, 900000);
    World().ShowEditFormationMarchView(1);
    Run(1);
    const int32_t alone = Shown().MaxTotalSoldierCountWithBuff.Value();
    Tap(NodeNamed("m_layerHeroSkill")->Child(0));
    Run(1);
    Look("formation-hero-picker");
    Press("21");  // by his level
    Tap("m_btnConfirm");
    ASSERT_EQ(Shown().HeroList.Count(), 1);
    const int32_t led = Shown().MaxTotalSoldierCountWithBuff.Value();
    // A lower bound, because a hero may add more than his LeaderShip. If 1000 could march alone
    // and he brings 200, at least 1200 must be allowed.
    EXPECT_GE(led, alone + Shown().HeroList[0]->LeaderShip);

    Slide(1);
    // N0 groups the digits, so a cap of 1200 is looked for as "1,200/".
    EXPECT_TRUE(Sees(Format("{0:N0}/", led)));
    Look("formation-heroes");
    Press("Save heroes");
    WaitUntil([] { return Sees("The formation is saved."); });
    EXPECT_EQ(Formations::Troop().TryGetSavedFormation(1)->HeroList, Shown().GetHeroUids());
    // Saving only the heroes must not store the soldiers that the slider has just chosen.
    EXPECT_TRUE(Formations::Troop().TryGetSavedFormation(1)->TroopCountMap.IsEmpty());

    // The list is changed directly, so the context has to be told. It then cuts the soldiers from
    // the cap with the hero down to the cap without him.
    Shown().HeroList.Clear();
    Shown().HandleUserModify(EnumFormationModifiedBehavior::RemoveHero);
    EXPECT_EQ(Shown().TotalSoldierCount(), alone);
}

TEST_F(FormationsTest, ABoostLetsMoreTroopsMarch) {
    Enter();
    TapTile(monster);
    Press("Attack");
    Run(1);
    const int32_t cap = Shown().MaxTotalSoldierCountWithBuff.Value();
    Tap(NodeNamed("ArmyNumberLayout")->Find("AddButton"));
    Look("march-size-boost");
    Press("Buy and use");
    Press("Buy and use");  // he is asked
    // The boost window must go first, since Shown() reads the top view.
    PressBack();
    Run(1);
    EXPECT_GT(Shown().MaxTotalSoldierCountWithBuff.Value(), cap);
}

TEST_F(FormationsTest, AMarchLeavesFromATilesPopUp) {
    Keep(R"([{"idx": 2, "fm": "107000,30|107200,20|"}])");
    Enter();
    TapTile(monster);
    Press("Attack");
    Run(1);
    Look("march-monster");
    EXPECT_TRUE(Shown().HeroList.IsEmpty());  // they are hidden, and add nothing to the cap
    EXPECT_TRUE(Shown().IsSoldierTotalCountValid());
    EXPECT_GT(Shown().CurrentStamina.Value(), 0);
    PressBack();
    CloseWindows();

    TapTile(field);
    Press("Gather");
    Run(1);
    Look("march-gather");
    // 445 soldiers for a load of 40000 is just under 90 each.
    EXPECT_EQ(Chosen(), (Troops{{"107300", 445}}));  // as many of the best carriers as the field needs
    EXPECT_EQ(Shown().CanLoadResourceWithBuff.Value(), 40000);
    Press("Choose none");
    EXPECT_TRUE(Chosen().empty());
    Tap("Formation2Button");
    Tap("RightButton");
    WaitUntil([] { return Formations::Marches().GetMyRunningMarchCount() == 1; });
    EXPECT_EQ(Sent("world.march").GetInt("f_id"), 2);
    // Formation 2 sends 30 of this kind, so 1500 were free before: 1500 - 30 = 1470.
    EXPECT_EQ(OwnTroops().GetArmyModelById("107000")->Free.Value(), 1470);
    EXPECT_FALSE(SeesNode("FormationParts"));
}

TEST_F(FormationsTest, TroopsThatComeHomeCanMarchAtOnce) {
    Enter();
    for (const auto& [id, army] : OwnTroops().ArmyData()) army->UpdateCount(0);
    // Nobody is at home but 20 are on the march, which calls for a different message from owning
    // no soldiers at all.
    OwnTroops().SetTroopsInMarch("107000", 20);
    World().ShowHeroMarchView(At(monster), EnumMarchMethodType::MethodFieldMonster);
    Run(1);
    EXPECT_TRUE(Sees("All your soldiers are out"));
    // The soldiers return while the screen is open. It must drop the message and choose them
    // without being opened again.
    OwnTroops().UpdateArmyCount("107000", 20);
    Run(1);
    EXPECT_FALSE(Sees("All your soldiers are out"));
    EXPECT_EQ(Chosen(), (Troops{{"107000", 20}}));
    Press("Choose none");
    EXPECT_TRUE(Chosen().empty());
}

TEST_F(FormationsTest, ASavedOneIsRepairedForTheMarch) {
    Enter();
    // Each row gives the saved troops, the cap, and the expected total and status. Unknown ids and
    // unreadable counts are dropped, which leaves 100 in the second row. A wish for 900 yields the
    // 600 available, and 107003 yields none. 900 + 900 = 1800 is cut to the cap of 1000. With
    // nothing saved, soldiers are chosen up to the cap, here 700.
    const struct {
        const char* saved;
        int32_t cap;
        int32_t total;
        Status status;
    } cases[] = {
        {"107000,100|107001,50|", 1000, 150, Status::UseFormationAndSuccess},
        {"107000,100|999,5|107001,many|x", 1000, 100, Status::UseFormationAndSuccess},
        {"107001,900|", 1000, 600, Status::ActualCountLessThanSaved},
        {"107000,100|107003,5|", 1000, 100, Status::ActualCountLessThanSaved},
        {"107000,900|107001,900|", 1000, 1000, Status::TotalLeadershipNotEnough},
        {"", 700, 700, Status::DoesNotSaveArmy},
    };
    for (const auto& [saved, cap, total, status] : cases) {
        // The leading 7 is no object and must be skipped without losing the formation behind it.
        Keep(Format(R"([7, {{"idx": 1, "pi": 99, "fm": "{0}"}}])", saved).c_str());
        const auto formation = Begin(MarchParamFactory::CreateYuanZhuMarchParam(At(home), cap));
        formation->TryUseSavedFormation(1);
        EXPECT_EQ(formation->TotalSoldierCount(), total) << saved;
        // An empty id excludes no army, so this count must equal the total.
        EXPECT_EQ(formation->GetCurrentMarchArmyNumberWithoutThisArmy(""), total) << saved;
        EXPECT_EQ(formation->FormationArmyStatus, status) << saved;
    }
}

TEST_F(FormationsTest, ASavedOneOffersOnlyTroopsThatTheTargetAccepts) {
    Enter();
    const auto boss = Make<AllianceBossTileModel>(World());
    boss->Buffs = {{Alliance_Big_Boss_BuffConfig::GetDataById(15), 1, /*Locked=*/false}};  // open to tanks
    Keep(R"([{"idx": 1, "fm": "107000,30|"}])");
    const auto formation = Begin(MarchParamFactory::CreateYuanZhuMarchParam(boss, 1000));
    formation->TryUseSavedFormation(1);
    EXPECT_EQ(formation->TotalSoldierCount(), 30);
    // The total of 30 checked above proves that the list is not empty, so this loop does compare
    // something.
    for (const Ref<FormationArmyData>& entry : formation->ArmyList)
        EXPECT_EQ(entry->Model->ArmyType, ArmyType::ARM_INFANTRY);
}

TEST_F(FormationsTest, BusyHeroesStayOutOfMarchesButNotOfTeams) {
    ShowHeroesAndPlanes();
    Enter();
    Keep(R"([{"idx": 1, "h": "hero-3:hero-4", "fm": "107000,10|"}])");
    // One of the two saved heroes is away: choosing the formation must report it and go on with
    // the other.
    OwnHeroes().GetHeroByUUID("hero-3")->Status = EnumHeroStatus::Expeditions;
    World().ShowHeroMarchView(At(monster), EnumMarchMethodType::MethodFieldMonster);
    Run(1);
    Look("march-heroes");
    Tap("Formation1Button");
    EXPECT_TRUE(Sees("Not ready to march"));
    Press("OK");
    EXPECT_EQ(Shown().GetHeroUids(), std::vector<std::string>{"hero-4"});
    EXPECT_EQ(Shown().FormationArmyStatus, Status::UseFormationSomeHeroCannotUse);

    // The same formation gives different teams by march method: a battle leaves out the busy hero,
    // while the ladder keeps both.
    const auto edited = Begin(MarchParamFactory::CreateEditFormationParam(1));
    EXPECT_EQ(edited->BuildContext(EnumMarchMethodType::MethodBattle)->SelectedHeroIds.size(), 1u);
    EXPECT_EQ(edited->BuildContext(EnumMarchMethodType::MeathodLadder)->SelectedHeroIds.size(), 2u);
}

TEST_F(FormationsTest, APlaneIsTakenOutOfTheMarch) {
    PlayAs("veteran");
    ShowHeroesAndPlanes();
    Enter();
    World().ShowHeroMarchView(At(monster), EnumMarchMethodType::MethodFieldMonster);
    Run(1);
    // Stops here if no plane was preselected, as the steps below would otherwise choose one
    // instead of removing it.
    ASSERT_TRUE(Shown().AirplaneInfo.Value());
    Look("march-plane");
    Tap("ChangeAirplaneButton");
    Run(1);
    Look("march-plane-picker");
    Tap("m_btnConfirm");
    EXPECT_FALSE(Shown().AirplaneInfo.Value());
    // The soldiers chosen must still fit under the cap once the plane is gone.
    EXPECT_TRUE(SeesNode("NoneAirplaneRoot") && Shown().IsSoldierTotalCountValid());
}

TEST_F(FormationsTest, TheResearchForAnotherHeroIsFoundFromTheMapToo) {
    Enter();
    // The sciences arrive later than the login, and the lookup needs them.
    WaitUntil([] { return !Systems().Science()->ScienceCollectionData.Sciences().empty(); });
    Systems().Science()->ShowContainsTargetScienceListView(750900);
    EXPECT_TRUE(Sees("Unlock: Finish Basic research"));
}

TEST_F(FormationsTest, ATeamOfAnEventIsOpenedAgainAsItWasSent) {
    ShowHeroesAndPlanes();
    World().ShowPeakBattleMarchView();
    Run(1);
    const Ref<MarchContext> team = Shown().BuildContext(EnumMarchMethodType::MethodPeakBattle);
    team->SelectedHeroIds.resize(1);
    // An unknown kind is planted to show that it is left out of the request. With 4 real kinds the
    // team counts 5 and 4 are sent, hence the minus one below.
    team->SelectedTroops["no such troops"] = 5;
    bool isSaved = false;
    Formations::Troop().SaveEventTeam("new.ladder.set.troops", *team, 1200, [&] { isSaved = true; });
    WaitUntil([&] { return isSaved; });
    const SFSObject sent = Sent("new.ladder.set.troops");
    EXPECT_EQ(sent.GetLong("power"), 1200);
    EXPECT_EQ(sent.GetSFSObject("soldiers").Size(), team->SelectedTroops.Count() - 1);

    Relogin();
    World().ShowPeakBattleMarchView();
    Run(1);
    // Only the first hero was kept in the team that was sent, so exactly he must come back after
    // the login.
    EXPECT_EQ(Formations::Troop().PeakBattleFormationInfo->HeroList, std::vector{team->SelectedHeroIds[0]->UUID});
}

TEST_F(FormationsTest, Gallery) {
    ShowHeroesAndPlanes();
    Gallery({
        {"team-peak", [] { World().ShowPeakBattleMarchView(), Run(1); }, "Choose none"},
        {"team-alone", [] { World().ShowSinglePVPMarchView(); }, "Your team"},
        {"march-nobody",
         [] {
             // The armies are emptied before the screen opens, so that it starts with nobody to
             // choose.
             for (const auto& [id, army] : OwnTroops().ArmyData()) army->UpdateCount(0);
             World().ShowEditFormationMarchView(1);
         },
         "You have no soldiers"},
    });
}

}  // namespace
