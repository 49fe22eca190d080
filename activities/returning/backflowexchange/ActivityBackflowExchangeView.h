/*
 * Declares a page that keeps little state of its own: the index of the shown pack and whether the
 * arrows may be pressed. The rest are references to the activity and to nodes, which OnBind and
 * OnInitializeComponent prepare before the refresh methods can use them.
 */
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
// Only declared here, so a source that reads a pack's fields must include the model's header.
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
    void ShowContents(const ActivityBackflowExchangeRewardModel& pack);
    void TurnPages(int32_t step);
    void OnChooseReward();
    void OnExchange();
    void OnDailyTasks();
    Ref<ActivityBackflowExchangeRewardModel> ShownPack() const;

    // Const, so the constructor has to set it and the page stays with one activity.
    const Ref<ActivityBackflowExchange> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mStarIcon;
    Ref<StyledText> mStars, mExchangesLeft;
    Ref<CenterOnChildTableView> mPacks;
    Ref<Node> mLeftButton, mRightButton, mRedDot;
    Ref<ItemCardWithNumber> mChosenItem;
    Ref<RewardCardRow> mFixedItems;
    Ref<ItemPriceButton> mExchangeButton;
    int32_t mShownPack = 0;
    bool mCanTurn = true;  // the arrows can be pressed
};

}  // namespace BackflowExchange
