/*
 * Keeps the shop's pools and draws from them. GetViewData fills DataList from the server. A pool's
 * DoLottery asks the player first if the draw has a price, then sends the request through the
 * shop. OnLottery hands out the rewards, updates bag and gold, and brings the pool's count and
 * free time up to date before the views are told.
 */
#include "towerdefence/system/TDShopCtrl.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"

namespace {

// By EnumShopType.
constexpr struct {
    const char *name, *jackpotTip, *ground, *nameGround, *descGround;
} poolLooks[] = {
    // "Supply Crate", "Elite Crate", "Chip Crate"
    {"td_lottery_2", "td_lottery_5", "ShopBG_1", "recuit_common_title_bg", "recuit_common_pool_btn"},
    {"td_lottery_6", "td_lottery_8", "ShopBG_2", "recuit_link_title_bg", "recruit_confidential_pool_btn"},
    {"td_lottery_9", "td_lottery_10", "ShopBG_3", "recuit_link_title_bg", "recruit_confidential_pool_btn"},
};

}  // namespace

// ---- a pool ----

void DefultTowerDefenceShopItemModel::ParseFrom(const SFSObject& data) {
    data.Read("type", ShopType).Read("id", Id).Read("t", LotteryTime).Read("c_g", ConsumeGoldNum);
    data.Read("h_c", CurLotteryCount).Read("m_c", TargetLotteryCount);
    // The cost is an item id and a number: "1001;2" means two of item 1001. With any other count
    // of numbers both fields stay as they were.
    if (const std::vector<int32_t> cost = ParseNumbers(data.EnsureGetUtfString("c_t"), ';'); cost.size() == 2) {
        ConsumeItemId = cost[0];
        ConsumeItemNum = cost[1];
    }
    TakeFreeTime(data);
    RwdPool = RewardItemFactory::Parse2RewardList(data.GetSFSArray("m_r"));
    // Has to follow the reading of ShopType, which selects the look.
    Init();
}

void DefultTowerDefenceShopItemModel::Init() {
    // The cast rejects negative types along with those past the table; such a pool keeps its texts
    // and images unchanged.
    if (static_cast<size_t>(ShopType) >= std::size(poolLooks)) return;
    const auto& look = poolLooks[static_cast<size_t>(ShopType)];
    Name = Lang::GetString(look.name);
    Desc = Lang::GetString("td_lottery_3");  // "Prizes"
    JackpotTip = Lang::GetString(look.jackpotTip);
    BG = look.ground;
    NameBG = look.nameGround;
    DescBG = look.descGround;
}

void ITowerDefenceShopItemData::TakeFreeTime(const SFSObject& data) {
    const int64_t at = data.EnsureGetLong("f_t");
    // Milliseconds become seconds, but a negative value must stay negative, as it means that there
    // is no free draw. Divided, -1 would become 0, a moment long past, and the draw would be free.
    FreeLotteryRefreshTime = static_cast<int32_t>(at > 0 ? at / 1000 : at);
}

void ITowerDefenceShopItemData::OnPulled(const SFSObject& reply) {
    TakeFreeTime(reply);
    // With 10 draws per pull and a target of 100, a count of 95 becomes 105 and then 5, while 90
    // becomes 100 and stays so until the next pull makes it 10. The target is subtracted once, so
    // a pull should not exceed it.
    CurLotteryCount += LotteryTime;
    // A full count shows until the next pull.
    if (CurLotteryCount > TargetLotteryCount) CurLotteryCount -= TargetLotteryCount;
}

bool DefultTowerDefenceShopItemModel::CanFreeLottery() const {
    // The draw becomes free only after that second has passed, not within it.
    return FreeLotteryRefreshTime >= 0 && TimeHelper::GetWorldTimestampInSec() > FreeLotteryRefreshTime;
}

EnumLotteryType DefultTowerDefenceShopItemModel::GetLotteryType() const {
    if (CanFreeLottery()) return EnumLotteryType::Free;
    return CostsGold() ? EnumLotteryType::Gold : EnumLotteryType::Goods;
}

int64_t ITowerDefenceShopItemData::Owned() const {
    return CostsGold() ? Me().Gold.Value() : Bag().GetItemCount(ConsumeItemId);
}

bool DefultTowerDefenceShopItemModel::CanLottery(bool showTips) const {
    // A free draw passes without a look at what he owns.
    if (CanFreeLottery() || Owned() >= Price()) return true;
    // "Not enough gold", "You don't have enough of this item."
    if (showTips) UIManager::CreateConfirmAlert(Lang::GetString(CostsGold() ? "E100001" : "102198"));
    return false;
}

// Doesn't check whether he can pay; that is the part of CanLottery.
void DefultTowerDefenceShopItemModel::DoLottery() {
    // Keeps the pool alive, as the list may be replaced while he is asked.
    Ptr<TDShopCtrl> shop = Systems().TDSys()->TDShopCtrl;
    const Callback<> pull(shop.Raw(), [shop = shop.Raw(), pool = Ref<DefultTowerDefenceShopItemModel>(this)] {
        // The payment is chosen when he confirms, not when he is asked: if the free draw becomes
        // due while the question is open, the request goes out as free.
        shop->DoLottery(pool->Id, pool->GetLotteryType());
    });
    // A free draw needs no confirmation.
    if (CanFreeLottery()) return pull();
    Ptr<ItemInfo> item = Bag().EnsureGetItemById(ConsumeItemId);
    const std::string cost = CostsGold() ? Format("{0} {1}", ConsumeGoldNum, Lang::GetString(Lang::Gold))
                                         : RewardSpec::WithCount(item ? item->Name() : "", ConsumeItemNum);
    UIManager::CreateConfirmAlert(Lang::GetString("td_lottery_11", cost), pull);  // "Draw from this crate?..."
}

// ---- the shop ----

bool TDShopCtrl::CanFreeLottery() const {
    // False for an empty list.
    return std::ranges::any_of(DataList, [](const auto& pool) { return pool->CanFreeLottery(); });
}

void TDShopCtrl::GetViewData(Callback<> callback) {
    const auto listed = [this, callback](const SFSObject& reply) {
        RefList<DefultTowerDefenceShopItemModel> pools;
        reply.Read("b", pools);
        DataList = {pools.begin(), pools.end()};
        // The new list is in place before the views and then the callback hear of it.
        RefreshLotteryViewSubject.OnNext();
        callback();
    };
    Command("td.lottery.panel").Loading().Send({this, listed});
}

void TDShopCtrl::DoLottery(int32_t id, EnumLotteryType type) {
    Systems().Net()->SendClientLogToGmCommand(TDTrackConstKey::ClickTdShopLottery, std::to_string(id));
    Command("td.lottery.random")
        .PutInt("id", id)
        .PutInt("c_t", static_cast<int32_t>(type))
        .Waiting()
        .Send({this, [this, id](const SFSObject& reply) { OnLottery(id, reply); }});
}

void TDShopCtrl::OnLottery(int32_t id, const SFSObject& reply) {
    ItemSystem& items = *Systems().Item();
    if (const SFSArray rewards = reply.GetSFSArray("rwd"))
        items.GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
    if (const SFSObject spent = reply.GetSFSObject("item_info")) items.BagItemManager().UpdateItemInfo(spent);
    reply.Take("r_g", Me().Gold);
    // Looks the pool up by id, as the list may have been replaced since the request. If it is
    // gone, the rewards and costs above still count.
    const auto pool = std::ranges::find_if(DataList, [id](const auto& each) { return each->Id == id; });
    if (pool != DataList.end()) (*pool)->OnPulled(reply);
    // Comes last, so that the views read the new gold, bag and count.
    RefreshLotteryViewSubject.OnNext();
}
