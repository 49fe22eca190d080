/*
 * Checks the growth exchange from its rounding up to the whole page. The rounding test needs no
 * login; the others prepare the player's data on the dev server, exchange two heroes by way of the
 * page or by a direct command, and compare what the client then holds. Where the client must know
 * a prepared value beforehand, the test logs in again.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroswitch/HeroSwitchActivity.h"
#include "config/combat/HeroSkillTables.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "player/models/PlayerModel.h"

namespace {

using HeroSwitch::Growth;

class HeroSwitchTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57131}; }
    // Finds the hero in the picker by the level on his card, so the heroes of a test need
    // different levels, such as 24 and 7.
    static void Choose(const char* slot, const char* level) {
        Tap(std::string(slot) + "/mBtnSelect");
        Run(1);
        Press(level);
        Press("OK");
        Run(0.5);
    }
    static void ExpectGrowth(const char* uuid, const Growth& expected) {
        const Growth growth = Growth::Of(*OwnHeroes().GetHeroByUUID(uuid));
        // Compares the three values at once and prints the UUID on failure, since the same check
        // runs for both heroes.
        EXPECT_EQ(std::tuple(growth.Level, growth.Stars, growth.RankLevel),
                  std::tuple(expected.Level, expected.Stars, expected.RankLevel))
            << uuid;
    }
};

TEST(GrowthTest, APartIsRoundedUpButForStars) {
    // The last case shows both directions of rounding: level 1 gives 0.8 and becomes 1, while 4
    // stars give 3.2 and become 3. Rank level 0 stays 0, as it has no minimum to lift it. At 100
    // per cent nothing changes.
    for (const auto& [growth, rate, expected] : {std::tuple{Growth{101, 1, 5}, 80.0, Growth{81, 1, 4}},
                                                 {Growth{50, 5, 9}, 100.0, Growth{50, 5, 9}},
                                                 {Growth{1, 4, 0}, 80.0, Growth{1, 3, 0}}}) {
        const Growth taken = growth.TakenOver(rate);
        EXPECT_EQ(taken.Level, expected.Level);
        EXPECT_EQ(taken.Stars, expected.Stars);
        EXPECT_EQ(taken.RankLevel, expected.RankLevel);
    }
}

TEST_F(HeroSwitchTest, TwoHeroesTakeOverEachOthersGrowth) {
    Player()["herolist"].Get("uuid", "hero-2")["level"] = 7;
    Relogin();
    OpenEvent();
    Look("growth-exchange");
    // Pressed while both places are still empty, to see that the page asks for a hero.
    Tap("mBtnSwitch2");
    EXPECT_TRUE(Sees("Choose a hero first."));
    Choose("Place1", "24");
    Choose("Place2", "7");
    Look("growth-exchange-chosen");
    Tap("mBtnPreview");
    Look("growth-exchange-preview");
    PressBack();
    Tap("mBtnSwitch1");
    Look("growth-exchange-question");
    Press("OK");
    Run(2);
    Look("growth-exchange-done");
    // The second round follows a new login, so it checks what the server kept and not just what
    // the reply changed. At 80 per cent, level 7 gives 5.6 and so 6, and level 24 gives 19.2 and
    // so 20.
    for (int time = 0; time < 2; ++time) {
        ExpectGrowth("hero-1", {6, 1, 1});
        ExpectGrowth("hero-2", {20, 1, 2});
        Relogin();
    }
    OpenEvent();
    EXPECT_TRUE(Sees("Exchanges: 1/3") && Sees("0/1"));
}

TEST_F(HeroSwitchTest, AFullExchangeAlsoTakesOverTheWayToTheNextRank) {
    Player().Kept["activities"]["57131"]["c_g_n"] = 1;  // its price in gold
    // No login follows these changes: the server reckons with its own data, and its reply brings
    // the new values to the client.
    Player()["herolist"].Get("uuid", "hero-1")["rank_exp"] = 40;
    Player()["herolist"].Get("uuid", "hero-2")["rank_exp"] = 10;
    const auto hero = [](const char* uuid) { return OwnHeroes().GetHeroByUUID(uuid); };
    GetActivity<HeroSwitch::HeroSwitchActivity>()->SendSwitchCommand(/*isPerfect=*/true, *hero("hero-1"),
                                                                     *hero("hero-2"));
    Run(2);
    // The progress within a rank changes hands whole, 40 against 10, with nothing rounded.
    EXPECT_EQ(hero("hero-1")->RankExp(), 10);
    EXPECT_EQ(hero("hero-2")->RankExp(), 40);
}

TEST_F(HeroSwitchTest, WhatWentIntoAwakenedSkillsComesBack) {
    const AwakeskillConfigLine& skill = AwakeskillConfig::DataList().front();
    const auto books = [&] { return Player().Count(EnumRewardType::R_GOODS, skill.Skill_Book); };
    const int64_t before = books();
    Player()["herolist"].Get("uuid", "hero-2")["awake_skills_info"] =
        DevValue::List({{{"a_s_l", skill.Skill_Id * 1000 + 1}, {"exp", 0}}});
    Relogin();
    const auto hero = [](const char* uuid) { return OwnHeroes().GetHeroByUUID(uuid); };
    // Checks the preparation: without it, the last line of this test would also pass if the skill
    // had never been there.
    EXPECT_TRUE(hero("hero-2")->AwakeSkills[0]);
    GetActivity<HeroSwitch::HeroSwitchActivity>()->SendSwitchCommand(/*isPerfect=*/false, *hero("hero-1"),
                                                                     *hero("hero-2"));
    Run(2);
    EXPECT_TRUE(Sees("Returned to you"));
    // Counted against the number from before the skill was given, so it proves that exactly one
    // book came in.
    EXPECT_EQ(books(), before + 1);
    EXPECT_FALSE(hero("hero-2")->AwakeSkills[0]);
}

}  // namespace
