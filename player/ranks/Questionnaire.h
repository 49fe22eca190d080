#pragma once
// The daily quiz, and its window.

#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

struct QuestionnaireQuestionModel : ISFSModel {
    enum class Rating : int32_t { None = 0, Good = 1, Bad = 2 };
    struct Option {
        std::string Letter;  // A to J
        std::string Text;
    };

    void ParseFrom(const SFSObject& data) override;
    bool IsLegal() const;  // its texts are all there
    bool IsAnswered() const { return PlayerAnswerIdx != -1; }
    bool IsRight() const { return IsAnswered() && PlayerAnswerIdx == RightAnswerIdx; }

    std::string QuestionId, QuestionName;
    std::vector<Option> QuestionOptions;
    std::string Analysis;                               // shown with the answer
    int32_t PlayerAnswerIdx = -1, RightAnswerIdx = -1;  // -1: not yet
    Rating Evaluate{};
};

struct QuestionnaireModel {
    RefList<QuestionnaireQuestionModel> Questions;  // today's
    int32_t TodayGotScore = 0, TodayScoreMax = 0;
    int64_t TotalGotScore = 0;

    void ParseFrom(const SFSObject& data);
    void TakeScores(const SFSObject& data);
    int32_t AnsweredQuestionCount() const;
    Ptr<QuestionnaireQuestionModel> GetQuestion(const std::string& id) const;  // none: it isn't today's any more
};

// Kept as long as the player is signed in, so that he can continue where he left off.
class QuestionnaireController : public Counted {
public:
    ::QuestionnaireModel QuestionnaireModel;
    int32_t mCurIdx = 0;           // the question that is shown
    Subject<> RefreshViewSubject;  // one was answered or rated

    void GetQuestions(Callback<> callback);
    void AnswerQuestion(const std::string& questionId, int32_t answer);  // the place of the chosen option
    void EvaluateQuestion(const std::string& questionId, QuestionnaireQuestionModel::Rating rating);
};

void ShowQuestionnaireView();
