#pragma once
// "Jubilee": a celebration with daily questions, one at a time. Red packets are handed out in the alliance's chat, and
// count for achievements and a ranking of alliances.

#include "activities/common/ranks/RankModels.h"
#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "activities/kingdom/universalcelebration/RedPackages.h"
#include "engine/reactive/Subject.h"

namespace UniversalCelebration {

struct UniversalCelebrationAnswerModel {
    std::string Answer;     // its letter, A to F
    std::string AnswerStr;  // the key of its text
    std::string GetAnswerDisplayStr() const;
};

enum class EnumQuestionState { CD, Anser, Max };  // no question yet; one is open; all of today's red packets are won

struct UniversalCelebrationModel {
    void ParseFrom(const SFSObject& data);
    bool HasQuestion() const { return !QuestionId.empty(); }
    EnumQuestionState CurQuestionState() const;

    int64_t AnswerStartTime = 0, AnswerEndTime = 0;  // world seconds: of the current question, or the next one
    int32_t AnswerTime = 0;                          // minutes that a question is open
    int32_t TodayQuestionCount = 0, TodayGetRedPacketCount = 0, TotalGetRedPacketCount = 0;
    int32_t TodayGetRedPacketMax = 0;     // only named in the rules; our server sends the number of questions
    int32_t DisplayQuestionIdx = 0;       // the question's number on the page
    std::string QuestionId, QuestionStr;  // the latter is a text key; empty while no question is open
    std::vector<UniversalCelebrationAnswerModel> Answers;
    ItemPresenterInfoList QuestionRwd;
};

enum class EnumUniversalCelebrationAchievementTaskType {
    PERSON_GET_RED_ENVELOPE = 0,
    PERSON_SEND_RED_ENVELOPE = 1,
    ALLIANCE_GET_RED_ENVELOPE = 2,
    BEST_LUCK_RED_ENVELOPE = 3
};

struct UniversalCelebrationAchievementModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override {}
    int32_t Number() const;

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override { return Format("{0}/{1}", Progress, Target); }
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rewards; }

    std::string Id;
    EnumUniversalCelebrationAchievementTaskType Type{};
    int32_t Target = 0, Progress = 0;
    bool Received = false;
    ItemPresenterInfoList Rewards;
};

class ActivityUniversalCelebration : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    UniversalCelebrationModel QuestionModel;
    RefList<UniversalCelebrationAchievementModel> Tasks;
    AllianceRankModels AllianceRanks{"allianceRankReward"};
    Subject<> DataChanged, RanksChanged;
    const Ref<RedPackages> Packages = Make<RedPackages>(*this);

    void GetViewData();  // requests QuestionModel and Tasks
    void AnswerQuestion(const std::string& answer);
    void GetTaskRwd(const UniversalCelebrationAchievementModel& task);  // claims it
    void GetRankData();                                                 // requests AllianceRanks
    bool HasOpenQuestion() const;                                       // the red dot is on if one of these two is true
    bool CanReceive() const;

    std::string GetTipStr() override;
    void RefreshPage() override { GetViewData(); }

private:
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
    void ParseViewData(const SFSObject& data);
    void StartTimer();
    void RemindOfQuestion();

    SerialDisposable mQuestionTimer;
};

}  // namespace UniversalCelebration
