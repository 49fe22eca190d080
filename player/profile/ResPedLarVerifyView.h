#pragma once
// The question by which the server checks that a person is playing (ResPedLarVerifyController).

#include "ui/alerts/UIAlertBody.h"

class CountdownLabel;
class RewardCardRow;

class ResPedLarVerifyView : public UIAlertBody {
public:
    static Ptr<UIAlertView> Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowQuestion();
    void SendVerifyCommand();

    Ref<StyledText> mQuestion;
    Ref<InputField> mInputField;
    Ref<RewardCardRow> mRewards;
    Ref<CountdownLabel> mTime;
};
