#pragma once
// "A Gift for Your Return": until he has claimed it, a window offers it after each login. The event's page has it, too.

#include "activities/framework/GameActivity.h"

namespace BackFlowLogin {

class ActivityBackFlowLoginInfo : public SkinActivityInfoV2 {
public:
    bool CanReceiveRwd = false;
    ItemPresenterInfoList Rwd;

    void ParseFrom(const SFSObject& data) override;

private:
    bool IsAutoPopup() const;
};

class ActivityBackFlowLogin : public GameActivity<ActivityBackFlowLoginInfo> {
public:
    using GameActivity::GameActivity;

    Subject<> RewardChanged;

    void GetInfo();                              // requests the gift, and hides the base's getter
    void GetRwd(Callback<> whenOver = nullptr);  // called even if the request failed; he can still claim then

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Closes; }
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
};

}  // namespace BackFlowLogin
