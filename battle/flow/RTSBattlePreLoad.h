#pragma once
// Loads what the first shots of a battle need, a little in each frame, so that none of them stalls.

#include "engine/core/Disposable.h"
#include "engine/time/Routine.h"

class RTSBattlePreLoad : public Counted {
public:
    Routine PreLoadOnPreEnterBattleMap();
    void ClearOnExiting() { mAssetBundleDisposables.Dispose(); }

private:
    DisposableGroup mAssetBundleDisposables;
};
