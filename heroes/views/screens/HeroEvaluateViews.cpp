/*
 * Fills two alerts from one HeroEvaluateModel: a form that takes a yes or no with an optional
 * comment, and a page with the rate, the verdict and the comments of the votes. Both bind their
 * nodes in OnBind and receive the model through SetData. In the form, Choose keeps the answer and
 * the look of its buttons in step, and OnSubmit checks the answer and the comment's length before
 * it sends the vote.
 */
#include "heroes/views/screens/HeroEvaluateViews.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/text/Utf.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/views/HeroCardHelper.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"

namespace {

// EvaluateState is the index, so the rows must keep the order of that enum. `colour` is a part of
// sprite names: "green" leads to hero_evaluate_bg_green and hero_evaluate_icon_green.
constexpr struct {
    const char *text, *colour;
    TextStyleEnum style, countStyle;
} verdicts[] = {
    // by EvaluateState
    // "Ordinary", "Recommended", "Outstanding"
    {"task_difficulty_1", "green", TextStyleEnum::KEL_Green_W3_Normal_, TextStyleEnum::KEL_Green_W1_Normal_},
    {"activity_tab_title2", "blue", TextStyleEnum::KEL_Blue_W3_Normal_, TextStyleEnum::KEL_Blue_W1_Normal_},
    {"voteforhero13", "yellow", TextStyleEnum::KEL_Yellow_W3_Normal_, TextStyleEnum::KEL_Yellow_Normal_},
};

std::string NameOfRated(const HeroEvaluateModel& model) { return Lang::GetString("HeroName_" + model.SpecId); }
void ExplainRatings() { GameHelpSpec::ShowSingleFAQByPublicId("572"); }

class HeroEvaluateResultCell : public UIItem {
public:
    void Binding(const std::string& comment) { mContent->SetText(AsTyped(comment)); }

private:
    void OnBind(Binder& node) override { node("mContent", mContent); }

    Ref<StyledText> mContent;
};

}  // namespace

void HeroEvaluateView::OnBind(Binder& node) {
    node("Title/mLeftIcon", &ExplainRatings)("mDesc", mQuestion);
    node("mEvaluateGroup/mRecommand", mRecommendButton, [this] { Choose(/*recommends=*/true); });
    node("mEvaluateGroup/mUnRecommand", mDiscourageButton, [this] { Choose(/*recommends=*/false); });
    node("mInputField", mInputField)("mInputField/Placeholder", mPlaceholder);
    node("mSubmitBtn", &HeroEvaluateView::OnSubmit);
}

void HeroEvaluateView::SetData(const HeroEvaluateModel& model) {
    // Kept because OnSubmit needs the hero's id and both length limits later.
    mModel = model;
    mQuestion->SetText(Lang::GetString("voteforhero02", NameOfRated(model)));  // "Would you recommend {0}?"
    // "A comment has at most {0} characters."
    mPlaceholder->SetText(Lang::GetString("voteforhero04", model.MaxCommentSize));
    // Empty braces mean no answer, so OnSubmit refuses until a button is pressed.
    Choose({});
}

void HeroEvaluateView::Choose(std::optional<bool> recommends) {
    mRecommends = recommends;
    // An empty optional is unequal to both true and false, so without an answer both buttons are
    // grey. With true, only the second is.
    ImageExtension::SetGrayForChildren(mRecommendButton, recommends != true);
    ImageExtension::SetGrayForChildren(mDiscourageButton, recommends != false);
}

void HeroEvaluateView::OnSubmit() {
    const std::string comment = mInputField->GetText();
    // Counted in UTF-16 units, so a character outside the basic plane, as many emoji are, counts
    // as two.
    const auto length = static_cast<int32_t>(Utf16Length(comment));
    // An answer is required but a comment isn't: with a minimum of 5, lengths 1 to 4 are refused,
    // while 0 and 5 pass.
    if (!mRecommends) return ToastOf("voteforhero05");  // "Choose an answer first."
    // "A comment has at least {0} characters."
    if (length > 0 && length < mModel.MinCommentSize) return ToastOf("voteforhero12", mModel.MinCommentSize);
    // "A comment has at most {0} characters."
    if (length > mModel.MaxCommentSize) return ToastOf("voteforhero04", mModel.MaxCommentSize);
    // The alert isn't closed here but through the callback, so it stays open until that is called.
    Systems().Hero()->HeroEvaluateMgr.EvaluateHero(mModel.SpecId, *mRecommends, comment,
                                                   {this, &HeroEvaluateView::CloseAlert});
}

void HeroEvaluateResultView::OnBind(Binder& node) {
    node("Title/mLeftIcon", &ExplainRatings)("mDesc", mQuestion)("mNoVoteNode", mNoVotes);
    node("mRecommandNode", mVotesPart)("mRecommandNode/mRecommandRate", mRate);
    node("mRecommandNode/mStatusBg", mVerdictBackground)("mRecommandNode/mStatusBg/mStatusIcon", mVerdictIcon);
    node("mRecommandNode/mRecommandLevel", mVerdict)("mRecommandNode/mVoteCount", mVoteCount);
    node("mCommentNode/mNoCommentNode", mNoComments)("mCommentNode/Viewport/Content", mComments);
}

void HeroEvaluateResultView::SetData(const HeroEvaluateModel& model) {
    const auto state = static_cast<size_t>(model.EvaluateState);
    // A state beyond the table takes the first row. A negative one would become a huge size_t and
    // do the same.
    const auto& verdict = verdicts[state < std::size(verdicts) ? state : 0];
    mQuestion->SetText(Lang::GetString("voteforhero06", NameOfRated(model)));  // "What players think of {0}"
    // Either the votes or the note that there are none is visible. The texts below are filled in
    // both cases.
    mVotesPart->SetActive(model.HasRecommandData);
    mNoVotes->SetActive(!model.HasRecommandData);
    // The rate is already a percentage and isn't multiplied: 87.5 gives 87.50%.
    mRate->SetText(Format("{0:F2}%", model.RecommandRate));
    mVerdict->SetText(Lang::GetString(verdict.text));
    mVerdict->SetStyle(verdict.style);
    mVoteCount->SetText(Format("({0})", model.TotalVoteCount));
    mVoteCount->SetStyle(verdict.countStyle);
    HeroCardHelper::SetSpriteName(mVerdictBackground, Format("hero_evaluate_bg_{0}", verdict.colour));
    HeroCardHelper::SetSpriteName(mVerdictIcon, Format("hero_evaluate_icon_{0}", verdict.colour));
    mNoComments->SetActive(model.Comments.empty());
    ShowItems<HeroEvaluateResultCell>(mComments, model.Comments);
}
