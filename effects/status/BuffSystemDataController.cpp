/*
 * Keeps what the server says about statuses started by items and answers questions about them.
 * Timed statuses are stored by type, one for each; counted ones are stored by status id with their
 * remaining uses. A reply to show.status.item replaces both stores, while purchases and used items
 * change single entries. Listeners are told through the observer after such a use. The list of
 * rows is built on demand from the goods table, the bag and these stores.
 */
#include "effects/status/BuffSystemDataController.h"

#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/GoodsTables.h"
#include "config/general/PresentationTables.h"
#include "config/types/ItemIds.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/StatusParts.h"
#include "engine/core/Sort.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"

void ToolUseStatus::Init(const SFSObject& data) {
    // Without data the former counts stay.
    if (data) data.Read("last_num", ToolLastUseTimes).Read("all_time", ToolTotalTimes);
}

// Desc may copy Title, which works because Title is declared before it and so is initialized
// first.
ItemStatusTypeData::ItemStatusTypeData(EnumItemStatusType type)
    : Type(type),
      Title(ItemStatusDataSpec::GetItemStatusTypeName(type)),
      Desc(type == EnumItemStatusType::ResourceProtection || type == EnumItemStatusType::CorpsMarch
               ? Title
               : ItemStatusDataSpec::GetItemStatusTypeDesc(type)) {}

ItemStatusTypeData::ItemStatusTypeData(int32_t effectId, int32_t effectValue)
    : EffectID(effectId), EffectValue(effectValue) {}

// The pointer must not be null. It is moved only into the last declared member, after Title and
// Desc have read the config through it.
ItemStatusTypeData::ItemStatusTypeData(Ref<LadderBuffInfoModel> ladderBuff)
    : Title(ladderBuff->Config.Name), Desc(ladderBuff->Config.Desc), LadderBuffInfo(std::move(ladderBuff)) {}

void BuffSystemDataController::OnUnloaded() {
    ItemStatusTypeDataChangedObserver.Dispose();
    mStatusItems.clear();
    mEffectTimes.Clear();
}

// ---- from the server ----

namespace {

void AddToldEffects(const SFSObject& data) {
    if (const SFSObject effects = data.GetSFSObject("effect")) GameEffects().UpdateEffectDic(effects);
}

}  // namespace

// The handler of status.push only signals: it passes Aegis whatever has changed, and the stored
// statuses stay as they were until show.status.item is requested and answered.
void BuffSystemDataController::AddPushCommandHandler() {
    // The server begins and ends statuses, too: a booked shield, or the assistant's. An open list asks for them anew.
    const auto onStatuses = [this] { NotifyItemStatusTypeDataChanged(EnumItemStatusType::Aegis); };
    if (Ptr<NetSystem> net = mParentSystem.Manager().Net()) {
        net->SFS().AddPushCommandHandler("push.effect.update", &AddToldEffects).AddTo(Disposables());
        net->SFS().AddPushCommandHandler("status.push", {this, onStatuses}).AddTo(Disposables());
    }
}

void BuffSystemDataController::SendShowStatusItemCommand(Callback<SFSObject> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        // If the reply holds a booking, its Changed fires here, before the statuses are renewed,
        // so its listeners still find the old statuses. The callback runs last and finds
        // everything renewed.
        AppointmentProtectData->Init(reply);
        InitToolStatus(reply);
        callback(reply);
    };
    Command("show.status.item").Send({this, onReply});
}

void BuffSystemDataController::InitToolStatus(const SFSObject& data) {
    mStatusItems.clear();
    // Entries are keyed by type2, so of two with the same type the later one wins.
    for (const SFSObject& each : data.GetSFSArray("statusItems").Objects())
        mStatusItems[EnumItemStatusType{each.EnsureGetInt("type2")}] = {
            each.EnsureGetInt("stateId"), each.EnsureGetLong("startTime"), each.EnsureGetLong("endTime")};
    InitEffectTimeToolStatus(data);
}

void BuffSystemDataController::InitEffectTimeToolStatus(const SFSObject& data) {
    mEffectTimes.Clear();
    // The keys are status ids written as text; a key that isn't a number is skipped.
    for (const SFSValue& uses : data.GetSFSObject("state_effect_times"))
        if (const auto status = ParseNumber<int32_t>(uses.Key())) mEffectTimes.Set(*status, uses.ToInt());
}

// Unlike the Init methods this clears nothing: statuses that the reply doesn't name keep their
// counts. Each state goes both to the effect engine and to the counts here.
void BuffSystemDataController::UpdateToolEffect(const SFSObject& data) {
    if (!data) return;
    for (const SFSObject& state : data.GetSFSArray("sa").Objects()) {
        GameEffects().AddEffectState(state);
        mEffectTimes.Set(state.EnsureGetInt("stateId"), state.EnsureGetInt("effect_times"));
    }
    AddToldEffects(data);
}

void BuffSystemDataController::UpdateEffectTimeToolStatus(int32_t statusId, int32_t uses, EnumItemStatusType type) {
    mEffectTimes.Set(statusId, uses);
    NotifyItemStatusTypeDataChanged(type);
}

void BuffSystemDataController::AddOrUpdateStatusItem(EnumItemStatusType type, int32_t statusId, int64_t start,
                                                     int64_t end) {
    // Replaces any earlier status of this type. It is stored before the two notices, so whoever
    // reacts to them reads the new times.
    mStatusItems[type] = {statusId, start, end};
    NotifyItemStatusTypeDataChanged(type);
    MessageBroker::Publish(BuffAddOrUpdateEvent{type});
}

// ---- questions ----

int32_t BuffSystemDataController::GetLeftTimeToolStatus(EnumItemStatusType type) const {
    if (!IsFindToolStatus(type)) return 0;
    // The division drops fractions towards zero: 1500 ms left give 1, but 999 ms give 0, so
    // IsActivedToolStatus is already false during the last second.
    return static_cast<int32_t>((mStatusItems.at(type).EndTime - TimeHelper::GetWorldTimestampInMilliSec()) /
                                DateTime::Second);
}

int32_t BuffSystemDataController::GetMaxTimeToolStatus(EnumItemStatusType type) const {
    if (!IsFindToolStatus(type)) return 0;
    // The whole length from start to end, however much has passed, and also for an ended status.
    return static_cast<int32_t>((mStatusItems.at(type).EndTime - mStatusItems.at(type).StartTime) / DateTime::Second);
}

int32_t BuffSystemDataController::GetStatusIdToolStatus(EnumItemStatusType type) const {
    // An ended status still gives its id, since entries aren't removed when their time runs out.
    return IsFindToolStatus(type) ? mStatusItems.at(type).StateId : -1;
}

int32_t BuffSystemDataController::GetStatusIdInEffectTimes(EnumItemStatusType type) const {
    // Takes the first stored status whose config has this type, even if it has 0 uses left. Ids
    // without a config row are passed over.
    for (const auto& [status, uses] : mEffectTimes)
        if (const auto row = StatusConfig::GetDataById(status); row && EnumItemStatusType{row->Type2} == type)
            return status;
    return 0;
}

int32_t BuffSystemDataController::GetLeftEffectCountsToolStatus(EnumItemStatusType type) const {
    const int32_t status = GetStatusIdInEffectTimes(type);
    return status ? GetLeftEffectCountsToolStatus(status) : 0;
}

// The last two digits of the column are a status's rank in its group.
std::vector<int32_t> BuffSystemDataController::GetStatusGroup(int32_t groupId) {
    std::vector<int32_t> statuses;
    // Group 1203 is rank 3 of group 12, as 1203 / 100 is 12. The result follows the order of the
    // table, not the rank.
    for (const StatusConfigLine& row : StatusConfig::DataList())
        if (row.Group / 100 == groupId) statuses.push_back(row.Id);
    return statuses;
}

bool BuffSystemDataController::IsActivedStatus(int32_t statusId) { return GameEffects().IsActivedStatus(statusId); }

void BuffSystemDataController::FinishFirstStatusInGroup(int32_t groupId) {
    // Finishes one status at most: the return leaves the loop at the first active one, and without
    // one nothing happens.
    for (int32_t status : GetStatusGroup(groupId))
        if (IsActivedStatus(status)) return GameEffects().FinishStatus(status);
}

// ---- the list ----

bool BuffSystemDataController::IsListed(const GoodsConfigLine& goods) const {
    // The order of the tests matters. Too low a base level hides even goods that he owns; above
    // it, owning one is enough to list it. The tests after that concern only goods that he has
    // none of.
    const EnumItemStatusType type{goods.Type2};
    if (BaseLevel() < goods.GetLimitLv()) return false;
    if (Bag().GetItemCount(goods.Id) > 0) return true;
    if (ItemStatusDataSpec::CheckSpecialItem(goods.Id) || ItemStatusDataSpec::CheckSpecialType(type)) return false;
    // So without such an item in the bag, it is listed only while a status of this type is
    // running.
    if (type == EnumItemStatusType::ResourcePointAegis) return IsActivedToolStatus(type);  // it isn't sold
    // Packs sell the last two.
    return goods.Price() > 0 || goods.Id == ItemIds::MarchSizeBoost || goods.IsBuffCard();
}

RefList<ItemStatusTypeData> BuffSystemDataController::GenItemStatusTypeDataList(
    const std::vector<EnumItemStatusType>& types) const {
    RefList<ItemStatusTypeData> rows;
    // Rows are made in the order of `types`, and that order is kept to the end.
    for (EnumItemStatusType type : types) rows.push_back(Make<ItemStatusTypeData>(type));
    for (const GoodsConfigLine& goods : GoodsConfig::DataList()) {
        if (goods.Type() != EnumItemType::StatusEffect) continue;
        // Goods go to the first row of their type. If `types` names a status twice, the second row
        // stays empty and is dropped below.
        const auto row = std::ranges::find(rows, EnumItemStatusType{goods.Type2}, &ItemStatusTypeData::Type);
        if (row == rows.end() || !IsListed(goods)) continue;
        if (Ptr<ItemInfo> item = Bag().EnsureGetItemById(goods.Id)) (*row)->ListItemInfo.push_back(item);
    }
    // Must wait until all goods are handed out, as every row starts without items. Headings stay
    // although they have none.
    std::erase_if(rows,
                  [](const auto& row) { return row->ListItemInfo.empty() && !ItemStatusDataSpec::IsTitle(row->Type); });
    // Goods arrive in the order of their table, so each row is sorted on its own by Order_Num.
    for (const Ref<ItemStatusTypeData>& row : rows)
        SortByKey(row->ListItemInfo, [](const Ref<ItemInfo>& item) { return item->Config->Order_Num; });
    return rows;
}

Ref<ItemStatusTypeData> BuffSystemDataController::GenItemStatusTypeData(EnumItemStatusType type) const {
    const RefList<ItemStatusTypeData> rows = GenItemStatusTypeDataList({type});
    // Null if the type is no heading and none of its items can be listed, so callers must expect
    // that.
    return rows.empty() ? nullptr : rows.front();
}
