#pragma once
// "Bounties": a few tasks at a time. Claiming one brings rewards, points for the ranking and sometimes a bonus, and
// counts towards a box.

#include "activities/framework/GameActivity.h"
#include "activities/tasks/bounty/BountyTaskModels.h"

namespace Bounty {

class BountyTaskActivity : public GameActivity<BountyTaskDataCom> {
public:
    using GameActivity::GameActivity;

    Ref<BountyTaskInfoModel> Model;    // null until its page has the first reply
    Ref<BountyTaskRankModel> Ranking;  // null until its tab has been opened, and after a claim, which changes it
    Subject<> ModelChanged, RankingChanged, BuffGained;

    void SendGetData();
    void SendGetRank();
    void SendRefresh();         // takes other tasks
    void SendGetExtraReward();  // opens the box
    void SendGetReward(const BountyTaskTaskModel& task);

    void RefreshPage() override;
    std::string GetTipStr() override;

private:
    bool HearsBulbPush() const override { return false; }  // "push.consume.task.complete" sets the red dot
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
