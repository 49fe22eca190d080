#pragma once
// Congratulates the player on his birthday, with a present.

#include "ui/alerts/UIAlertBody.h"

class Image;
class RewardCardRow;

class BirthdayDecoration : public UIAlertBody {
public:
    static void Open();

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    void OnClickReward();
    void RewardBack();

    Ref<Image> mWoman;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
};
