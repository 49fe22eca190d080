#pragma once
// The catalogue of what can be bought.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"

struct ExchangePopup {
    std::string IconName;
};

class GoldExchangeItem : public Counted {
public:
    std::string Id;
    int32_t AirPlanetID = -1;  // the plane that it sells
    ExchangePopup PopupImg;

    int64_t GetLeftTime() const { return Unbuilt(); }  // seconds; 0 when it isn't on sale
};

enum class EnumIapType : int32_t { AirPlanet = 15 };

class IAPDataProvider {
public:
    RefList<GoldExchangeItem> GetIapList(EnumIapType type) const { return Unbuilt(); }
    Subject<bool> OnDataChanagedListener;

    Ref<GoldExchangeItem> GetMinLeftTimeRecommandIap() const { return Unbuilt(); }
    bool HasFreeNewIapLimitGift() const { return Unbuilt(); }
    bool HasFreeRecommendGift() const { return Unbuilt(); }
    Ref<GoldExchangeItem> GetLimitIap() const { return Unbuilt(); }
    RefList<GoldExchangeItem> GetBlackBoxGiftList(bool sortWithTrigger, bool isLogin) const { return Unbuilt(); }
};

class IapPopupController {
public:
    bool HasBlackBoxGift(bool isLogin) const { return Unbuilt(); }
    Ref<GoldExchangeItem> GetRecommandBlackBoxGift() const { return Unbuilt(); }
};
