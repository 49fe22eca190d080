/*
 * Fetches the state of the question event, holds it and tells the page when it has changed. The
 * panel request and the reply to an answer both end in ParseViewData, which fills the question and
 * the achievements, then sets the red dot and the timer, and fires DataChanged last. A claimed
 * achievement asks for the panel again and so takes the same way. The ranking has its own request
 * and its own signal. The timer brings a reminder in the city when the next question is due.
 */
#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/universalcelebration/UniversalCelebrationView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneContext.h"
#include "ui/core/UIManager.h"

namespace UniversalCelebration {

ACTIVITY_MAKER(ActivityUniversalCelebration, UniversalCelebrationView)

// ---- the question ----

std::string UniversalCelebrationAnswerModel::GetAnswerDisplayStr() const {
    return Format("{0}. {1}", Answer, Lang::GetString(AnswerStr));
}

// The question's id, text and answers are emptied before "q" is looked up. A reply without "q"
// thus leaves HasQuestion() false, instead of showing the former question as still open.
void UniversalCelebrationModel::ParseFrom(const SFSObject& data) {
    // The server sends milliseconds, the model holds whole seconds: 1500 becomes 1.
    AnswerStartTime = data.EnsureGetLong("s") / 1000;
    AnswerEndTime = data.EnsureGetLong("e") / 1000;
    data.Read("at", AnswerTime).Read("a", TodayQuestionCount).Read("c", TodayGetRedPacketCount);
    data.Read("u_a", TotalGetRedPacketCount).Read("o_m", TodayGetRedPacketMax).Read("r_n", DisplayQuestionIdx);
    QuestionId = QuestionStr = "";
    Answers.clear();
    const SFSObject question = data.GetSFSObject("q");
    if (!question) return;
    question.Take("id", QuestionId).Take("n", QuestionStr);
    // A char has no terminating zero, so the key is built from its address and the length 1.
    // Letters without a text are skipped, and the others keep their own letter: texts under "a"
    // and "c" give the answers A and C, not A and B.
    for (char letter = 'a'; letter <= 'f'; ++letter)
        if (const std::string answer = question.EnsureGetUtfString({&letter, 1}); !answer.empty())
            Answers.push_back({std::string(1, static_cast<char>(letter - 'a' + 'A')), answer});
    QuestionRwd = RewardItemFactory::CreateRewardItems(question.GetSFSArray("rwd"));
}

// The count is checked first, so an open question no longer matters once the day's packets are
// won. With 5 questions, 5 packets give Max; 1 packet gives Anser while there is a question id,
// otherwise CD. Before the first reply both counts are 0, which gives Max as well: no red dot and
// no reminder.
EnumQuestionState UniversalCelebrationModel::CurQuestionState() const {
    using enum EnumQuestionState;
    if (TodayGetRedPacketCount >= TodayQuestionCount) return Max;
    return HasQuestion() ? Anser : CD;
}

// ---- achievements ----

void UniversalCelebrationAchievementModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("t", Type).Take("a", Target).Take("c", Progress).Take("s", Received);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
}

// Sort key for ClaimableFirst. Compared as text, "10" would come before "9"; an id that isn't a
// number counts as 0.
int32_t UniversalCelebrationAchievementModel::Number() const { return NumberOrZero(Id); }

// The number chooses the word as well: a target of 1 gives "Open 1 red packet". Type comes from
// the server as a number, so a value outside the enum is possible and gets an empty text.
std::string UniversalCelebrationAchievementModel::AdapterTips() const {
    using enum EnumUniversalCelebrationAchievementTaskType;
    switch (Type) {
        // "Open {0} red {0:packet|packets}"
        case PERSON_GET_RED_ENVELOPE: return Lang::GetString("welfare_event_26", Target);
        // "Hand out {0} red {0:packet|packets}"
        case PERSON_SEND_RED_ENVELOPE: return Lang::GetString("welfare_event_27", Target);
        // "Let your alliance open {0} red {0:packet|packets}"
        case ALLIANCE_GET_RED_ENVELOPE: return Lang::GetString("welfare_event_28", Target);
        // "Win the greatest share {0} {0:time|times}"
        case BEST_LUCK_RED_ENVELOPE: return Lang::GetString("welfare_event_29", Target);
        default: return "";
    }
}

std::string UniversalCelebrationAchievementModel::AdapterButtonName() const {
    return Received || CanReceive() ? ActivityTask::AdapterButtonName() : Lang::GetString(138018);  // "Under way"
}

// Received has to be checked first, because a claimed achievement still meets its target: 5 of 5
// would otherwise look claimable again. Unclaimed, 5 of 5 is GetType and 3 of 5 is DisableType.
EnumActivityRewardItemStatusType UniversalCelebrationAchievementModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    if (Received) return HasGetType;
    return Progress >= Target ? GetType : DisableType;
}

// ---- the event ----

std::string ActivityUniversalCelebration::GetTipStr() {
    // "Questions open one after the other. Whoever answers right wins..."
    return Lang::GetString("welfare_event_1", QuestionModel.TodayQuestionCount, QuestionModel.TodayGetRedPacketMax);
}

void ActivityUniversalCelebration::OnAddPushCommandHandler() { AddNewsHandler("push.universal.celebration.bulb"); }

// The chat can ask whether a packet was opened without the page having been shown, so the device's
// records are read here and not with the panel.
void ActivityUniversalCelebration::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    Packages->Load();
}

bool ActivityUniversalCelebration::HasOpenQuestion() const {
    return QuestionModel.CurQuestionState() == EnumQuestionState::Anser;
}

bool ActivityUniversalCelebration::CanReceive() const {
    return std::ranges::any_of(Tasks, &UniversalCelebrationAchievementModel::CanReceive);
}

void ActivityUniversalCelebration::GetViewData() {
    Request("universal.celebration.question.panel.get")
        .Loading()
        .Send({this, &ActivityUniversalCelebration::ParseViewData});
}

// The order matters: the red dot and the timer are worked out from the models, so these are parsed
// before. DataChanged comes last, so that its listeners find everything up to date.
void ActivityUniversalCelebration::ParseViewData(const SFSObject& data) {
    QuestionModel.ParseFrom(data);
    data.Read("t", Tasks);
    Tasks = ClaimableFirst(Tasks, &UniversalCelebrationAchievementModel::Number);
    Info.Bulb.SetValue(HasOpenQuestion() || CanReceive());
    StartTimer();
    DataChanged.OnNext();
}

// The reply contains the whole panel.
void ActivityUniversalCelebration::AnswerQuestion(const std::string& answer) {
    // The reply has "o" and "n" after a wrong answer: the right letter and the key of its text.
    // Right or wrong, the rest is parsed as a panel, which also replaces the answered question.
    const auto onAnswered = [this](const SFSObject& reply) {
        // "Not quite. The answer is {0}: {1}"
        if (reply.ContainsKey("o") && reply.ContainsKey("n"))
            UIManager::CreateConfirmAlert(Lang::GetString("welfare_event_6", reply.EnsureGetUtfString("o"),
                                                          Lang::GetString(reply.EnsureGetUtfString("n"))));
        ParseViewData(reply);
    };
    Request("universal.celebration.answer")
        .PutUtfString("id", QuestionModel.QuestionId)
        .PutUtfString("a", answer)
        .Waiting()
        .Send(Rewarding("rwd", {this, onAnswered}, EnumRewardAlertType::ShowRewardList));
}

// Nothing is marked as received here. The panel is requested again, and the new state, the order
// of the tasks and the red dot follow from the server's reply.
void ActivityUniversalCelebration::GetTaskRwd(const UniversalCelebrationAchievementModel& task) {
    Request("universal.celebration.task.rwd.get")
        .PutUtfString("id", task.Id)
        .Waiting()
        .Send(Rewarding("rwd", {this, [this] { GetViewData(); }}, EnumRewardAlertType::ShowRewardList));
}

void ActivityUniversalCelebration::GetRankData() {
    // The list and the alliance's own entry are both filled before RanksChanged, so a listener can
    // draw them together.
    const auto onRanks = [this](const SFSObject& reply) {
        AllianceRanks.ParseFrom(reply);
        AllianceRanks.InitSelf(reply.EnsureGetInt("ar"), reply.EnsureGetLong("ap"));
        RanksChanged.OnNext();
    };
    Request("universal.celebration.al.rank").Loading().Send({this, onRanks});
}

// ---- the reminder of the next question, in the city ----

// The timer starts once he has opened the page: before, the time of the next question isn't known.
void ActivityUniversalCelebration::StartTimer() {
    // With the next question at 10,000 and the clock at 9,100, the timer runs for 900 seconds.
    const int64_t next = QuestionModel.AnswerStartTime, seconds = next - TimeHelper::GetWorldTimestampInSec();
    // The old timer goes before the conditions are checked. Repeated replies therefore leave one
    // timer at most, and none if a question is open, the day's packets are won, the start has
    // passed or the event ends sooner.
    mQuestionTimer.Dispose();
    if (QuestionModel.CurQuestionState() == EnumQuestionState::CD && seconds > 0 && ComesBeforeEnd(next, Info.EndTime))
        mQuestionTimer =
            Timer::After(static_cast<double>(seconds), {this, &ActivityUniversalCelebration::RemindOfQuestion});
}

void ActivityUniversalCelebration::RemindOfQuestion() {
    // A reminder that comes due while the page is open or another scene is shown is dropped, not
    // put off. The next one needs a new panel reply.
    if (Page() || Scenes().CurrentSceneType() != SceneType::Home) return;
    // The lambda captures nothing, so the alert can stay open without holding on to this object.
    UIManager::CreateConfirmAlert(Info.GetLangString("welfare_event_25"),  // "The next question is open. Do you..."
                                  [] { ActivityJumper(EnumActivityEventType::kEventTypeUniversalCelebration).Goto(); });
}

}  // namespace UniversalCelebration
