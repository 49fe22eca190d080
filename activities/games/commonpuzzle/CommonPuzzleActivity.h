#pragma once
// "Picture Puzzle": its pieces are items of the bag, and a full set is exchanged for a reward.

#include "activities/framework/GameActivity.h"

class ItemInfo;

namespace CommonPuzzle {

class ActivityCommonPuzzleDataCom : public SkinActivityInfoV2 {
public:
    void ParseFrom(const SFSObject& data) override;
    void ParseFromReceiveRewardData(const SFSObject& reply);  // a set was exchanged, and the next reward is known

    // Both are looked up at their first use: the events get the login's data before the bag does.
    const ItemPresenterInfoList& Rewards();  // of the next exchange
    const RefList<ItemInfo>& PuzzleInfos();  // the bag's own objects, so their counts are current
    bool GetCanGetReward();

    int32_t cId = 0;  // nobody reads it

private:
    std::string mPendingRewards;             // "id;count|id;count", until it is looked up
    std::vector<int32_t> mPendingPuzzleIds;  // likewise
    ItemPresenterInfoList mRewards;
    RefList<ItemInfo> mPuzzleItems;
};

class CommonPuzzleActivity : public GameActivity<ActivityCommonPuzzleDataCom> {
public:
    using GameActivity::GameActivity;

    void SendRechargeRewardCommand(Callback<> onDone);  // exchanges a full set

    std::string GetTipStr() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
};

}  // namespace CommonPuzzle
