/*
 * Plays the world arena event against the test server and checks what the pages show, what is sent
 * and what outlasts a new login. The fixture sets the event and the soldiers before login, and the
 * tests then build on the pages in order: teams are saved through the editor, a match is fought
 * with them, and rewards, ranks and reports are opened after it. Three shorter tests look at the
 * change of day, at a player without soldiers left, and at heroes and soldiers shared between
 * teams.
 */
#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/battles/worldarena/WorldArenaFormation.h"
#include "activities/framework/ActivitySystem.h"
#include "city/troops/formations/FormationSources.h"
#include "devserver/PlayTest.h"

namespace {

class WorldArenaTest : public PlayTest {
protected:
    // With soldiers for three teams.
    void BeforeLogin() override {
        Server->Activities = {57241};
        Player()["army"].Get("id", "107000")["free"] = 120000;
    }
    static WorldArena::ActivityWorldArena& Event() { return *GetActivity<WorldArena::ActivityWorldArena>(); }
    static int64_t SpeedUps() { return Owned(200201); }
    // Saves the line-up that the editor proposes when it opens, since nothing is chosen in
    // between. The pauses let each page open or close before the next step.
    static void SaveTeam(const std::string& title) {
        Tap("mBtnEdit", title);
        Run(1);
        Press("Save");
        Run(1);
    }
};

TEST_F(WorldArenaTest, ThreeTeamsAreSentAndWinAMatchAndARank) {
    OpenEvent();
    EXPECT_TRUE(Sees("Recruit"));
    Look("worldarena-page");
    Press("Challenge");
    EXPECT_TRUE(Sees("Each of the three teams needs"));
    for (const char* title : {"First team", "Second team", "Third team"}) SaveTeam(title);
    EXPECT_TRUE(Sees("Your line-up is complete"));
    Press("OK");
    // The command carries all three teams together, not just the one saved last.
    EXPECT_EQ(Sent("set.world.tournament.troops").GetSFSArray("all_soldiers").Size(), 3);
    Run(3);
    Look("worldarena-teams");

    Press("Challenge");
    Run(1);
    EXPECT_TRUE(Sees("Score: 1000"));
    Run(3);
    EXPECT_TRUE(Sees("1000 +30"));
    Look("worldarena-result");
    PressBack();
    Run(1.5);
    EXPECT_TRUE(Sees("from rank 1 to rank 2"));
    Look("worldarena-rank");
    PressBack();
    EXPECT_TRUE(Sees("Victories: 1 of 1"));

    // Kept so that the checks below compare gains and don't depend on what the player owned at
    // first.
    const int64_t speedUps = SpeedUps();
    Press("Rewards");
    Run(0.5);
    Look("worldarena-daily");
    Press("Claim");
    EXPECT_EQ(SpeedUps(), speedUps + 3);
    PressBack();
    Press("Ranks");
    Run(0.5);
    Look("worldarena-ranks");
    // Running totals since the count was taken: the daily 3 and 5 more make 8, and another 3 make
    // 11.
    for (const int claimed : {8, 11}) {
        Press("Claim");
        EXPECT_EQ(SpeedUps(), speedUps + claimed);
        PressBack();
    }
    Press("Ranking");
    Run(1);
    EXPECT_TRUE(Sees("Greta"));
    Look("worldarena-ranking");

    Relogin();
    EXPECT_TRUE(Event().Info.ReportRedPoint.Value());
    OpenEvent();
    EXPECT_TRUE(Sees("Bronze"));
    Tap("BtnBattleReport");
    Run(1);
    // Opening the reports must be remembered beyond this session, so the red dot is checked after
    // another login.
    Relogin();
    EXPECT_FALSE(Event().Info.ReportRedPoint.Value());
    OpenEvent();
    Tap("BtnBattleReport");
    Run(1);
    Look("worldarena-reports");
    Tap("worldarenapkmaillistcell");
    Run(1);
    EXPECT_TRUE(Sees("Victory"));
    Look("worldarena-report");
}

TEST_F(WorldArenaTest, AnOpenPageShowsThatTheTasksOfADayAreOverAtMidnight) {
    // Put out first, so that the light seen below must come from the deed.
    Event().Info.Bulb.SetValue(false);
    Player().Raise("deed", {{"kind", "worldArena"}, {"count", 1}});
    WaitUntil([] { return Event().HasEveryDayReward(); });
    EXPECT_TRUE(Event().Info.Bulb.Value());
    OpenEvent();
    BeginNextDay();
    EXPECT_FALSE(Event().HasEveryDayReward());
}

TEST_F(WorldArenaTest, WhoseSoldiersAreAllInOtherTeamsIsToldSo) {
    // So few of each kind that the first team takes them all and the second finds none.
    for (const auto& [id, army] : OwnTroops().ArmyData())
        if (army->Free.Value() > 0) army->UpdateCount(10);
    OpenEvent();
    SaveTeam("First team");
    Tap("mBtnEdit", "Second team");
    Run(1);
    EXPECT_TRUE(Sees("Your other teams hold all your soldiers"));
    Look("worldarena-nobody-left");
}

TEST_F(WorldArenaTest, NobodyIsInTwoTeams) {
    auto& switches = Tuning().Switch.ItemSwitch;
    switches.TowerDefence_HideHeroSwitch = switches.TowerDefence_HideAirforceSwitch = false;
    OpenEvent();
    Look("worldarena-heroes");
    Tap("mBtnEdit", "First team");
    PressBack();
    EXPECT_TRUE(Sees("Leave without saving"));
    EXPECT_FALSE(Sees("leave the game"));
    // Closes only the question. The editor stays open, so the team can still be saved.
    PressBack();
    Run(1);
    Press("Save");
    Run(1);
    const WorldArena::WorldArenaModel& arena = *Event().ArenaModel;
    const std::vector<std::string> first = arena.TeamModels[0]->FormationInfo->HeroList;
    ASSERT_EQ(first.size(), 4u);

    // The heroes of the edited team are offered, so that whoever was taken out can go back.
    Event().EditTeam(0);
    const auto offered = Make<WorldArena::HeroWorldArenaDataProvider>();
    offered->SelectedHeroList = [] { return HeroCards(); };
    // The 4 heroes of the first team count as usable while that team is edited. For the second
    // team they are taken: 9 - 4 = 5.
    EXPECT_EQ(offered->GetUsableHeroList().size(), 9u);
    Event().EditTeam(1);
    EXPECT_EQ(offered->GetUsableHeroList().size(), 5u);
    for (const std::string& hero : Formations::Troop().WorldArenaFormationInfo->HeroList)
        EXPECT_FALSE(arena.HasHeroInTeam(hero));
    // Teams may share a kind of soldier, but the others can't hold more of it than are free.
    for (const auto& [id, army] : OwnTroops().ArmyData())
        EXPECT_LE(arena.GetArmyNumInOtherTeam(1, id), army->Free.Value());
}

}  // namespace
