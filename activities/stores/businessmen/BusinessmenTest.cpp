/*
 * Plays through the trader's event against the development server: buying, replacing the goods,
 * partial news from the server, and the hours and level that open or close his page. The tests
 * share a login with 58023 as the event set on the server. They change the server's state through
 * Player() and then look at what the client makes of it: such a change reaches the client with
 * Relogin() or when the client asks for it, while Push() brings news to a running client.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/businessmen/Businessmen.h"
#include "activities/stores/businessmen/BusinessmenActivity.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/resources/ResourceModel.h"
#include "devserver/PlayTest.h"
#include "progression/quests/jumps/QuestJumpers.h"

namespace {

class BusinessmenTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {58023}; }
    static void OpenGoods() {
        BusinessmenJumper().Goto();
        Run(1);
    }
};

TEST_F(BusinessmenTest, HeSellsForWhatOneHasAndChangesHisGoods) {
    EXPECT_TRUE(Businessmen::HasNews());
    OpenGoods();
    EXPECT_FALSE(Businessmen::HasNews());
    Look("merchant");
    // Noted before the purchase, as the check below is on the difference: exactly 80,000 less.
    const int64_t wood = Player().Count(EnumRewardType::R_WOOD);
    Tap("itemstoremalltemplatecell", "80,000");
    Run(1);
    Look("merchant-buy");
    Tap("BuyCustomButton");
    WaitUntil([&] { return Player().Count(EnumRewardType::R_WOOD) == wood - 80'000; });
    Run(2);
    EXPECT_TRUE(Sees("Sold out"));
    // The first refresh is free and runs at once, from 4 left to 3. The second costs 20 gold, so
    // it asks first and needs the "OK".
    Press("Refresh (free)");
    Run(1);
    EXPECT_TRUE(Sees("Refreshes left: 3/4"));
    EXPECT_FALSE(Sees("Sold out"));
    const int64_t gold = Player().Gold();
    Press("Refresh");
    Press("OK");
    WaitUntil([&] { return Player().Gold() == gold - 20; });
    // After a new login the number can come only from the server, which must have counted both
    // refreshes.
    Relogin();
    OpenGoods();
    EXPECT_TRUE(Sees("Refreshes left: 2/4"));
    Look("merchant-again");
}

TEST_F(BusinessmenTest, WhatHeGivesCountsAfterItsPrice) {
    // Live servers may sell heroes that our tables lack.
    Player().Kingdom()["merchant"]["groups"].At(0)["goods"].At(0).Merge(
        {{"t_type", EnumRewardType::R_HEROBOX}, {"t_id", "99999"}});
    // This good gives iron and now costs iron too, so price and gain meet in one balance: 1,234
    // off and 10,000 on make 8,766 more. If the balance left after paying were written over the
    // gain, the 10,000 would be missing.
    Player().Kingdom()["merchant"]["groups"].At(0)["goods"].Get("id", 104).Merge({{"s_type", 2}, {"s_num", 1234}});
    const auto iron = [] { return Resources().GetCurResourceByType(EnumWorldResourceType::Iron); };
    const int64_t before = iron();
    OpenGoods();
    Tap("itemstoremalltemplatecell", "1,234");
    Run(1);
    Tap("BuyCustomButton");
    Run(2);
    EXPECT_EQ(iron(), before - 1234 + 10'000);
}

TEST_F(BusinessmenTest, GoodsKeepWhatIsNotToldAgain) {
    const auto group = Make<Businessmen::BusinessmenGroup>();
    // Parses into the same group each time, so a second call acts as a later reply about the good
    // at the first place.
    const auto tell = [&](const DevValue& good) {
        group->ParseFrom(DevValue{{"type", 1}, {"goods", DevValue::List({good})}}.ToObject());
        return group->Goods.at(0);
    };
    tell({{"id", 1}, {"t_type", 7}, {"t_id", "200201"}, {"t_num", 2}, {"s_num", 90}, {"discount", 50}});
    // Only the id and the number are told, so the item and the price of 90 stay from before. The
    // discount is the exception: left out, it falls from 50 back to 0.
    const auto cheaper = tell({{"id", 1}, {"t_num", 3}});
    EXPECT_EQ(cheaper->ItemPresenterInfo->Id, 200201);
    EXPECT_EQ(cheaper->ItemPresenterInfo->Count.Value(), 3);
    EXPECT_EQ(cheaper->CurrentPrice, 90);
    EXPECT_EQ(cheaper->Discount, 0);
    // A 0 that is told is a value and not a gap: it means wood and must replace the 7.
    EXPECT_EQ(tell({{"id", 1}, {"t_type", 0}})->ItemPresenterInfo->RewardType, EnumRewardType::R_WOOD);
}

TEST_F(BusinessmenTest, NewsAboutOneGroupLeavesTheOthers) {
    const auto& groups = GetActivity<Businessmen::BusinessmenActivity>()->GoodList;
    OpenGoods();
    const size_t before = groups.size();
    ASSERT_GT(before, 1u);
    const DevValue good{{"id", 1}, {"t_type", 7}, {"t_id", "200201"}, {"t_num", 2}, {"s_num", 91}};
    // The pushed list has one group, at place 0, yet it must land in groups[1]: groups are matched
    // by their type, not by their place.
    const DevValue group{{"type", groups[1]->Type}, {"goods", DevValue::List({good})}};
    Player().Push("push.carriage", {{"list", DevValue::List({group})}});
    WaitUntil([&] { return groups[1]->Goods.size() == 1; });
    EXPECT_EQ(groups[1]->Goods[0]->CurrentPrice, 91);
    EXPECT_EQ(groups.size(), before);
}

TEST_F(BusinessmenTest, WhoIsOnlineAsHisDaysBeginCanBuyAtOnce) {
    // Starts 60 seconds after the login, so there is no news yet; skipping 61 seconds goes just
    // past it.
    Player()["activity"].Get("id", 58023)["startTime"] = Player().Now() + 60'000;
    Relogin();
    EXPECT_FALSE(Businessmen::HasNews());
    Skip(61);
    WaitUntil([] { return Sees("The trader has come"); });
    EXPECT_TRUE(Businessmen::HasNews()) << "his bubble is there again";
    OpenGoods();
    EXPECT_TRUE(Sees("On sale for"));
    Player().Push("push.carriage", {{"rlt", 9}});
    WaitUntil([] { return Sees("Refreshes left: 9"); });
    EXPECT_FALSE(Businessmen::HasNews()) << "the open page shows the new goods";
}

TEST_F(BusinessmenTest, HisHouseIsLockedBelowTheLevelThatTheServerNames) {
    const int32_t level = BaseLevel() + 1;
    Player().Kingdom()["merchant"]["level"] = level;
    Relogin();
    TapBuilding(EnumBuildingType::BusinessMen);
    Run(4);  // until only the lock says so, not the notice
    EXPECT_TRUE(Sees(Format("Opens at Command Centre level {0}", level)));
    EXPECT_FALSE(Sees("Stores"));
    Look("merchant-locked");
    // Raised in the client alone, without a login: the lock must follow the level by itself.
    City().BaseLevel.SetValue(level);
    Run(0.5);
    EXPECT_FALSE(Sees("Opens at"));
    TapBuilding(EnumBuildingType::BusinessMen);
    EXPECT_TRUE(Sees("Stores"));
}

TEST_F(BusinessmenTest, HeGoesInTheEveningAndComesBackInTheMorning) {
    Skip(20 * 3600);
    OpenGoods();
    EXPECT_TRUE(Sees("on his way"));
    Look("merchant-away");
    PressBack();
    // Together with the 20 hours above this is a day and five seconds, so the next morning is
    // reached.
    Skip(4 * 3600 + 5);
    WaitUntil([] { return Sees("The trader has come"); });
    Tap("BgImage", "The trader has come");
    Run(1);
    EXPECT_TRUE(Sees("On sale for"));
}

}  // namespace
