#pragma once
// What the mail's windows share.

#include "app/KelSystemManager.h"
#include "settings/rating/RateAppTipView.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"

namespace Mail {

inline MailSystem& Mails() { return *Systems().Mail(); }
inline MailDataController& Controller() { return Mails().DataController; }

// Asks the player what he thinks of the game, if the settings want it at this moment.
void OfferToRate(EnumScoreType moment);

// Says why, if the mail can't be deleted: it has a reward, or the player keeps it.
bool IsRefusedToDelete(const MailInfoModel& mail);

}  // namespace Mail
