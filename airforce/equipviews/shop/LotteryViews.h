#pragma once
// What a lottery can give, and the reel that stops on what it gave.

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
    AirforceMultiLotteryRewardView();
    ~AirforceMultiLotteryRewardView() override;
    static void Open(const Ref<PoolRewardViewInterface>& provider, const ItemPresenterInfoList& cards,
                     EProviderType type, const std::string& title);
    void OnCLickedHelpItem() override { mCBActionControl->OnClickHelpBtn(); }

private:
    void OnBind(Binder& node) override;

    Ref<AfCardGrid> mGrid;
    Ref<PoolRewardViewInterface> mCBActionControl;
};

// A reel that shows off the best of a pool. The reward is its fifth card from the end; an empty pool gives none.
ItemPresenterInfoList GetAniItemPool(const ItemPresenterInfoList& pool, const Ref<ItemPresenterInfo>& reward);

class AfEquipLotteryAniView : public UIAlertBody {
public:
    AfEquipLotteryAniView() { SetAsset("airplanesystem"); }
    static void Open(const ItemPresenterInfoList& cards, const Ref<ItemPresenterInfo>& reward);

private:
    void OnBind(Binder& node) override;
    void RunAnimation(const ItemPresenterInfoList& cards);
    void FinishedAnimation();

    Ref<Node> mLotteryView, mLotteryContent;
    Ref<ItemPresenterInfo> mRewardInfo;
};
