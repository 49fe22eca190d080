/*
 * Plays the puzzle event against the dev server: an incomplete set sends nothing, a pack brings
 * what is missing, and one exchange uses up the set.
 */
#include "devserver/PlayTest.h"

namespace {

class CommonPuzzleTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57045}; }
};

TEST_F(CommonPuzzleTest, AFullSetIsExchangedAndAPackBringsWhatIsMissing) {
    OpenEvent();
    Look("puzzle");
    Tap("m_btn_getRew");
    EXPECT_TRUE(AllSent("fragment.exchange.reward").empty());
    Press("See reward");
    Look("puzzle-reward");
    Tap("m_costBtn");
    Run(1);
    Look("puzzle-packs");
    Press("$0.99");
    Press("Use vouchers");
    WaitUntil([&] { return Player().Item(213413)["count"].Int() == 1; });
    Run(1);
    while (!SeesNode("m_btn_getRew")) PressBack();
    const int64_t before = Player().Count(EnumRewardType::R_GOODS, 200203);
    Tap("m_btn_getRew");
    Run(1);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200203), before + 5);
    Run(2);
    Look("puzzle-exchanged");
    // The exchange has left some pieces at 0, so this tap must send nothing and the number of
    // commands stays 1.
    Tap("m_btn_getRew");
    EXPECT_EQ(AllSent("fragment.exchange.reward").size(), 1u);
    Relogin();
    OpenEvent();
    // Each count was one higher before the exchange: the first piece had 2, the second 1.
    EXPECT_EQ(TextOf("mPuzzleView"), "X1 X0 X0 X0 X2 X0 X0 X0 X0");
    Press("See reward");
    EXPECT_TRUE(Sees("20"));
}

}  // namespace
