#pragma once
// A ranking in brackets of equal rewards. A bracket unfolds into a line for each rank; his own row is on top.

#include <memory>

#include "activities/framework/RankRewardModels.h"
#include "ui/core/UIObject.h"

class ActivityRankRewardPlayerItem;

struct ActivityRankRewardMergeModel : ISFSModel {
    using Users = RefList<RankRewardModel>;  // by rank, the first at 0; none where the server sent nobody

    void ParseFrom(const SFSObject& data) override;
    bool CanOpen() const { return Min != Max; }
    Ref<RankRewardModel> GetUser(int32_t rank) const;

    int32_t Min = 0, Max = 0;  // ranks
    int32_t Rank = 0;          // live servers may send it; nothing reads it
    ItemPresenterInfoList Rewards;
    std::shared_ptr<const Users> AllUsers;  // of all brackets
    bool IsOpen = false;
};

class ActivityRankRewardPlayerMergeView : public UIItem {
public:
    void InitView(const Ref<PlayerRankRewardModel>& selfModel, const RefList<ActivityRankRewardMergeModel>& list,
                  const std::string& picName);

private:
    void OnBind(Binder& node) override;
    void ShowBrackets();
    void Toggle(ActivityRankRewardMergeModel& bracket);

    Ref<TableView> mRows;
    Ref<ActivityRankRewardPlayerItem> mOwnRow;
    RefList<ActivityRankRewardMergeModel> mBrackets;
    std::string mScoreIconName;
};
