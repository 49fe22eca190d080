// The window of the daily quiz: a first page, then one question at a time.

#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/ranks/Questionnaire.h"
#include "player/ranks/RankSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBar.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace {

using Question = QuestionnaireQuestionModel;

// The window works on the controller's shared state. It moves mCurIdx itself, but answers and
// ratings change only through the controller's requests.
QuestionnaireController& Quiz() { return Systems().Player()->QuestionnaireController; }
const QuestionnaireModel& Today() { return Quiz().QuestionnaireModel; }

// The bar's button to the best players.
class QuestionnaireEntry : public UIItem {
    void OnBind(Binder& node) override {
        node("mBg", [] { Systems().Rank()->ShowRankListView(EnumRankType::QuestionnaireRanking); });
    }
};

// While a question is unanswered both flags are false. Being right is tested first, so WarnIf()
// only decides between wrong and untouched options.
EnumTextStyleColorOverride AnswerColor(bool isRight, bool isWrong) {
    if (isRight) return EnumTextStyleColorOverride::Green;
    return WarnIf(isWrong);
}

class QuestionnaireAnswer : public UIItem {
public:
    // If option 2 is right and he chose 0, row 2 gets the right mark, row 0 the wrong one and the
    // others none. If he chose 2, only that row is marked. IsAnswered() is tested because the
    // loaded data may already fill RightAnswerIdx, which must not show before he has answered.
    void ShowOption(const Question& question, int32_t index, Callback<> onClick) {
        const Question::Option& option = question.QuestionOptions[index];
        const bool isRight = question.IsAnswered() && index == question.RightAnswerIdx;
        const bool isWrong = !isRight && question.IsAnswered() && index == question.PlayerAnswerIdx;
        const auto color = AnswerColor(isRight, isWrong);
        mOnClick = onClick;
        mLetter->SetText(Lang::Labelled(option.Letter));
        mAnswer->SetText(option.Text);
        mLetter->SetColorOverride(color);
        mAnswer->SetColorOverride(color);
        mRight->SetActive(isRight);
        mWrong->SetActive(isWrong);
    }

private:
    void OnBind(Binder& node) override {
        // Reads mOnClick at the tap, so the callback given last by ShowOption() counts.
        node("", [this] { mOnClick(); });
        node("mLblIdx", mLetter)("mLblAnswer", mAnswer)("mRight", mRight)("mWrong", mWrong);
    }

    Callback<> mOnClick;
    Ref<StyledText> mLetter, mAnswer;
    Ref<Node> mRight, mWrong;
};

// One question with its options, result and rating. It changes nothing in the question itself:
// taps go to the controller, and after the reply the window calls SetData() again through
// ShowQuestion().
class QuestionnaireCell : public UIItem {
public:
    void SetData(const Ref<Question>& question, int32_t number, int32_t count) {
        // Set first, because the rows below and ShowResult() read the question from here.
        mQuestion = question;
        mNumber->SetText(Lang::Labelled(Lang::GetString("quizz_desc_11", number, count)));  // "Question {0} of {1}"
        mQuestionText->SetText(question->QuestionName);
        ShowItems<QuestionnaireAnswer>(mOptions, question->QuestionOptions,
                                       [this](QuestionnaireAnswer& row, const Question::Option&, int32_t index) {
                                           row.ShowOption(*mQuestion, index,
                                                          {this, [this, index] { OnClickOption(index); }});
                                       });
        ShowResult();
        // Unrated, both buttons show and the note doesn't. After a rating of Good the dislike
        // button goes, after Bad the like button; the remaining one does nothing more, as OnRate()
        // tests for None.
        mRatedNote->SetActive(question->Evaluate != Question::Rating::None);
        mLike->SetActive(question->Evaluate != Question::Rating::Bad);
        mDislike->SetActive(question->Evaluate != Question::Rating::Good);
    }

private:
    void OnBind(Binder& node) override {
        node("Scroll/Viewport/Content/mLblQuestion1", mNumber);
        node("Scroll/Viewport/Content/mLblQuestion2", mQuestionText)("Scroll/Viewport/Content/mQuestion", mOptions);
        node("Result/mRight", mRight)("Result/mWrong", mWrong)("Result/mLblResult", mResult);
        node("Rate/mBtnShare", &QuestionnaireCell::OnShare)("Rate/mLblEvaluate", mRatedNote);
        node("Rate/mLike", mLike, [this] { OnRate(Question::Rating::Good); });
        node("Rate/mUnLike", mDislike, [this] { OnRate(Question::Rating::Bad); });
    }

    // An unanswered question shows neither mark, only the hint. Otherwise the verdict is followed
    // by Analysis, which is empty if its text doesn't exist.
    void ShowResult() {
        const bool isAnswered = mQuestion->IsAnswered(), isRight = mQuestion->IsRight();
        mRight->SetActive(isAnswered && isRight);
        mWrong->SetActive(isAnswered && !isRight);
        mResult->SetColorOverride(AnswerColor(isAnswered && isRight, isAnswered && !isRight));
        // "Right! ", "Not quite. "
        mResult->SetText(isAnswered ? Lang::GetString(isRight ? "quizz_desc_4" : "quizz_desc_5") + mQuestion->Analysis
                                    : Lang::GetString("quizz_post_1"));  // "Tap the answer that you think is right."
    }

    void OnClickOption(int32_t index) {
        // The first answer stands: options of an answered question ignore taps.
        if (!mQuestion->IsAnswered()) Quiz().AnswerQuestion(mQuestion->QuestionId, index);
    }
    void OnRate(Question::Rating rating) {
        if (mQuestion->Evaluate == Question::Rating::None) Quiz().EvaluateQuestion(mQuestion->QuestionId, rating);
    }

    // Shares the question and its options, one to a line, but neither the right answer nor
    // Analysis. The handler captures the question itself, so a card that has moved on in the
    // meantime doesn't change what is sent.
    void OnShare() {
        // "Share this question with your alliance?"
        UIManager::CreateConfirmAlert(Lang::GetString("quizz_desc_9"), [question = mQuestion] {
            UIManager::BackToUIMain();
            std::string text = question->QuestionName + "\n";
            for (const Question::Option& option : question->QuestionOptions)
                text += Lang::Labelled(option.Letter, option.Text) + "\n";
            Systems().Chat()->CallAlliance(text, Chat::POST_TYPE_ALLIANCE);
        });
    }

    Ref<Question> mQuestion;
    Ref<StyledText> mNumber, mQuestionText, mResult;
    Ref<Node> mOptions, mRight, mWrong, mLike, mDislike, mRatedNote;
};

// Hides the question page at first and asks for the quiz at once; the reply leads to ShowDay(),
// which chooses the page. Answers, ratings, turned pages and reloads all end in ShowQuestion(),
// which redraws the card, the counts and the arrows from the controller.
class QuestionnaireView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("quizz_event"));
        ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::QuestionnaireRank);
    }

    void OnBind(Binder& node) override {
        node("mLblTime", mTime)("mContent1", mFirstPage)("mContent1/mBtnStart", &QuestionnaireView::OnStart);
        node("mContent2", mQuestionPage)("mContent2/mQuestion", mQuestionCard);
        node("mContent2/Top/mLbl1", mAnsweredCount)("mContent2/Top/mLbl2", mPointsToday);
        node("mContent2/Top/mLbl3", mPointsInAll);
        node("mContent2/Arrows/mLeftArrow", mLeftArrow, [this] { Turn(-1); });
        node("mContent2/Arrows/mRightArrow", mRightArrow, [this] { Turn(1); });
    }

    void OnInitializeComponent() override {
        // "New questions in"
        mTime->Pattern = Lang::Labelled(Lang::GetString("quizz_desc_14"), "{0}");
        mQuestionPage->SetActive(false);
        Quiz().RefreshViewSubject.Subscribe({this, &QuestionnaireView::ShowQuestion}).AddTo(Disposables());
        const auto nextDay = [this] {
            // Needed although GetQuestions() resets the index too: it does so only if he had
            // answered something, and he may have just turned pages.
            Quiz().mCurIdx = 0;
            Load();
        };
        const auto soon = [this, nextDay] { Timer::After(2, {this, nextDay}).AddTo(Disposables()); };
        User().Tomorrow.ObserveChange().Subscribe({this, soon}).AddTo(Disposables());  // the server may be late
        Load();
    }

    void Load() {
        // Set on each load, because after a change of day the target lies a day later.
        mTime->Until(TimeHelper::GetTomorrowTimeInSec());
        Quiz().GetQuestions({this, &QuestionnaireView::ShowDay});
    }

    // Shows today's quiz: the first page, or his current question if he has begun.
    void ShowDay() {
        const bool hasBegun = Today().AnsweredQuestionCount() > 0;
        mFirstPage->SetActive(!hasBegun);
        mQuestionPage->SetActive(hasBegun);
        ShowQuestion();
    }

    void OnStart() {
        // "There are no questions today."
        if (Today().Questions.empty()) return void(UIManager::CreateConfirmAlert(Lang::GetString("quizz_desc_15")));
        mFirstPage->SetActive(false);
        mQuestionPage->SetActive(true);
        ShowQuestion();
    }

    void Turn(int32_t pages) {
        // At the last of 5 questions, index 4, a further step stays at 4. std::clamp() needs an
        // upper bound of at least 0 here, which holds because the arrows are on the question page,
        // and that opens only if there are questions.
        Quiz().mCurIdx = std::clamp(Quiz().mCurIdx + pages, 0, static_cast<int32_t>(Today().Questions.size()) - 1);
        ShowQuestion();
    }

    void ShowQuestion() {
        const int32_t count = static_cast<int32_t>(Today().Questions.size());
        if (count == 0) return;
        // A reference, so that the corrected index is kept in the controller.
        int32_t& current = Quiz().mCurIdx;
        // The list can shrink with a reload: index 4 is past the end of 3 questions, so he starts
        // again at the first.
        if (current >= count) current = 0;
        mQuestionCard->SetData(Today().Questions[current], current + 1, count);
        // "Answered: {0} of {1}"
        mAnsweredCount->SetText(Lang::GetString("quizz_desc_1", Today().AnsweredQuestionCount(), count));
        // "Points today: {0:N0} of {1:N0}"
        mPointsToday->SetText(Lang::GetString("quizz_desc_2", Today().TodayGotScore, Today().TodayScoreMax));
        mPointsInAll->SetText(Lang::GetString("quizz_desc_3", Today().TotalGotScore));  // "Points in all: {0:N0}"
        mLeftArrow->SetActive(current > 0);
        mRightArrow->SetActive(current < count - 1);
    }

    Ref<CountdownLabel> mTime;
    Ref<Node> mFirstPage, mQuestionPage, mLeftArrow, mRightArrow;
    Ref<StyledText> mAnsweredCount, mPointsToday, mPointsInAll;
    Ref<QuestionnaireCell> mQuestionCard;
};

}  // namespace

void ShowQuestionnaireView() {
    // Comes before the window is made, because its OnCreateProvider() adds a button of this type
    // to the bar.
    UIActionBar::AddExpandItem(EButtonType::QuestionnaireRank,
                               []() -> Ref<UIItem> { return Make<QuestionnaireEntry>(); });
    UIManager::CreateActionBarView<QuestionnaireView>();
}
