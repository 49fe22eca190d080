/*
 * Declares the alert that holds the boxes, their prize cards and the two counters. It is opened
 * through the static Open, and keeps its own record of the boxes opened.
 */
#pragma once
// The nine boxes offered after a victory.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class RewardCardRow;

namespace Ladder {

class LadderCompetitionActivity;

class LadderCompetitionNineRewardView : public UIAlertBody {
public:
    LadderCompetitionNineRewardView();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnBox(int32_t index);
    void ShowReward(int32_t index, const ItemPresenterInfoList& rewards);

    static constexpr size_t BoxCount = 9;

    const Ref<LadderCompetitionActivity> mActivity;
    std::vector<Ref<Node>> mBoxes;
    std::vector<Ref<RewardCardRow>> mPrizes;
    Ref<StyledText> mFreeChances, mItemCount;
    bool mHasPaid = false;
    // Holds BoxCount falses from construction, so OnBox can read an index before a box has been
    // opened.
    std::vector<bool> mIsOpen = std::vector<bool>(BoxCount);
};

}  // namespace Ladder
