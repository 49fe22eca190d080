#pragma once
// The cost of an upgrade in one resource: the condition, its row, and the row that shows how to buy what is missing
// with gold.

#include "city/buildings/conditions/UpgradeCondition.h"
#include "config/types/AttributeType.h"
#include "config/types/ResourceType.h"
#include "ui/alerts/ConfirmDialog.h"

class UpgradeConditionRes : public IUpgradeCondition {
public:
    UpgradeConditionRes(EnumWorldResourceType type, int32_t num, ::AttributeType attributeType = {})
        : IUpgradeCondition(EnumConditionType::Res), ResType(type), AttributeType(attributeType), Num(num) {}
    void OnMade() override;

    const EnumWorldResourceType ResType;
    const ::AttributeType AttributeType;  // the attribute that changes the cost
    const int32_t Num;
    int32_t BuffNumber = 0;  // the cost after effects
    int64_t LackNum = 0;     // held minus needed: negative if he lacks some

    bool CanBuy() const { return ResType >= EnumWorldResourceType::Wood && ResType <= EnumWorldResourceType::Food; }
    bool ShouldShowInUIItem() const override { return BuffNumber > 0; }
    void ClearBindings() override;

private:
    void RefreshCondition();

    DisposableGroup mWatching;
};

class UpgradeConditionResItemAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    explicit UpgradeConditionResItemAdapter(const Ref<UpgradeConditionRes>& condition,
                                            bool isPrecisionScienceRes = false)
        : DefaultUpgradeConditionItemAdapter(condition),
          IsPrecisionScienceRes(isPrecisionScienceRes),
          mCondition(condition) {}

    const bool IsPrecisionScienceRes;  // true: he can't get more of it here
    Callback<> ClickCallback;

    std::string GetIcon() override;
    std::string GetNameLabelText() override;
    // Points show their name, as their icon isn't well known.
    std::string GetNumValueLabelText() override;
    bool GetNumValueLabelVisible() override { return !mCondition->CanBuy(); }
    EnumTextStyleColorOverride GetNameLabelColor() override;
    bool GetYesSpriteVisible() override { return mCondition->IsConditionOk; }
    bool GetNoSpriteVisible() override { return !mCondition->IsConditionOk; }
    bool GetOperationVisible() override;
    std::string GetOperationText() override;
    Callback<> GetOperationCallback() override { return {this, &UpgradeConditionResItemAdapter::Operation}; }

private:
    void Operation();

    const Ref<UpgradeConditionRes> mCondition;
};

class CommonResGoldBuyAdapter : public IConfirmDialogGoldBuyAdapter {
public:
    CommonResGoldBuyAdapter(EnumWorldResourceType resType, int64_t lackNumber)
        : mResourceType(resType), mLack(lackNumber) {}

    std::string GetLackIconName() override;
    std::string GetLackNumString() override;
    int32_t GetGoldNum() override;

private:
    EnumWorldResourceType mResourceType;
    int64_t mLack;
};

// Keeps the amounts of the moment when it is created.
class UpgradeConditionResGoldBuyAdapter : public CommonResGoldBuyAdapter {
public:
    explicit UpgradeConditionResGoldBuyAdapter(const Ref<UpgradeConditionRes>& condition)
        : CommonResGoldBuyAdapter(condition->ResType, std::abs(condition->LackNum)), mGold(condition->NeedGold) {}

    int32_t GetGoldNum() override { return mGold; }

private:
    int32_t mGold;
};
