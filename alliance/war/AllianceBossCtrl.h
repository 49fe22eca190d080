#pragma once
// The boss that an alliance summons.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class AllianceSystem;

enum class EnumAllianceBossType : int32_t { None = 0, Knight, Pack, Colossus };

class AllianceBossCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> BossDataChangeObservable;
    void RequestAllianceBossInfo(Callback<> callback, EnumAllianceBossType bossType) { Unbuilt(); }
    bool ShowAllianceFunCellRedTip() const { return Unbuilt(); }
};
