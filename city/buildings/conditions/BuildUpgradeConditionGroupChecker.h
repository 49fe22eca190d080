#pragma once
// Everything that a building's next level needs. The conditions update themselves, so a tick only reads them. When
// their result has changed, the list is rebuilt before listeners are notified.

#include "engine/reactive/ReactiveProperty.h"

class IBuildDisplayModel;
class IUpgradeCondition;
enum class EnumBuildingType : int32_t;

class BuildUpgradeConditionGroupChecker : public Counted {
public:
    // With `selfTick` it ticks in every frame by itself.
    BuildUpgradeConditionGroupChecker(Ptr<IBuildDisplayModel> model, bool selfTick);
    void OnMade() override;

    const bool IsSelfTick;
    ReactiveProperty<bool> AllConditionOkState;
    ReactiveProperty<int32_t> EveryConditionOkState;  // a bit for each condition that is met; only its changes matter
    bool CanShowUpArrow = false;                      // a queue is free, and nothing else is missing

    RefList<IUpgradeCondition> Conditions() const;  // those that aren't met come first
    bool CanUp() const;
    static bool IsMaxQueue();  // no building queue is free

    void SetBuildModel(Ptr<IBuildDisplayModel> newModel);
    void RefreshConditions();
    void Refresh();  // creates the conditions anew, and tests them
    void OnTick();
    void ClearCheckers();
    void Dispose() { mSelfTick.Dispose(); }

private:
    bool IsWaitingFor(EnumBuildingType type);

    Ref<IBuildDisplayModel> mModel;
    RefList<IUpgradeCondition> mConditions;
    Disposable mSelfTick;
};
