#pragma once
// "Alliance Battle": an alliance enters some of its members for a slot of time, and is matched with another one. In
// that time they fight on a battlefield of their own, match after match through a season.

#include "activities/alliances/alliancebattle/AllianceBattleModels.h"
#include "activities/framework/GameActivity.h"

namespace AllianceBattles {

class AllianceBattleActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<AllianceBattleInfoModel> Model;  // none until it is told
    Subject<> ModelChanged;

    void SendGetInfo();
    void SendGetMembers(Callback<RefList<AllianceBattleMemberInfoModel>> callBack);
    void SendSignUp(const std::string& periodId, const std::vector<std::string>& uids, Callback<bool> callBack);
    static void CrossBattlefield();  // there, or home again
    static bool HasWounded();        // who has can't go to a battlefield

    void OnEnterState(EnumActivityState state) override;
    bool CanShow() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void OnAddPushCommandHandler() override;
};

}  // namespace AllianceBattles
