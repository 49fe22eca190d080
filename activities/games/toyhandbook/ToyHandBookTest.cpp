/*
 * Plays the handbook against the development server. One test claims an entry and then a stage by
 * taps, and checks the gold, the requests and the state after a new login; the other changes the
 * player's heroes during the session and waits for the dot.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyhandbook/ToyHandBook.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"

namespace {

class ToyHandBookTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57247}; }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return SeesNode("toyhandbookview"); });
        Run(1);
        ScrollTo(GetActivity<ToyHandBook::ToyHandBook>()->CollectModels[0]->Name());  // it opens at its bottom
    }
};

TEST_F(ToyHandBookTest, WhatHeOwnsBringsARewardOnceAndSoManyOfThemAnother) {
    const auto event = [] { return GetActivity<ToyHandBook::ToyHandBook>(); };
    EXPECT_TRUE(event()->Info.Bulb.Value());
    OpenPage();
    Look("handbook");
    int64_t gold = Player().Gold();
    Tap("Item1/ItemBtn");
    Look("handbook-entry");
    Press("Claim");
    Run(3);
    EXPECT_EQ(Player().Gold(), gold + 100);
    CloseWindows();
    OpenPage();
    EXPECT_TRUE(Sees("Active: 1/7"));
    Tap("Item1/ItemBtn");
    // The second tap on the same entry must not claim again, so the one request from the first
    // claim is still the only one.
    EXPECT_EQ(AllSent("toy.handbook.active").size(), 1u);

    // The gold is read anew, since the entry's reward has already added 100.
    gold = Player().Gold();
    Tap("mBox", "1");
    Run(3);
    EXPECT_EQ(Player().Gold(), gold + 200);
    CloseWindows();

    Relogin();
    OpenPage();
    EXPECT_EQ(event()->CollectionCount, 1);
    EXPECT_TRUE(event()->RwdModels[0]->Received);
    Look("handbook-later");
    Tap("Item3/ItemBtn");
    Press("Go");
    WaitUntil([] { return SeesNode("herorecruitview"); });
}

TEST_F(ToyHandBookTest, AHeroWhoComesMeanwhileLightsTheDot) {
    // Six entries start active and the stages s1 to s3 received, so the dot begins dark. The hero
    // added below makes another entry ready to activate.
    Player().Kept["activities"]["57247"].Merge(
        {{"active", DevValue::List({"1", "2", "4", "5", "6", "7"})}, {"received", DevValue::List({"s1", "s2", "s3"})}});
    Relogin();
    const auto isLit = [] { return GetActivity<ToyHandBook::ToyHandBook>()->Info.Bulb.Value(); };
    EXPECT_FALSE(isLit());
    DevHeroes::AddHero(Player(), 2078);
    Player().Raise("all.done");
    WaitUntil(isLit);
}

}  // namespace
