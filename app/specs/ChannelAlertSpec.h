#pragma once
// Rules of single Chinese stores.

#include "app/specs/GameHelpSpec.h"

namespace ChannelAlertSpec {

// Shows the document in the game where the store wants that; false: the caller opens its page.
bool HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type);

}  // namespace ChannelAlertSpec
