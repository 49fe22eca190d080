/*
 * Fills the window of one plane with what it takes to get it, its skills and its plugins, and
 * closes the window when a refresh of the planes finds this one owned. The unlock cell looks up
 * the pack that sells the plane and compares the pack's contents with the bag. That comparison
 * sets the look of the button and decides whether a press assembles the plane or offers the pack.
 */
#include "airforce/views/ShopAirplaneInfoView.h"

#include "airforce/core/views/AirplaneChangePilotView.h"
#include "airforce/equipviews/EquipPanels.h"
#include "airforce/views/AirforceTechView.h"
#include "airforce/views/AirplaneCoreView.h"
#include "airforce/views/PilotViews.h"
#include "airforce/views/PlaneViewParts.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "ui/items/ItemCards.h"

void ShopAirplaneInfoView::Open(const Ref<AirplaneInfo>& plane) {
    UIManager::CreateActionBarView<ShopAirplaneInfoView>()->SetData(plane);
}

void ShopAirplaneInfoView::SetData(const Ref<AirplaneInfo>& plane) {
    ShowPlane(plane);
    AddSubitemToNode<AirplaneUnlockCell>(mContent)->SetData(plane->Config.ID);
    AddSubitemToNode<AirplaneSkillPanel>(mContent)->SetData(*plane, nullptr);
    AddSubitemToNode<AirplanePluginsPanel>(mContent)->SetData(plane, nullptr);
    const AirplaneControl& planes = PlaneViews::Air().AirplaneCtl();
    const auto closeOnceOwned = [this, &planes] {
        if (planes.IsMyAirplane(mPlane->Config.ID)) Close();
    };
    planes.RefreshDict.Subscribe({this, closeOnceOwned}).AddTo(Disposables());
}

void AirplaneUnlockCell::OnBind(Binder& node) {
    node("UnlockPartList", mParts)("BtnBuy", mBuyButton, &AirplaneUnlockCell::AssembleOrBuy);
}

void AirplaneUnlockCell::SetData(int32_t planeId) {
    mPlaneId = planeId;
    Ptr<IAPSystem> shop = Systems().IAP();
    const IapList packs = shop->DataProvider.GetIapList(EnumIapType::AirPlanet);
    const auto pack = std::ranges::find(packs, planeId, &GoldExchangeItem::AirPlanetID);
    if (pack == packs.end()) return;
    mPack = *pack;
    // A purchase can fill the bag, so the cards and the button are worked out again from the same
    // pack.
    shop->PurchaseHandler.OnPurchaseListener.AddListener({this, [this] { ShowParts(mPack->ItemList()); }});
    ShowParts(mPack->ItemList());
}

void AirplaneUnlockCell::ShowParts(const RefList<ItemPresenterInfo>& contents) {
    constexpr float cardSide = 110;
    // The filter below removes entries, so it works on a copy and the pack keeps its full list.
    ItemPresenterInfoList parts = contents;
    // A pack may also contain rewards that aren't parts.
    std::erase_if(parts, [](const auto& part) { return Cast<ItemInfo>(part) == nullptr; });
    mParts->SetRewards(parts, cardSide);
    // Starts true, and one lacking part clears it for good. The loop still runs on, so that each
    // card gets its shade: with 3 parts of which the second is short, that card turns gray and the
    // flag ends false.
    mHasAllParts = true;
    for (size_t i = 0; i < parts.size(); ++i) {
        const bool isEnough = Bag().IsEnoughItemCount(parts[i]->Id, parts[i]->Count.Value());
        mParts->Cards()[i]->SetGray(!isEnough);
        mHasAllParts &= isEnough;
    }
    // With parts lacking and no packs on offer, a press could lead nowhere, so the button is
    // hidden.
    mBuyButton->SetActive(mHasAllParts || PackOffers::AreOffered());
    mBuyButton->SetStyle(mHasAllParts ? ButtonStyleEnum::LargeButtonNormalBlue
                                      : ButtonStyleEnum::LargeButtonNormalGreen);
    mBuyButton->SetButtonText(Lang::GetString(mHasAllParts ? "airplane_active" : "get_direct"));
}

void AirplaneUnlockCell::AssembleOrBuy() {
    if (!mHasAllParts) {
        PackOffers::Show(mPack, /*closeAfterPurchase=*/true);
        return;
    }
    PlaneViews::Air().CommandControl.SendAirforceAssembleCommand(std::to_string(mPlaneId));
}
