/*
 * Buys three goods through the store's page while the caravan changes between the order and the
 * payment. What he ordered must arrive, whatever the store offers by then.
 */
#include "city/items/bag/BagItemMgr.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "ui/lists/TableView.h"

namespace {

class CamelStoreTest : public PlayTest {
protected:
    static constexpr int32_t panelId = 57135;

    void BeforeLogin() override { Server->Activities = {panelId}; }
    static int64_t Held(const DevValue& good) { return Bag().GetItemCount(good["item_id"].Int()); }
};

TEST_F(CamelStoreTest, HePaysForJustWhatHeHasChosen) {
    OpenEvent();
    Press("Other goods");
    Run(1);
    Look("camel-store");
    Press("Buy");
    EXPECT_TRUE(Sees("Choose what you want first."));
    PressBack();

    const DevValue goods = ActivityState(Player(), panelId)["items"];
    std::vector<std::pair<DevValue, int64_t>> before;
    // Keeps each good with the number held before, as the store's own list will be another one
    // when the result is checked.
    for (const DevValue& good : goods) before.emplace_back(good, Held(good));
    const auto pick = [](int index) { Tap(NodeNamed("mGoods")->Get<TableView>()->GetCellByIndex(index)); };
    pick(0);
    pick(1);
    // Two picks already show the price of the tier for three, but pressing it only asks for the
    // third.
    Press("$9.99");
    EXPECT_TRUE(Sees("Choose 1 more"));
    PressBack();
    pick(2);
    Look("camel-chosen");
    Press("$9.99");
    Press("OK");
    WaitUntil([] { return bool(Sees("Use vouchers")); });
    // Makes the change of goods due now.
    ActivityState(Player(), panelId)["refresh"] = Player().Now();
    Player().Raise("caravan.leaves");  // before he pays
    // His order names ids: with the next caravan, none of them may mean another thing.
    for (const DevValue& good : ActivityState(Player(), panelId)["items"])
        if (const DevValue* before = goods.Find("id", good["id"]))
            EXPECT_EQ((*before)["item_id"].Text(), good["item_id"].Text());
    Press("Use vouchers");
    Run(3);
    CloseWindows();
    int64_t got = 0;
    // Adds one for each good whose holding rose by exactly its count. Goods that he didn't choose
    // rise by nothing and add none.
    for (const auto& [good, count] : before) got += Held(good) - count == good["count"].Int();
    EXPECT_EQ(got, 3);
}

}  // namespace
