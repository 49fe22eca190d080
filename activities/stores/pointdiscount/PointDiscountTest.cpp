/*
 * Plays the event against the development server. The tests cover spending points on a cheaper
 * step, the return to full prices at the end, a pack of another event, and a members' pack in the
 * shop and in the popup. Each prepares the server's record of the player first and then calls
 * Relogin, so that the client loads the changed state.
 */
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

class PointDiscountTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57230}; }
    int64_t ToyPoints() { return Player().Count(EnumRewardType::R_PrerechargePoints); }
};

TEST_F(PointDiscountTest, PointsMakeAPackOfTheShopCheaper) {
    // The step costs 80 points, so 90 leave the 10 expected below.
    Player().Kept["activities"]["57230"]["points"] = 90;
    Relogin();
    OpenEvent(EnumActivityEventType::kEventPointDiscountSeason);
    EXPECT_TRUE(Sees("Score: 90"));
    Look("season");
    Press("Prices");
    Run(1);
    Look("season-prices");
    PressBack();
    Press("To the shop");
    Run(2);
    ScrollTo("Only $4.99");
    Look("season-shop");
    Press("Only $4.99");
    Run(1);
    Look("season-question");
    Press("Reduce");
    Run(1);
    EXPECT_EQ(Player().Kept["activities"]["57230"]["points"].Int(), 10);
    Relogin();  // the price stays
    Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    Run(1);
    ScrollTo("120 points");
    Look("season-cheaper");
    const int64_t before = ToyPoints();
    Tap("mPointBuyBtn", "120 points");
    Press("Use vouchers");
    WaitUntil([&] { return ToyPoints() < before; });
    EXPECT_EQ(before - ToyPoints(), 500);
    Run(1);
    const auto season = GetActivity<PointDiscountSeason::PointDiscountSeasonActivity>();
    // The 10 points left over, plus 50 earned by buying the cheaper pack for 500 vouchers.
    EXPECT_EQ(season->Info.CurPoint.Value(), 10 + 50);
}

TEST_F(PointDiscountTest, AtItsEndTheOpenShopNamesTheFullPrices) {
    // Starts with the pack already reduced to the price of gold_8, so no points are needed here.
    Player().Kept["activities"]["57230"]["reduced"]["pack_war"] = "gold_8";
    Relogin();
    Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    ScrollTo("Lowest price");
    // EndTime is in seconds and Now() in milliseconds, hence the division. The event ends in two
    // seconds, and Run(4) passes that moment while the shop is open.
    GetActivityInfoByType(EnumActivityEventType::kEventPointDiscountSeason)->EndTime = Player().Now() / 1000 + 2;
    Run(4);
    Press("$9.99");
    EXPECT_TRUE(Sees("1,000 vouchers"));
}

TEST_F(PointDiscountTest, PacksOfOtherEventsBecomeCheaperToo) {
    Server->Activities.insert(57045);
    Player().Kept["activities"]["57230"]["points"] = 80;
    Relogin();
    const PackOffer pack{.PackId = "puzzle_2", .ProductId = "gold_8"};
    // The purchase is the command's callback, so it follows the reduction. The lambda copies the
    // pack.
    GetActivity<PointDiscountSeason::PointDiscountSeasonActivity>()->SendPointDiscountSeasonDiscountCmd(
        80, pack.PackId, [=] { pack.Buy(); });
    Run(1);
    const int64_t before = ToyPoints();
    Press("Use vouchers");
    WaitUntil([&] { return ToyPoints() < before; });
    EXPECT_EQ(before - ToyPoints(), 100);
}

TEST_F(PointDiscountTest, PacksOfMembersBecomeCheaperInTheShopButNotInThePopup) {
    Player()["exchange"].Get("id", "pack_war")["res_type"] = static_cast<int32_t>(EnumIAPResType::MemberExchange);
    Relogin();
    Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    Run(1);
    ScrollTo("Only $4.99");
    EXPECT_TRUE(Sees("Only $4.99"));
    CloseWindows();
    // The same pack, now outside the shop, must show its own price.
    Systems().IAP()->ShowIAPBlackBoxView({Systems().IAP()->DataProvider.GetGoldExchangeItem("pack_war")});
    Run(1);
    EXPECT_TRUE(Sees("$9.99"));
    EXPECT_FALSE(Sees("Only $4.99"));
}

}  // namespace
