#include "ui/alerts/UIAlertNotice.h"

#include "app/specs/GameHelpSpec.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledText.h"

namespace {
constexpr float highest = 600;  // beyond that the text scrolls
}

void UIAlertNotice::OnBind(Binder& node) {
    node("Text", mTextStyledText);
    node("Scroll View", _ScrollView);
    node("Scroll View/Viewport/Content", _Content);
    node("BottomTipPlaceHolder", _BottomTipPlaceHolder);
    node("BottomTipLabel", mBottomTipLabelStyledText);
    node("mNodeRatio", _mNodeRatio);
    node("mNodeRatio/mBtnRatio", &UIAlertNotice::OnClickRatio);
    node("mNodeRatio/mBtnRatio/mLblRatio", mLblRatio);
}

void UIAlertNotice::SetContentText(const std::string& text) {
    mTextStyledText->SetText(text);
    Layout::Rebuild(Root());
    if (mTextStyledText->GetNode()->Size().y <= highest) return;
    _ScrollView->SetActive(true);
    mTextStyledText->GetNode()->SetParent(_Content);
    _Content->SetAnchoredPosition({});
}

void UIAlertNotice::SetBottomTip(const std::string& tip) {
    _BottomTipPlaceHolder->SetActive(true);
    mBottomTipLabelStyledText->SetActive(true);
    mBottomTipLabelStyledText->SetText(tip);
}

void UIAlertNotice::SetRatioTip(const std::string& tip, const std::string& faqId) {
    if (faqId.empty()) return;
    faq = faqId;
    _mNodeRatio->SetActive(true);
    mLblRatio->SetText(AsLink(tip));
}

void UIAlertNotice::OnClickRatio() {
    GameHelpSpec::ShowSingleFAQByPublicId(faq);
    CloseContainer();
}
