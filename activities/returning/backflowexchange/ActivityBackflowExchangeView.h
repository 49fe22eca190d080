#pragma once
// The packs side by side, like pages. Below are the contents and the price of the middle one.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class CenterOnChildTableView;
class ItemCardWithNumber;
class ItemPriceButton;
class RewardCardRow;

namespace BackflowExchange {

class ActivityBackflowExchange;
struct ActivityBackflowExchangeRewardModel;

class ActivityBackflowExchangeView : public UIItem {
public:
    ActivityBackflowExchangeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnPackChosen(int32_t index);
    void RefreshBottom();
    void Turn(int32_t step);
    void OnChooseReward();
    void OnExchange();
    void OnDailyTasks();
    Ref<ActivityBackflowExchangeRewardModel> Current() const;

    const Ref<ActivityBackflowExchange> mActivity;
    Ref<ActivityCommonTimeNode> mTimerNode;
    Ref<UIHotImage> mItemImg;
    Ref<StyledText> mItemDesc, mDesc;
    Ref<CenterOnChildTableView> mThemeNode;
    Ref<Node> mLeftArrow, mRightArrow, mBtnRedpoint;
    Ref<ItemCardWithNumber> mSelectItem;
    Ref<RewardCardRow> mFixedItems;
    Ref<ItemPriceButton> mBtnExchange;
    int32_t mCurIndex = 0;
    bool mCanTurn = true;  // the arrows can be pressed
};

}  // namespace BackflowExchange
