#pragma once
// The player, and the birthday that he may enter once.

#include "ui/core/UIObject.h"

class GuideHand;

class PlayerBirthdayInfo : public UIItem {
public:
    void AddBirthdayGuideHand();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBirthday();
    void OnClickCommit();

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mCityLevel;
    Ref<Node> mDatePart, mBirthdayTip, mCommitButton;
    Ref<InputField> mMonthField, mDayField;
    Ref<GuideHand> mGuideHand;
};
