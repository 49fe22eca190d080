// The daily quiz: a player's answers of the day, and his points of all days.

#include "devserver/DevHandlers.h"

namespace {

// Serves the quiz panel, takes answers and keeps ratings. These requests reach the player's state
// through QuizOfToday, which first clears what belongs to an earlier day, so nothing should read
// the day's fields from `Kept` directly. Questions and points per answer come from the server's
// "quiz" data.
DevValue& QuizOfToday(DevPlayer& player) {
    DevValue& quiz = player.Kept["quiz"];
    // A day is known by the midnight that ends it, which stays the same until it has passed.
    if (quiz["day"].Long() != player.NextMidnight()) {
        // "total" is left out on purpose: it adds up over the days, and the quiz ranking counts
        // it.
        quiz.Merge({{"day", player.NextMidnight()}, {"points", 0}});
        quiz["answers"] = DevValue::Object();
        quiz["ratings"] = DevValue::Object();
    }
    return quiz;
}

DevValue QuizScores(DevPlayer& player) {
    const DevValue& quiz = QuizOfToday(player);
    return {{"t_g_p", quiz["points"].Int()},
            {"t_g_p_l", player.Server.Read({"quiz"})["most"]},
            {"h_g_p", quiz["total"].Long()}};
}

DevValue TellQuiz(DevPlayer& player, const SFSObject&) {
    const DevValue& quiz = QuizOfToday(player);
    const DevValue rules = player.Server.Read({"quiz"});
    DevValue questions = DevValue::List();
    for (const DevValue& each : rules["questions"]) {
        DevValue question = each.Only({"id", "des", "c", "a"});
        const std::string id = each["id"].Text();
        // The right choice is only sent along once he has answered; before that, the question goes
        // out without it.
        if (quiz["answers"].Has(id)) question.Merge({{"m_s", quiz["answers"][id].Int()}, {"c_s", each["right"]}});
        question["l"] = quiz["ratings"][id].Int();
        questions.Add(question);
    }
    return QuizScores(player).With({{"q", questions}});
}

DevValue AnswerQuiz(DevPlayer& player, const SFSObject& body) {
    const DevValue rules = player.Server.Read({"quiz"});
    DevValue& quiz = QuizOfToday(player);
    const std::string id = body.EnsureGetUtfString("id");
    DevValue questions = rules["questions"];
    const int32_t right = questions.Get("id", id)["right"].Int(), answer = body.EnsureGetInt("m_s");
    // Only the first answer of the day counts. A repeated request changes no points, but still
    // gets the right choice and the present scores.
    if (!quiz["answers"].Has(id)) {
        quiz["answers"][id] = answer;
        if (answer == right) {
            quiz["points"] += rules["points"].Int();
            quiz["total"] = quiz["total"].Long() + rules["points"].Long();
        }
    }
    return QuizScores(player).With({{"c_s", right}});
}

}  // namespace

void AddQuizHandlers(DevServer& server) {
    server.Handle("rule.transfer.panel", TellQuiz);
    server.Handle("rule.transfer.answer", AnswerQuiz);
    server.Handle("rule.transfer.like", [](DevPlayer& player, const SFSObject& body) {
        QuizOfToday(player)["ratings"][body.EnsureGetUtfString("id")] = body.EnsureGetInt("l");
        return DevValue::Object();
    });
}
