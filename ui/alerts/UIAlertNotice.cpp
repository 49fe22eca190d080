#include "ui/alerts/UIAlertNotice.h"

#include "app/specs/GameHelpSpec.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledText.h"

namespace {
constexpr float maxTextHeight = 600;  // beyond that the text scrolls
}

void UIAlertNotice::OnBind(Binder& node) {
    node("Text", mTextStyledText);
    node("Scroll View", mScrollView);
    node("Scroll View/Viewport/Content", mContent);
    node("BottomTipPlaceHolder", mBottomTipPlaceHolder);
    node("BottomTipLabel", mBottomTipLabelStyledText);
    node("mNodeRatio", mNodeRatio);
    node("mNodeRatio/mBtnRatio", &UIAlertNotice::OpenHelp);
    node("mNodeRatio/mBtnRatio/mLblRatio", mLblRatio);
}

void UIAlertNotice::SetContentText(const std::string& text) {
    mTextStyledText->SetText(text);
    Layout::Rebuild(Root());
    if (mTextStyledText->GetNode()->Size().y <= maxTextHeight) return;
    mScrollView->SetActive(true);
    mTextStyledText->GetNode()->SetParent(mContent);
    mContent->SetAnchoredPosition({});
}

void UIAlertNotice::SetBottomTip(const std::string& tip) {
    mBottomTipPlaceHolder->SetActive(true);
    mBottomTipLabelStyledText->SetActive(true);
    mBottomTipLabelStyledText->SetText(tip);
}

void UIAlertNotice::SetRatioTip(const std::string& tip, const std::string& faqId) {
    if (faqId.empty()) return;
    mFaq = faqId;
    mNodeRatio->SetActive(true);
    mLblRatio->SetText(AsLink(tip));
}

void UIAlertNotice::OpenHelp() {
    GameHelpSpec::ShowSingleFAQByPublicId(mFaq);
    CloseContainer();
}
