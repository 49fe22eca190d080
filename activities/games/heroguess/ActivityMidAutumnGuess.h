#pragma once
// "Who Is It?", a quiz against the clock: a curtain rises before a hero, and the player says who it is. The ranking
// goes by right answers and speed; missions count the games.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

class HeroCardInfo;

namespace HeroGuess {

struct ActivityMidAutumnGuessSingleTaskModel : GameMissionModel {
    void Go() const override;  // to the game
};

struct ActivityMidAutumnGuessSingleGameModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t QuestionId = 0;
    int32_t CorrectAnswer = 0;  // an index in the answers
    Ref<HeroCardInfo> Hero;
    std::vector<std::string> AnswerList;  // keys
};

class ActivityMidAutumnGuess : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityMidAutumnGuessSingleTaskModel> Tasks;
    RefList<ActivityMidAutumnGuessSingleGameModel> Questions;
    double Speed = 0;  // seconds that the curtain takes
    Subject<> TasksChanged, GameAsked;

    void CmdGetTask();
    void CmdGetReward(const ActivityMidAutumnGuessSingleTaskModel& task);  // claims it
    void CmdStartGame(Callback<> whenReady);
    void CmdAnswer(int32_t questionId, int32_t answer);
    // The last answer ends the game, even if it is refused or lost.
    void CmdLastAnswer(int32_t questionId, int32_t answer, int32_t milliseconds, Callback<> whenOver);

    void OnParseActivityInfoData(const SFSObject& data) override;
    std::string GetTipStr() override;

private:
    void OnTasks(const SFSObject& reply);
    void ShowResult(const SFSObject& reply);
    bool EnsureHeroes();
    Command AnswerRequest(int32_t questionId, int32_t answer);

    int32_t mGamesADay = 0;  // further ones don't count
};

}  // namespace HeroGuess
