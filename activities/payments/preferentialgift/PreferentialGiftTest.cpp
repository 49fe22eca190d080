/*
 * Plays the special store: buying a pack, looking at the pool, and drawing other packs for free
 * and then for gold.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/preferentialgift/ActivityPreferentialGiftActivity.h"
#include "devserver/PlayTest.h"

namespace {

class PreferentialGiftTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57127}; }
    // Needs a set that has arrived and isn't empty, as the first entry is taken without a check.
    static std::string FirstGift() {
        return GetActivity<PreferentialGift::ActivityPreferentialGiftActivity>()->Provider->ModelList[0]->IapId;
    }
};

TEST_F(PreferentialGiftTest, HeBuysWhatIsThereOrDrawsOthers) {
    Player().Kept["activities"]["57127"]["now"] = DevValue::List({"1", "3", "4"});  // 4 costs $0.99
    OpenEvent();
    Look("preferential-gifts");
    int64_t gold = Gold();
    Press("$0.99");
    Press("Use vouchers");
    WaitUntil([=] { return Gold() == gold + 90; });
    PressBack();
    Press("All packs");
    Run(1);
    EXPECT_TRUE(Sees("Left: 4"));
    Look("preferential-gifts-all");
    Press("OK");

    std::string before = FirstGift();
    Press("Free draw");
    Run(1);
    EXPECT_NE(FirstGift(), before);
    before = FirstGift();
    // Read again, because the purchase above has changed the gold. The paid draw must cost 50.
    gold = Gold();
    Press("Draw others");
    Press("OK");
    WaitUntil([=] { return Gold() == gold - 50; });
    EXPECT_NE(FirstGift(), before);
    before = FirstGift();
    // The set drawn last must survive a new login, so it can't live in the client alone.
    Relogin();
    OpenEvent();
    EXPECT_EQ(FirstGift(), before);
    Look("preferential-gifts-drawn");
}

TEST_F(PreferentialGiftTest, WhoHasLeftIsntShownThePool) {
    OpenEvent();
    // The answer takes 2 seconds and the page is closed before that. Running for 3 seconds makes
    // sure that it has come when the check is made.
    Server->Answer("get.preferential.all.gift", {.delay = 2});
    Press("All packs");
    PressBack();
    Run(3);
    EXPECT_FALSE(SeesNode("activitypreferentialgiftinfoview"));
}

}  // namespace
