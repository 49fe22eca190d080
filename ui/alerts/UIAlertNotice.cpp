/*
 * Shows a notice whose text moves into a scroll view when it is too high. The tip and the help
 * link are switched on by their own setters, and following the link closes the notice.
 */
#include "ui/alerts/UIAlertNotice.h"

#include "app/specs/GameHelpSpec.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledText.h"

namespace {
constexpr float maxTextHeight = 600;  // beyond that the text scrolls
}

void UIAlertNotice::OnBind(Binder& node) {
    node("Text", mText);
    node("Scroll View", mScrollView);
    node("Scroll View/Viewport/Content", mContent);
    node("BottomTipPlaceHolder", mBottomTipPlace);
    node("BottomTipLabel", mBottomTip);
    node("mNodeRatio", mHelpPart);
    node("mNodeRatio/mBtnRatio", &UIAlertNotice::OpenHelp);
    node("mNodeRatio/mBtnRatio/mLblRatio", mHelpLink);
}

void UIAlertNotice::SetContentText(const std::string& text) {
    mText->SetText(text);
    // The layout must be rebuilt before measuring, else the height could still be that of the
    // former text. A height of exactly 600 stays in place, and 601 moves.
    Layout::Rebuild(Root());
    if (mText->GetNode()->Size().y <= maxTextHeight) return;
    mScrollView->SetActive(true);
    mText->GetNode()->SetParent(mContent);
    mContent->SetAnchoredPosition({});
}

void UIAlertNotice::SetBottomTip(const std::string& tip) {
    mBottomTipPlace->SetActive(true);
    mBottomTip->SetActive(true);
    mBottomTip->SetText(tip);
}

void UIAlertNotice::SetRatioTip(const std::string& tip, const std::string& faqId) {
    // Without an id the link would have no entry to open, so the tip isn't shown either.
    if (faqId.empty()) return;
    mFaqId = faqId;
    mHelpPart->SetActive(true);
    mHelpLink->SetText(AsLink(tip));
}

void UIAlertNotice::OpenHelp() {
    GameHelpSpec::ShowSingleFAQByPublicId(mFaqId);
    CloseContainer();
}
