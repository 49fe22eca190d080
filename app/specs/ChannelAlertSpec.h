#pragma once
// Rules of single Chinese stores.

#include "app/specs/GameHelpSpec.h"

namespace ChannelAlertSpec {

// Both return true, and show the player the reason, if he may NOT do it.
bool IsKEL_CN_LEGAL_GUEST_CANTDO();  // for guests: whatever others see, or costs money
bool IsKEL_CN_UnAdult_CANDO();       // for minors: purchases

// Shows the document inside the game if the store requires that. If it returns false, the caller opens the web page.
bool HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type);

}  // namespace ChannelAlertSpec
