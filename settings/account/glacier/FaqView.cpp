#include "settings/account/glacier/FaqView.h"

#include "settings/account/glacier/InternalManager.h"
#include "ui/ViewParts.h"

namespace GlacierAccount {

namespace {

struct Question {
    const char *Title, *Answer;
};

class GAFaqViewCell : public UIItem {
public:
    Callback<Ref<GAFaqViewCell>> OnClick;

    void Binding(const Question& question) {
        mQuestion->SetText(Lang::GetString(question.Title));
        mAnswer->SetText(Lang::GetString(question.Answer));
        Unfold(/*unfold=*/false);
    }
    bool IsUnfolded() const { return mAnswerPart->IsActive(); }
    void Unfold(bool unfold) {
        mAnswerPart->SetActive(unfold);
        mArrow->SetLocalScale({1, unfold ? -1.0f : 1.0f, 1});
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClick(this); })("mTopNode/mTopDesc", mQuestion)("mTopNode/mArrow", mArrow);
        node("mDescNode", mAnswerPart)("mDescNode/mDesc", mAnswer);
    }

    Ref<StyledText> mQuestion, mAnswer;
    Ref<Node> mArrow, mAnswerPart;
};

}  // namespace

void GAFaqView::OnBind(Binder& node) {
    node("mContent/Viewport/Content", mQuestions)("mTop/mBtnClose", &GAFaqView::Close);
}

void GAFaqView::OnInitializeComponent() {
    const bool isPhone = SettingInfo().ShowCnTelephone;
    const std::vector<Question> questions = {
        {"glacier_account_48", "glacier_account_49"},  // "What is the account for?", "It belongs to you, not..."
        {"glacier_account_50", "glacier_account_51"},  // "Can I use it in other games?", "Yes. One account holds a..."
        {"glacier_account_52", "glacier_account_53"},  // "What if I forget my password?", "Choose "Forgot your..."
        // "No message with a code?", "No email with a code?"
        {isPhone ? "glacier_account_64" : "glacier_account_54", isPhone ? "glacier_account_65" : "glacier_account_55"}};
    const auto onClick = [this](const Ref<GAFaqViewCell>& clicked) {
        const bool wasUnfolded = clicked->IsUnfolded();
        for (const Ref<GAFaqViewCell>& each : ItemsOf<GAFaqViewCell>(mQuestions))
            each->Unfold(each == clicked && !wasUnfolded);
    };
    ShowItems<GAFaqViewCell>(mQuestions, questions, [&](GAFaqViewCell& cell, const Question& question) {
        cell.Binding(question);
        cell.OnClick = {this, onClick};
    });
}

}  // namespace GlacierAccount
