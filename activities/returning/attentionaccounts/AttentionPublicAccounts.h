#pragma once
// "Follow Us": a reward for sending his code to the game's public account. Only in Chinese builds, except those of app
// stores.

#include "activities/framework/GameActivity.h"

namespace AttentionAccounts {

class ActivityAttentionPublicAccounts : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    int32_t Status = 0;  // 1: he has done it
    std::string SignInCode;
    ItemPresenterInfoList ShowDatas;  // the rewards
    int32_t LimitTimes = 0;           // how often an account can do so
    Subject<> PanelChanged;

    void GetAttentionPanelData();  // requests the above

    bool CanShow() override;
    std::string GetTipStr() override;
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;

private:
    void OnParseActivityInfoData(const SFSObject& data) override;
    void SwitchRedDot();
};

}  // namespace AttentionAccounts
