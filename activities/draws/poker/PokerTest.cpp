/*
 * Plays one pack from its purchase to the last draw, with a refused draw and a new login in
 * between.
 */
#include "devserver/PlayTest.h"

namespace {

class PokerTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57107}; }
};

TEST_F(PokerTest, APackBringsTwoDraws) {
    OpenEvent();
    Look("poker-buy");
    Press("$0.99");
    Press("Use vouchers");
    WaitUntil([] { return bool(Sees("Your gold has arrived!")); });
    PressBack();
    // Long enough for the whole deal.
    Run(4);
    Look("poker-shuffled");
    Tap("mBtnComfirm");  // nothing picked yet
    EXPECT_TRUE(AllSent("lottery.pocker").empty());
    Tap("m_selectBtn");
    Server->Answer("lottery.pocker", {.errorCode = "164470"});  // "These were the cards..."
    Tap("mBtnComfirm");
    PressBack();
    // The card is still picked after the refusal, so confirming again is enough.
    Tap("mBtnComfirm");
    Run(2);
    Look("poker-drawn");
    Relogin();
    OpenEvent();
    Run(4);
    Tap("m_selectBtn");
    Tap("mBtnComfirm");
    Run(1);
    EXPECT_TRUE(Sees("These were the cards."));
    // The refused draw and the two that went through.
    EXPECT_EQ(AllSent("lottery.pocker").size(), 3u);
    // The page has asked anew by itself after its pause.
    WaitUntil([] { return bool(Sees("$0.99")); });
}

}  // namespace
