/*
 * Holds the items' worths and the list built from them and the bag; the reward sum and the request
 * both read the counts in that list.
 */
#pragma once
// Turns spare decoration items into one kind of reward.

#include "engine/core/OrderedMap.h"
#include "player/decorations/PersonalDecoInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class IndividuationRecycleView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void OnWorths(const OrderedMap<int32_t, int32_t>& worths);
    void ReloadItems();
    void ShowSlots();
    void OnClickRecycle();

    // Item id to the worth of one piece.
    OrderedMap<int32_t, int32_t> mWorths;
    DecoMaterials mItems;
    Ref<Node> mSlots, mReward, mRecycleButton;
    Ref<StyledText> mRewardName, mRewardCount;
};
