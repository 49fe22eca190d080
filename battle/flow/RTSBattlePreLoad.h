#pragma once
// Preloads the assets for the first shots of a battle, one in each frame, so that they don't cause delays.

#include "engine/core/Disposable.h"
#include "engine/time/Routine.h"

class RTSBattlePreLoad : public Counted {
public:
    Routine PreLoadOnPreEnterBattleMap();
    void ClearOnExiting() { mAssetBundleDisposables.Dispose(); }

private:
    DisposableGroup mAssetBundleDisposables;
};
