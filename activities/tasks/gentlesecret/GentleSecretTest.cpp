/*
 * Plays both tracks against the development server through the real pages. Player() is the player
 * as the server keeps him, while Event() and Me() are what the client knows, so the tests raise
 * progress on one side and wait for it on the other. The first test follows one long path in which
 * each step builds on the last; the second covers a single edge case.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/gentlesecret/ActivityGentleSecret.h"
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"

namespace {

class GentleSecretTest : public PlayTest {
protected:
    // Both tracks have to run, as the first test opens one after the other.
    void BeforeLogin() override { Server->Activities = {57122, 57208}; }
    // Looks the activity up on each call, so the checks after Relogin don't use a reference from
    // before it.
    static GentleSecret::ActivityGentleSecretActivity& Event() {
        return *GetActivity<GentleSecret::ActivityGentleSecretActivity>();
    }
};

TEST_F(GentleSecretTest, TasksRaiseTheLevelAndThePackOpensTheSecondRewards) {
    OpenEvent(EnumActivityEventType::kEventTypeGentleSecret);
    Look("secret-levels");
    const int64_t wood = Player().Count(EnumRewardType::R_WOOD);
    // Without the pack, the second reward must answer with the text. The first reward of the same
    // row is then claimed, which the wood proves.
    Tap("activitygentlesecretcell/mItem2", "150");
    EXPECT_TRUE(Sees("This reward is for whoever has the secret pack."));
    Tap("activitygentlesecretcell/mItem1", "150");
    WaitUntil([&] { return Player().Count(EnumRewardType::R_WOOD) > wood; });

    Player().Raise("troops.trained", {{"id", 107000}, {"num", 1000}});
    WaitUntil([] { return Event().Info.Bulb.Value(); });
    Press("Tasks");
    Event().SendGetInfoCmd();
    Run(1);
    Look("secret-tasks");
    Tap("mBtnGet", "50 troops");
    Run(1);
    EXPECT_TRUE(Sees("Tasks done: 1/15"));
    // The first exchange is free and leaves 2. The next one goes through the gold button, leaves 1
    // and has to lower his gold.
    Press("Refresh (free)");
    Run(1);
    EXPECT_TRUE(Sees("2 more times"));
    const int64_t gold = Player().Gold();
    Tap("mBtnRefresh");
    Run(1);
    EXPECT_TRUE(Sees("1 more time"));
    EXPECT_LT(Player().Gold(), gold);

    Press("Get the pack");
    Run(1);
    Look("secret-pack");
    Tap("mBtnConfirm");
    Press("Use vouchers");
    WaitUntil([] { return Event().Unlock; });
    CloseWindows();
    OpenEvent(EnumActivityEventType::kEventTypeGentleSecret);
    Press("Buy points");
    Run(1);
    Look("secret-points");
    Tap("BuyCustomButton");
    Run(2);
    CloseWindows();

    // Starts as true, so that false can only come from the callback. The check follows without a
    // Run, so the refusal must arrive within the call itself.
    bool isBought = true;
    const Callback<bool> hear = [&isBought](bool done) { isBought = done; };
    Event().SendGetScoreCmd(INT32_MAX, hear);
    EXPECT_FALSE(isBought) << "he can't pay that";
    Player().Give({{EnumRewardType::R_GOLD, 10000}});
    // Give raises the gold on the server's side; this brings the client's count into line before
    // the next purchase.
    Me().Gold.SetValue(Player().Gold());
    Event().SendGetScoreCmd(5000, hear);
    WaitUntil([&] { return isBought; });
    EXPECT_EQ(Event().Lv, Event().MaxLv);
    EXPECT_GT(Player().Gold(), 5000) << "what leads beyond the end costs nothing";

    // After a new login the pack and the finished task must come back from the server.
    Relogin();
    OpenEvent(EnumActivityEventType::kEventTypeGentleSecret);
    EXPECT_TRUE(Event().Unlock);
    EXPECT_EQ(Event().CurTask, 1);
    Look("secret-unlocked");
    CloseWindows();
    OpenEvent(EnumActivityEventType::kEventTypeGentleSecretV2);
    Look("secret-comeback");
    Press("Get the pack");
    Run(1);
    Look("secret-comeback-pack");
}

TEST_F(GentleSecretTest, ATaskWithoutASuccessorStaysClaimed) {
    OpenEvent(EnumActivityEventType::kEventTypeGentleSecret);
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 50}});
    Press("Tasks");
    Event().SendGetInfoCmd();
    Run(1);
    // Has to happen before the claim: with no task waiting, nothing can take the place of the
    // claimed one, which then stays in the list.
    Player().Kept["activities"]["57122"]["waiting"] = DevValue::List();  // the end of the track
    Tap("mBtnGet", "50 troops");
    Run(1);
    EXPECT_TRUE(Sees("Claimed"));
    EXPECT_FALSE(Event().HasTaskReward());
}

}  // namespace
