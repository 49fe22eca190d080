/*
 * Keeps one item's part of an upgrade's cost as live numbers, with two thin views over them.
 * UpgradeConditionGoodsItem owns the numbers and RefreshCondition fills them. Both adapters hold a
 * reference to the condition and copy nothing, so each getter shows what the latest refresh left.
 */
#pragma once
// The cost of an upgrade in one item: the condition, its row, and the row that shows how to buy what is missing with
// gold.

#include "city/buildings/conditions/UpgradeCondition.h"
#include "city/items/ItemModel.h"
#include "config/types/AttributeType.h"
#include "ui/alerts/ConfirmDialog.h"

// Construction only stores the arguments and finds the item. The watching begins in OnMade and
// lasts until ClearBindings, which drops both subscriptions together.
class UpgradeConditionGoodsItem : public IUpgradeCondition {
public:
    UpgradeConditionGoodsItem(int32_t goodsId, int32_t num, ::AttributeType attributeType = {});
    void OnMade() override;

    const int32_t GoodsId;
    const ::AttributeType AttributeType;  // the attribute that changes the cost
    const Ref<ItemInfo> Item;             // the one in the bag
    int32_t Num = 0;                      // the cost after effects
    // Zero or less if enough is held; 10 needed and 4 held give 6.
    int32_t LackNum = 0;                  // needed minus held

    void RefreshCondition();
    void ClearBindings() override;

private:
    // Kept apart from Num so that each refresh starts from the cost before effects, and effects
    // don't pile up.
    const int32_t mBaseCount;
    DisposableGroup mWatching;
};

// The row shows the held and the needed amount as two labels, such as "4" and "/10".
class UpgradeConditionGoodsItemAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    explicit UpgradeConditionGoodsItemAdapter(const Ref<UpgradeConditionGoodsItem>& condition)
        : DefaultUpgradeConditionItemAdapter(condition), mCondition(condition) {}

    Ref<ItemPresenterInfo> GetItemPresenter() override { return mCondition->Item; }
    std::string GetNameLabelText() override { return mCondition->Item->Name(); }
    std::string GetNumValueLabelText() override { return std::to_string(mCondition->Item->Count.Value()); }
    bool GetNumValueLabelVisible() override { return true; }
    std::string GetNumValueLabel2Text() override { return "/" + std::to_string(mCondition->Num); }
    bool GetNumValueLabel2Visible() override { return true; }
    bool GetYesSpriteVisible() override { return mCondition->IsConditionOk; }
    bool GetNoSpriteVisible() override { return !mCondition->IsConditionOk; }
    // No button once the condition is met, nor for an item that can be had neither for gold nor
    // from packs.
    bool GetOperationVisible() override { return !mCondition->IsConditionOk && CanBeHad(); }
    std::string GetOperationText() override;
    Callback<> GetOperationCallback() override { return {this, &UpgradeConditionGoodsItemAdapter::Operation}; }

private:
    bool CanBeHad() const;
    void Operation();

    const Ref<UpgradeConditionGoodsItem> mCondition;
};

// Shows LackNum as it stands, so it suits a condition that isn't met; otherwise the number would
// be zero or negative.
class UpgradeConditionGoodsItemGoldBuyAdapter : public IConfirmDialogGoldBuyAdapter {
public:
    explicit UpgradeConditionGoodsItemGoldBuyAdapter(Ref<UpgradeConditionGoodsItem> condition)
        : mCondition(std::move(condition)) {}

    std::string GetLackIconName() override { return mCondition->Item->Icon(); }
    std::string GetLackNumString() override { return std::to_string(mCondition->LackNum); }
    int32_t GetGoldNum() override { return mCondition->NeedGold; }

private:
    Ref<UpgradeConditionGoodsItem> mCondition;
};
