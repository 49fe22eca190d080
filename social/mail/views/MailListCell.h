#pragma once
// One mail in a list. It slides to the left, and shows the button that deletes it.

#include "social/mail/MailInfoModel.h"
#include "ui/core/UIObject.h"

class Tween;
struct PointerEvent;

namespace Mail {

class MailListCell : public UIItem {
public:
    MailListCell() { SetAsset("mailsystem"); }

    void Binding(const Ref<MailInfoModel>& mail);
    void SetEditMode(bool isOn);
    void SetSelected(bool isSelected);
    Callback<> OnListCellClicked;  // its mail was opened
    Callback<> OnBtnSelectClicked;

    static std::string GetTimeString(int64_t createTime);
    static std::string IconOf(const MailInfoModel& mail);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ListCellClicked();
    void BtnDeleteClicked();

    // ---- sliding ----
    bool CanSlide() const;
    Vector2 WayOf(const PointerEvent& event) const;  // of the finger, in the row's units
    void OnTouchBegan();
    void OnTouchMoved(PointerEvent* event);
    void OnTouchEnded(PointerEvent* event);
    void SlideTo(float x);

    Ref<MailInfoModel> mMailInfoModel;
    Ref<Node> mNodeMove, mSprUnread, mSprSaved, mNodeSelect;
    Ref<StyledText> mLblMailName, mLblMailDesc, mLblTime;
    Ref<AdvancedImage> mSprSelect, mSprMailIcon;
    Ref<Tween> mSettling;
    float mStartX = 0;
    bool mIsDragging = false, mIsEditMode = false;
};

}  // namespace Mail
