/*
 * Follows the icon to the packs on sale, pages through them, buys one and then lets the event end,
 * checking that the icon goes and stays away.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class PackageDiscountTest : public PlayTest {
    void BeforeLogin() override { Server->Activities = {58022}; }
};

TEST_F(PackageDiscountTest, AnIconLeadsToThePacksOnSale) {
    Press("Shop Deals");
    Run(2);
    Look("discounts");
    EXPECT_FALSE(SeesNode("mItem1/Head/mBtnLeft"));
    // Five seconds past a full day leave the next countdown just under 24 hours; its seconds run
    // on, so they aren't compared.
    Skip(24 * 3600 + 5);
    EXPECT_TRUE(Sees("23:59:")) << "a pack's day is over, and its next one begins";
    Tap("mItem1/Head/mBtnRight");
    Run(2);
    Tap("mItem1/Head/mBtnRight");
    Run(2);
    Look("discounts-last");
    EXPECT_FALSE(SeesNode("mItem1/Head/mBtnRight"));
    Press("$4.99", "Bright Minds");
    Run(1);
    Look("discounts-pack");
    Press("$4.99");
    Press("Use vouchers");
    WaitUntil([&] { return !Player()["exchange"].Find("id", "discount_package_3"); });

    CloseWindows();
    // EndTime is in seconds and Now() in milliseconds, so the event ends about two seconds from
    // here, within the five that follow.
    GetActivityInfoByType(EnumActivityEventType::kEventTypePackageDiscount)->EndTime = Player().Now() / 1000 + 2;
    Run(5);
    EXPECT_FALSE(Sees("Shop Deals")) << "the event is over";
    Server->Drop("unknown");
    Run(5);
    EXPECT_FALSE(Sees("Shop Deals")) << "a short loss of the line doesn't bring it back";
}

}  // namespace
