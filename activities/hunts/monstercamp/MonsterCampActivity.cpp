/*
 * Keeps the state of the camp and exchanges it with the server. Each reply passes through Parse,
 * which fills the model, sets the red dot and tells the listeners of Changed; replies that may
 * bring another camp go on to CampPlaced. Between replies, a job run each second notices when the
 * next free attack is due and updates the model locally. Bullets are refilled from the bag if it
 * has some, and otherwise through the store.
 */
#include "activities/hunts/monstercamp/MonsterCampActivity.h"

#include "activities/hunts/monstercamp/MonsterCampView.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace MonsterCamp {

ACTIVITY_MAKER(MonsterCampActivity, MonsterCampView)

void MonsterCampModel::ParseFrom(const SFSObject& data) {
    data.Take("ad_active", AdActive).Take("total_attack", TotalAttack).Take("need_bullet", NeedBullet);
    data.Take("ad_need_bullet", AdNeedBullet).Take("attack_times", AttackTimes).Take("lottery", Lottery);
    data.Take("cur_free_times", CurFreeTimes).Take("mode", Mode).Take("free", Free);
    data.Take("max_free_times", MaxFreeTimes).Take("bullet", Resources().BulletCount);
    data.TakeSeconds("next_free_time", NextFreeTime);
}

// Rounds up, so that a cell remains as long as one attack is left. With 20 attacks of which 3 are
// done, 17 are left: (17 * 10 + 19) / 20 = 9 cells. The clamp gives 0 when more attacks are
// reported than the camp withstands, the first line prevents a division by zero, and 64 bits keep
// the product from overflowing.
int32_t MonsterCampModel::CellsLeft() const {
    if (!IsTold()) return 0;
    const int64_t left = std::clamp(TotalAttack - AttackTimes, 0, TotalAttack);
    return static_cast<int32_t>((left * Cells + TotalAttack - 1) / TotalAttack);
}

// ---- requests ----

void MonsterCampActivity::Parse(const SFSObject& reply) {
    Model.ParseFrom(reply);
    Info.Bulb.SetValue(Model.Free);
    Changed.OnNext();
}

// The model is complete before CampPlaced fires, so its listeners can read the new camp from it.
// They hear Changed first.
void MonsterCampActivity::OnCamp(const SFSObject& reply) {
    Parse(reply);
    CampPlaced.OnNext();
}

// Without a reply the flag is cleared again, and the next OnAllSystemInitEnd repeats the request.
void MonsterCampActivity::SendGetData() {
    Request("open.monster.crusade.camp")
        .Loading()
        .OnNoReply({this, [this] { mIsInitialized = false; }})
        .Send({this, &MonsterCampActivity::OnCamp});
}

void MonsterCampActivity::SendSwitchModel() {
    Request("switch.monster.crusade.camp").Waiting().Send({this, &MonsterCampActivity::OnCamp});
}

// The model is updated before `onHit` runs, which lets the page work out from it which cell
// bursts. The alert type None leaves it to the caller to show the rewards.
void MonsterCampActivity::SendAttack(Callback<ItemPresenterInfoList> onHit) {
    const auto onFought = [this, onHit](const SFSObject& reply) {
        Parse(reply);
        onHit(RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward_array")));
    };
    Request("attack.monster.train").Send(Rewarding("reward_array", {this, onFought}, EnumRewardAlertType::None));
}

// By the time `onOpened` runs, the model already describes the camp that comes with the reply, no
// longer the fallen one. What the boxes held must therefore be read from the reply that is passed
// along.
void MonsterCampActivity::SendChooseBox(Callback<ItemPresenterInfoList, SFSObject> onOpened, Callback<> whenOver) {
    const auto onBox = [this, onOpened](const SFSObject& reply) {
        OnCamp(reply);
        ToastOf("monstercamp_toast2");  // "What a find! It is yours."
        onOpened(RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward_array")), reply);
    };
    Request("choose.monster.lottery")
        .PutInt("t", static_cast<int32_t>(Model.Mode))
        .Waiting()
        .Finally(std::move(whenOver))
        .Send(Rewarding("reward_array", {this, onBox}, EnumRewardAlertType::None));
}

// Fills in what the server would say, without asking it. With 0 of 5 free attacks left the count
// becomes 5 again; with 2 left it stays 2.
void MonsterCampActivity::OnFreeAgain() {
    Model.Free = true;
    if (Model.CurFreeTimes < 1) Model.CurFreeTimes = Model.MaxFreeTimes;  // after the last one of a day it is midnight
    Info.Bulb.SetValue(true);
    Changed.OnNext();
}

void MonsterCampActivity::OnCreate() {
    GameActivity::OnCreate();
    // A time of 0 means that no free attack is awaited. The time stays in the past until the next
    // reply, so the check of Free is what keeps this from firing again each second.
    const auto checkFree = [this](int64_t now) {
        const bool hasCome = Model.NextFreeTime > 0 && Model.NextFreeTime <= now;
        if (hasCome && !Model.Free && State() == EnumActivityState::Open) OnFreeAgain();
    };
    AddSecondTickJob({this, checkFree});
}

// The red dot needs the data once. This is also called after each short loss of the connection.
void MonsterCampActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // The flag is raised before the request goes out, so a further call while the answer is
    // pending sends nothing.
    const bool isFirst = !std::exchange(mIsInitialized, true);
    if (isFirst && CanShow()) SendGetData();
}

// What the pack changes is fetched anew rather than taken from the purchase's data.
void MonsterCampActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {
    if (pack.Id == IAP_ITEM_ID) SendGetData();
}

std::string MonsterCampActivity::GetTipStr() { return Lang::GetString("monstercamp_rules"); }

// ---- bullets ----

namespace {

// Leads to the store's purchase window, unless the item is unknown or its limit is used up. An
// item without a limit passes an empty text instead of "Limit: 20/20".
void OfferBullets() {
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(MonsterCampActivity::BuyBulletItemId);
    if (!item) return;
    const ShopSaleConfig& sale = *item->SaleConfig();
    if (sale.IsLimit && sale.CurLimit.Value() < 1)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("E100020")));  // "This is sold out for now."
    // "Limit: {0}/{1}"
    const std::string limit =
        sale.IsLimit ? Lang::GetString("lightdark14", sale.CurLimit.Value(), sale.MaxLimit.Value()) : "";
    // Bought bullets are still an item in the bag and have to be used before they count. If the
    // bag holds none after the purchase, there is nothing to use.
    const auto use = [item](bool isBought) {
        if (isBought && Bag().GetItemCount(item->Id) > 0)
            Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(item, "ItemBag");
    };
    Systems().Item()->ShowItemStoreBuy(item, /*isHotShop=*/false, {}, use, limit, /*isShowSecondConfirm=*/true);
}

}  // namespace

// Collects the kinds that he owns in the order of BulletItems. The store is offered only if he has
// none of them.
void MonsterCampActivity::RefillBullets() {
    RefList<ItemInfo> owned;
    for (const int32_t id : BulletItems)
        if (Bag().GetItemCount(id) > 0) owned.push_back(Bag().EnsureGetItemById(id));
    if (owned.empty()) return OfferBullets();
    Systems().Item()->ShowUseToolViewIconText(owned, Make<UseItemTopTextData>(E_UseToolTopIconTextType::Bullet));
}

}  // namespace MonsterCamp
