/*
 * Opens the black-box gifts unasked by putting an entry into the automatic pop-ups. Both the day's
 * first data and a new gift's timer end in QueuePopup. The entry carries ShouldPopUp as its
 * condition, so preference, server state and the day's flag are judged there and not when it is
 * queued.
 */
#include "progression/purchases/IapPopupController.h"

#include "app/KelSystemManager.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/OnceADay.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "settings/PreferenceTypes.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

void IapPopupController::OnIapDataInit() {
    if (HasBlackBoxGift(/*isLogin=*/true) && !HasPoppedUpToday()) QueuePopup();
}

void IapPopupController::SetIsTriggerNewBlackBoxGift(bool value) {
    constexpr double secondsToRead = 5;  // the gifts close all alerts, and he may be reading one
    mHasNewGift = value;
    // The timer is held in one slot: a second gift within the five seconds replaces the wait
    // instead of adding another. Passing false leaves a running timer alone.
    if (value) mPopupTimer = Timer::After(secondsToRead, {this, &IapPopupController::QueuePopup});
}

void IapPopupController::QueuePopup() {
    const auto show = [this] {
        mParentSystem.ShowIAPBlackBoxView(mParentSystem.DataProvider.GetPopupGiftList(/*sortWithTrigger=*/true));
    };
    UIManager::AutoPopManager().AddPop({EnumPopType::IapBlackBox,
                                        OnEnterHome | OnEnterBigMap,
                                        {this, show},
                                        {this, &IapPopupController::ShouldPopUp}});
}

// A new gift passes over the preference, the cross-server state and the day's flag alike. It does
// so until SetIsTriggerNewBlackBoxGift(false) is called.
bool IapPopupController::ShouldPopUp() const { return mHasNewGift || (CanPopUp() && !HasPoppedUpToday()); }

bool IapPopupController::CanPopUp() const {
    return GetPreferValue(EnumUserPreference::Gift) && !User().IsInAnyCrossServerState() &&
           HasBlackBoxGift(/*isLogin=*/true);
}

bool IapPopupController::HasBlackBoxGift(bool isLogin) const {
    return !mParentSystem.DataProvider.GetBlackBoxGiftList(/*sortWithTrigger=*/false, isLogin).empty();
}

// The gifts open once a day, and again if another pack has become the first one.
std::string IapPopupController::LastPopupKey() const {
    // Reading and saving both build the key afresh, so SavePopFlag2Local marks whichever pack is
    // first when it is called.
    const IapList packs = mParentSystem.DataProvider.GetBlackBoxGiftList(/*sortWithTrigger=*/false, /*isLogin=*/true);
    return UserDefaultSecured::KeyForUserId("AutoPopupBlackBoxGift_" + (packs.empty() ? "" : packs.front()->Id));
}

bool IapPopupController::HasPoppedUpToday() const { return WasToday(LastPopupKey()); }
void IapPopupController::SavePopFlag2Local() { KeepAsToday(LastPopupKey()); }

Ref<GoldExchangeItem> IapPopupController::GetRecommandBlackBoxGift() const {
    const IapList packs = mParentSystem.DataProvider.GetBlackBoxGiftList(/*sortWithTrigger=*/false, /*isLogin=*/false);
    // `Discount` says how many tenths of the price are left.
    const auto cheapest = std::ranges::min_element(
        packs, {}, [](const Ref<GoldExchangeItem>& pack) { return NumberOrZero<float>(pack->Discount); });
    // Of equal discounts the earliest in the list wins; an empty list gives null.
    return cheapest == packs.end() ? nullptr : *cheapest;
}
