#pragma once
// Black-box gifts open by themselves: the first time that he comes home or to the map on a day, and whenever a new one
// has come.

#include "progression/purchases/IAPDataProvider.h"

class IapPopupController : public KelSystemController<IAPSystem> {
public:
    using KelSystemController::KelSystemController;

    void OnIapDataInit();
    void SetIsTriggerNewBlackBoxGift(bool value);
    bool HasBlackBoxGift(bool isLogin) const;
    Ref<GoldExchangeItem> GetRecommandBlackBoxGift() const;  // the cheapest
    void SavePopFlag2Local();

private:
    void QueuePopup();
    bool ShouldPopUp();
    bool CanPopUp() const;
    bool HasPoppedUpToday() const;
    std::string LastPopupKey() const;

    bool mHasNewGift = false;
    SerialDisposable mReadingTime;
};
