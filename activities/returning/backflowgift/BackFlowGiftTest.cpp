#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

namespace {

class BackFlowGiftTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57210}; }
    static void Open() {
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeBackFlowGift);
        Run(1);
    }
};

TEST_F(BackFlowGiftTest, EachPackIsSoldAsOftenAsItsLimitSays) {
    const auto gold = [] { return Systems().Player()->PlayerInfo.Gold.Value(); };
    const int64_t before = gold();
    Open();
    Look("back-flow-gifts");
    for (int time = 1; time <= 2; ++time) {
        Press("$0.99");
        Press("Use vouchers");
        WaitUntil([&] { return gold() == before + 100 * time; });
        PressBack();
        Run(1);
    }
    EXPECT_TRUE(Sees("Sold out"));
    Relogin();
    Open();
    EXPECT_TRUE(Sees("Bought 2 of 2"));
    EXPECT_FALSE(Sees("$0.99"));
    Look("back-flow-gifts-sold-out");
}

}  // namespace
