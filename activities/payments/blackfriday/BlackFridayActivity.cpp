#include "activities/payments/blackfriday/BlackFridayActivity.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/Shortcuts.h"
#include "activities/payments/blackfriday/BlackFridayView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"

namespace BlackFriday {

ACTIVITY_MAKER(BlackFridayActivity)

std::string BlackFridayActivity::Title() const {
    return Lang::GetString(Info.Name.empty() ? "black_friday_1" : Info.Name);  // "Sale"
}

void BlackFridayActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    mHasPoster = data.EnsureGetInt("no_poster") == 0;
    mDiscountIconName = data.EnsureGetUtfString("pic_key");
}

void BlackFridayActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const EnumActivityState state = State();
    if (state != EnumActivityState::Open && state != EnumActivityState::PendingStart) return;
    // This is only the badge's picture. Once the sale has begun, the login's data list the packs that wear it.
    Systems().Activity()->GetActivitySkinController().SetDiscountIcon(mDiscountIconName);
    if (mHasPoster) ShowIcon();
}

// The icon opens the poster, and counts down while the sale runs.
void BlackFridayActivity::ShowIcon() {
    const auto icon = Make<CountDownShortcut>(this);
    icon->DisplayIcon = Info.DisplaySkinIcon;
    icon->Group = EnumShortcutGroup::Hot;
    icon->Scale = CommonShortcut::OfferScale;
    icon->SortValue = 200;
    icon->OnClick = [] { BlackFridayView::Open(); };
    if (State() == EnumActivityState::Open) {
        icon->OnCountDown = {this, [this] { return LeftSecondsTillNextState.Value(); }};
        icon->Tick();  // sets its first time, as with 0 seconds it would hide at once
    } else {
        icon->DisplayName = Title();
        icon->EndBehavior = CountDownEndBehavior::Stay;
    }
    Context.CreateShortcut(icon);
}

void BlackFridayActivity::OnExitState(EnumActivityState state) {
    if (state == EnumActivityState::Open) Systems().Activity()->GetActivitySkinController().ClearActivityEvent();
}

}  // namespace BlackFriday
