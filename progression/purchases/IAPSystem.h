#pragma once
// What the player can buy.

#include "app/KelBaseSystem.h"
#include "config/types/GameEffect.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IPurchaseHandler.h"
#include "progression/purchases/PayCenter.h"

// Packs around the training of troops, on offer for some days.
class TrainGiftDataProvider {
public:
    int64_t GiftEndTime = 0;  // in seconds of the world

    bool CanShowTrainGift() const;
    int32_t GetTrainGiftEffectLeftTime(GameEffect effect) const { return Unbuilt(); }  // uses
    bool ItemRewardStatus = false, BuffRewardStatus = false;                           // it waits to be taken
    Subject<> UpdateTrainGiftObserver;
};

enum class EnumIAPResType : int32_t {
    SkyPoint = 32,
    FloorUnlock,
    HeroHonor,
    MilitaryBoost,
    MarchSizeIncrease,
    SciencePoint1,
    SciencePoint2,
    SoldierSpecialTrainItem1 = 49,
    SoldierSpecialTrainItem2,
    SoldierSpecialTrainItem3,
    SoldierSpecialTrainItem4,
    ChristmasHeroRecruit = 60,
    ChristmasSolder_1 = 61,
    ChristmasSolder_2,
    ChristmasSolder_3,
    ChristmasSolder_4,
    Christmas2019Army1 = 88,
    Christmas2019Army2,
    Christmas2019Army3,
    Christmas2019Army4,
    Christmas2020Army1 = 115,
    Christmas2020Army2,
    Christmas2020Army3,
    Christmas2020Army4,
    AirforceLotteryCard = 40,
    AirforceEquipIdentifyItem = 53,
    AirforceEquipExchangeItem,
    AirforceEquipStrengthenItem,
    AirplaneComponetGift = 65,
    Horn = 66,
    Christmas2018_Gift = 77,
    Pilot = 83
};
enum class EnumIapGroup { HeroCultivation = 3 };
enum class EnumIAPItemType { TriggerIapType10 = 0 };

class IAPSystem : public KelBaseSystem {
public:
    explicit IAPSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    IAPDataProvider DataProvider;
    ::IapPopupController IapPopupController;
    ::TrainGiftDataProvider TrainGiftDataProvider;
    ::PurchaseHandler PurchaseHandler;
    struct {
        bool IsMonthCardEffect() const { return Unbuilt(); }
    } MonthCardDataProvider;

    bool HasGoldExchangeItem(const std::string& name) const { return Unbuilt(); }
    void ShowPackageListViewOfName(const std::string& name) { Unbuilt(); }  // that pack alone
    void ShowGoToPayTips(Callback<> callBack = nullptr) { Unbuilt(); }
    void ShowIAPShopViewOfRecommendGift() { Unbuilt(); }
    void ShowIAPShopViewOfGroup(int32_t group) { Unbuilt(); }  // -1: the default one
    void ShowIAPShopViewOfTab4(int32_t store) { Unbuilt(); }
    void ShowIapLimit() { Unbuilt(); }
    void ShowIAPBlackBoxView(const RefList<GoldExchangeItem>& itemList) { Unbuilt(); }
    // The packs that hold something.
    void ShowPackageListView(EnumIapGroup group) { Unbuilt(); }
    void ShowPackageListView(EnumIAPResType resource) { Unbuilt(); }
    void ShowPackageListView(const std::vector<std::string>& packNames) { Unbuilt(); }
    void ShowPackageListView(const std::vector<int32_t>& goodsIds, const std::string& title) { Unbuilt(); }
    void ShowPackageListView(EnumIAPItemType kind, const std::vector<int32_t>& goodsIds,
                             const std::string& title = "") {
        Unbuilt();
    }
    void ShowPackageListView(int32_t heroSpecId) { Unbuilt(); }
    ::PayCenter PayCenter;

    void ShowTrainGiftView() { Unbuilt(); }
    void ShowIAPShopViewOfGoldRecharge() { Unbuilt(); }
    // The list of packs, at the one with this id of a purchase; nothing when there is none.
    void ShowPackageListViewAt(const std::string& purchaseId) { Unbuilt(); }
};
