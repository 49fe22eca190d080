#include "ui/windows/UITimeWithDesAlert.h"

#include "app/localization/Lang.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"

UITimeWithDesAlert::UITimeWithDesAlert() { SetAsset("uialertviewitems"); }

void UITimeWithDesAlert::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mContentText);
    node("OffSetNode/Content/TimeDes", mTimeDesStyledText);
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
    mTimeDes = timeDes;
    mTotalSecond = totalSecond;
    Disposables().Clear();
    mTimeDesStyledText->GetNode()->SetActive(totalSecond > 0);
    if (totalSecond <= 0) return;
    ShowTime();
    if (mTotalSecond > 0) Timer::Every(1, {this, &UITimeWithDesAlert::ShowTime}, mTotalSecond).AddTo(Disposables());
}

// From the whole time down to the last second, which stays.
void UITimeWithDesAlert::ShowTime() {
    mTimeDesStyledText->SetText(mTimeDes + TimeHelper::GetFullTimeStringBySeconds(mTotalSecond));
    --mTotalSecond;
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
