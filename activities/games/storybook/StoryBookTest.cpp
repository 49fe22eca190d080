/*
 * Plays the story book from its building in the city against a test server and compares the page
 * with the model. One test reads, claims and buys, one checks which finished tasks light the
 * building's bubble, and one moves the event's start to see the building go and come back.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/storybook/StoryBookActivity.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/PlayTest.h"

namespace {

class StoryBookTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57179}; }
    // Gives the live model, so a test that writes to it changes what the game sees.
    static StoryBook::StoryBookModel& Book() { return *GetActivity<StoryBook::StoryBookActivity>()->Model; }
};

TEST_F(StoryBookTest, ItsPicturesAreTheRewardsOfTasks) {
    TapBuilding(EnumBuildingType::StroyBook);
    WaitUntil([] { return Sees("A Quiet Harbour"); });
    Look("storybook");
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    WaitUntil([] { return Sees("100/100"); });  // in the open book
    EXPECT_TRUE(StoryBook::HasReward());
    Tap("Reward", "100/100");
    // The flag is set when the server has answered the claim, so this waits for the reply and not
    // just for the tap.
    WaitUntil([] { return Book().ChapterInfos[0]->ComicInfos[0]->HasReward; });
    Run(2);
    Look("storybook-picture");
    // Drags half the width to the left, from 0.8 to 0.3, which turns to the next page.
    Drag(Part(0.8f, 0.5f), {-Part(0.5f, 0).x, 0});
    WaitUntil([] { return Sees("The March Begins"); });
    Run(1);
    Tap("NextPage");
    Run(1);
    EXPECT_TRUE(Sees("This chapter opens in"));
    Look("storybook-closed");

    Tap("mSprStage");
    Look("storybook-rewards");
    Press("$4.99");
    Press("Use vouchers");
    WaitUntil([] { return Book().HavePrivilege; });
    Run(5);
    CloseWindows();
    // After a new login the model is filled from the server, so the privilege and the claimed
    // picture must have been kept there.
    Relogin();
    TapBuilding(EnumBuildingType::StroyBook);
    WaitUntil([] { return Book().HavePrivilege && Book().ChapterInfos[0]->ComicInfos[0]->HasReward; });

    Run(1);
    Tap("NextPage");
    Run(1);
    // Emptied while a later page is open: the view must stand a book without chapters and hide its
    // way back.
    Book().ChapterInfos.clear();  // the server takes back what he reads
    GetActivity<StoryBook::StoryBookActivity>()->BookChanged.OnNext();
    EXPECT_FALSE(SeesNode("PrePage"));
}

TEST_F(StoryBookTest, TasksOfClosedChaptersLightTheBubbleOnlyForAReadersReward) {
    // Raises the deed and runs on for three seconds, so that the server's news of it can arrive
    // before the checks.
    const auto speedUp = [this](int32_t minutes) {
        Player().Raise("deed", {{"kind", "speedUp"}, {"count", minutes}});
        Run(3);
    };
    speedUp(60);  // a task of the second chapter, and the first reader's reward
    EXPECT_TRUE(StoryBook::HasReward());
    TapBuilding(EnumBuildingType::StroyBook);
    WaitUntil([] { return Book().ChapterInfos.size() > 1; });
    const auto& comics = Book().ChapterInfos[1]->ComicInfos;
    const auto done = std::ranges::find_if(comics, &StoryBook::StoryBookComicInfo::IsClaimable);
    ASSERT_NE(done, comics.end());
    GetActivity<StoryBook::StoryBookActivity>()->SendComicReward(*done);
    // No cell means all open progress rewards. Both claims are needed, as either reward alone
    // would keep HasReward() true.
    GetActivity<StoryBook::StoryBookActivity>()->SendProgressReward(nullptr);
    WaitUntil([] { return !StoryBook::HasReward(); });

    speedUp(30);  // the third chapter is closed
    EXPECT_FALSE(StoryBook::HasReward());
    // Fetches the book again, so that the closed chapter is in the model with its finished task.
    GetActivity<StoryBook::StoryBookActivity>()->SendCmdInit();
    Run(1);
    // A start time of 0 lies in the past, so the third chapter counts as open at once and its task
    // lights the bubble with no message from the server. Putting the old time back closes it
    // again.
    const int64_t opens = std::exchange(Book().ChapterInfos[2]->StartTime, 0);
    EXPECT_TRUE(StoryBook::HasReward());
    Book().ChapterInfos[2]->StartTime = opens;
    EXPECT_FALSE(StoryBook::HasReward());
    speedUp(30);  // so is the fourth, but this is the third task
    EXPECT_TRUE(StoryBook::HasReward());
}

TEST_F(StoryBookTest, ItsBuildingAppearsInTheOpenCityWhenItsEventBegins) {
    const Ref<BuildingLogic> building =
        Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::StroyBook);
    ActivityInfo& info = GetActivity<StoryBook::StoryBookActivity>()->Info;
    // With its start moved to its end the event hasn't begun, so the building must vanish; the
    // saved start then brings it back without a new login.
    const int64_t start = std::exchange(info.StartTime, info.EndTime);
    WaitUntil([&] { return !building->Render()->Target()->IsActive(); });
    info.StartTime = start;
    WaitUntil([&] { return building->Render()->Target()->IsActive(); });
}

}  // namespace
