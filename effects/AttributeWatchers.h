#pragma once
// Lets views follow attributes that don't notify of their changes: their values are read once a second.
//
//   Ptr<AttributeTypeChecker> costs = observables.GetAttributeType(AttributeType::BuildReduceCostWood);
//   costs->Subscribe({this, &BuildingUpgradeView::Refresh}).AddTo(Disposables());

#include "app/KelBaseSystem.h"
#include "config/types/AttributeType.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"

class BuffComputationSystem;

class AttributeTypeChecker : public Counted {
public:
    AttributeTypeChecker(BuffComputationSystem& system, AttributeType attribute)
        : system(system), attribute(attribute) {}

    Disposable Subscribe(const Callback<>& action) { return changed.Subscribe(action); }
    void DoCheck();

private:
    BuffComputationSystem& system;  // its owner's owner
    AttributeType attribute;
    int32_t value = 0;
    Subject<> changed;
};

class BuffAttributeTypeObservableController : public KelSystemController<BuffComputationSystem> {
public:
    explicit BuffAttributeTypeObservableController(BuffComputationSystem& system);

    // None for an attribute that nobody watches.
    Ptr<AttributeTypeChecker> GetAttributeType(AttributeType type) const { return watchers.Get(type); }
    void StartTickAfterAllSystemInitialized();
    void StopTick() { ticking.Dispose(); }

protected:
    void OnUnloaded() override { StopTick(); }

private:
    OrderedMap<AttributeType, Ref<AttributeTypeChecker>> watchers;
    Disposable ticking;
};
