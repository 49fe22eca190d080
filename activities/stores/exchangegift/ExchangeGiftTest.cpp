/*
 * Plays the gift event through its pages, from opening it to pressing its buttons and reading the
 * texts. The first test earns points with a purchase, spends them on a box and checks the state
 * after a new login; the second moves the event's times to reach the reward phase and then the
 * end.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/exchangegift/ActivityExchangeGift.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

class ExchangeGiftTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57160}; }
    static ExchangeGift::ActivityExchangeGift& Event() { return *GetActivity<ExchangeGift::ActivityExchangeGift>(); }
};

TEST_F(ExchangeGiftTest, PurchasesBringPointsThatOpenBoxes) {
    constexpr int32_t oneHour = 200203;
    // Taken first so that the check below measures the gain of 3, whatever he owned before.
    const int64_t owned = Owned(oneHour);
    OpenEvent();
    Look("exchange-gift");
    Press("60 points");
    EXPECT_TRUE(Sees("Do you want to see the packs that bring more?"));
    Press("OK");
    EXPECT_TRUE(Sees("Shop"));
    CloseWindows();
    IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_pack_2"));
    Press("Use vouchers");
    Run(2);
    CloseWindows();
    EXPECT_TRUE(Event().BoolNotify().Value());
    OpenEvent();
    Press("60 points");
    Press("OK");
    Look("exchange-gift-box");
    EXPECT_EQ(Owned(oneHour), owned + 3);
    CloseWindows();
    Relogin();
    EXPECT_FALSE(Event().BoolNotify().Value());
    OpenEvent();
    EXPECT_TRUE(Sees("Score: 0") && Sees("Left: 4"));
}

TEST_F(ExchangeGiftTest, FromTheRewardTimeOnPointsAreOnlySpent) {
    // This must precede OpenEvent, whose request fetches the goods.
    Player().Kept["activities"]["57160"]["goods"].Get("id", 3)["a_t"] = 2;  // opened as often as he may
    Event().Info.RewardTime = TimeHelper::GetWorldTimestampInSec() + 3;
    OpenEvent();
    Run(4);
    // One request comes from opening the page, the other from its timer at the reward time, 3
    // seconds later.
    EXPECT_EQ(AllSent("top.up.gift.panel.get").size(), 2u);
    Look("exchange-gift-reward-time");
    Press("120 points");
    EXPECT_TRUE(Sees("This is sold out for now."));
    Press("60 points");
    EXPECT_TRUE(Sees("Your score isn't enough for that."));
    Press("OK");
    // Leaving the open state empties the box list, so the button must vanish too.
    Event().Info.EndTime = TimeHelper::GetWorldTimestampInSec() + 1;
    Run(3);
    EXPECT_TRUE(Sees("This event has ended."));
    EXPECT_FALSE(Sees("60 points"));
}

}  // namespace
