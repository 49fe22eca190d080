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
        : mSystem(system), mAttribute(attribute) {}

    Disposable Subscribe(const Callback<>& action) { return mChanged.Subscribe(action); }
    void DoCheck();

private:
    BuffComputationSystem& mSystem;  // it owns the controller below, and that owns this
    AttributeType mAttribute;
    int32_t mValue = 0;
    Subject<> mChanged;
};

class BuffAttributeTypeObservableController : public KelSystemController<BuffComputationSystem> {
public:
    explicit BuffAttributeTypeObservableController(BuffComputationSystem& system);

    // None for an attribute that nobody watches.
    Ptr<AttributeTypeChecker> GetAttributeType(AttributeType type) const { return mWatchers.Get(type); }
    void StartTickAfterAllSystemInitialized();
    void StopTick() { mTicking.Dispose(); }

protected:
    void OnUnloaded() override { StopTick(); }

private:
    OrderedMap<AttributeType, Ref<AttributeTypeChecker>> mWatchers;
    Disposable mTicking;
};
