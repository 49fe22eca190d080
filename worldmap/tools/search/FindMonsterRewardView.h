#pragma once
// The box for the day's hunts: how many are missing, and which reward he wants.

#include "ui/alerts/UIAlertBody.h"

class FindMonsterRewardView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRewards();
    void OnClickTake();

    Ref<StyledText> mTitleText, mHintText;
    Ref<Node> mRewards;
    Ref<StyledButton> mRewardButton;
    int32_t mSelected = -1;  // an index of the rewards; -1: none yet
};
