#pragma once
// What the player can buy, and the windows that sell it. Include the header of each member that is used.

#include "app/KelBaseSystem.h"
#include "engine/core/Callback.h"
#include "progression/purchases/IapTypes.h"

class GoldExchangeItem;
class IAPDataProvider;
class IAPDiscountDataProvider;
class IapPopupController;
class MonthCardDataProvider;
class PayCenter;
class PurchaseHandler;
class TrainGiftDataProvider;
class WeekCardDataProvider;

class IAPSystem : public KelBaseSystem {
public:
    explicit IAPSystem(KelSystemManager& manager);

    ::PurchaseHandler& PurchaseHandler;  // IPurchaseHandler.h
    ::IAPDataProvider& DataProvider;
    ::MonthCardDataProvider& MonthCardDataProvider;
    ::WeekCardDataProvider& WeekCardDataProvider;  // MonthCardDataProvider.h
    ::IapPopupController& IapPopupController;
    ::IAPDiscountDataProvider& DiscountProvider;
    ::PayCenter& PayCenter;
    ::TrainGiftDataProvider& TrainGiftDataProvider;

    // ---- the packs that hold something, in a window of their own ----
    void ShowPackageListView(EnumIAPResType resourceType);
    void ShowPackageListView(const std::vector<EnumIAPResType>& types);
    void ShowPackageListView(EnumIapGroup group);
    void ShowPackageListView(EnumIAPItemType type, const std::vector<int32_t>& itemIds, const std::string& title = "");
    void ShowPackageListView(EnumIAPItemType type, const std::vector<std::string>& ids, const std::string& title = "");
    void ShowPackageListView(const std::vector<std::string>& packNames);
    void ShowPackageListView(EnumIapType type, Function<bool, Ref<GoldExchangeItem>> filter, const std::string& title);
    void ShowPackageListView(const std::vector<int32_t>& itemIds, const std::string& title);
    void ShowPackageListView(int32_t heroSpecId);
    void ShowPackageListView(const std::string& robotId);
    // One pack, or none; it may close after a purchase, even one that failed.
    void ShowPackageListView(const Ref<GoldExchangeItem>& pack, bool closeAfterPurchase = false);
    void ShowPackageListView(Function<Ref<GoldExchangeItem>> findPack);
    void ShowPackageListViewOfName(const std::string& name);

    // ---- the shop ----
    void ShowIAPShopView(IAPShopTabEnum tab, int32_t index = 0);
    void ShowIAPShopViewOfGoldRecharge() { ShowIAPShopView(IAPShopTabEnum::GoldRecharge); }
    void ShowIAPShopViewOfRecommendGift() { ShowIAPShopView(IAPShopTabEnum::RecommendGift); }
    void ShowIAPShopViewOfGroup(EnumIapGroup group);
    void ShowIAPShopViewOfTab4(IAPShopTab4Enum store) {
        ShowIAPShopView(IAPShopTabEnum::Tab4, static_cast<int32_t>(store));
    }
    void ShowIapLimit();  // the first page of limited packs that has any

    // ---- other windows ----
    void ShowIAPBlackBoxView(const RefList<GoldExchangeItem>& itemList);  // the gifts that open by themselves
    // `isMemberAction` opens the membership, once he has agreed to become a member. Without it he can buy at once.
    void ShowIAPMemberBoxView(const RefList<GoldExchangeItem>& itemList, Callback<> isMemberAction);
    bool ChecGoldAndShowGoToPay(int64_t goldNumber);      // HasGoldOrOffersShop, back on the main screen
    void ShowGoToPayTips(Callback<> callBack = nullptr);  // nothing calls it
    void ShowTrainGiftView();

    void OnAddPushCommandHandler() override;
    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;

private:
    bool ParsePushInit(const SFSObject& data);
    void HandlePushGoldExchangeItem(const SFSObject& data);
    void OnPushedPayment(const SFSObject& data);
};
