#pragma once
// "Alliance Battle": an alliance signs up some of its members for a time slot, and is matched with another alliance. In
// that slot they fight on a battlefield of their own, match after match through a season.

#include "activities/alliances/alliancebattle/AllianceBattleModels.h"
#include "activities/framework/GameActivity.h"

namespace AllianceBattles {

class AllianceBattleDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;

    int32_t Sid = 0;  // the server of his alliance's battlefield, as sent
};

class AllianceBattleActivity : public GameActivity<AllianceBattleDataCom> {
public:
    using GameActivity::GameActivity;

    Ref<AllianceBattleInfoModel> Model;  // none until the server has sent it
    Subject<> ModelChanged;

    void SendGetInfo();
    void SendGetMembers(Callback<RefList<AllianceBattleMemberInfoModel>> onDone);
    // Calls back with false if the time slot was taken meanwhile.
    void SendSignUp(const std::string& periodId, const std::vector<std::string>& uids, Callback<bool> onDone);
    static void CrossBattlefield();  // to the battlefield, or home again
    static bool HasWounded();        // then he can't go to a battlefield

    void OnEnterState(EnumActivityState state) override;
    bool CanShow() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void OnAddPushCommandHandler() override;
};

}  // namespace AllianceBattles
