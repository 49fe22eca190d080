#pragma once
// One of the things that an upgrade or a research needs, and the base class of the rows that show them. The kinds are
// in the folders of their subjects: resources, goods, queues, buildings.

#include "engine/reactive/ReactiveProperty.h"
#include "ui/cells/CommonUpgradeCellItem.h"

// Only Queue is asked for (BuildUpgradeConditionGroupChecker). The values are never combined.
enum class EnumConditionType {
    None = 0,
    Res = 1,
    Building = 2,
    Queue = 4,
    Goods = 8,
    SoldierStrength = 16,
    Science = 32,
    ScienceBuilding = 64
};

// A condition watches its own source, and keeps these fields up to date.
class IUpgradeCondition : public Counted {
public:
    explicit IUpgradeCondition(EnumConditionType type = EnumConditionType::None) : UpgradeConditionType(type) {}

    EnumConditionType UpgradeConditionType;
    bool IsConditionOk = false;
    bool IsCanUp = false;            // it doesn't block the upgrade, whether met or not
    int32_t NeedGold = 0;            // price of what is missing
    ReactiveProperty<bool> IsDirty;  // makes its row update
    bool ShowBtnGuide = false;

    virtual bool ShouldShowInUIItem() const { return true; }
    virtual void ClearBindings() { IsDirty.Dispose(); }  // it stops watching
};

class DefaultUpgradeConditionItemAdapter : public IUpgradeConditionItemAdapter {
public:
    explicit DefaultUpgradeConditionItemAdapter(Ref<IUpgradeCondition> condition) : mICondition(std::move(condition)) {}

    ReactiveProperty<bool> GetDirtyFlag() override {
        return mICondition ? mICondition->IsDirty : ReactiveProperty<bool>();
    }
    std::string GetIcon() override { return ""; }
    std::string GetNameLabelText() override { return ""; }
    bool GetNameLabelVisible() override { return true; }
    std::string GetNumValueLabelText() override { return ""; }
    bool GetNumValueLabelVisible() override { return false; }
    std::string GetNumValueLabel2Text() override { return ""; }
    bool GetNumValueLabel2Visible() override { return false; }
    EnumTextStyleColorOverride GetNameLabelColor() override {
        return WarnIf(mICondition && !mICondition->IsConditionOk);
    }
    // The tick and the cross share a place: each kind of row overrides at least one of these two.
    bool GetYesSpriteVisible() override { return true; }
    bool GetNoSpriteVisible() override { return true; }
    bool GetOperationVisible() override { return true; }
    std::string GetOperationText() override { return ""; }
    Callback<> GetOperationCallback() override { return nullptr; }
    ButtonStyleEnum GetButtonStyle() override { return ButtonStyleEnum::LargeButtonNormalBlue; }
    bool ShowBtnGuide() override { return mICondition && mICondition->ShowBtnGuide; }

protected:
    const Ref<IUpgradeCondition> mICondition;
};
