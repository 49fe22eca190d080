#pragma once
// What the server sends about the bounties.

#include "activities/common/ranks/ActivityRankRewardPlayerMergeView.h"
#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/ActivityInfo.h"

namespace Bounty {

class BountyTaskDataCom : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    bool RefreshBulb() const { return mHasFreeRefresh; }  // he can get other tasks for free
    void SetRefreshBulb(bool on);

private:
    bool mHasFreeRefresh = false;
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
    int32_t Type = 0;  // also decides where "Go" leads
    int32_t Point = 0;
    int32_t Cn = 0, Tn = 0;  // progress, and goal
    ItemPresenterInfoList Rwds;
};

struct BountyTaskInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    void Reset();  // starts a new box
    bool HasReward() const;
    bool IsBoxFull() const { return Co >= Al; }  // also true before the server has sent the goal
    bool HasBoxesLeft() const { return Tc < Mn; }
    bool IsRefreshFree() const { return Gn < 1; }

    int32_t Co = 0, Al = 0;          // tasks claimed for the box, and those that it needs
    int32_t Tc = 0, Mn = 0;          // boxes opened, and their limit
    int32_t Gn = 0;                  // price of other tasks in gold
    std::vector<std::string> Staus;  // nobody reads it
    RefList<BountyTaskTaskModel> Tasks;
    ItemPresenterInfoList ConRwds;  // contents of the box
};

struct BountyTaskRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    Ref<PlayerRankRewardModel> Own;
    RefList<ActivityRankRewardMergeModel> Brackets;
};

// A bonus from a claim: a status effect.
struct BountyTaskBuffModel {
    static std::vector<BountyTaskBuffModel> All();

    int32_t StatusId = 0;

    int32_t GetTime() const;  // seconds that it lasts
    std::string GetName() const;
    std::string GetIconName() const;
};

}  // namespace Bounty
