/*
 * Runs a quiz about heroes and its missions through requests to the server. A game starts with
 * CmdStartGame, which stores the questions and lets the caller begin once the heroes' files are
 * here. Answers are then sent one by one, and the last also carries the time and leads to the
 * result. Questions must stay as they are until then, since ShowResult compares the number of
 * right answers with their count.
 */
#include "activities/games/heroguess/ActivityMidAutumnGuess.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/heroguess/ActivityMidAutumnGuessView.h"
#include "app/localization/Lang.h"
#include "assets/content/AssetDownloader.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroCardInfo.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

namespace HeroGuess {

ACTIVITY_MAKER(ActivityMidAutumnGuess, ActivityMidAutumnGuessView)

void ActivityMidAutumnGuessSingleTaskModel::Go() const { GetActivity<ActivityMidAutumnGuess>()->GameAsked.OnNext(); }

void ActivityMidAutumnGuessSingleGameModel::ParseFrom(const SFSObject& data) {
    data.Read("id", QuestionId).Read("correct", CorrectAnswer);
    Hero = Make<HeroCardInfo>(data.EnsureGetUtfStringAsInt("hero_id", 0), EnumHeroDataSource::Others);
    const std::string answers = data.EnsureGetUtfString("select_info");
    AnswerList.clear();
    // "a|b|c" gives three answers; an empty text leaves the list empty.
    if (!answers.empty())
        for (std::string_view key : Split(answers, '|')) AnswerList.emplace_back(key);
}

void ActivityMidAutumnGuess::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    data.Read("nums", mGamesADay);
}

// "A curtain rises before a hero: say who it is,..."
std::string ActivityMidAutumnGuess::GetTipStr() { return Lang::GetString(165820, mGamesADay); }

// ---- missions ----

void ActivityMidAutumnGuess::CmdGetTask() {
    Request("hero.guess.task.info").Loading().Send({this, &ActivityMidAutumnGuess::OnTasks});
}

// The reply goes through OnTasks like that of CmdGetTask, so the list and the red dot are renewed
// without a second request.
void ActivityMidAutumnGuess::CmdGetReward(const ActivityMidAutumnGuessSingleTaskModel& task) {
    Request("hero.guess.task.reward")
        .PutUtfString("id", task.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityMidAutumnGuess::OnTasks}, EnumRewardAlertType::ShowRewardList));
}

void ActivityMidAutumnGuess::OnTasks(const SFSObject& reply) {
    reply.Take("mission_infos", Tasks);
    // Set before TasksChanged fires, so its listeners find the list and the dot in step.
    Info.Bulb.SetValue(std::ranges::any_of(Tasks, &ActivityMidAutumnGuessSingleTaskModel::CanReceive));
    TasksChanged.OnNext();
}

// ---- the game ----

void ActivityMidAutumnGuess::CmdStartGame(Callback<> whenReady) {
    const auto onQuestions = [this, whenReady](const SFSObject& reply) {
        reply.Take("questions", Questions).Take("speed", Speed);
        // An empty list of questions ends in the same message as missing heroes. whenReady isn't
        // called then, and the next try sends a new request.
        if (!Questions.empty() && EnsureHeroes()) return whenReady();
        // "The heroes are still on their way. Please try again in a moment."
        UIManager::CreateConfirmAlert(Lang::GetString(165821));
    };
    Request("hero.guess.start").LeadsOn().Send({this, onQuestions});
}

// Whether all are here; starts the download of those that are missing.
bool ActivityMidAutumnGuess::EnsureHeroes() {
    // `&=` evaluates its right side even when a hero is already known to be missing, so one pass
    // starts the downloads of them all; `&&` would stop at the first. Heroes without a 3D photo
    // need no file and don't hold up the game.
    bool areHere = true;
    for (const auto& question : Questions)
        if (question->Hero->Has3DPhoto())
            areHere &= AssetDownloader::EnsureDownload(
                EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(question->Hero->Icon3D + "/res.assetbundle"));
    return areHere;
}

Command ActivityMidAutumnGuess::AnswerRequest(int32_t questionId, int32_t answer) {
    return Request("hero.guess.answer").PutInt("id", questionId).PutInt("as", answer);
}

// Sent without a handler: the game goes on without waiting for the reply.
void ActivityMidAutumnGuess::CmdAnswer(int32_t questionId, int32_t answer) { AnswerRequest(questionId, answer).Send(); }

void ActivityMidAutumnGuess::CmdLastAnswer(int32_t questionId, int32_t answer, int32_t milliseconds,
                                           Callback<> whenOver) {
    AnswerRequest(questionId, answer)
        .PutInt("use", milliseconds)
        .Waiting()
        .AtFirstEnd(std::move(whenOver))
        .LeadsTo({this, &ActivityMidAutumnGuess::ShowResult})
        .Send({this, [this] {
                   if (Page() && CanShow()) CmdGetTask();  // for the tab's red dot: the game may have completed some
               }});
}

void ActivityMidAutumnGuess::ShowResult(const SFSObject& reply) {
    // The page may have been closed while the request was under way; the result is dropped then.
    if (!Page()) return;
    // Both numbers come from the reply, not from a count kept here. With 5 questions, 5 right
    // answers show the time, and 3 show how often he was right.
    const int32_t correct = reply.EnsureGetInt("correct");
    const std::string time = TimeHelper::GetTimeStringByMilliSeconds(reply.EnsureGetInt("use"));
    // "All correct! It took you {0}.", "You were right {0} {0:time|times}."
    const std::string text =
        correct == std::ssize(Questions) ? Lang::GetString(165823, time) : Lang::GetString(165822, correct);
    UIManager::CreateCustomConfirmAlert(text)->SetClickBGClose(false);
}

}  // namespace HeroGuess
