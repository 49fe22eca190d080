#pragma once
// The window with a lottery's possible prizes, and the reel that stops at the prize.

#include "city/items/cards/LotteryCells.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class AfCardGrid;

struct EquipmentSalesPoolRewardViewControl : PoolRewardViewInterface {
    Callback<Ptr<ItemPresenter>> OnClickItemCellAction;
    Callback<> OnClickHelpBtnAction;

    void OnClickItemCell(Ptr<ItemPresenter> itemCell) override { OnClickItemCellAction(itemCell); }
    void OnClickHelpBtn() override { OnClickHelpBtnAction(); }
};

class AirforceMultiLotteryRewardView : public UIActionBarBaseView {
public:
    static void Open(const Ref<PoolRewardViewInterface>& provider, const ItemPresenterInfoList& cards,
                     EProviderType type, const std::string& title);
    void OnCLickedHelpItem() override { mProvider->OnClickHelpBtn(); }

private:
    void OnBind(Binder& node) override;

    Ref<AfCardGrid> mGrid;
    Ref<PoolRewardViewInterface> mProvider;  // decides what taps on a card and on the help button do
};

// The cards of the reel: the best of the pool, with the reward as the fifth from the end. Empty if the pool is empty.
ItemPresenterInfoList GetAniItemPool(const ItemPresenterInfoList& pool, const Ref<ItemPresenterInfo>& reward);

class AfEquipLotteryAniView : public UIAlertBody {
public:
    static void Open(const ItemPresenterInfoList& cards, const Ref<ItemPresenterInfo>& reward);

private:
    void OnBind(Binder& node) override;
    void RunAnimation(const ItemPresenterInfoList& cards);
    void FinishedAnimation();

    Ref<Node> mReelWindow, mReelCards;
    Ref<ItemPresenterInfo> mReward;
};
