/*
 * Plays the prison through the game's windows and checks it against the server's data. Beat
 * empties the loser's troops and repeats Attack until one of his heroes is captured; from there
 * the tests skip time, tap buttons and compare what the client shows with what the server holds.
 * The last test instead asks ChooseCaptive directly who can be taken. Within a test the steps
 * share the same lords, so each builds on the troops, shields and heroes that the one before has
 * left.
 */
#include "config/general/PresentationTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/core/HeroSources.h"

namespace {

class PrisonTest : public PlayTest {
protected:
    static constexpr const char *bruno = "200003", *carla = "200004";
    // In seconds, as Skip takes them.
    static constexpr double hour = 3600;

    DevPlayer& Neighbour(const char* uid) { return Server->Player(uid); }
    // Null if no hero has the status, which HasLost turns into false.
    DevValue* HeroWith(DevPlayer& owner, EnumHeroStatus status) { return owner["herolist"].Find("status", status); }
    bool HasLost(DevPlayer& owner) { return HeroWith(owner, EnumHeroStatus::Captured_Not_Death); }

    // Who defends his city has nobody at home, and strikes back at nobody. Attacks until a hero is taken.
    void Beat(DevPlayer& winner, DevPlayer& loser) {
        for (const char* troops : {"army", "fort"})
            for (DevValue& kind : loser[troops]) kind["free"] = 0;
        // A hero is taken only by chance, hence up to 30 attacks.
        for (int32_t i = 0; i < 30 && !HasLost(loser); ++i) Attack(winner, loser);
        // A failed ASSERT_TRUE leaves only Beat; the calling test runs on.
        ASSERT_TRUE(HasLost(loser));
    }
    void Attack(DevPlayer& attacker, DevPlayer& defender, const std::vector<std::string>& heroes = {}) {
        DevMarches::EndShield(defender);
        DevMarches::Send(
            attacker, {.Point = PointOfCity(defender), .Soldiers = {{107000, 5}}, .Heroes = heroes, .IsAtOnce = true});
        Run(2);
        Skip(1200);  // until they are home
        Run(1);
    }
    void OpenPrison() {
        TapBuilding(EnumBuildingType::HERO_PRISON);
        Tap("Button", "Prison");
        Run(1);
    }
    // Closes the game, lets the time pass, and opens it.
    void StayAway(double seconds) {
        Server->Save();
        Skip(seconds);
        Relogin();
    }
};

// Three captivities in turn end by time, by the captor's command and by his shield.
TEST_F(PrisonTest, APrisonerIsFreedOrExecutedAndReturns) {
    DevPlayer& owner = Neighbour(bruno);
    Beat(Player(), owner);
    OpenPrison();
    EXPECT_TRUE(Sees("Prisoners: 1/3") && Sees("Commander: Bruno"));
    Look("prison-captured");
    const DevValue prisoner = Player()["herolist_capture"].Get("f_uid", bruno);
    EXPECT_LT(prisoner["deathTime"].Long(), prisoner["freedomTime"].Long()) << "he could never be executed";
    CloseWindows();
    // After seventeen hours he is still there; the hour skipped below brings the release, which
    // has to reach the open window.
    StayAway(17 * hour);
    OpenPrison();
    EXPECT_TRUE(Sees("Commander: Bruno"));
    Skip(hour);
    WaitUntil([] { return Sees("The prison is empty."); });
    EXPECT_FALSE(HasLost(owner));
    CloseWindows();

    // A better one: he can be executed after a minute.
    (*Player()["building"].Find("itemId", EnumBuildingType::HERO_PRISON))["para1"] = "60";
    Beat(Player(), owner);
    OpenPrison();
    Press("Commander:");
    Look("prison-prisoner");
    // One second past the 60 of para1, so that OnExecute finds deathTime behind it.
    Skip(61);
    Run(2);
    Tap("m_btnExecution");
    Press("OK");
    WaitUntil([] { return Sees("The prison is empty."); });
    EXPECT_TRUE(HeroWith(owner, EnumHeroStatus::Death));
    // By then "hero.reborn" must have brought him back without any item.
    Skip(72 * hour);
    Run(1);
    EXPECT_FALSE(HeroWith(owner, EnumHeroStatus::Death));

    Beat(Player(), owner);
    // Asks the client, whereas HasLost asks the server: the steps below need the two to differ for
    // a while.
    const auto holdsOne = [] { return HeroSources::Heroes().CaptrueHeroManager.HaveCaptureHero(); };
    EXPECT_TRUE(holdsOne());
    Server->Reach = DevReach::Refused;
    Server->Drop("unknown");
    Run(2);
    // The shield raises "status.began", whose handler frees all prisoners while the client is cut
    // off.
    BeginStatus(Player(), *StatusConfig::GetDataById(GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1));
    EXPECT_FALSE(HasLost(owner));
    EXPECT_TRUE(holdsOne()) << "he can't have heard of it";
    Server->Reach = DevReach::Open;
    WaitUntil([&] { return !holdsOne(); });
}

TEST_F(PrisonTest, AHeroOfHisIsWonBackOrRevived) {
    // Finds the hero by his status on the server, so there must be one with it. The Ref returned
    // is the client's own object, on which the test later sees him become idle.
    const auto open = [&](EnumHeroStatus status) {
        const Ref<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID((*HeroWith(Player(), status))["uuid"].Text());
        HeroSources::Heroes().ShowHeroInfoView({hero}, 0, EnumHeroCardMiddleStyle::Normal);
        Run(1);
        Tap("mBtnHeroTab3");
        return hero;
    };
    // Beat sets the player's troops to zero, and he needs them again to win his hero back.
    const DevValue army = Player()["army"];
    Beat(Neighbour(carla), Player());
    const Ref<HeroCardInfo> lost = open(EnumHeroStatus::Captured_Not_Death);
    EXPECT_TRUE(Sees("Captured by (OAK)Carla"));
    Look("prison-own-hero");
    Tap("mBtnCapture");
    Run(1);
    EXPECT_TRUE(Sees("Carla"));
    Look("prison-report");
    CloseWindows();
    Player()["army"] = army;
    // Without troops Carla loses, and defeating the captor must bring the hero home.
    for (DevValue& kind : Neighbour(carla)["army"]) kind["free"] = 0;
    for (DevValue& kind : Neighbour(carla)["fort"]) kind["free"] = 0;
    Attack(Player(), Neighbour(carla));
    EXPECT_TRUE(lost->IsIdle());

    // Her army was emptied above and needs soldiers for the attacks that Beat sends, five at a
    // time.
    Neighbour(carla)["army"].Get("id", 107000)["free"] = 1000;
    Beat(Neighbour(carla), Player());
    // Read before the revival, as that is what lowers it; the execution leaves the level alone.
    const int32_t level = (*HeroWith(Player(), EnumHeroStatus::Captured_Not_Death))["level"].Int();
    // Carla is a neighbour and executes by herself at deathTime. Eight hours are enough for that,
    // but too few for his rebirth.
    StayAway(8 * hour);
    const Ref<HeroCardInfo> dead = open(EnumHeroStatus::Death);
    EXPECT_TRUE(Sees("Executed by (OAK)Carla"));
    Look("prison-own-hero-dead");
    Player().Give({DevReward::Goods(210280, 1)});
    Player().PushItem(210280);
    Run(1);
    Tap("mRebornBtnMin");
    Press("OK");
    WaitUntil([&] { return dead->IsIdle(); });
    // The tenth is rounded down as in Revive: level 38 would give 35.
    EXPECT_EQ(dead->Level(), level - level / 10);
}

TEST_F(PrisonTest, ALostAttackCostsTheHeroWhoLedIt) {
    DevPlayer& captor = Neighbour(carla);
    for (DevValue& kind : captor["army"]) kind["free"] = 4;  // enough to win, but not to strike back
    // He is the only hero in the march, so no other can be lost by it.
    for (int32_t i = 0; i < 30 && !HasLost(Player()); ++i) Attack(Player(), captor, {"hero-4"});
    EXPECT_TRUE(HasLost(Player())) << "the others have come home without him";
    EXPECT_TRUE(OwnHeroes().GetHeroByUUID("hero-4")->IsCaptured());
}

TEST_F(PrisonTest, WhoCanBeTaken) {
    DevPlayer &captor = Neighbour(carla), &loser = Player();
    const DevValue marching = DevValue::List({"hero-4"}), nobody = DevValue::List();
    // Draws 200 times and keeps each uuid once, so that neither the chance nor the random pick
    // hides a hero who can be taken. Null stands for the heroes who aren't marching.
    const auto taken = [&](const DevValue* heroes = nullptr) {
        std::set<std::string> uuids;
        for (int32_t i = 0; i < 200; ++i)
            if (const DevValue uuid = DevHeroes::ChooseCaptive(captor, loser, heroes); !uuid.IsNone())
                uuids.insert(uuid.Text());
        return uuids;
    };
    loser["herolist"].Get("uuid", "hero-1")["officer"] = 1;
    // Under a shield of his own the captor could take nobody, and the sets below would be empty.
    DevMarches::EndShield(captor);
    EXPECT_EQ(taken().size(), 8u) << "all but the officer";
    EXPECT_EQ(taken(&marching), std::set<std::string>{"hero-4"});
    EXPECT_TRUE(taken(&nobody).empty());

    // Both lords are put back from these after each case, so that each protection is tried alone.
    const DevValue captors = captor.Data, losers = loser.Data;
    // Each pair is a reason for the failure message and the one change that must protect every
    // hero. Uuids are compared as text: "hero-5" is above "hero-4" and goes, "hero-1" to "hero-4"
    // stay.
    const std::pair<const char*, std::function<void()>> protections[] = {
        {"he has few heroes",
         [&] { loser["herolist"].RemoveIf([](const DevValue& hero) { return hero["uuid"].Text() > "hero-4"; }); }},
        {"he is a beginner", [&] { loser["building"].Get("itemId", EnumBuildingType::MAIN)["level"] = 9; }},
        {"there is no prison", [&] { captor["building"].RemoveWhere("itemId", EnumBuildingType::HERO_PRISON); }},
        {"the prison is full", [&] { captor["capture_limit"] = 0; }},
        {"a shield would free him",
         [&] { BeginStatus(captor, *StatusConfig::GetDataById(GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1)); }},
    };
    for (const auto& [why, protect] : protections) {
        protect();
        EXPECT_TRUE(taken().empty()) << why;
        captor.Data = captors;
        loser.Data = losers;
    }
}

}  // namespace
