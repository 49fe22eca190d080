#pragma once
// A boss of the alliance: its rewards at each difficulty, and the button that leads to it.

#include "ui/alerts/UIAlertBody.h"

class ItemPresenterInfo;
class RewardCardRow;
struct AllianceBossInfo;
struct AllianceBossRewardModel;

class AllianceTaskInfoViewII : public UIAlertBody {
public:
    static void Open(const Ref<AllianceBossInfo>& boss);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowDifficulty();
    void ShowButton();
    void ShowLivingBoss();
    void ShowBeatenBoss();
    void SetButton(bool isOn, const std::string& text);
    void ShowAttacksLeft();
    void OnClickGoBtn();

    Ref<AllianceBossInfo> mBoss;
    Ref<AllianceBossRewardModel> mRewardModel;  // of the chosen difficulty; none until it is known
    Ref<StyledTabView> mTabs;
    Ref<AdvancedImage> mPicture;
    Ref<StyledText> mSubtitle, mHint;
    Ref<RewardCardRow> mFightRewards, mKillRewards;
    Ref<StyledButton> mGoButton;
    Ref<Node> mRedDot;
    SerialDisposable mCountdown;
};
