#pragma once
// What the rules of heroes ask of other systems. For the sources of heroes/ only.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/core/HeroSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"

namespace HeroSources {

inline HeroSystem& Heroes() { return *Systems().Hero(); }
inline CurrentPlayerModel& Player() { return Systems().Player()->PlayerInfo; }
inline const ItemSwitchModel& Switches() { return Systems().Player()->DataConfig.Switch.ItemSwitch; }

template <class T>
T Effected(AttributeType attribute, T value) {
    return Systems().BuffComputation()->GetAttributeValue(attribute, value);
}
inline float GeneralEffect(GameEffect effect) {
    return Systems().BuffComputation()->GetGameEffectGeneralProvider().GetEffectValue(effect).FloatValue();
}

}  // namespace HeroSources
