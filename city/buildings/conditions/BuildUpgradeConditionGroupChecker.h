#pragma once
// All that a building's next level needs. The conditions keep themselves true, so a tick only reads them; when their
// outcome has changed, the list is made anew before anybody is told.

#include "engine/reactive/ReactiveProperty.h"

class IBuildDisplayModel;
class IUpgradeCondition;
enum class EnumBuildingType : int32_t;

class BuildUpgradeConditionGroupChecker : public Counted {
public:
    // One that ticks itself does so in every frame.
    BuildUpgradeConditionGroupChecker(Ptr<IBuildDisplayModel> model, bool selfTick);
    ~BuildUpgradeConditionGroupChecker() override;
    void OnMade() override;

    const bool IsSelfTick;
    ReactiveProperty<bool> AllConditionOkState;
    ReactiveProperty<int32_t> EveryConditionOkState;  // a bit for each condition that is met
    bool CanShowUpArrow = false;                      // a queue is free, and nothing else is missing

    RefList<IUpgradeCondition> Conditions() const;  // those that aren't met come first
    bool CanUp() const;
    static bool IsMaxQueue();  // no building queue is free

    void SetBuildModel(Ptr<IBuildDisplayModel> newModel);
    void RefreshConditions();
    void Refresh();  // makes the conditions anew, and tests them
    void OnTick();
    void ClearCheckers();
    void Dispose() { selfTick.Dispose(); }

private:
    bool IsWaitingFor(EnumBuildingType type);

    Ref<IBuildDisplayModel> model;
    RefList<IUpgradeCondition> conditions;
    Disposable selfTick;
};
