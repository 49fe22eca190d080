#pragma once
// Rules of single Chinese stores.

#include "app/specs/GameHelpSpec.h"

namespace ChannelAlertSpec {

// Both return true, and show the player the reason, if he may NOT do it.
bool IsKEL_CN_LEGAL_GUEST_CANTDO();  // for guests: the chat, friends, a new name or picture
// For minors: purchases. Nobody asks it yet, so that nothing here keeps them from paying: IAPShopHandler::CheckAllowed
// knows only the law of Japan.
bool IsKEL_CN_UnAdult_CANDO();

// Shows the document inside the game if the store requires that. If it returns false, the caller opens the web page.
bool HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type);

}  // namespace ChannelAlertSpec
