#pragma once
// Black-box gifts open by themselves: the first time that he comes home or to the map on a day, and whenever a new one
// has come.

#include "progression/purchases/IAPDataProvider.h"

class IapPopupController : public KelSystemController<IAPSystem> {
public:
    using KelSystemController::KelSystemController;

    void OnIapDataInit();                                    // IAPDataProvider has read all packs
    void SetIsTriggerNewBlackBoxGift(bool value);            // false: the new one has been shown
    bool HasBlackBoxGift(bool isLogin) const;                // of IAPDataProvider::GetBlackBoxGiftList
    Ref<GoldExchangeItem> GetRecommandBlackBoxGift() const;  // the cheapest
    void SavePopFlag2Local();                                // remembers that they have been shown today

private:
    void QueuePopup();
    bool ShouldPopUp() const;
    bool CanPopUp() const;
    bool HasPoppedUpToday() const;
    std::string LastPopupKey() const;

    bool mHasNewGift = false;
    SerialDisposable mPopupTimer;
};
