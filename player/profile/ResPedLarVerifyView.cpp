/*
 * Shows the controller's current question with its rewards and countdown, and hands the typed
 * answer back to it after a check of the length; whether the answer is right comes from the
 * server.
 */
#include "player/profile/ResPedLarVerifyView.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/text/Utf.h"
#include "player/PlayerSystem.h"
#include "player/profile/ResPedLarVerifyController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

Ptr<UIAlertView> ResPedLarVerifyView::Open() { return OpenAlert<ResPedLarVerifyView>()->Alert(); }

void ResPedLarVerifyView::OnBind(Binder& node) {
    node("CCNode/mVertificationContentLb", mQuestion)("CCNode/mInputField", mInputField);
    node("CCNode/mSprNode", mRewards)("CCNode/mTime", mTime);
    // "Now and then we check that a person is playing. Answer in time to..."
    node("CCNode/Title/mRuleBtn", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("res_pedlar_02")); });
    node("CCNode/mBtn", &ResPedLarVerifyView::SendVerifyCommand);
}

// QuestionChanged tells only of later questions, so the one that opened the window has to be drawn
// here once.
void ResPedLarVerifyView::OnInitializeComponent() {
    Systems()
        .Player()
        ->ResPedLarVerifyCtrl.QuestionChanged.Subscribe({this, &ResPedLarVerifyView::ShowQuestion})
        .AddTo(Disposables());
    ShowQuestion();
}

void ResPedLarVerifyView::ShowQuestion() {
    const ResPedLarVerifyController& quiz = Systems().Player()->ResPedLarVerifyCtrl;
    mQuestion->SetText(quiz.VerifyQuestionContent);
    mRewards->SetRewards(quiz.VerifyRewards, 80);
    // An end of 0 or one already past shows no countdown. Otherwise the label hides itself when
    // the time is reached, and the question can still be answered.
    mTime->SetActive(TimeHelper::GetWorldTimestampInSec() < quiz.VerifyEndTime);
    mTime->Pattern = Lang::GetString("countdown_text") + " {0}";
    mTime->Until(quiz.VerifyEndTime, {this, [this] { mTime->Hide(); }});
}

void ResPedLarVerifyView::SendVerifyCommand() {
    constexpr size_t maxLength = 3;
    const std::string answer = mInputField->GetText();
    if (answer.empty())
        ToastOf("res_pedlar_05");  // "Please type your answer."
    else if (Utf16Length(answer) > maxLength)
        ToastOf("res_pedlar_04");  // "The answer has three characters at the most."
    else
        Systems().Player()->ResPedLarVerifyCtrl.SendResPedLayVerifyCommand(answer);
}
