/*
 * Tests store goods in two ways. The first test runs bare numbers through the limit on buying,
 * without any view. The second parses goods from a server-like reply, shows them as cells in an
 * activity page, presses the locked one and follows its way out. Its checks depend on that order,
 * since each press acts on what the last step left on the screen.
 */
#include "activities/common/stores/ChristmasStoreCells.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "devserver/PlayTest.h"
#include "ui/core/UIManager.h"
#include "ui/lists/Rows.h"

namespace {

TEST(StoreGoodsLimitTest, HeBuysNoMoreThanCoinsAndLimitAllow) {
    struct Case {
        int32_t price, most, bought;
        int64_t coins;
        int32_t can;
    };
    // At 100 each, 250 coins pay for 2, but 5 - 4 leaves 1. Without a limit it is 2, and with 5 of
    // 5 bought it is 0. Goods for nothing are bounded by the limit alone: 3 - 1 = 2, even with no
    // coins.
    for (const Case& each : {Case{100, 5, 4, 250, 1}, {100, -1, 0, 250, 2}, {100, 5, 5, 250, 0}, {0, 3, 1, 0, 2}}) {
        const auto goods = Make<StoreGoods>();
        goods->CurrentPrice = each.price;
        goods->MaxBuyCount = each.most;
        goods->HasBuyCount = each.bought;
        EXPECT_EQ(goods->MostFor(each.coins), each.can) << each.price << " " << each.most;
    }
}

using StoreGoodsTest = PlayTest;

TEST_F(StoreGoodsTest, LockedGoodsTellWhatUnlocksThemAndLeadThere) {
    const SFSObject store = SFSObject::FromJson(R"({"s": [
        {"id": "1", "r": {"type": 7, "value": {"id": "200203", "num": 1}}, "n_c": 80, "o_c": 100, "l_c": 3, "b_c": 1, "d_c": 1},
        {"id": "2", "r": {"type": 7, "value": {"id": "200202", "num": 1}}, "n_c": 5, "l_c": 2, "is_lock": 1, "t": "1",
         "c_u": [{"i": "2001", "n": 1, "u_n": 1}, {"i": "x"}, {"i": "2063", "n": 1}]},
        {"id": "3"}]})");
    RefList<ActivityChristmasStoreCellModel> goods;
    ActivityChristmasStoreCellModel::AddStoreCell(store, "s", 0, 200300, goods);
    // The third entry has only an id and must be left out.
    ASSERT_EQ(goods.size(), 2u);
    // Of the three conditions the last is expected: the first carries "u_n": 1, and the second's
    // id is no number.
    EXPECT_EQ(goods[1]->GetLockSpecId(), "2063");

    const auto frame = UIManager::CreateActionBarView<FragmentActivityViewBase>();
    frame->ShowItems<StoreGoodsCell>(frame->Root()->Find("Center"), goods, [](StoreGoodsCell& cell, const auto& each) {
        cell.Binding(each, StoreCoin::OfItem(each->CoinId), nullptr);
        cell.SetPosition({each->ConfigId == "1" ? -160.0f : 160.0f, 0});
    });
    Run(0.5);
    Look("store-goods");
    // 80 instead of 100 is -20%, and 3 - 1 leaves 2.
    EXPECT_TRUE(Sees("-20%") && Sees("2 left today") && Sees("Locked"));
    Press("Locked");
    EXPECT_TRUE(Sees(goods[1]->GetUnlockStr()));
    Press("OK");
    Run(2);
    EXPECT_FALSE(Sees("Locked"));
    Look("store-goods-unlock");
}

}  // namespace
