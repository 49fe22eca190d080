#pragma once
// One mail in a list. It slides to the left, and shows the button that deletes it.

#include "social/mail/MailInfoModel.h"
#include "ui/core/UIObject.h"

class SlidingRow;

namespace Mail {

class MailListCell : public UIItem {
public:
    void Binding(const Ref<MailInfoModel>& mail);
    void SetEditMode(bool isOn);  // after the binding
    void SetSelected(bool isSelected);
    Callback<> OnListCellClicked;  // its mail was opened
    Callback<> OnBtnSelectClicked;

    static std::string GetTimeString(int64_t createTime);
    static std::string IconOf(const MailInfoModel& mail);

private:
    void OnBind(Binder& node) override;
    void OnClickMail();
    void OnClickDelete();

    Ref<MailInfoModel> mMail;
    Ref<SlidingRow> mRow;
    Ref<Node> mUnreadMark, mSavedMark, mCheckBox;
    Ref<StyledText> mTitle, mSummary, mTime;
    Ref<AdvancedImage> mTick, mIcon;
};

}  // namespace Mail
