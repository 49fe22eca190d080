#include "activities/framework/ActivitySystem.h"
#include "activities/returning/churnpush/ActivityChurnPushQuest.h"
#include "devserver/PlayTest.h"
#include "engine/device/PhoneBridge.h"

namespace {

class ChurnPushTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57201}; }
    static ChurnPush::ActivityChurnPushQuest& Event() { return *GetActivity<ChurnPush::ActivityChurnPushQuest>(); }
};

TEST_F(ChurnPushTest, WhoComesBackIsWelcomedOnceAndLedToHisMissions) {
    WaitUntil([] { return SeesNode("mBtnConfirm"); });
    Look("churn-welcome");
    Tap("mBtnConfirm");
    WaitUntil([] { return Sees("0/100"); });
    Look("churn-missions");
    Tap("mBtnGet", "Log in on");
    EXPECT_TRUE(Sees("Come back tomorrow"));

    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    // Waits for the dot before logging in again, so the progress has arrived by then.
    WaitUntil([] { return Event().BoolNotify().Value(); });
    Relogin();
    Run(5);
    EXPECT_FALSE(SeesNode("mBtnConfirm"));
    OpenEvent();
    WaitUntil([] { return Sees("100/100"); });
    Tap("mBtnGet", "Train");
    PressBack();
    // The claim requests the missions again, and with none left to claim the dot goes out.
    EXPECT_FALSE(Event().BoolNotify().Value());
    ScrollTo("Claimed");
}

TEST_F(ChurnPushTest, ThePhoneRemindsHimFromTheLevelOnThatTheServerNames) {
    std::map<int32_t, int32_t> days;  // by the reminder's id: five million and that of ChurnPushController
    PhoneBridge::Answer("com.petrel.notifylib.GameActivity", "PushNotification", [&](const BridgeArguments& arguments) {
        // Keeps only ids from 5000000 to 5999999 and turns seconds into whole days: 172800 becomes
        // 2.
        if (const int32_t id = arguments.at(0).ToInt(); id / 1'000'000 == 5) days[id] = arguments.at(1).ToInt() / 86400;
        return JsonValue();
    });
    // Cancelled reminders must leave the map, or the last check would count them too.
    PhoneBridge::Answer("com.petrel.notifylib.GameActivity", "CancelAllNotification", [&](const BridgeArguments&) {
        days.clear();
        return JsonValue();
    });
    const int32_t level = Player().MainLevel();
    // One level too high comes first and must set nothing, which the check at the start of the
    // second round proves. His own level then sets all three.
    for (int32_t needed : {level + 1, level}) {
        EXPECT_TRUE(days.empty());
        Player()["clientLogSwitches"]["ChurnPushSwitch"] = needed;
        Relogin();
    }
    EXPECT_EQ(days, (std::map<int32_t, int32_t>{{5002222, 2}, {5003333, 5}, {5004444, 10}}));
}

}  // namespace
