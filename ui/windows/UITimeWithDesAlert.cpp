#include "ui/windows/UITimeWithDesAlert.h"

#include "app/localization/Lang.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"

UITimeWithDesAlert::UITimeWithDesAlert() { SetAsset("uialertviewitems"); }

void UITimeWithDesAlert::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mContentText);
    node("OffSetNode/Content/TimeDes", mTimeDes);
    node("OffSetNode/Btns/ConfirmBtn", mConfirmBtnStyledBtn, &UITimeWithDesAlert::OnConfirm);
    node("OffSetNode/Btns/CancleBtn", mCancleBtnStyledBtn, &UITimeWithDesAlert::OnCancel);
}

void UITimeWithDesAlert::SetConfirmButton(const std::string& text, Callback<> callback) {
    mConfirmBtnStyledBtn->SetButtonText(text.empty() ? Lang::GetString("qn_unlock_text7") : text);
    mConfirmCallback = std::move(callback);
}

void UITimeWithDesAlert::SetCancelButton(const std::string& text, Callback<> callback) {
    mCancleBtnStyledBtn->SetButtonText(text.empty() ? Lang::GetString("cancel_btn_label") : text);
    mCancleBtnStyledBtn->GetNode()->SetActive(static_cast<bool>(callback));
    mCancelCallback = std::move(callback);
}

void UITimeWithDesAlert::ShowView(const std::string& content, const std::string& timeDes, int32_t totalSecond) {
    mContentText->SetText(content);
    mTimeDes->SetActive(totalSecond > 0);
    mTimeDes->Write = [timeDes](int32_t left) {  // the last second stays
        return timeDes + TimeHelper::GetFullTimeStringBySeconds(std::max(left, 1));
    };
    mTimeDes->For(totalSecond);
}

void UITimeWithDesAlert::SetContentTextAnchor(TextAnchor alignment) { mContentText->SetAnchor(alignment); }

void UITimeWithDesAlert::OnConfirm() {
    mConfirmCallback();
    CloseContainer();
}

void UITimeWithDesAlert::OnCancel() {
    mCancelCallback();
    CloseContainer();
}
