/*
 * Plays the event from the first draw until the next one is free, and compares the upgrade time
 * that is shown with the one that the server books. A blessing that is only drawn must leave the
 * time as it was. Once it is activated, the time must differ from the usual one and agree with the
 * queue.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

class KingBlessingTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57105}; }
    static void OpenUpgrade() {
        CloseWindows();
        TapBuilding(EnumBuildingType::FOOD);
        Tap("UpgradeMenuEntry");
        Run(1);
    }
    static std::string TimeOfUpgrade() {
        OpenUpgrade();
        return TextOf("buildUpgradBtn");
    }
};

TEST_F(KingBlessingTest, ABlessingShortensWhatIsShownAndWhatItTakes) {
    const std::string usual = TimeOfUpgrade();
    CloseWindows();
    OpenEvent();
    Look("blessing-none");
    const auto draw = [](const char* button, const char* answer) {
        Press(button);
        Press(answer);
        Run(1);
        Tap("mBtnBlessing");  // it still turns
        Run(2);
    };
    DevValue& pool = Player().Kingdom()["kingBlessing"]["pool"];
    draw("Ask for a blessing", "OK");
    // Only the entry with id 3 stays in the pool, so the second draw has a known result.
    pool.RemoveIf([](const DevValue& each) { return each["id"].Text() != "3"; });
    // Read after the first draw, so the 50 below is the price of the second one alone.
    const int64_t gold = Player().Gold();
    draw("Ask again", "OK");
    EXPECT_EQ(Player().Gold(), gold - 50);
    Look("blessing-drawn");
    EXPECT_EQ(TimeOfUpgrade(), usual);
    CloseWindows();
    OpenEvent();
    Press("Activate");
    Press("OK");
    Run(1);
    Look("blessing-active");

    Relogin();
    const std::string shown = TimeOfUpgrade();
    EXPECT_NE(shown, usual);
    Tap("buildUpgradBtn");
    Run(1);
    const DevValue& queue = Player().Queue(0);
    // The queue's times are in milliseconds, the shown text in seconds.
    const int64_t seconds = (queue["updateTime"].Long() - queue["startTime"].Long()) / 1000;
    EXPECT_THAT(shown, testing::HasSubstr(TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(seconds))));
    const ReactiveProperty<bool>& dot = GetActivityInfoByType(EnumActivityEventType::kEventTypeKingBlessing)->Bulb;
    EXPECT_FALSE(dot.Value());
    Skip(2 * 3600);
    EXPECT_TRUE(dot.Value()) << "the next draw is free";
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Blessings left: 2/3"));
}

}  // namespace
