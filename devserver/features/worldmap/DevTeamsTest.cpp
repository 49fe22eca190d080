/*
 * Lets teams of one or two lords on a dev server fight, and checks who wins, how many fall, and
 * that a lord's troops at home stay as they were. Tests build their teams with Team or take them
 * from DevTeams::TeamsOf, hand them to DevTeams::Fight or Check, and read the result. Two tests
 * also go through the client's own parsers, so a change in the form of the data shows up here. A
 * DevTeams::Team keeps references, so the troops stay in variables until the call is over.
 */
#include "city/troops/formations/SavedMarchFormationInfo.h"
#include "devserver/PlayTest.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "social/mail/MailDataProvider.h"
#include "social/reports/BattleReport.h"

namespace {

class DevTeamsTest : public PlayTest {
protected:
    // The plane is 1 in each team from here, and the hero is hero-1 by default. Fight accepts that
    // even for two teams of one lord.
    DevValue Team(const DevValue& soldiers, const std::vector<DevValue>& heroes = {"hero-1"}) {
        return {{"heroes", DevValue::List(heroes)}, {"soldiers", soldiers}, {"plane_id", "1"}};
    }
    DevPlayer& Rival() { return Server->Player("200003"); }
};

TEST_F(DevTeamsTest, TheStrongerTeamWinsAndNobodyIsWounded) {
    const DevValue own = Team({{"107000", 100}}), others = DevTeams::TeamsOf(Rival()).front();
    const auto atHome = [this] { return Player()["army"].Get("id", "107000")["free"].Int(); };
    const int32_t before = atHome();
    const DevValue wounded = Player()["hospital"];
    const DevReports::Battle lost = DevTeams::Fight({Player(), own}, {Rival(), others});
    const DevReports::Battle won = DevTeams::Fight({Rival(), others}, {Player(), own});
    // Both fights have the same teams with the sides exchanged, so the result has to follow
    // strength and not who attacks.
    EXPECT_FALSE(lost.HasWon);
    EXPECT_TRUE(won.HasWon);
    EXPECT_EQ(atHome(), before);
    EXPECT_TRUE(Player()["hospital"] == wounded);

    const Ref<Mail::MailBattleReportInfoModel> report =
        Cast<Mail::MailBattleReportInfoModel>(Mail::MailDataProvider::GenMailInfoModel(
            DevReports::AsReport(lost).With({{"type", Mail::EnumMailType::MAIL_LADDER}, {"uid", "r"}}).ToObject(), true,
            ""));
    EXPECT_TRUE(report->IsAtk);
    EXPECT_FALSE(report->IsWon());
    EXPECT_EQ(report->Atk.Report.at(0).Num, 100);
    // The loser's share is a fifth: 100 / 5 = 20.
    EXPECT_EQ(report->Atk.Report.at(0).Hurt, 20);
    for (const auto* army : {&report->Atk.ArmyTotal, &report->Def.ArmyTotal})
        EXPECT_EQ(army->Total, army->Num + army->Hurt + army->Dead);
    EXPECT_FALSE(report->Def.Heroes.empty());
}

TEST_F(DevTeamsTest, EachClassBeatsTheOneThatItCounters) {
    constexpr const char* classes[] = {"107000", "107100", "107200", "107300"};  // the last one counters the first
    for (size_t i = 0; i < std::size(classes); ++i) {
        // With i = 3 the modulo leads back to 107000, which closes the circle. Count, hero and
        // lord are the same on both sides, so the kind of soldier decides.
        const DevValue own = Team({{classes[i], 100}}), others = Team({{classes[(i + 1) % 4], 100}});
        EXPECT_TRUE(DevTeams::Fight({Player(), own}, {Player(), others}).HasWon) << classes[i];
        EXPECT_FALSE(DevTeams::Fight({Player(), others}, {Player(), own}).HasWon) << classes[i];
    }
}

TEST_F(DevTeamsTest, AVictoryOverFarFewerCostsTheWinnersLess) {
    const DevValue many = Team({{"107000", 1000}}), few = Team({{"107000", 100}});
    const DevReports::Battle battle = DevTeams::Fight({Player(), many}, {Player(), few});
    // The strengths stand at 1 to 10, which squared is 1/100. A fifth of 1000 is 200, and 200 /
    // 100 leaves 2, while the losers pay the full fifth of their 100.
    EXPECT_EQ(battle.Attackers.Troops.at(0).Hurt, 2);
    EXPECT_EQ(battle.Defenders.Troops.at(0).Hurt, 20);
}

// Some of them the settled player can beat.
TEST_F(DevTeamsTest, TheMorePowerfulLordHasTheStrongerArmy) {
    const auto wins = [this](const char* one, const char* other) {
        DevPlayer &attacker = Server->Player(one), &defender = Server->Player(other);
        const DevValue ours = DevTeams::TeamsOf(attacker).front(), theirs = DevTeams::TeamsOf(defender).front();
        return DevTeams::Fight({attacker, ours}, {defender, theirs}).HasWon;
    };
    constexpr const char *farid = "200007", *ines = "200010", *carla = "200004", *greta = "200008";
    // Each pair shares a lord with the next, so they form a ladder, weakest first: 200007, the
    // player, 200010, 200004, 200008.
    EXPECT_TRUE(wins(DevServer::OwnUid, farid));
    EXPECT_TRUE(wins(ines, DevServer::OwnUid));
    EXPECT_TRUE(wins(carla, ines));
    EXPECT_TRUE(wins(greta, carla));
}

TEST_F(DevTeamsTest, ATeamIsReadByTheClientAndOnlyHasWhatIsHis) {
    const auto told = Make<SavedMarchFormationInfo>();
    const std::vector<DevValue> teams = DevTeams::TeamsOf(Rival(), 3);
    told->ParseFromWorldArena(DevTeams::AsClientReads({Rival(), teams[2]}, Player()).ToObject());
    EXPECT_EQ(told->HeroCardInfos.size(), 2u);
    EXPECT_GT(told->Power, 0);
    EXPECT_GT(told->TroopCountMap.Count(), 0);

    EXPECT_NO_THROW(DevTeams::Check(Rival(), teams));
    const DevValue few{{"107000", 1}};
    // In turn: no soldiers, more than he owns, a hero he doesn't have, two teams with different
    // heroes but the same plane, and one hero twice in a team.
    for (const std::vector<DevValue>& refused : {std::vector{Team({{"107000", 0}})},
                                                 {Team({{"107000", 9'000'000}})},
                                                 {Team(few, {"nobody"})},
                                                 {Team(few), Team(few, {"hero-2"})},
                                                 {Team(few, {"hero-1", "hero-1"})}})
        EXPECT_THROW(DevTeams::Check(Player(), refused), DevError);
    Player()["experience_hero"] = {{"uuid", "trial-hero"}};
    EXPECT_NO_THROW(DevTeams::Check(Player(), {Team(few, {"trial-hero"})})) << "he fights for him, too";
}

}  // namespace
