/*
 * Plays the hero trainings through the game's own screens against the development server: the
 * tests tap, wait, and compare the heroes, the bag, the listed events and the dot. Several of them
 * change the server's data and log in again, so that the game learns of it.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"

namespace {

using enum EnumActivityEventType;

class HeroTrainingTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57130, 57144}; }
    // Picks a hero by the level shown in the picker. The default button is on the page only while
    // no hero is shown; otherwise the one for choosing again has to be named.
    static void Choose(const char* level, const char* button = "m_sprAddHero") {
        Tap(button);
        Run(1);
        Press(level);
        Press("OK");
        Run(0.5);
    }
    static HeroCardInfo& Hero(const char* uuid) { return *OwnHeroes().GetHeroByUUID(uuid); }
    DevValue& Terms(const char* event, const char* training) { return Player().Kept["activities"][event][training]; }
};

TEST_F(HeroTrainingTest, ThreeTabsRaiseHeroesAndShareOneDot) {
    EXPECT_FALSE(IsActivityOpen(kEventTypeChristmasHeroEvolve) || IsActivityOpen(kEventTypeHeroRebirth));
    EXPECT_TRUE(HasDot(kEventTypeHeroSpecialTrain));
    OpenEvent(kEventTypeHeroSpecialTrain);
    Look("training-star");
    Choose("24");
    Look("training-star-chosen");
    Tap("m_btnEvolve");
    Press("OK");
    Run(1.5);
    Look("training-star-done");
    // The raised hero is still shown but no longer chosen, so the button must ask for a choice.
    Tap("m_btnEvolve");
    EXPECT_TRUE(Sees("Choose a hero first."));

    Press("Rebirth");
    Run(1);
    Look("training-rebirth");
    Press("Train");
    Run(1);
    Look("training-level");
    Choose("24");
    Look("training-level-chosen");
    Tap("m_btnEvolve");
    Run(1);
    Look("training-level-done");
    Choose("21", "m_btnReselect");  // he stays when the first one goes
    Run(2);
    Look("training-level-next");
    Tap("m_btnEvolve");
    // Long enough for the page to reset itself, which brings back the button that Choose taps by
    // default.
    Run(3);
    Choose("20");
    Tap("m_btnEvolve");
    Run(1);
    CloseWindows();
    // The first round sees what the replies have changed, the second what a login restores from
    // the server.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(Hero("hero-1").Star(), 3);
        EXPECT_GT(Hero("hero-1").Level(), 24);
        EXPECT_EQ(Bag().GetItemCount(211924), 0);  // training plans
        EXPECT_TRUE(HasDot(kEventTypeHeroSpecialTrain)) << "one can be reborn";
        Relogin();
    }
    // Opening the page makes the level's terms arrive, and without a plan they can't light the
    // dot; the rebirth alone has to keep it lit.
    OpenEvent(kEventTypeHeroSpecialTrain);
    Press("Train");
    Run(1);
    CloseWindows();
    EXPECT_TRUE(HasDot(kEventTypeHeroSpecialTrain)) << "one can still be reborn";
    Terms("57130", "rebirth")["ccn"] = 2;
    Relogin();
    EXPECT_FALSE(HasDot(kEventTypeHeroSpecialTrain));

    // Lit for the level, it goes out with the last training plan, whatever the other tabs have said.
    Player().Give({DevReward::Goods(211924, 2)});
    Relogin();
    EXPECT_TRUE(HasDot(kEventTypeHeroSpecialTrain));
    OpenEvent(kEventTypeHeroSpecialTrain);
    Press("Train");
    Run(1);
    Choose("12");
    Tap("m_btnEvolve");
    Run(1);
    // SendHeroSpecialTrainLevelUpCommand puts the reply's item count into the bag before
    // RefreshModel looks at the price, so the dot goes out with this reply and needs no login.
    EXPECT_FALSE(HasDot(kEventTypeHeroSpecialTrain));
}

TEST_F(HeroTrainingTest, ADotThatAShortLoginPutsOutStaysOutThoughASecondPassesBeforeItsEnd) {
    EXPECT_TRUE(HasDot(kEventTypeHeroSpecialTrain));
    const DevValue element{{"id", 57130}, {"bulb", false}, {"evolveCurNum", 0}};
    // OnRenewInfoData takes the level's share from this unlit dot and puts out the rebirth's; if
    // either stayed lit, RefreshRedPoint would light the event's dot again.
    Systems().Activity()->DataProvider().Renew(DevValue{{"activity", DevValue::List({element})}}.ToObject());
    Run(1.5);
    EXPECT_FALSE(HasDot(kEventTypeHeroSpecialTrain));
}

TEST_F(HeroTrainingTest, ATabIsShownWhateverTheOthersAreRefused) {
    for (const char* other : {"get.officers.rebirth.info", "get.hero.special.train.level.info"}) {
        Server->Answer(other, {.errorCode = "E100002"});
        OpenEvent(kEventTypeHeroSpecialTrain);
        Press("OK");
        EXPECT_TRUE(SeesNode("m_sprAddHero")) << other;
        CloseWindows();
    }
}

// Without times it runs for good, and shows only the tabs that are open.
TEST_F(HeroTrainingTest, ItNeedsNoScheduleAndEachOtherEventCanStandAlone) {
    DevValue& element = Player()["activity"].Get("id", 57130);
    // With both times 0 IsOnSchedule is false. The two closed flags leave the level as the one
    // open tab, and the stars come from an event of their own.
    element.Merge({{"startTime", 0}, {"endTime", 0}, {"sopen", 0}, {"qopen", 0}});
    for (const char* training : {"star", "level"}) Terms("57130", training)["a"] = 0;
    Server->Activities = {57130, 57103};
    Relogin();
    EXPECT_TRUE(IsActivityOpen(kEventTypeHeroSpecialTrain) && IsActivityOpen(kEventTypeChristmasHeroEvolve));
    OpenEvent(kEventTypeHeroSpecialTrain);
    Look("training-for-good");
    EXPECT_FALSE(Sees("Up to")) << "there is no limit";
    EXPECT_TRUE(Sees("Always open"));
    EXPECT_FALSE(Sees("Rebirth"));
    CloseWindows();
    OpenEvent(kEventTypeChristmasHeroEvolve);
    Look("rising-stars");
}

// It may follow on the training's last day, while he is online.
TEST_F(HeroTrainingTest, ARebirthOfItsOwnIsListedOnceTheTrainingHasEnded) {
    Player()["activity"].Get("id", 57130)["endTime"] = Player().Now() + 60'000;
    Server->Activities = {57130, 59101};
    Relogin();
    EXPECT_FALSE(IsActivityOpen(kEventTypeHeroRebirth));
    // Goes past the end, set 60 seconds ahead, so that the rebirth is no longer a tab and gets its
    // own entry.
    Skip(90);
    Run(2);
    EXPECT_TRUE(IsActivityOpen(kEventTypeHeroRebirth));
}

TEST_F(HeroTrainingTest, ADrillRaisesTheRankOrBringsARecruit) {
    Player()["herolist"].Get("uuid", "hero-1")["rank_exp"] = 30;
    OpenEvent(kEventTypeSkillTraning);
    Look("drill");
    Tap("mBtnTip");
    Look("drill-help");
    PressBack();
    Choose("24");
    Look("drill-chosen");
    for (const int32_t chance : {100, 0}) {
        // A chance of 100 and then 0 makes both outcomes certain, the rise first, and the hero
        // stays chosen in between.
        for (DevValue& row : Terms("57144", "rank")) row["prob"] = chance;
        Tap("m_btnEvolve");
        Press("OK");
        Run(1.5);
        Look(chance ? "drill-won" : "drill-failed");
    }
    Press("OK");
    Run(2);
    Look("drill-recruit");
    CloseWindows();
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(Hero("hero-1").RankLevel(), 3);
        EXPECT_EQ(Hero("hero-1").RankExp(), 30) << "the page has shown him so";
        EXPECT_EQ(OwnHeroes().GetHeroCountBySpecId(2005), 2);
        EXPECT_EQ(Bag().GetItemCount(211314), 1);  // drill books
        Relogin();
    }
    // The one book left doesn't pay for a drill, so the tap leads to the offer of packs and not to
    // the question.
    OpenEvent(kEventTypeSkillTraning);
    Choose("24");
    Tap("m_btnEvolve");
    Press("Get Drill Book");
    Run(1);
    Look("drill-packs");
    EXPECT_TRUE(Sees("Drill Pack"));
}

}  // namespace
