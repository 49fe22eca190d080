#pragma once
// Everything about items: the bag, rewards, using and buying, and the windows for all that.
//
// Most features include this file, so it only names its parts: include the header of each one that is used.

#include <memory>

#include "app/KelBaseSystem.h"
#include "city/items/ItemTypes.h"
#include "engine/math/Vector.h"

class ApproachOfAchievingController;
class BagItemMgr;
class IMarchSpeedupToolViewDataAdapter;
class IUseToolTopIconTextData;
class ItemBuyAgent;
class ItemCompoundHandler;
class ItemInfo;
class ItemPresenterInfo;
class ItemSellHandler;
class ItemUseHandlerAgent;
class RatioDataProvider;
class RewardController;
struct ChooseItemInfo;
struct PlayerRankRewardModel;
enum class EnumActivityRewardViewSize : int32_t;
enum class EnumMarchMethodType : int32_t;
enum class IconType : int32_t;

class ItemSystem : public KelBaseSystem {
public:
    explicit ItemSystem(KelSystemManager& manager);
    ~ItemSystem() override;

    BagItemMgr& BagItemManager() { return *mBag; }                        // bag/BagItemMgr.h
    RewardController& GetRewardController() { return *mRewards; }         // city/rewards/RewardController.h
    ItemUseHandlerAgent& GetItemUseHandlerAgent() { return *mUseAgent; }  // use/ItemUseHandlerAgent.h
    ItemSellHandler& GetItemSellHandler() { return *mSell; }              // use/SellAndCompound.h
    ItemCompoundHandler& GetItemCompoundHandler() { return *mCompound; }  // use/SellAndCompound.h
    ItemBuyAgent& ItemBuyAgenter() { return *mBuyAgent; }                 // shop/ItemBuyAgent.h
    RatioDataProvider& GetRatioDataProvider() { return *mRatios; }        // RatioDataProvider.h
    ApproachOfAchievingController& GetApproachOfAchievingController() { return *mApproaches; }  // shop/

    // ---- whole screens ----
    void ShowItemView(int32_t index = 0, int32_t selectedId = 0);
    void ShowUseResToolView(EnumResItemType type);
    void ShowUsePowerToolView();  // for stamina
    void ShowUseMarchSpeedupToolView(SpeedUpUsingGroup group, const Ref<IMarchSpeedupToolViewDataAdapter>& march);
    void ShowUseSpeedCardToolViewQueue(SpeedUpUsingGroup group, const std::string& queueUuid);
    void ShowUseToolMarchCancelView(const std::string& marchUuid, EnumMarchMethodType method);
    void ShowUseToolViewIconText(EnumResItemType type, const Ref<IUseToolTopIconTextData>& top);
    void ShowUseToolViewIconText(const RefList<ItemInfo>& items, const Ref<IUseToolTopIconTextData>& top);
    void ShowBatchBuyItemView(const Ref<ItemInfo>& item, int32_t needCount);

    // ---- questions ----
    // The callback gets the count. maxCount -1: all that he owns.
    void ShowToolNumSelectItem(const Ref<ItemInfo>& item, Callback<int32_t> onConfirmUse, int32_t defaultCount = 1,
                               int32_t maxCount = -1, bool isSell = false);
    void ShowCompoundItem(const Ref<ItemInfo>& item, Callback<int32_t> onConfirmUse);
    // The callback gets the count, and the index in the offer.
    void ShowFreeToChooseItem(const RefList<ChooseItemInfo>& offer, Callback<int32_t, int32_t> onConfirmUse,
                              int32_t maxCount, int32_t defaultCount = 1);
    // The callback gets the resource, the highest power and level, and whether players in alliances are included. If
    // the window is open already, only its numbers change.
    void ShowResourceSearchItem(const Ref<ItemInfo>& item, Callback<int32_t, int32_t, int32_t, bool> onConfirmUse,
                                int32_t canUseCount, int32_t allCount);

    // ---- rewards, and where to get what is missing ----
    void FlyRewardItemWithAni(const RefList<ItemPresenterInfo>& rewardList);
    void ShowGetRewardListAlert(const RefList<ItemPresenterInfo>& rewardList);
    void ShowActivityCommonRewardView(const std::string& title, const std::string& subTitle,
                                      EnumActivityRewardViewSize size, const RefList<ItemPresenterInfo>& infos);
    void ShowActivityCommonRewardViewForAracade(const RefList<PlayerRankRewardModel>& finalRankRewards);
    void ShowApproachOfAchievingView(ApproachOfAchievingType type1, int32_t type2, const std::string& itemId);

    // ---- buying. The item's card flies in from that place; the callback is told whether it was bought ----
    void ShowItemStoreBuy(const Ref<ItemPresenterInfo>& item, bool isHotShop, Vector3 itemWorldPos,
                          Callback<bool> onBought = nullptr, const std::string& limitText = "",
                          bool isShowSecondConfirm = false);
    // For the coins of the world boss or of the service centre.
    void ShowItemCoCoinBuy(const Ref<ItemPresenterInfo>& item, int32_t salePrice, IconType iconType,
                           Vector3 itemWorldPos, Callback<bool> onBought, const std::string& limitText,
                           int32_t limitNum, int32_t serverItemId);
    void ShowActivityVipStoreBuy(const Ref<ItemPresenterInfo>& item, Vector3 itemWorldPos, Callback<bool> onBought,
                                 const std::string& limitText);
    void ShowItemStoreBuyByGold(const Ref<ItemInfo>& item, Vector3 itemWorldPos, int32_t price);  // also uses it
    void ShowAllianceShopBuy(const Ref<ItemInfo>& item, Vector3 itemWorldPos, Callback<bool> onBought, int32_t maxCount,
                             bool isSecondConfirm);
    // Asks, and buys it. The callback has to use it.
    void ShowBuyItemAndUse(const Ref<ItemInfo>& item, int32_t count, bool isHotShop, Callback<bool> onBought);

    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void OnAddPushCommandHandler() override;

private:
    Ref<BagItemMgr> mBag;
    std::unique_ptr<RewardController> mRewards;
    Ref<ItemUseHandlerAgent> mUseAgent;
    Ref<ItemSellHandler> mSell;
    Ref<ItemCompoundHandler> mCompound;
    Ref<ItemBuyAgent> mBuyAgent;
    std::unique_ptr<RatioDataProvider> mRatios;
    Ref<ApproachOfAchievingController> mApproaches;
};
