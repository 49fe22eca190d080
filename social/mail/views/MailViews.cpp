/*
 * Opens the rating window for the given moment, and checks whether a mail must stay, in which case
 * a toast tells the player why.
 */
#include "social/mail/views/MailViews.h"

#include "player/config/DataConfigModel.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace Mail {

void OfferToRate(EnumScoreType moment) {
    const Callback<SFSObject> onRated = [](const SFSObject&) { Tuning().MixedInfo.ScoreSwitch = false; };
    Systems().Setting()->Controller.ShowRateAppView("OtherTriggerToOpenRateView", moment, onRated);
}

bool IsRefusedToDelete(const MailInfoModel& mail) {
    // For a mail that has a reward and is also kept, the toast speaks of the reward.
    const bool hasReward = mail.HasReward();
    if (!hasReward && mail.Save == 0) return false;
    ToastOf(hasReward ? 105512 : 105575);  // "Claim the rewards first.", "This mail is kept."
    return true;
}

}  // namespace Mail
