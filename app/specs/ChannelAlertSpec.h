#pragma once
// Rules of single Chinese stores.

#include "app/specs/GameHelpSpec.h"
#include "engine/core/Callback.h"

// What is known of the player's age and name.
enum class EnumIDIdentifyStatus : int32_t {
    NO_VALIDATION = 0,
    VALIDATION_LOW_18 = 1,
    VALIDATION = 2,
    DEVICE_BAN = 3,
    VALIDATION_LOW_14 = 4
};

// Whoever keeps accounts and certificates answers here. Until somebody does, nobody is stopped.
struct PlayerChecks {
    static PlayerChecks& Instance();

    Function<bool> IsUnboundGuest;  // his account can't be found again
    Callback<> ShowAccountBinding;
    Function<EnumIDIdentifyStatus> Certification;  // none: it is switched off
    Callback<> ShowCertificationView;
};

namespace ChannelAlertSpec {

// Each answers true, and tells the player why, when he may not do what he wants to.
bool IsKEL_CN_LEGAL_GUEST_CANTDO();  // what others see or pay for
bool IsKEL_CN_UnAdult_CANDO();       // buy something

// Shows the document in the game where the store wants that; false: the caller opens its page.
bool HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type);

}  // namespace ChannelAlertSpec
