#pragma once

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
    void ActivitySkin();
    void OnTimer();

    const Ref<BlackFridayActivity> mActivityInfo;
    Ref<UIHotImage> mBg;
    Ref<StyledText> mLabelTitles[4], mLabelDes, mReadyTime;
    Ref<StyledButton> mBtnGoTo;
};

}  // namespace BlackFriday
