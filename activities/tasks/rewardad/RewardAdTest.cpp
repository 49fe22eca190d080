/*
 * Plays both ways to a reward: first without the consent question, with a video that is paid, then
 * as a player in the union who is asked and refuses. The server's replies drive both, since they
 * carry the offers as well as the union flag.
 */
#include "activities/tasks/rewardad/RewardAds.h"
#include "app/plugins/PluginManager.h"
#include "devserver/PlayTest.h"

namespace {

using namespace RewardAds;

class RewardAdTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {59187}; }
};

TEST_F(RewardAdTest, InTheUnionHeIsAskedOnceAndAVideoIsPaidOnce) {
    constexpr auto kind = EnumAdType::RANDOM_RWD;
    const auto speedUps = [] { return Owned(200201); };
    const int64_t before = speedUps();
    bool isPlayed = false;
    EXPECT_EQ(GetCustomAdSetting(), 1);
    EXPECT_FALSE(NeedShowRewardAdConfirmDialog());
    PlayAd(kind, "", nullptr);
    const auto& earned = AdmobHelper::Instance().OnUserEarnedReward;
    // The listener is added once the server has answered the activation, so the reward can't be
    // invoked right after PlayAd.
    WaitUntil([&] { return earned.HasListeners(); });
    earned.Invoke("", 0);
    EXPECT_FALSE(earned.HasListeners());
    WaitUntil([&] { return speedUps() == before + 2; });
    EXPECT_EQ(GetOffer(kind).Count, 2);
    EXPECT_GT(GetOffer(kind).CdTime, 0);
    PressBack();

    // From here the claim's reply brings just the union flag, which turns the default setting from
    // 1 to 2.
    Server->Handle("incentive.advertising.after.watched.ad",
                   [](DevPlayer&, const SFSObject&) -> DevValue { return {{"is_eo", true}}; });
    GetAdRwd(kind, "", nullptr);
    WaitUntil([] { return NeedShowRewardAdConfirmDialog(); });
    EXPECT_EQ(GetCustomAdSetting(), 2);
    ShowRewardAdConfirmDialog([&] { isPlayed = true; });
    Run(1);
    Look("video-question");
    Press("Refuse");
    EXPECT_TRUE(isPlayed);
    EXPECT_FALSE(NeedShowRewardAdConfirmDialog());
    // Still 2, but now as his stored answer and no longer as the default.
    EXPECT_EQ(GetCustomAdSetting(), 2);
}

}  // namespace
