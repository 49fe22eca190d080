#include "activities/battles/hell/HellActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class HellTest : public PlayTest {
protected:
    static Hell::HellActivity& Event() { return *GetActivity<Hell::HellActivity>(); }

    void SetUp() override {
        PlayTest::SetUp();
        Skip(3600 - Player().Now() / 1000 % 3600 + 60);  // a minute into a round that he hasn't been told of
    }
    static void OpenPage() {
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeHell);
        Run(2);
    }
};

TEST_F(HellTest, TheOpenPageGoesOnToTheNextRound) {
    Player().Raise("td.won", {{"stage", 3}});
    OpenPage();
    EXPECT_EQ(AllSent("hell.info.update").size(), 1u);
    EXPECT_TRUE(Sees("Time left: 00:58:"));
    const int64_t score = Event().DetailModel.Score;
    EXPECT_GE(score, 200);
    Look("hell-points");
    Press("Rank\n");
    EXPECT_EQ(Event().PhaseModel.SelfModel->Holder()->Score, score);
    ScrollTo("From 4,000 points on");
    Look("hell-ranks");

    Skip(3540);
    Run(3);
    EXPECT_EQ(AllSent("hell.info.update").size(), 2u);
    EXPECT_TRUE(Sees("Time left: 00:59:"));
    EXPECT_TRUE(Sees("How to earn points"));
    EXPECT_EQ(Event().PhaseModel.SelfModel->Holder()->Score, 0);
}

TEST_F(HellTest, ARoundThatDoesNotComeIsAskedForFiveTimes) {
    OpenPage();
    Server->Handle("hell.info.update", [](DevPlayer&, const SFSObject&) {
        return DevValue{{"hellScoreAct", {{"activityId", "57016"}, {"id", 9}}}};
    });
    Skip(3600);
    Run(10);
    EXPECT_EQ(AllSent("hell.info.update").size(), 1u + 5);
    EXPECT_TRUE(Sees("A short round"));
    Look("hell-preview");
}

}  // namespace
