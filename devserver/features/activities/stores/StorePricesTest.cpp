/*
 * Compares prices written into the kingdom's and the player's event data with the gold price of
 * the same item in the goods table. Each event states its price differently, so every loop first
 * reduces it to gold for one item.
 */
#include "config/general/GoodsTables.h"
#include "devserver/ServerTest.h"
#include "engine/text/Parse.h"

namespace {

using StorePricesTest = ServerTest;

// Things that the item store doesn't sell have no price there.
TEST_F(StorePricesTest, AnEventReckonsWithThePricesOfTheItemStore) {
    const auto check = [](const DevValue& item, int64_t price) {
        const auto row = GoodsConfig::GetDataById(item.Int());
        // A failed ASSERT leaves only this lambda, so the remaining items are still checked.
        ASSERT_TRUE(row);
        if (row->Price() > 0) EXPECT_EQ(price, row->Price()) << item.Text();
    };
    for (const DevValue& item : Player().Kingdom()["optionalStore"]["items"])
        check(item["item_id"], item["unit_gold"].Long());
    for (const char* shelf : {"gifts", "gifts1"})
        for (const DevValue& good : Player().Kingdom()["members"][shelf])
            check(good["item_id"], good["op"].Long() / good["count"].Long());
    // Undoes the discount, then divides by the amount: 800 gold for 10 pieces at 20 percent off
    // gives 800 * 100 / 80 / 10 = 100.
    for (const DevValue& group : Player().Kingdom()["merchant"]["groups"])
        for (const DevValue& good : group["goods"])
            if (good.Has("discount") && good["t_id"].Int() > 0 &&
                EnumRewardType{good["s_type"].Int()} == EnumRewardType::R_GOLD)
                check(good["t_id"],
                      good["s_num"].Long() * 100 / (100 - good["discount"].Long()) / good["t_num"].Long());
    for (const DevValue& pack : Player()["exchange"]) {
        if (!pack.Has("gold_need")) continue;  // "Worth 240 gold"
        int64_t worth = pack["gold_doller"].Long();
        // The pack's own gold counts too, added to each item's price times its count.
        for (const auto& [item, count] : ParsePairs(pack["item"].Text()))
            worth += GoodsConfig::GetDataById(item)->Price() * count;
        EXPECT_EQ(pack["gold_need"].Long(), worth) << pack["id"].Text();
    }
}

}  // namespace
