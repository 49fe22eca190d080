/*
 * Plays both modes of the rating alert against the test server and counts the callback's calls in
 * one counter.
 */
#include "devserver/PlayTest.h"
#include "settings/rating/RateAppTipView.h"

namespace {

using RatingTest = PlayTest;

TEST_F(RatingTest, OnlyARatingIsToldToTheServer) {
    int told = 0;
    RateAppTipView::Open(EnumScoreType::CHURN_ACT_ENTER, [&] { ++told; }, /*isWelcome=*/true);
    Press("Go");
    EXPECT_EQ(told, 1);
    Look("rating-welcome");
    Tap("btn_Close");
    EXPECT_FALSE(TopAlert<RateAppTipView>());
    EXPECT_FALSE(Sent("grade.never.show"));

    // The delay lets the alert be found closed before the reply raises told from 1 to 2.
    Server->Answer("grade.never.show", {.delay = 2});
    RateAppTipView::Open(EnumScoreType::SETTING_BTN, [&] { ++told; });
    Look("rating");
    Press("Rate it");
    EXPECT_EQ(Sent("grade.never.show").GetInt("triggerType"), 5);
    EXPECT_FALSE(TopAlert<RateAppTipView>());
    WaitUntil([&] { return told == 2; });
}

}  // namespace
