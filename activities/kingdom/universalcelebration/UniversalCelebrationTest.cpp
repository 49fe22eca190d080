/*
 * Plays the event through its buttons against the development server: a right and a wrong answer,
 * a page left open past the end, and a red packet that is sent, opened and looked at again. The
 * clock is moved with Skip, and the right answer is read from the server's data, so the tests work
 * with whichever question is drawn.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"
#include "city/items/ItemSystem.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"

namespace {

constexpr int32_t redPacket = 213178;

class UniversalCelebrationTest : public PlayTest {
protected:
    // The alliance is needed for the chat in which the red packet is shared.
    void BeforeLogin() override {
        Server->Activities = {59178};
        JoinAlliance();
    }
    static const UniversalCelebration::UniversalCelebrationModel& Question() {
        return GetActivity<UniversalCelebration::ActivityUniversalCelebration>()->QuestionModel;
    }
    // The next question opens at the quarter of an hour.
    void SkipToAQuestion() {
        constexpr int64_t quarterMs = 900'000;
        // At 10 minutes past the quarter, 900,000 - 600,000 ms leaves 300 seconds, and 2 more make
        // sure that the boundary has passed. Shortly after a boundary this leads to the next one,
        // so a second call reaches a new question.
        Skip(static_cast<double>(quarterMs - Player().Now() % quarterMs) / 1000 + 2);
    }
    // Finds the question by its text key and turns the stored letter into the one on the button,
    // 'c' into "C". The model must hold an open question, as the result of Find is used unchecked.
    std::string Right() {
        const DevValue& questions = std::as_const(Player().Kingdom())["celebration"]["questions"];
        return std::string(
            1,
            static_cast<char>(questions.Find("n", Question().QuestionStr)->operator[]("right").Text()[0] - 'a' + 'A'));
    }
};

TEST_F(UniversalCelebrationTest, ARightAnswerWinsARedPacketForTheChat) {
    SkipToAQuestion();
    OpenEvent();
    Look("celebration-question");
    Press(Right() + ". ");
    Run(1);
    Look("celebration-won");
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, redPacket), 1);
    CloseWindows();
    OpenEvent();
    EXPECT_TRUE(Sees("Red packets won today: 1/5"));
    EXPECT_FALSE(GetActivity<UniversalCelebration::ActivityUniversalCelebration>()->Info.Bulb.Value());
    Look("celebration-wait");
    SkipToAQuestion();
    Run(2);  // the page asks by itself
    // Picks a letter that is wrong for certain: B if A is right, otherwise A.
    Press(Right() == "A" ? "B. " : "A. ");
    Run(0.5);
    EXPECT_TRUE(Sees("Not quite."));
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, redPacket), 1);
}

TEST_F(UniversalCelebrationTest, APageLeftOpenAsksNoMoreOnceTheEventHasEnded) {
    const auto asked = [this] { return AllSent("universal.celebration.question.panel.get").size(); };
    OpenEvent();
    const auto event = GetActivity<UniversalCelebration::ActivityUniversalCelebration>();
    Skip(static_cast<double>(event->Info.EndTime - TimeHelper::GetWorldTimestampInSec()) + 2);
    Run(2);
    // Counted 2 seconds after the end has been passed, so a request made at the end itself is
    // still allowed. The 12 seconds after it must add none.
    const size_t before = asked();
    Run(12);
    EXPECT_EQ(asked(), before);
}

TEST_F(UniversalCelebrationTest, ARedPacketIsSharedInTheChat) {
    Player().Give({DevReward::Goods(redPacket, 1)});
    Relogin();
    Systems().Item()->ShowItemView(0, redPacket);
    Run(1);
    Press("Use");
    Run(1);
    Look("celebration-chat");
    Run(20);  // allies are quicker
    Tap("mMsgTouchNode", "Be quick!");
    Run(0.5);
    Look("celebration-packet");
    Press("Open it");
    Run(1);
    Look("celebration-share");
    EXPECT_TRUE(Sees("Your share"));
    CloseWindows();

    // The new login shows that the record comes back from the device: the tap now leads to the
    // list without "Open it".
    Relogin();
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    const int64_t shares = Player().Count(EnumRewardType::R_GOODS, 200201);
    // Changed on the server before the second look, so that the summary has to name something
    // other than goods.
    Player().Kingdom()["celebration"]["package"]["item"] = static_cast<int32_t>(EnumRewardType::R_GOLD);
    Tap("mMsgTouchNode", "Be quick!");
    Run(1);
    // Which sentence appears depends on whether the allies have taken the last share by now.
    EXPECT_TRUE(Sees("shares taken") || Sees("all gone in"));
    EXPECT_TRUE(Sees("x Gold")) << "not only goods have a name";
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200201), shares);
    CloseWindows();
    OpenEvent();
    Press("Achievements");
    Look("celebration-achievements");
    Tap("mBtnGet", "Open 1 red packet");
    Run(1);
    EXPECT_EQ(Sent("universal.celebration.task.rwd.get").GetUtfString("id"), "1");
    CloseWindows();
    OpenEvent();
    Press("Ranking");
    Run(0.5);
    Look("celebration-ranking");
}

}  // namespace
