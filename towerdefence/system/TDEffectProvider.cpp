/*
 * Registers a controller's effect sums with the buff computation when it is loaded; the
 * registration ends with its disposables.
 */
#include "towerdefence/system/TDEffectProvider.h"

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "towerdefence/TDSystem.h"

void TDEffectProvider::OnLoaded() {
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(mType, Ref<TDEffectProvider>(this)).AddTo(Disposables());
}
