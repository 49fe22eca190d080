/*
 * Plays the price machine through a refused draw, a late answer, a purchase at the drawn price
 * after a new login, and two draws that must not cost a coin. The steps build on each other, since
 * the coins and the price carry over.
 */
#include "devserver/PlayTest.h"

namespace {

class RandomGiftTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57030}; }
    DevValue& Pack() { return Player().Kept["activities"]["57030"]["packs"].Get("id", "price_pack_1"); }
};

TEST_F(RandomGiftTest, ADrawnPriceIsWhatHePays) {
    Pack()["draws"] = DevValue::List({"gold_2", "gold_1"});  // its own price, and a lower one
    OpenEvent();
    Look("price-machine");
    Server->Answer("random.exchange.price", {.errorCode = "E100020"});
    Press("Turn", "Founder's Pack");
    Press("OK");
    Run(1);
    PressBack();  // what was refused costs nothing, and the next turn is free
    // The answer is held back by 20 and the wheels turn on for 2 more. At 1 + 17 = 18 the price
    // must still be hidden; at 24 it must show.
    Server->Answer("random.exchange.price", {.delay = 20});
    Press("Turn", "Founder's Pack");
    Press("OK");
    Run(1);
    Look("price-machine-turns");
    Run(17);
    EXPECT_FALSE(Sees("4.99"));
    Run(6);
    EXPECT_TRUE(Sees("4.99"));
    EXPECT_EQ(Player().Item(211371)["count"].Int(), 2);
    EXPECT_TRUE(Sees("2/1"));
    Relogin();
    OpenEvent();
    // This catalogue lacks the pack, yet the drawn price has to be on sale afterwards.
    DevValue catalogue = Player()["exchange"];
    catalogue.RemoveWhere("id", "price_pack_1");
    Player().Push("push.exchange", {{"exchange", catalogue}});
    Run(1);
    const int64_t before = Player().Count(EnumRewardType::R_PrerechargePoints);
    Press("$4.99", "Founder's Pack");
    Press("Use vouchers");
    WaitUntil([&] { return Pack()["times"].Int() == 2; });
    EXPECT_EQ(before - Player().Count(EnumRewardType::R_PrerechargePoints), 500);
    Run(2);
    PressBack();
    EXPECT_TRUE(Sees("Left: 2"));

    Pack()["draws"] = DevValue::List({"gold_1"});  // no other price
    Press("Turn", "Founder's Pack");
    Press("OK");
    Run(1);
    PressBack();
    // Still 2, as after the first successful draw: the refusal took no coin.
    EXPECT_EQ(Player().Item(211371)["count"].Int(), 2);
    Pack()["times"] = 0;
    Press("Turn", "Founder's Pack");
    Press("OK");
    EXPECT_TRUE(Sees("This is sold out for now."));
    EXPECT_EQ(Player().Item(211371)["count"].Int(), 2) << "no coin for a price at which he can't buy";
}

}  // namespace
