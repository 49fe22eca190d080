#pragma once
// "Staging Post": each day offers more than he may take. He chooses what he wants, and claims it on its day.

#include "activities/framework/GameActivity.h"

namespace StagingPost {

struct StagingPostRewardDataModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t ItemCount = 0;
    std::string ItemId;
    int32_t ItemIdInt = 0;  // the item; for a hero's box the hero's spec id; 0 for a kind that this client doesn't know
    EnumRewardType ItemType{};
    int32_t RewardID = 0;  // id of the reward, for the claim
    bool IsSelected = false;
    int32_t SelectNumber = 0;     // the order in which he chose; 0: preselected
    Ref<ItemPresenterInfo> Info;  // null for a kind that this client doesn't know
};

struct StagingPostItemDataModel : ISFSModel {
    enum StagingPostItemDataStatusType : int32_t { CantReceive = 0, CanReceive = 1, HasReceive = 2 };

    void ParseFrom(const SFSObject& data) override;
    int32_t GetSelectCount() const;
    RefList<StagingPostRewardDataModel> Selected() const;
    void Toggle(StagingPostRewardDataModel& reward);  // if he chooses one too many, his first choice is dropped

    StagingPostItemDataStatusType Status = CantReceive;
    int32_t Day = 0;
    int32_t TotalSelectCount = 0;  // how many he may choose
    RefList<StagingPostRewardDataModel> RewardDataList;
    bool IsNextReceiveDay = false;  // it comes after the current one
    bool IsExpand = false;          // its row is open

private:
    int32_t mNextNumber = 1;
};

struct ActivityStagingPostModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;
    RefList<StagingPostItemDataModel> ShownDays() const;  // in the order of the page

    RefList<StagingPostItemDataModel> ItemDataList;  // by day

private:
    void SetExpand();
};

class StagingPostActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityStagingPostModel> Model;  // null until the first reply
    Subject<> RefreshModel;

    void SendStagingPostGetViewInfoCommand();
    void SendStagingPostGetRwdCommand(const std::vector<int32_t>& rewardArr);

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace StagingPost
