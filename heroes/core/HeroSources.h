#pragma once
// Short ways to the systems that code about heroes asks. For sources only, as it includes those systems.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/core/HeroSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"

namespace HeroSources {

inline HeroSystem& Heroes() { return *Systems().Hero(); }
inline const ItemSwitchModel& Switches() { return Tuning().Switch.ItemSwitch; }

// A reply's handler that lives as long as the heroes do, whatever becomes of the view that asked.
inline Callback<SFSObject> Booking(auto handler) { return {&Heroes(), std::move(handler)}; }

template <class T>
T Effected(AttributeType attribute, T value) {
    return Systems().BuffComputation()->GetAttributeValue(attribute, value);
}
inline float GeneralEffect(GameEffect effect) { return GameEffects().GetEffectValue(effect).FloatValue(); }

}  // namespace HeroSources
