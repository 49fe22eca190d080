#include "devserver/PlayTest.h"

namespace {

class VouchersShopTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57044}; }
};

TEST_F(VouchersShopTest, VouchersMakeAPackCheaper) {
    OpenEvent();
    Look("vouchers");
    Press("Reduce");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("3/2"));  // the next step, and what is left
    Look("vouchers-cheaper");
    Relogin();
    OpenEvent();
    DevValue catalogue = Player()["exchange"];
    catalogue.RemoveWhere("id", "voucher_pack_1");
    Player().Push("push.exchange", {{"exchange", catalogue}});
    Run(1);
    const int64_t before = Player().Count(EnumRewardType::R_PrerechargePoints);
    Tap("mBtnBuy");
    Press("Use vouchers");
    WaitUntil([&] { return Player().Count(EnumRewardType::R_PrerechargePoints) < before; });
    EXPECT_EQ(before - Player().Count(EnumRewardType::R_PrerechargePoints), 500);  // for $4.99 in place of $9.99
    Run(2);
    PressBack();
    EXPECT_TRUE(Sees("Left: 1"));
    Press("$49.99");
    Press("Reduce");
    EXPECT_TRUE(Sees("Discount Voucher"));  // he has too few, and is led to packs
    Look("vouchers-lacking");
}

}  // namespace
