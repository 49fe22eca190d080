/*
 * Plays the hero screens against a development server: a test arranges the player's heroes and
 * stocks there, opens a screen through HeroSystem, works it by its visible texts and node names,
 * and then checks the client's models or the requests that were sent. Server data that is edited
 * directly through DevHeroes reaches the client only with the Relogin() and Run(1) that follow.
 * The expected counts depend on the heroes and stocks that the development player starts with, so
 * a change there changes the numbers here.
 */
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/views/HeroAlerts.h"
#include "player/power/PowerModel.h"

namespace {

class HeroScreensTest : public PlayTest {
protected:
    // Set in the constructor because googletest runs that before SetUp(), so PlayTest::SetUp()
    // already finds it.
    HeroScreensTest() { Downloads = true; }
    void SetUp() override {
        PlayTest::SetUp();
        Run(1);
    }

    static HeroSystem& Own() { return *Systems().Hero(); }
    // Dereferences what it finds, so the hero must be owned. To check that a hero is gone, ask
    // GetHeroByUUID() itself, as the rank test does for "hero-2".
    static HeroCardInfo& Hero(const char* uuid) { return *OwnHeroes().GetHeroByUUID(uuid); }
    static int32_t Stock(const char* key) { return Own().HeroMaterialManager.GetMaterialCount(key); }
    // Finds a material by the count written on it, such as "0/3", so the text must be the one
    // shown at that moment.
    static void TapMaterial(const char* count) { Tap("mContainer", count); }

    // Now, and as the server has it.
    static void Twice(const std::function<void()>& expect) {
        // The expectations run once on the state that play has left and again after a new login,
        // so they must only look and change nothing.
        Run(2);
        expect();
        Relogin();
        Run(1);
        expect();
    }
};

TEST_F(HeroScreensTest, ANewHerosCardSaysSo) {
    // The server's player gets the hero first; its answer is then parsed on the client as a reward
    // list, without a new login.
    const DevValue gift{{"r", Player().Give({DevReward::ById(208803007, 1)})}};
    RewardItemFactory::Parse2RewardList(gift.ToObject().GetSFSArray("r"), true);
    Own().ShowHeroView();
    Run(3);
    Look("heroes-new");
    EXPECT_TRUE(Sees("New"));
}

TEST_F(HeroScreensTest, WhatCameWithANewHeroIsListedAfterHim) {
    const DevValue gift{{"r", Player().Give({DevReward::ById(208803007, 1)})}};
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(gift.ToObject().GetSFSArray("r"),
                                                                 EnumRewardAlertType::ShowRewardList);
    Run(2);
    // The list's text must be missing while the hero's own window is open and appear only after
    // that is confirmed; the two checks together prove the order.
    EXPECT_FALSE(Sees("Tap to continue"));
    Tap("mBtnConfirm");
    Run(1);
    EXPECT_TRUE(Sees("Tap to continue"));
}

TEST_F(HeroScreensTest, AHeroIsTurnedAndLevelledWithQuickSelect) {
    Own().ShowHeroView();
    Run(3);
    Look("heroes");
    Tap("mBtnClick", "General Stone");
    Run(1);
    Look("hero");
    Drag(Part(0.4f, 0.65f), {120, 0});
    Look("hero-turned");
    Press("Campaign");
    Look("hero-campaign");

    // Read before the upgrade, as the hero's Power changes in place and nothing else keeps the old
    // value.
    const int32_t power = Hero("hero-9").Power;
    Press("Level");
    Press("Quick select");
    Run(3);
    Look("hero-level");
    Press("Upgrade");
    Twice([&] {
        EXPECT_EQ(Hero("hero-9").Level(), 20);
        EXPECT_GT(Hero("hero-9").Power, power);
        EXPECT_LT(Stock("9002"), 2);
        // The total in PowerModel is kept apart from the heroes, so it is compared with a fresh
        // sum over all of them.
        int64_t all = 0;
        for (const Ref<HeroCardInfo>& hero : OwnHeroes().GetAllHero()) all += hero->Power;
        EXPECT_EQ(Me().PowerModel.HeroPower.Value(), all);
    });
}

TEST_F(HeroScreensTest, AStarIsPaidWithLowerMaterials) {
    DevHeroes::Hero(Player(), "hero-4")["level"] = 30;
    // One rare pendant is there already. Twelve lower ones make four more, at three for one, and
    // the star uses up all five, which is why none is left below.
    DevHeroes::Material(Player(), "rare_erudite_pendant") = 1;
    Relogin();
    Run(1);
    Own().ShowHeroPromotionStarView(Hero("hero-4"));
    Run(2);
    Look("hero-star");
    Press("Promote");
    EXPECT_TRUE(Sees("Learning Pendant x 12 will make Rare Learning Pendant x 4"));
    Press("OK");
    Twice([] {
        EXPECT_EQ(Hero("hero-4").Star(), 3);
        EXPECT_EQ(Stock("erudite_pendant"), 8);
        EXPECT_EQ(Stock("rare_erudite_pendant"), 0);
        EXPECT_EQ(Stock("soul_stone"), 25);
    });
}

TEST_F(HeroScreensTest, OnceHeHasCombinedEnoughTheStarIsMarkedAsPayable) {
    DevHeroes::Hero(Player(), "hero-4")["level"] = 30;
    Relogin();
    Run(1);
    Own().ShowHeroPromotionStarView(Hero("hero-4"));
    Run(2);
    // This time no rare pendant is given. Lower ones that could be combined are not enough for the
    // mark.
    EXPECT_FALSE(SeesNode("mSprTipEvolution"));
    // The refusal keeps the star from being raised, so that the request can be examined and the
    // same star is still open afterwards.
    Server->Answer("hero.evolve", {.errorCode = "E100002"});
    Press("Promote");
    Press("OK");
    EXPECT_TRUE(std::ranges::count(Sent("hero.evolve").EnsureGetUtfStringArray("mats"), "rare_erudite_pendant:0"))
        << "a server may look there for each material that the star needs";
    // Fifteen lower pendants make the five that the star needs. The mark must then appear in the
    // open view, without opening it anew.
    Own().HeroMaterialManager.DoComposeMaterial("erudite_pendant", 15, "rare_erudite_pendant", 5, nullptr);
    Run(1);
    EXPECT_TRUE(SeesNode("mSprTipEvolution"));
}

TEST_F(HeroScreensTest, OnlyWhatIsShownAsChosenRaisesARank) {
    Own().ShowHeroPromotionRankView(Hero("hero-1"));
    Run(2);
    // This choice is dropped by going to the level page and back. Nothing is shown as chosen then,
    // so Upgrade must send no request.
    TapMaterial("0/3");
    Press("Level");
    Press("Rank");
    Press("Upgrade");
    EXPECT_FALSE(Sent("hero.rank.levelup"));

    Run(3);
    Tap("m_HeroIcon");
    Press("Quick select");
    TapMaterial("0/10");
    EXPECT_TRUE(Sees("+160"));
    Look("hero-rank");
    Press("Upgrade");
    Twice([] {
        EXPECT_EQ(Hero("hero-1").RankLevel(), 3);
        EXPECT_EQ(Hero("hero-1").RankExp(), 60);
        EXPECT_FALSE(OwnHeroes().GetHeroByUUID("hero-2"));
        EXPECT_EQ(Own().HeroPieceManager.GetHeroPieceCount(2086), 0);
        // The three of the dropped choice are still there, while the tap on "0/10" has cost one of
        // ten.
        EXPECT_EQ(Stock("8000"), 3);
        EXPECT_EQ(Stock("8001"), 9);
    });
}

TEST_F(HeroScreensTest, PiecesAndMaterialsAreComposedAndHeroesRecycled) {
    // A hero takes 30 pieces, as "64/30" shows in the handbook. 64 pieces make two heroes and
    // leave 4, the counts expected at the end.
    DevHeroes::Pieces(Player(), 2063)["count"] = 64;
    Relogin();
    Run(1);
    Own().ShowHeroView();
    Press("Materials");
    Look("hero-materials");
    ScrollTo("General materials");
    HeroMaterialAlert::Open(*Cast<HeroMaterialCardInfo>(Own().HeroMaterialManager.GetMaterialCard("rare_soul_stone")));
    Look("hero-material-compose");
    Tap("m_btnCompose");
    Press("OK");
    Run(4);
    Press("Handbook");
    Run(2);
    Look("hero-handbook");
    Tap("mBtnClick", "64/30");
    Look("hero-of-handbook");
    Press("Combine");
    Look("hero-compound");
    Tap("m_btnCompose");
    // Recycling goes straight to the handler, not through the buttons of the screen.
    HeroDonateHandler::DoDonateHero({"hero-7", "hero-8"}, nullptr);
    Twice([] {
        EXPECT_EQ(Stock("rare_soul_stone"), 6);
        EXPECT_EQ(OwnHeroes().GetHeroCountBySpecId(2063), 2);
        EXPECT_EQ(Own().HeroPieceManager.GetHeroPieceCount(2063), 4);
        EXPECT_FALSE(OwnHeroes().HasHero(2003));
        EXPECT_EQ(Stock("9001"), 12);
        // The switch that holds back the window for a new hero must be off again once composing is
        // done.
        EXPECT_FALSE(OwnHeroes().DisableOncePopupNewHero);
    });
}

TEST_F(HeroScreensTest, AHeroIsRatedAndLockedAndRoomIsBought) {
    Own().ShowHeroView();
    Tap("mBtnClick", "General Stone");
    Tap("mSprEvaluate");
    Press("Recommend");
    Type("Too short");
    Look("hero-rating");
    Press("Submit");
    EXPECT_FALSE(Sent("hero.evaluation"));
    Run(3);
    Type("He <b>never</b> gives way.");
    // The error meets the first Submit only. The second one succeeds without typing again, so the
    // text must have outlived the failure.
    Server->Answer("hero.evaluation", {.errorCode = "E100002"});
    Press("Submit");
    Press("OK");
    Press("Submit");
    // Tags that a player types must appear as plain characters and not style the text.
    EXPECT_TRUE(Sees("100.00%") && Sees("He <b>never</b> gives way."));
    Look("hero-ratings");
    PressBack();
    Tap("mRightNode/mSprLockByUser");
    EXPECT_TRUE(Hero("hero-9").IsLockedByUser);
    PressBack();
    // The card that sells room carries the number of heroes and of places. Buying adds five
    // places, so it must be looked for under "9/55" afterwards.
    ScrollTo("9/50");
    Run(2);
    Tap("mBtnClick", "9/50");
    Look("hero-room");
    Tap("btnBuy");
    ScrollTo("9/55");
}

TEST_F(HeroScreensTest, Gallery) {
    PlayAs("veteran");
    // Makes hero-7 a captive on the server, for the "hero-captured" picture; the new login brings
    // that to the client.
    DevHeroes::Hero(Player(), "hero-7").Merge({{"status", 3}, {"capture_uid", "x"}, {"capture_name", "Greta"}});
    Relogin();
    Run(1);
    const auto show = [](const char* uuid) {
        Own().ShowHeroInfoView({&Hero(uuid)}, 0, EnumHeroCardMiddleStyle::Normal);
    };
    Gallery({
        {"heroes-veteran", [] { Own().ShowHeroView(), Run(3); }},
        {"hero-five-stars", [&] { show("hero-2"); }, "Armband"},
        {"hero-captured", [&] { show("hero-7"); }, "Captured"},
        {"hero-diplomas", [] { Own().ShowHeroPromotionLevelView(Hero("hero-6")); }},
        {"hero-sixth-star", [] { Own().ShowHeroPromotionStarView(Hero("hero-2")); }, "Awakened skill"},
        {"hero-bonuses", [] { HeroAttributesView::OpenForEditFormation({&Hero("hero-1"), &Hero("hero-5")}); }},
    });
}

}  // namespace
