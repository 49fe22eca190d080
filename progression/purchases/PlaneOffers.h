#pragma once
// What the planes' windows need of the packs that sell planes and their parts.

#include "engine/core/Unbuilt.h"
#include "progression/purchases/IAPDataProvider.h"

class ItemPresenterInfo;

namespace PlaneOffers {
constexpr EnumIapType AirPlanetReform{32};
inline RefList<ItemPresenterInfo> ItemList(const GoldExchangeItem& pack) { return Unbuilt(); }
inline void ShowPackageListView(Ptr<GoldExchangeItem> pack, bool closeAfterPurchase = false) { Unbuilt(); }
}  // namespace PlaneOffers
