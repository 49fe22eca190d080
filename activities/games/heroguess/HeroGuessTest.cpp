/*
 * Plays the quiz through the screen, once with a mistake and once without, then claims a mission
 * and looks at the ranking after a new login. The activity's own questions tell the test which
 * answer to tap.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/heroguess/ActivityMidAutumnGuess.h"
#include "app/localization/Lang.h"
#include "devserver/PlayTest.h"
#include "ui/tools/Sight.h"

namespace {

class HeroGuessTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57213}; }

    static HeroGuess::ActivityMidAutumnGuess& Event() { return *GetActivity<HeroGuess::ActivityMidAutumnGuess>(); }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return Sees("Heroes hide"); });
    }
    // Waits for the counter first, as the next question comes with a delay: index 2 waits for
    // "3/5". A wrong answer is the one after the right one, wrapping round: with 3 correct of 4,
    // it taps 0.
    void Answer(size_t question, bool isRight) {
        WaitUntil([=] { return Sees(Format("{0}/5", question + 1)); });
        const auto& asked = *Event().Questions[question];
        const size_t answer = isRight ? asked.CorrectAnswer : (asked.CorrectAnswer + 1) % asked.AnswerList.size();
        TapAt(*Sight().AimAtWords(Lang::GetString(asked.AnswerList[answer])).point);
    }
};

TEST_F(HeroGuessTest, OnlyAGameWithoutAMistakeHasATime) {
    OpenPage();
    for (int begun = 0; begun < 3; ++begun)
        Event().CmdStartGame(nullptr);  // heroes were missing: none of his daily games
    Run(1);
    Look("guess");
    Press("Begin");
    WaitUntil([] { return Sees("1/5"); });
    // A set drops duplicates, so a size of five means that no hero is the right answer twice.
    std::set<std::string> asked;
    for (const auto& question : Event().Questions) asked.insert(question->AnswerList[question->CorrectAnswer]);
    EXPECT_EQ(asked.size(), 5u);
    Run(3);
    Look("guess-question");
    for (size_t question = 0; question < 5; ++question) {
        // The mistake is in the third question, which leaves the four right answers expected
        // below.
        Answer(question, question != 2);
        if (question == 2) Look("guess-wrong");
    }
    WaitUntil([] { return Sees("You were right 4 times"); });
    WaitUntil([] { return std::ranges::any_of(Event().Tasks, &MissionModel::CanReceive); });  // for the open page's tab
    Press("OK");
    Press("Begin");
    for (size_t question = 0; question < 5; ++question) Answer(question, true);
    WaitUntil([] { return Sees("All correct!"); });
    Look("guess-result");
    Press("OK");

    Press("Achievements");
    Look("guess-missions");
    Press("Claim", "Play the quiz");
    Run(2);
    CloseWindows();
    Relogin();
    OpenPage();
    Press("Ranking");
    WaitUntil([] { return Sees("00:22."); });  // the fastest neighbour
    Look("guess-ranks");
}

}  // namespace
