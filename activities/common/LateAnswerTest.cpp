/*
 * Checks that an answer which arrives long after its request still has its effect on the game.
 * Each case opens an event, makes the server delay one command, sends it by pressing buttons, and
 * lets time pass until the answer is in. Then it looks for a red dot or the state of the page.
 */
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class LateAnswerTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57105, 57203, 57236};
        // The goods are given before the login, so they are there when the exchange is pressed.
        Player().Give({DevReward::Goods(gardenPlant, 20)});
    }
    static constexpr int32_t gardenPlant = 211347;
};

// He has given the request up, and gone on; then its answer comes.
TEST_F(LateAnswerTest, WhatItBringsIsSeenAsAfterAnyOther) {
    using enum EnumActivityEventType;
    // Each send runs the clock for 18 or 19 of the 20 seconds of delay, so the answer is still
    // outstanding when it returns.
    const struct {
        EnumActivityEventType event;
        const char* command;
        std::function<void()> send;
        std::function<bool()> isRight;
    } cases[] = {
        {kEventTypeLuckyTreasure, "luck.treasure.random",
         [] {
             Tap("mBtnTen");
             Press("OK");
             Run(18);
             CloseWindows();
         },
         [] { return HasDot(kEventTypeLuckyTreasure); }},  // an achievement is reached
        {kEventGardenLife, "garden.life.shop.tips",
         [] {
             Press("Exchange");
             Run(1);
             Tap("mLblTips", "5 left");
             Run(18);
         },
         [] { return HasDot(kEventGardenLife); }},
        {kEventTypeKingBlessing, "king.blessing.lottery",
         [] {
             Press("Ask for a blessing");
             Press("OK");
             Run(19);
         },
         [] {  // it still turns
             Tap("mBtnBlessing");
             return !Sees("The new blessing takes the place");
         }},
    };
    for (const auto& each : cases) {
        OpenEvent(each.event);
        // The delay has to be set before the request is sent. The two seconds after send then
        // carry the clock to 20 or just beyond, past the answer.
        Server->Answer(each.command, {.delay = 20});
        each.send();
        Run(2);
        EXPECT_TRUE(each.isRight()) << each.command;
        CloseWindows();
    }
}

}  // namespace
