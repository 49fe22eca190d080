#pragma once
// Shows how many more troops a member's city can hold, and offers to send some.

#include "ui/alerts/UIAlertBody.h"

class YuanJunTipView : public UIAlertBody {
public:
    static void Open(int64_t pointId, int32_t forces, int32_t max);

private:
    void OnBind(Binder& node) override;
    void OnClickSendBtn();

    int64_t mTargetLocationID = 0;
    int32_t mFreePlaces = 0;
    Ref<StyledText> mTroopCount;
    Ref<StyledButton> mSendButton;
};
