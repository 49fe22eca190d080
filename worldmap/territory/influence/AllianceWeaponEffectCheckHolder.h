#pragma once
// How the super weapons around a city or field change its look: favoured, weakened, protected, or like bare ground. The
// user names the effects that matter, and checks them now and then.

#include <set>

#include "config/types/GameEffect.h"
#include "worldmap/core/tiles/TileModels.h"

enum class EnumAllianceWeaponEffectType { None = 0, Positive = 1, Negative = 2, BattleMask = 4, Protected = 8 };

class AllianceWeaponEffectCheckHolder {
public:
    explicit AllianceWeaponEffectCheckHolder(Ref<HaveOwnerTileModel> model) : mTileModel(std::move(model)) {}

    void AddCheckEffect(GameEffect effect) { mEffectsNeedCheck.insert(effect); }
    void DoCheck();
    bool Has(EnumAllianceWeaponEffectType flag) const { return EffectType & static_cast<int32_t>(flag); }
    int32_t EffectType = 0;        // the sum of them
    bool EffectTypeDirty = false;  // the last check has changed it

private:
    const Ref<HaveOwnerTileModel> mTileModel;
    std::set<GameEffect> mEffectsNeedCheck;  // weapons without any of these are ignored
};
