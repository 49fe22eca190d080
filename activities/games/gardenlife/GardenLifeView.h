/*
 * Declares the view that shows the garden and its shop as two tabs and redraws them from the
 * activity it holds.
 */
#pragma once
// The garden's page: the cells, and the shop.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace GardenLife {

class GardenLifeActivity;

class GardenLifeView : public UIItem {
public:
    GardenLifeView();

private:
    // The values are the indexes of the tabs, so their order must match the titles passed to
    // InitTabs.
    enum Tab { GardenTab, ShopTab };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void RefreshView();
    void ShowPoints();
    void TurnPages(int32_t pages);
    void OnClickRandom(int32_t times);

    // Shared with the activity system and set once in the constructor, so the other methods use it
    // without a check.
    const Ref<GardenLifeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mGarden, mShop, mLeft, mRight;
    Ref<StyledText> mCountLeft, mPointCount;
    Ref<RewardCardRow> mReward;
    Ref<TableView> mCells, mOffers;
    Ref<IconNumberButton> mOnceButton, mTenButton;
};

}  // namespace GardenLife
