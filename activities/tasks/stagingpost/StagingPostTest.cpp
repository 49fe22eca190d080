/*
 * Plays the staging post on the dev server, and checks the rule for choosing on a model by itself.
 * The first test is one long visit: he is asked to choose, chooses, claims, logs in again, and
 * sees the next day begin while the page is open. The second parses a small day from JSON and
 * toggles its rewards one after the other.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/stagingpost/StagingPostActivity.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

using namespace StagingPost;

class StagingPostTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57070}; }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return Sees("Day 2"); });
    }
    // Counts from 1 and relies on ItemDataList being sorted by day. It looks up the model at each
    // call, since every reply replaces it.
    static const StagingPostItemDataModel& Day(size_t day) {
        return *GetActivity<StagingPostActivity>()->Model->ItemDataList.at(day - 1);
    }
};

TEST_F(StagingPostTest, HeTakesHisPickOfADayOnce) {
    // The last of these counts goods he doesn't choose, which must stay as they were.
    const int64_t speedUps = Owned(200202), wood = Player().Count(EnumRewardType::R_WOOD), other = Owned(200201);
    EXPECT_TRUE(GetActivity<StagingPostActivity>()->BoolNotify().Value());
    OpenPage();
    Look("staging-post");
    Tap("m_btnGet", "Day 1");
    EXPECT_TRUE(Sees("First tap what you want: 2"));
    PressBack();
    Run(1);
    Look("staging-post-open");
    // The cards are told apart by the count on them: 30000 for the wood, 2 for the speed-ups.
    for (const char* count : {"30000", "2"}) Tap("itempresenter", count);
    EXPECT_EQ(Day(1).GetSelectCount(), 2);
    Tap("m_btnGet", "Day 1");
    Look("staging-post-chosen");
    Tap("mBtnBottom");
    WaitUntil([=] { return Owned(200202) == speedUps + 2; });
    EXPECT_EQ(Player().Count(EnumRewardType::R_WOOD), wood + 30000);
    EXPECT_EQ(Owned(200201), other);
    CloseWindows();
    Relogin();
    OpenPage();
    EXPECT_EQ(Day(1).Status, StagingPostItemDataModel::HasReceive);
    EXPECT_EQ(Day(1).GetSelectCount(), 2);
    Press("Tomorrow");
    EXPECT_TRUE(Sees("Come back tomorrow"));

    constexpr int64_t twoDays = 2 * 86'400'000;
    // Two days before the next midnight is the beginning of yesterday, so today becomes day 2 and
    // the next midnight brings day 3.
    RunningActivity(Player(), 57070)["startTime"] = Player().NextMidnight() - twoDays;
    EXPECT_EQ(Day(3).Status, StagingPostItemDataModel::CantReceive);
    BeginNextDay();
    EXPECT_EQ(Day(3).Status, StagingPostItemDataModel::CanReceive);  // the open page follows
}

TEST_F(StagingPostTest, TheOldestChoiceGivesWayAndThoseThatCameChosenFirst) {
    const auto day = Make<StagingPostItemDataModel>();
    day->ParseFrom(SFSObject::FromJson(
        R"({"rm": 2, "rwd": [{"id": 1}, {"id": 2, "light": true}, {"id": 3, "light": true}, {"id": 4}]})"));
    const auto chosen = [&] {
        std::vector<int32_t> ids;
        for (const auto& reward : day->Selected()) ids.push_back(reward->RewardID);
        return ids;
    };
    using Ids = std::vector<int32_t>;
    // Each step is a tapped id and the ids then chosen, in list order. The taps on 4 and 1 push
    // out the preselected 2 and 3. The tap on 2 pushes out 4, which is now older than 1. The last
    // tap just takes 1 back.
    const std::pair<int32_t, Ids> steps[] = {{4, {3, 4}}, {1, {1, 4}}, {2, {1, 2}}, {1, {2}}};
    for (const auto& [id, expected] : steps) {
        day->Toggle(*day->RewardDataList[id - 1]);
        EXPECT_EQ(chosen(), expected) << id;
    }
}

}  // namespace
