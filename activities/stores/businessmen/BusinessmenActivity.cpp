#include "activities/stores/businessmen/BusinessmenActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/businessmen/Businessmen.h"
#include "activities/stores/businessmen/BusinessmenView.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BaseLevelReactiveCtrl.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"

namespace Businessmen {

ACTIVITY_MAKER(BusinessmenActivity)

// ---- what the server tells ----

void BusinessmenGoodModel::ParseFrom(const SFSObject& data) {
    Told = data;
    MaxBuyCount = 1;
    ConfigId = std::to_string(data.EnsureGetInt("id"));
    ItemPresenterInfo = RewardItemFactory::CreateRewardItem(
        EnumRewardType{data.EnsureGetInt("t_type")}, data.EnsureGetInt("t_num"), data.EnsureGetUtfString("t_id"));
    data.Take("s_num", CurrentPrice).Take("discount", Discount).Take("s_id", SId);
    SType = EnumRewardType{data.EnsureGetInt("s_type")};
    HasBuyCount = data.EnsureGetBool("bought") ? 1 : 0;
}

// The trader has only one of each, so the row names no limit until it is gone: "Sold out".
std::string BusinessmenGoodModel::LimitText() const { return IsSoldOut() ? Lang::GetString(161001) : ""; }

namespace {

// Keeps the values that the reply lacks, except a discount, which has then ended, and the id of goods of another type.
void KeepUntold(const SFSObject& before, SFSObject& good) {
    const bool isSameKind = !good.ContainsKey("t_type") || good.EnsureGetInt("t_type") == before.EnsureGetInt("t_type");
    for (const SFSValue& each : before) {
        const bool isOutdated = each.Key() == "discount" || (each.Key() == "t_id" && !isSameKind);
        if (!isOutdated && !good.ContainsKey(each.Key())) good.PutData(each.Key(), each);
    }
}

}  // namespace

void BusinessmenGroup::ParseFrom(const SFSObject& data) {
    data.Take("type", Type);
    if (!data.ContainsKey("goods")) return;
    const RefList<BusinessmenGoodModel> before = std::exchange(Goods, {});
    for (SFSObject& record : data.GetSFSArray("goods").Objects()) {
        if (Goods.size() < before.size()) KeepUntold(before[Goods.size()]->Told, record);
        Goods.push_back(Make<BusinessmenGoodModel>());
        Goods.back()->ParseFrom(record);
    }
}

// Groups that the list leaves out stay. Within a group, goods that are no longer listed can't be bought.
void BusinessmenActivity::TakeGoods(const SFSArray& groups) {
    for (const SFSObject& record : groups.Objects()) {
        if (!record.ContainsKey("type")) continue;
        auto group = std::ranges::find(GoodList, record.EnsureGetInt("type"), &BusinessmenGroup::Type);
        if (group == GoodList.end()) group = GoodList.insert(group, Make<BusinessmenGroup>());
        (*group)->ParseFrom(record);
    }
}

void BusinessmenActivity::ParseFrom(const SFSObject& carriage) {
    carriage.TakeSeconds("et", Et).TakeSeconds("endTime", EndTime);
    carriage.Take("not_open", Switch).Take("open_lv", UnlockLv).Take("rg", Rg).Take("rlt", Rlt).Take("rmt", Rmt);
    if (carriage.ContainsKey("list")) TakeGoods(carriage.GetSFSArray("list"));
    Changed.OnNext();
}

Callback<SFSObject> BusinessmenActivity::OnRegisterPushInitExtDataHandler() {
    return {this, &BusinessmenActivity::ParseInit};
}

void BusinessmenActivity::ParseInit(const SFSObject& data) {
    const SFSObject carriage = data.GetSFSObject("carriage");
    if (!carriage) return;
    mHasBuilding = true;
    // A new visit, whose push may have been lost with the line.
    int64_t end = Et;
    carriage.TakeSeconds("et", end);
    if (end != Et) HasOpenView = false;
    ParseFrom(carriage);
}

void BusinessmenActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const Ptr<BuildingSystem> city = Systems().Building();
    if (!mHasBuilding || !city) return;
    const auto house = Cast<SpeBuildingModel>(City().getMaxLvBuildByType(EnumBuildingType::BusinessMen));
    if (!house || std::exchange(house->UnlockLevelProperty, UnlockLv) == UnlockLv) return;
    city->BaseLevelReactiveCtrl().RegisterLevelUpHandle(BaseLevelUpHandlers::BusinessMenUnlock, UnlockLv);
    // The city may show it already, without its lock.
    if (const Ptr<BuildingLogic> logic = city->LogicCtrl().GetBuildingLogicByModel(*house))
        logic->ReloadHud(/*assetBundleUpdate=*/false);
}

void BusinessmenActivity::OnAddPushCommandHandler() {
    AddPushHandler("push.carriage", {this, &BusinessmenActivity::OnPush});
}

void BusinessmenActivity::OnPush(const SFSObject& carriage) {
    if (!mHasBuilding) return;
    HasOpenView = false;  // an open page shows the new goods at once, and sets it again
    ParseFrom(carriage);
    UIManager::CreateActivityToast(Lang::GetString(163644));  // "The trader has come. Have a look at his goods!"
}

bool BusinessmenActivity::CanShow() { return TimeHelper::GetWorldTimestampInSec() < EndTime; }

// ---- what he does ----

void BusinessmenActivity::ShowView() {
    UIManager::CreateActionBarView<BusinessmenView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BusinessmenActivity::SendGetDataCmd() {
    Request("carriage.open").Loading().Send({this, &BusinessmenActivity::ParseFrom});
}

void BusinessmenActivity::SendRefreshCmd() {
    const auto onRefreshed = [this](const SFSObject& reply) {
        reply.Take("gold", Me().Gold);
        if (const SFSObject carriage = reply.GetSFSObject("refresh")) ParseFrom(carriage);
    };
    Request("carriage.refresh").Waiting().Send({this, onRefreshed});
}

void BusinessmenActivity::MarkAsBought(const std::string& id) {
    for (const Ref<BusinessmenGroup>& group : GoodList)
        for (const Ref<BusinessmenGoodModel>& good : group->Goods) {
            if (good->ConfigId != id) continue;
            good->HasBuyCount = 1;
            good->Told.PutBool("bought", true);
        }
}

void BusinessmenActivity::SendBuyCommand(const StoreGoods& good, Callback<bool> onDone) {
    const std::string id = good.ConfigId;
    const auto onBought = [this, id, onDone](const SFSObject& reply) {
        if (const SFSObject paid = reply.GetSFSObject("source")) Bag().HandleUpdateResAndItem(paid);
        Rewarding("reward")(reply);  // after the price: both contain new totals, maybe of the same currency
        MarkAsBought(id);
        Changed.OnNext();
        onDone(true);
    };
    Request("carriage.trade")
        .PutInt("id", NumberOrZero(id))
        .OnError(StoreGoods::NotBought(onDone))
        .Waiting()
        .Send({this, onBought});
}

// ---- for others ----

bool HasNews() {
    const Ref<BusinessmenActivity> trader = GetActivity<BusinessmenActivity>();
    return trader && !trader->HasOpenView && TimeHelper::GetWorldTimestampInSec() < trader->Et;
}

void ShowView() {
    if (const Ref<BusinessmenActivity> trader = GetActivity<BusinessmenActivity>()) trader->ShowView();
}

}  // namespace Businessmen
