/*
 * Checks the stock from the outside: what pushes and whole replies change, what using a pack adds,
 * and how gold covers a shortage. Pushes arrive with a delay, so the tests wait for a value before
 * they check others. Calls made directly on the client's systems show their result at once.
 */
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/resources/ResourceConditions.h"
#include "city/resources/ResourceSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {

struct StockTest : PlayTest {
    using enum EnumWorldResourceType;
};

TEST_F(StockTest, APushTellsAPartAndAReplyTheWholeStock) {
    // "soul_stone" is among the names known from the start; otherwise its count would be dropped.
    Player().Push("push.city.refresh", {{"wood", 7}, {"soul_stone", 3}, {"sand_arena", {{"sa_coin", 9}}}});
    WaitUntil([] { return Resources().GetCurResourceByType(Wood) == 7; });
    // Wasn't in the push, so it still has the starting amount.
    EXPECT_EQ(Resources().GetCurResourceByType(Stone), 320'000);
    EXPECT_EQ(Resources().GetCurResourceByType(SandCoin), 9);
    // Here the coins are at the top level, not inside "sand_arena".
    Player().Push("player.info", {{"sa_coin", 12}});
    WaitUntil([] { return Resources().GetCurResourceByType(SandCoin) == 12; });

    // The amount doesn't fit into 32 bits, so a narrowing on the way would show.
    Systems().Resource()->UpdateResource(SFSObject::FromJson(R"({"resource": {"wood": 5000000000}})"));
    EXPECT_EQ(Resources().GetCurResourceByType(Wood), 5'000'000'000);
    EXPECT_EQ(Resources().GetCurResourceByType(Stone), 0);
    // Gold and materials survive a reply that doesn't name them, while stone falls to 0.
    EXPECT_EQ(Resources().GetCurResourceByType(Gold), 5'000);
    EXPECT_EQ(Resources().EnsureGetMaterial("soul_stone").Value(), 3);
}

TEST_F(StockTest, PacksOfResearchPointsAddThemAtOnce) {
    constexpr int32_t pack = 210505;  // of ten
    const int64_t points = Resources().GetCurResourceByType(SciencePoint1);
    Player().Give({DevReward::Goods(pack, 1)});
    Player().PushItem(pack);
    // The pack must be in the bag before it can be used.
    WaitUntil([] { return Bag().GetItemCount(pack) == 1; });
    Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(Bag().EnsureGetItemById(pack), "ItemBag");
    WaitUntil([] { return Bag().GetItemCount(pack) == 0; });
    EXPECT_EQ(Resources().GetCurResourceByType(SciencePoint1), points + 10);
}

TEST_F(StockTest, GoldStandsInForWhatIsMissing) {
    const auto wood = Make<UpgradeConditionRes>(Wood, 800), points = Make<UpgradeConditionRes>(SkyPoint, 5'000'000);
    EXPECT_TRUE(wood->IsConditionOk);
    // More than he has, so the stock stops at 0 and exactly 800 are missing.
    Systems().Resource()->Controller().IncreaseOrReduce4Resource(-9'000'000, 0, 0, 0);
    EXPECT_EQ(wood->LackNum, -800);
    EXPECT_EQ(wood->NeedGold, GoldForResource(Player(), Wood, 800));
    EXPECT_TRUE(wood->IsCanUp);
    // Sky points have no price in gold, so a lack of them blocks the upgrade.
    EXPECT_FALSE(points->IsCanUp);

    int32_t paid = 0;
    Systems().Resource()->Controller().BuyResourceAndDoAction({{Wood, 800}, {Iron, 50}}, "Build it?",
                                                              [&](int32_t gold) { paid = gold; });
    Press("Buy");
    // The price is the sum of two separate conversions, 800 wood and 50 iron.
    EXPECT_EQ(paid, wood->NeedGold + GoldForResource(Player(), Iron, 50));
}

}  // namespace
