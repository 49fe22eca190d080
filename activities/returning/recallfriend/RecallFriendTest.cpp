/*
 * Plays both sides of the recall event against the development server: sharing and claiming with
 * his own code, and entering a friend's. The first test logs in again to see that the results were
 * kept; the second has friends come back while a code is half typed.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/recallfriend/ActivityRecallFriend.h"
#include "devserver/PlayTest.h"

namespace {

class RecallFriendTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57184}; }
    static RecallFriend::ActivityRecallPanelModel& Panel() {
        return GetActivity<RecallFriend::ActivityRecallFriend>()->PanelModel;
    }
};

TEST_F(RecallFriendTest, HeIsPaidForFriendsWhoComeBackAndEntersTheCodeOfHisOwn) {
    OpenEvent();
    EXPECT_TRUE(Sees("Nobody has come back with your code yet."));
    const int64_t gold = Player().Gold();
    // Shares twice and expects the same total both times: starting from 500 gold, he has 600 after
    // either round.
    for (int time = 0; time < 2; ++time) {
        Look(time == 0 ? "recall-new" : "recall-shared");
        Press("Share");
        Run(2);
        EXPECT_EQ(Player().Gold(), gold + 100) << "only the first time is rewarded";
        // Only the first share is rewarded, so only then is there a reward list to close.
        if (time == 0) PressBack();
    }
    Press("Copy");
    Press("A friend's code");
    Run(1);
    Type("nobody's", "mConfirmInput");
    Tap("mConfirmBtn1");
    Run(1);
    EXPECT_TRUE(Sees("Nobody has this code."));
    PressBack();
    Type("KB200002", "mConfirmInput");
    Tap("mConfirmBtn1");
    Run(1);
    Look("recall-question");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Panel().IsBind);
    Look("recall-bound");
    PressBack();

    Skip(300);
    Run(1);
    OpenEvent();
    Look("recall");
    Press("Claim");
    Run(2);
    CloseWindows();
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Panel().IsBind && Panel().IsShared);
    // Claim was pressed once, so one friend counts as paid after the new login.
    EXPECT_EQ(std::ranges::count_if(Panel().CellModels, &RecallFriend::ActivityRecallCellModel::IsGet), 1);
}

TEST_F(RecallFriendTest, FriendsWhoComeBackAreShownWhileHeTypesACode) {
    OpenEvent();
    Press("A friend's code");
    Run(0.5);
    Type("half of it", "mConfirmInput");
    Skip(300);
    EXPECT_FALSE(Panel().CellModels.empty());
    // The new friends have refreshed the page, and the field must still hold his text.
    EXPECT_TRUE(Sees("half of it"));
}

}  // namespace
