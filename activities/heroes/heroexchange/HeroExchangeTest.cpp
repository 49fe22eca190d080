/*
 * Plays both exchange events through the user interface against a test server: choosing a hero,
 * confirming, and looking at the result. The checks are repeated after a new login, so what the
 * client worked out by itself is compared with what the server stored. The last test breaks off
 * the reply to a rebirth and expects the same hero as after a login.
 */
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"

namespace {

class HeroExchangeTest : public PlayTest {
protected:
    // Set before the login, so that both events are already there when the player comes in.
    void BeforeLogin() override { Server->Activities = {57132, 59101}; }
    // Finds the hero by the level written on the screen, so the level passed in must point to the
    // hero meant.
    static void Choose(const char* level) {
        Tap("mBtnHeroSelect");
        Run(1);
        Press(level);
        Press("OK");
        Run(0.5);
    }
    static int32_t LevelOf(int32_t kind) {
        const Ptr<HeroCardInfo> hero = OwnHeroes().TryGetHeroBySpecId(kind);
        // 0 stands for a hero who isn't owned, so a missing hero fails the comparisons with 24 or
        // 21 and keeps WaitUntil waiting.
        return hero ? hero->Level() : 0;
    }
};

TEST_F(HeroExchangeTest, AHeroIsReplacedByOneWhoIsAsFar) {
    OpenEvent(EnumActivityEventType::kEventTypeHeroDirectReplace);
    Look("replacement");
    Tap("mBtnSelectHero");
    EXPECT_TRUE(Sees("Choose a hero first."));
    Tap("mBtnHeroPool");
    Look("replacement-list");
    PressBack();
    Choose("24");
    Look("replacement-chosen");
    EXPECT_TRUE(Sees("2/2 left"));
    Tap("mBtnReplace");
    Look("replacement-question");
    Server->Answer("hero.directed.replace", {.without = {"heros"}});
    Press("Replace");
    Run(2);
    // The reply above came without "heros", so one query beyond the earlier one is expected.
    EXPECT_EQ(AllSent("get.hero.directed.replace").size(), 2u) << "what is left must be asked for";
    Look("replacement-done");
    CloseWindows();
    // The first pass checks the state right after the exchange, the second the state after a
    // login. The login that ends the second pass gives the steps below a fresh start.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(LevelOf(2063), 24);
        EXPECT_FALSE(OwnHeroes().GetHeroByUUID("hero-1"));
        EXPECT_EQ(Bag().GetItemCount(211313), 1);
        Relogin();
    }
    OpenEvent(EnumActivityEventType::kEventTypeHeroDirectReplace);
    Choose("24");
    Tap("mBtnReplace");
    // No question is answered this time: the tap on the price button leads to a way of getting the
    // item.
    Press("Get Transfer Order");
    Run(1);
    EXPECT_TRUE(Sees("Transfer Pack"));
}

TEST_F(HeroExchangeTest, AHeroIsRebornAndTheNextOneCanBeChosenMeanwhile) {
    EXPECT_TRUE(HasDot(EnumActivityEventType::kEventTypeHeroRebirth));
    OpenEvent(EnumActivityEventType::kEventTypeHeroRebirth);
    Choose("21");
    Look("rebirth");
    Tap("mBtnReplace");
    Press("Rebirth");
    // Half a second is less than the 1.2 seconds of the effect, so the pool opens while it still
    // plays. The next full second carries the time past its end with the pool still open.
    Run(0.5);
    Tap("mBtnHeroPool");
    Look("rebirth-pool");
    Run(1);
    PressBack();
    Run(1);
    CloseWindows();
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(LevelOf(2094), 21);
        EXPECT_FALSE(HasDot(EnumActivityEventType::kEventTypeHeroRebirth));
        Relogin();
    }
    OpenEvent(EnumActivityEventType::kEventTypeHeroRebirth);
    Choose("20");
    Tap("mBtnReplace");
    EXPECT_TRUE(Sees("You have used up all rebirths."));
}

TEST_F(HeroExchangeTest, WhoIsRebornAsTheLineBreaksIsAsAfterALogin) {
    // The awakened skill sends ReplaceChosen through the preview, hence the extra "Forget" below.
    // It is written into the server's data, so the client learns of it only by the login that
    // follows.
    DevHeroes::Hero(Player(), OwnHeroes().TryGetHeroBySpecId(2002)->UUID)["awake_skills_info"] =
        DevValue::List({{{"a_s_l", 120'003}}});
    Relogin();
    OpenEvent(EnumActivityEventType::kEventTypeHeroRebirth);
    Choose("21");
    Tap("mBtnReplace");
    Server->Answer("execute.officers.rebirth", {.drop = "unknown"});
    Press("Rebirth");
    Press("Forget");  // his awakened skill
    WaitUntil([] { return LevelOf(2094) == 21; });
    // Looks the hero up on each call, as a login may rebuild the list, and returns a tuple of
    // copied values that can be compared across it.
    const auto known = [] {
        const HeroCardInfo& reborn = *OwnHeroes().TryGetHeroBySpecId(2094);
        return std::tuple(reborn.Name(), reborn.Icon(), reborn.Power, reborn.HasAwakeSkill());
    };
    const auto before = known();
    Relogin();
    EXPECT_EQ(before, known());
}

}  // namespace
