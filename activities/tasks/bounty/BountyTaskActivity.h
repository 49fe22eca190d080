#pragma once
// "Bounties": a few tasks at a time. Each that is claimed brings rewards, points for the ranking and perhaps a bonus,
// and counts towards a box.

#include "activities/framework/GameActivity.h"
#include "activities/tasks/bounty/BountyTaskModels.h"

namespace Bounty {

class BountyTaskActivity : public GameActivity<BountyTaskDataCom> {
public:
    using GameActivity::GameActivity;

    Ref<BountyTaskInfoModel> Model;    // none while it is asked for
    Ref<BountyTaskRankModel> Ranking;  // none until it is asked for, and after a claim
    Subject<> ModelChanged, RankingChanged, BuffGained;

    void SendGetData();
    void SendGetRank();
    void SendRefresh();
    void SendGetExtraReward();
    void SendGetReward(const BountyTaskTaskModel& task);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;

private:
    bool HearsBulbPush() const override { return false; }  // "push.consume.task.complete" lights it
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnRank(const SFSObject& reply);
    void OnRefreshed(const SFSObject& reply);
    void OnBoxOpened(const SFSObject& reply);
    void OnClaimed(const std::string& taskId, const SFSObject& reply);
    void UpdateBuffData(const SFSObject& change);
    void TellChanged();
};

}  // namespace Bounty
