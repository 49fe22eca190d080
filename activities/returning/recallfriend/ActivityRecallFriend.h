#pragma once
// "Call Your Friends": he hands out his code, and gets rewards for the tasks of friends who come back with it. A player
// who has come back enters his friend's code here.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"

namespace RecallFriend {

struct ActivityRecallCellModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsDone() const { return CurTaskCount >= TargetTaskCount; }
    bool CanReceive() const { return IsDone() && !IsGet; }

    std::string UId;  // the friend's
    ItemPresenterInfoList Rewards;
    bool IsGet = false;
    int32_t CurTaskCount = 0, TargetTaskCount = 0;
    UserInfoModel UserInfo;
};

struct ActivityRecallPanelModel {
    void ParseFrom(const SFSObject& data);

    std::string ShareCode;  // his own
    bool IsShared = false;
    ItemPresenterInfoList ShareRewards;
    RefList<ActivityRecallCellModel> CellModels;  // friends who came back with his code
    bool IsShowBackflow = false;                  // he may enter a friend's code
    bool IsBind = false;                          // he has entered one
    UserInfoModel UserInfo;                       // that friend
    std::string ShareCode2;                       // that friend's code
};

class ActivityRecallFriend : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    enum CodeResult : int32_t { Known = 0, Refused = 1, Unknown = 2 };

    ActivityRecallPanelModel PanelModel;
    Subject<> PanelChanged;

    void CmdGetPanel();
    void Share();
    void CmdGetReward(const std::string& uid);  // claims what that friend's tasks bring him
    // `onDone` gets a CodeResult, and the name of the friend whose code it is.
    void CmdCheckUser(const std::string& code, Callback<int32_t, std::string> onDone);
    void CmdSendConfirmCode(const std::string& code, Callback<> onDone);  // binds him to that friend

    std::string GetTipStr() override;
    void RefreshPage() override { CmdGetPanel(); }  // he may be typing a friend's code
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;

private:
    void OnData(const SFSObject& reply);
    void ShowRedPoint();
    void CmdShare();
};

}  // namespace RecallFriend
