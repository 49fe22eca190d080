#include "social/mail/views/MailViews.h"

#include "player/config/DataConfigModel.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"

void Mail::OfferToRate(EnumScoreType moment) {
    const Callback<SFSObject> onRated = [](const SFSObject&) { Tuning().MixedInfo.ScoreSwitch = false; };
    Systems().Setting()->Controller.ShowRateAppView("OtherTriggerToOpenRateView", moment, onRated);
}
