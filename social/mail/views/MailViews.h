#pragma once
// What the mail's windows share.

#include "app/KelSystemManager.h"
#include "settings/rating/RateAppTipView.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"

namespace Mail {

inline MailSystem& Mails() { return *Systems().Mail(); }
inline MailDataController& Controller() { return Mails().DataController; }

// A good moment to ask the player what he thinks of the game; the settings decide whether it is done.
void OfferToRate(EnumScoreType moment);

}  // namespace Mail
