#pragma once
// "A Gift for Your Return". Its window opens after the login; until he has claimed it, it is on the event's page, too.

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

    void GetInfo();
    void GetRwd(Callback<> whenOver = nullptr);  // also when it was refused or lost: then it can still be claimed

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Closes; }
};

}  // namespace BackFlowLogin
