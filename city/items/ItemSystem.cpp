/*
 * Joins the client's item features: it feeds the server's data about items to the bag and the
 * rewards, and opens windows for other features. The first data goes through OnInitialize to the
 * bag and the ratios; later changes come as pushes, whose handlers OnAddPushCommandHandler
 * registers. One added item or many take the same path: the bag is updated, and the gains can then
 * fly in as reward cards. Buying runs from a question to ItemBuyAgent, and the outcome returns
 * through the caller's callback.
 */
#include "city/items/ItemSystem.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/RatioDataProvider.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/shop/ApproachOfAchieving.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/items/use/SellAndCompound.h"
#include "city/rewards/RewardController.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "player/views/ApproachOfAchievingView.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/core/UIManager.h"

namespace {

// A stack's count is the new total, not what was added: with 3 in the bag and a count of 5, the
// card shows 2. Without flash no card flies.
void OnItemsAdded(const SFSArray& stacks, bool flash) {
    ItemSystem& items = *Systems().Item();
    ItemPresenterInfoList gains;
    for (const SFSObject& stack : stacks.Objects()) {
        const int32_t id = stack.EnsureGetInt("itemId");
        // Read before UpdateItemInfo puts the new total into the bag, or the gain would come out
        // as 0.
        const int32_t had = items.BagItemManager().GetItemCount(id);
        items.BagItemManager().UpdateItemInfo(id, stack);
        if (flash) gains.push_back(Make<ItemInfo>(id, stack.EnsureGetLong("count") - had));
    }
    if (!gains.empty()) items.FlyRewardItemWithAni(gains);
}

// On a new day the store and the alliance's shop sell as many as the day before.
void RenewDailyLimits(const BagItemMgr& bag) {
    for (const Ref<ItemInfo>& item : bag.AllItems()) {
        ShopSaleConfig& sale = *item->SaleConfig();
        if (bag.IsDailyLimitInShop(item->Id)) sale.CurLimit.SetValue(sale.MaxLimit.Value());
        // Checked apart from the store's limit, so an item can have either limit renewed, or both.
        if (sale.IsAllianceShopLimit) sale.AllianceShopCurLimit.SetValue(sale.AllianceShopMaxLimit.Value());
    }
}

}  // namespace

ItemSystem::ItemSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      mBag(AddController<BagItemMgr>(this)),
      mRewards(std::make_unique<RewardController>()),
      mUseAgent(AddController<ItemUseHandlerAgent>(this)),
      mSell(AddController<ItemSellHandler>(this)),
      mCompound(AddController<ItemCompoundHandler>(this)),
      mBuyAgent(AddController<ItemBuyAgent>(this)),
      mRatios(std::make_unique<RatioDataProvider>()),
      mApproaches(AddController<ApproachOfAchievingController>(this)) {}

// Stands here because the header only declares RewardController and RatioDataProvider, and
// unique_ptr needs their full types to delete them.
ItemSystem::~ItemSystem() = default;

bool ItemSystem::OnInitialize(const SFSObject* data) {
    // No data counts as success, and nothing is parsed.
    if (!data) return true;
    mBag->ParseItems(*data);
    mRatios->ParseFrom(*data);
    return true;
}

void ItemSystem::UpadteCriticalData(const SFSObject* data) {
    if (data) mBag->UpdateCriticalData(*data);
}

void ItemSystem::OnAddPushCommandHandler() {
    Ptr<NetSystem> net = Systems().Net();
    // Without the net system neither the pushes nor the daily renewal below are set up.
    if (!net) return;
    const auto handlePush = [&](const char* push, auto handler) {
        net->SFS().AddPushCommandHandler(push, {this, handler}).AddTo(Disposables());
    };
    // The push is itself the one stack, so it is wrapped in an array to share OnItemsAdded with
    // push.items.add.
    handlePush("push.item.add", [](const SFSObject& push) {
        SFSArray stacks;
        stacks.AddSFSObject(push);
        OnItemsAdded(stacks, push.EnsureGetBool("flash"));
    });
    handlePush("push.items.add",
               [](const SFSObject& push) { OnItemsAdded(push.GetSFSArray("items"), push.EnsureGetBool("flash")); });
    handlePush("push.item.del", [this](const SFSObject& push) { mBag->UpdateItemCount(push); });
    handlePush("push.reward.item", [this](const SFSObject& push) {
        mRewards->HandleMyRewardSFSAry(push.GetSFSArray("rateReward"), EnumRewardAlertType::None);
    });
    const auto onNewDay = [this] { RenewDailyLimits(*mBag); };
    User().Tomorrow.ObserveChange().Subscribe({this, onNewDay}).AddTo(Disposables());
}

// ---- windows ----

void ItemSystem::FlyRewardItemWithAni(const ItemPresenterInfoList& rewardList) { mRewards->FlyRewardAry(rewardList); }

void ItemSystem::ShowGetRewardListAlert(const ItemPresenterInfoList& rewardList) {
    UIManager::CreateGetRewardListAlert(rewardList);
}

void ItemSystem::ShowBuyItemAndUse(const Ref<ItemInfo>& item, int32_t count, bool isHotShop, Callback<bool> onBought) {
    const int32_t price = ItemBuyAgent::PriceOf(item) * count;
    // Runs once he agrees, after this call has returned, hence the copies of item, count, price
    // and callback. His gold is read only here, so what he spent in the meantime counts.
    const auto buy = [=, this] {
        if (!HasGoldOrOffersShop(price)) return onBought(false);
        const int64_t gold = Me().Gold.Value();
        if (isHotShop)  // no caller does; an offer for Vouchers would need another purse than `gold`
            mBuyAgent->BuyHotItem(item, count, gold, onBought);
        else
            mBuyAgent->Buy(item, count, gold, onBought);
    };
    // "Buy {0}?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163715, item->Name()), Lang::GetString(Lang::BuyIt), price,
                                          {this, buy});
}

void ItemSystem::ShowActivityCommonRewardViewForAracade(const RefList<PlayerRankRewardModel>& finalRankRewards) {
    ActivityCommonRewardView::OpenForArcadeGame(finalRankRewards);
}

void ItemSystem::ShowActivityCommonRewardView(const std::string& title, const std::string& subTitle,
                                              EnumActivityRewardViewSize size,
                                              const RefList<ItemPresenterInfo>& infos) {
    ActivityCommonRewardView::Open(title, subTitle, size, infos);
}

void ItemSystem::ShowApproachOfAchievingView(ApproachOfAchievingType type1, int32_t type2, const std::string& itemId) {
    // If no source is known for what he lacks, no window opens.
    if (const auto info = ApproachOfAchievingDataProvider::GetInfoByType(type1, type2))
        ApproachOfAchievingView::Open(*info, type2, itemId);
}
