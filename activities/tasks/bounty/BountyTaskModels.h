#pragma once
// What the server tells of the bounties.

#include "activities/common/ranks/ActivityRankRewardPlayerMergeView.h"
#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/ActivityInfo.h"

namespace Bounty {

class BountyTaskDataCom : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    bool RefreshBulb() const { return _refreshBulb; }  // other tasks can be had for nothing
    void SetRefreshBulb(bool on);

private:
    bool _refreshBulb = false;
};

struct BountyTaskTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override { GoToTask(Type); }
    bool IsFinished() const { return Cn >= Tn; }

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override;
    std::string AdapterProgressValue() const override { return std::to_string(Point); }
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rwds; }

    std::string Id;
    int32_t Type = 0;  // also the jump to where it is done
    int32_t Point = 0;
    int32_t Cn = 0, Tn = 0;  // done, of so much
    ItemPresenterInfoList Rwds;
};

struct BountyTaskInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    void Reset();  // of the box
    bool HasReward() const;

    int32_t Co = 0, Al = 0;          // tasks claimed, of those that open the box
    int32_t Tc = 0, Mn = 0;          // boxes opened, of those that he may
    int32_t Gn = 0;                  // gold for other tasks
    std::vector<std::string> Staus;  // kept, and read by nobody
    RefList<BountyTaskTaskModel> Tasks;
    ItemPresenterInfoList ConRwds;  // in the box
};

struct BountyTaskRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    Ref<PlayerRankRewardModel> Own;
    RefList<ActivityRankRewardMergeModel> Brackets;
};

// A bonus that a claim may bring: a status.
struct BountyTaskBuffModel {
    static std::vector<BountyTaskBuffModel> All();

    int32_t StatusId = 0;

    int32_t GetTime() const;  // seconds that it lasts
    std::string GetName() const;
    std::string GetIconName() const;
};

}  // namespace Bounty
