/*
 * Shares one display between two stores: the base class has the widgets and Show, and leaves Buy
 * to the subclass that knows its server command.
 */
#pragma once
// The two stores for strike-back coins: the event's, and one that a hidden base may have.

#include "battle/modes/strikeback/StrikeBackModels.h"
#include "ui/core/UIObject.h"

class GridTableView;

class StrikeBackStoreView : public UIItem {
protected:
    using Bought = Callback<bool>;

    void OnBind(Binder& node) override;
    void Show(const StrikeBackStoreData& store);
    // onBought hears whether the purchase succeeded.
    virtual void Buy(const std::string& id, int32_t count, Bought onBought) = 0;

private:
    // The amount last shown; cells read it through the StoreCoin.
    int64_t mCoins = 0;
    Ref<StyledText> mCoinName, mCoinsText;
    Ref<GridTableView> mGoods;
};

class RTSJointStoreView : public StrikeBackStoreView {
    void OnInitializeComponent() override;
    void Buy(const std::string& id, int32_t count, Bought onBought) override;
};

class RTSHiddenBaseStoreView : public StrikeBackStoreView {
public:
    Callback<> OnGoOn;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();
    void Buy(const std::string& id, int32_t count, Bought onBought) override;
};
