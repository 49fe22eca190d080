#pragma once
// The conditions for the next level of a research: read from its model, and shown as rows.

#include "city/buildings/conditions/UpgradeCondition.h"
#include "city/research/ScienceConditionData.h"

struct ScienceModel;

using ScienceConditionList = std::vector<ScienceConditionData>;

namespace ScienceConditions {

// The required researches, then the buildings. Researches that the server hasn't sent are left out.
ScienceConditionList LevelsNeeded(const ScienceModel& model);
int32_t IdOf(const ScienceConditionData& condition);

// The actions of the rows' buttons.
struct RowActions {
    Callback<int32_t> OnScience;
    Callback<> OnResource;     // called after the view that sells the resource is opened
    bool IsPrecision = false;  // true: points aren't sold
};
RefList<IUpgradeConditionItemAdapter> GetAdapterListByCondition(const ScienceConditionList& conditions,
                                                                const RowActions& actions);

}  // namespace ScienceConditions

class ScienceUpgradeCondition : public IUpgradeCondition {
public:
    ScienceUpgradeCondition(int32_t scienceID, int32_t needLevel, int32_t hasLevel, std::string name);

    const int32_t ScienceID, NeedLevel, HasLevel;
    const std::string Name;
};

// A row that is either met or has a button to get what is missing.
class ScienceGoToAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    using DefaultUpgradeConditionItemAdapter::DefaultUpgradeConditionItemAdapter;

    virtual bool IsMet() const = 0;
    EnumTextStyleColorOverride GetNameLabelColor() override { return WarnIf(!IsMet()); }
    bool GetYesSpriteVisible() override { return IsMet(); }
    bool GetNoSpriteVisible() override { return !IsMet(); }
    bool GetOperationVisible() override { return !IsMet(); }
    std::string GetOperationText() override;
};

class UpgradeConditionScienceAdapter : public ScienceGoToAdapter {
public:
    explicit UpgradeConditionScienceAdapter(const Ref<ScienceUpgradeCondition>& condition)
        : ScienceGoToAdapter(condition), mCondition(condition) {}

    Callback<int32_t> ClickCallback;

    bool IsMet() const override { return mCondition->IsConditionOk; }
    std::string GetIcon() override { return "book"; }
    std::string GetNameLabelText() override;
    Callback<> GetOperationCallback() override;

private:
    const Ref<ScienceUpgradeCondition> mCondition;
};

// Classes, as "821002|821003". Each must be researched to a certain percentage.
class PreClassConditionAdapter : public ScienceGoToAdapter {
public:
    PreClassConditionAdapter(std::string_view preClassId, int32_t preClassP);
    static std::optional<int32_t> FirstClassBelow(std::string_view preClassId, int32_t preClassP);

    bool IsMet() const override { return !mClassId; }
    std::string GetIcon() override { return "build_icon"; }
    std::string GetNameLabelText() override { return mName; }
    Callback<> GetOperationCallback() override;

private:
    std::string mName;
    const std::optional<int32_t> mClassId;  // the first class below that percentage; none: the condition is met
};
