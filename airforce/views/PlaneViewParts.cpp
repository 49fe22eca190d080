/*
 * Explains things to the player and offers what he lacks: upgrade items through a question, a
 * reform pack through the shop. Both offers first check whether buying is possible at the moment.
 */
#include "airforce/views/PlaneViewParts.h"

#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/UITitleAlertView.h"

void PlaneViews::Explain(const std::string& title, const std::string& description) {
    OpenAlert<UITitleAlertView>()->ShowDescString(title, description);
}

void PlaneViews::OfferManuals() {
    const std::string name = Item(AIR_PLANE_UPGRADE_ITEM).Name();
    if (!PackOffers::CheckIapLimit(name))
        PackOffers::Ask(name,
                        PackOffers::Those(std::vector{AIR_PLANE_UPGRADE_ITEM}, Lang::GetString("TradingLine_Buy")));
}

void PlaneViews::OfferReformPack(const AirplaneInfo& plane) {
    Ptr<IAPSystem> shop = Systems().IAP();
    if (!PackOffers::AreOffered()) return Tell(119561);  // "You can't get that at the moment."
    Ref<GoldExchangeItem> planePack;
    // If several packs fit the plane, the last one wins. If none does, planePack stays null and
    // the package list is asked for all the same.
    for (const auto& pack : shop->DataProvider.GetIapList(EnumIapType::AirPlanetReform))
        if (pack->AirPlanetID == plane.Config.ID) planePack = pack;
    shop->ShowPackageListView(planePack);
}
