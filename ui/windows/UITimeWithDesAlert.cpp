/*
 * Fills an alert with a rich text, a countdown and two buttons, and leads links in the text to the
 * legal pages. The buttons and ShowView don't depend on each other, so a caller may set them in
 * either order and again while the alert is open. A tap runs the stored callback and then closes
 * the container.
 */
#include "ui/windows/UITimeWithDesAlert.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/GameHelpSpec.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"

void UITimeWithDesAlert::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mText);
    node("OffSetNode/Content/TimeDes", mTimeLeft);
    node("OffSetNode/Btns/ConfirmBtn", mConfirmButton, &UITimeWithDesAlert::OnConfirm);
    node("OffSetNode/Btns/CancleBtn", mCancelButton, &UITimeWithDesAlert::OnCancel);
}

void UITimeWithDesAlert::SetConfirmButton(const std::string& text, Callback<> callback) {
    mConfirmButton->SetButtonText(text.empty() ? Lang::GetString("qn_unlock_text7") : text);  // "OK"
    mConfirmCallback = std::move(callback);
}

void UITimeWithDesAlert::SetCancelButton(const std::string& text, Callback<> callback) {
    mCancelButton->SetButtonText(text.empty() ? Lang::GetString("cancel_btn_label") : text);
    // Tested before the move on the next line, after which callback may be empty.
    mCancelButton->SetActive(static_cast<bool>(callback));
    mCancelCallback = std::move(callback);
}

namespace {

// A minor's notice leads to the legal pages: the user's agreement, how his data are kept, what holds for children.
void FollowLegalLink(const std::string& link) {
    using enum GameHelpSpec::EnumAgreementAndPrivate;
    // With VALIDATION_LOW_14 every link opens the same page. With VALIDATION_LOW_18 the link's own
    // text, "0" or "1", chooses it. With another status a tap does nothing.
    const EnumIDIdentifyStatus status = Systems().Player()->CertificationController.Status;
    if (status == EnumIDIdentifyStatus::VALIDATION_LOW_14) return GameHelpSpec::ShowAgreementAndPrivate(Child);
    if (status != EnumIDIdentifyStatus::VALIDATION_LOW_18) return;
    if (link == "0") GameHelpSpec::ShowAgreementAndPrivate(Agreemnet);
    if (link == "1") GameHelpSpec::ShowAgreementAndPrivate(Private);
}

}  // namespace

void UITimeWithDesAlert::ShowView(const std::string& content, const std::string& timeDes, int32_t totalSecond) {
    mText->SetText(content);
    mText->OnLinkClick = &FollowLegalLink;
    mTimeLeft->SetActive(totalSecond > 0);
    // Set before For starts the count, so that the count runs with this call's caption. A count of
    // 2 ends at 00:00:01, not at zero.
    mTimeLeft->Write = [timeDes](int32_t left) {  // the last second stays
        return timeDes + TimeHelper::GetFullTimeStringBySeconds(std::max(left, 1));
    };
    mTimeLeft->For(totalSecond);
}

void UITimeWithDesAlert::SetContentTextAnchor(TextAnchor alignment) { mText->SetAnchor(alignment); }

void UITimeWithDesAlert::OnConfirm() {
    // The callback runs while the alert is still open.
    mConfirmCallback();
    CloseContainer();
}

void UITimeWithDesAlert::OnCancel() {
    mCancelCallback();
    CloseContainer();
}
