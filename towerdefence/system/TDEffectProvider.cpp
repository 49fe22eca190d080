#include "towerdefence/system/TDEffectProvider.h"

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "towerdefence/TDSystem.h"

void TDEffectProvider::OnLoaded() {
    if (Ptr<BuffComputationSystem> effects = ParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(slot, Ref<TDEffectProvider>(this)).AddTo(Disposables());
}
