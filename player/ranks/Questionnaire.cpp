/*
 * Loads the daily quiz, and sends the player's answers and ratings to the server. A request
 * changes the model only when its reply comes; answers and ratings then tell the window through
 * RefreshViewSubject. Their replies look the question up by id, because a reload may have replaced
 * the whole list in the meantime.
 */
#include "player/ranks/Questionnaire.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

// Questions whose texts don't exist yet are left out. That isn't the client's fault, so it reports no error.
void QuestionnaireQuestionModel::ParseFrom(const SFSObject& data) {
    // Options beyond the tenth get no letter, but are kept.
    constexpr std::string_view letters = "ABCDEFGHIJ";
    QuestionId = data.EnsureGetUtfString("id");
    // Find() leaves the text empty if there is none, which IsLegal() tests later. A missing
    // Analysis doesn't count there.
    QuestionName = Lang::Find(data.EnsureGetUtfString("des"));
    Analysis = Lang::Find(data.EnsureGetUtfString("a"));
    if (const std::string options = data.EnsureGetUtfString("c"); !options.empty())
        for (const std::string_view key : Split(options, ';')) {
            const size_t place = QuestionOptions.size();
            QuestionOptions.push_back({place < letters.size() ? std::string(1, letters[place]) : "", Lang::Find(key)});
        }
    // Without "m_s" the answer stays -1, which means that the question is still open.
    data.Take("m_s", PlayerAnswerIdx).Take("c_s", RightAnswerIdx).Take("l", Evaluate);
}

bool QuestionnaireQuestionModel::IsLegal() const {
    return !QuestionName.empty() &&
           std::ranges::none_of(QuestionOptions, [](const Option& option) { return option.Text.empty(); });
}

int32_t QuestionnaireModel::AnsweredQuestionCount() const {
    return static_cast<int32_t>(
        std::ranges::count_if(Questions, [](const auto& question) { return question->IsAnswered(); }));
}

Ptr<QuestionnaireQuestionModel> QuestionnaireModel::GetQuestion(const std::string& id) const {
    const auto found = std::ranges::find(Questions, id, &QuestionnaireQuestionModel::QuestionId);
    return found == Questions.end() ? nullptr : found->Raw();
}

// Serves the panel's reply and the answer's. Read() doesn't keep the old value if a key is
// missing, so both replies must carry all three.
void QuestionnaireModel::TakeScores(const SFSObject& data) {
    data.Read("t_g_p", TodayGotScore).Read("t_g_p_l", TodayScoreMax).Read("h_g_p", TotalGotScore);
}

void QuestionnaireModel::ParseFrom(const SFSObject& data) {
    TakeScores(data);
    data.Read("q", Questions);
    // Dropped here, before anything is counted, so that numbers such as "3 of 5" and the check for
    // a finished quiz regard only questions he can see.
    std::erase_if(Questions, [](const auto& question) { return !question->IsLegal(); });
}

void QuestionnaireController::GetQuestions(Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        // Must be read before ParseFrom() replaces the answers. If 3 were answered before and none
        // after, the day has changed and he starts at the first question; on the same day his
        // place stays.
        const bool hadBegun = QuestionnaireModel.AnsweredQuestionCount() > 0;
        QuestionnaireModel.ParseFrom(reply);
        if (hadBegun && QuestionnaireModel.AnsweredQuestionCount() == 0) mCurIdx = 0;  // a new day
        callback();
    };
    Command("rule.transfer.panel").Loading().Send({this, onReply});
}

// The questions may have been loaded again before a reply comes.
void QuestionnaireController::AnswerQuestion(const std::string& questionId, int32_t answer) {
    const auto onReply = [this, questionId, answer](const SFSObject& reply) {
        if (const Ptr<QuestionnaireQuestionModel> question = QuestionnaireModel.GetQuestion(questionId)) {
            question->PlayerAnswerIdx = answer;
            question->RightAnswerIdx = reply.EnsureGetInt("c_s");
        }
        // The scores are taken even if the question is gone from the list.
        QuestionnaireModel.TakeScores(reply);
        if (QuestionnaireModel.AnsweredQuestionCount() == std::ssize(QuestionnaireModel.Questions))
            UIManager::CreateConfirmAlert(Lang::GetString("quizz_desc_10"));  // "You have answered all of today's..."
        // Comes last, so that listeners see the new answer and scores.
        RefreshViewSubject.OnNext();
    };
    Command("rule.transfer.answer")
        .PutUtfString("id", questionId)
        .PutInt("m_s", answer)
        .Waiting()
        .Send({this, onReply});
}

void QuestionnaireController::EvaluateQuestion(const std::string& questionId,
                                               QuestionnaireQuestionModel::Rating rating) {
    const auto onReply = [this, questionId, rating] {
        if (const Ptr<QuestionnaireQuestionModel> question = QuestionnaireModel.GetQuestion(questionId))
            question->Evaluate = rating;
        ToastOf("quizz_desc_6");  // "Thank you. That helps us ask better questions."
        RefreshViewSubject.OnNext();
    };
    Command("rule.transfer.like")
        .PutUtfString("id", questionId)
        .PutInt("l", static_cast<int32_t>(rating))
        .Waiting()
        .Send({this, onReply});
}
