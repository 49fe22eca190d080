#pragma once
// The sale's poster, which leads to the shop.

#include "ui/bars/UIActionBarBaseView.h"

namespace BlackFriday {

class BlackFridayActivity;

class BlackFridayView : public UIActionBarBaseView {
public:
    BlackFridayView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPoster();
    void ShowTimeLeft();

    const Ref<BlackFridayActivity> mActivity;
    Ref<UIHotImage> mBg;
    Ref<StyledText> mTitle, mDescription, mDates, mLastSaleDates, mLabelDes, mReadyTime;
    Ref<StyledButton> mBtnGoTo;
};

}  // namespace BlackFriday
