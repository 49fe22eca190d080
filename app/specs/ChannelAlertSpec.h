#pragma once
// Rules of single Chinese stores.

#include "app/specs/GameHelpSpec.h"

namespace ChannelAlertSpec {

// Each answers true, and tells the player why, when he may not do what he wants to.
bool IsKEL_CN_LEGAL_GUEST_CANTDO();  // a guest: anything that others see or pay for
bool IsKEL_CN_UnAdult_CANDO();       // buy something

// Shows the document in the game where the store wants that; false: the caller opens its page.
bool HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type);

}  // namespace ChannelAlertSpec
