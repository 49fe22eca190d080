/*
 * Keeps one ItemInfo per goods row and tells the lists when an item becomes owned or is used up.
 * Replies and features set an item's count; the subscription in its entry then runs
 * OnCountChanged, which compares the ownership with what the lists last heard and puts the item
 * into mAllItems again. While an item's use animation is awaited, this waits for a check in every
 * frame. Entries hold the item's index in mAllItems, so both have to change together.
 */
#include "city/items/bag/BagItemMgr.h"

#include <unordered_set>

#include "app/KelSystemManager.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceModel.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Live servers name a resource by its own number, ours by the reward's.
EnumWorldResourceType ResourceOf(EnumRewardType type) {
    return RewardSpec::IsWorldResource(type) ? RewardSpec::GetWorldResTypeByRewardType(type)
                                             : EnumWorldResourceType{static_cast<int32_t>(type)};
}

}  // namespace

Ptr<ItemInfo> BagItemMgr::EnsureGetItemById(int32_t id) {
    if (const auto found = mEntries.find(id); found != mEntries.end()) return found->second.item;
    const auto row = GoodsConfig::GetDataById(id);
    if (!row) return nullptr;
    Ref<ItemInfo> item = Make<ItemInfo>(row);
    item->mBagVanishTimes = &mVanishTimes;
    // The entry is stored before the item is added, so the present count is its index: with 3
    // items there, the new one gets 3. Whoever asks for the item during the addition finds it
    // instead of making a second one.
    mEntries[id] = {item, mAllItems.Count(), false,
                    item->Count.ObserveChange().Subscribe({this, [this, id] { OnCountChanged(id); }})};
    mAllItems.Add(item);
    return item;
}

int32_t BagItemMgr::GetItemCount(int32_t id) {
    Ptr<ItemInfo> item = EnsureGetItemById(id);
    // Counts have 64 bits. A larger one reads as INT32_MAX instead of wrapping to a negative
    // number.
    return item ? static_cast<int32_t>(std::min<int64_t>(item->Count.Value(), INT32_MAX)) : 0;
}

std::string BagItemMgr::GetItemUUID(int32_t id) const {
    const auto found = mEntries.find(id);
    return found == mEntries.end() ? "" : found->second.item->UUID;
}

void BagItemMgr::RemoveItem(int32_t id) {
    // The extracted node keeps the item and its index usable until the method returns; its
    // subscription ends with it.
    const auto removed = mEntries.extract(id);
    if (!removed) return;
    removed.mapped().item->mBagVanishTimes = nullptr;
    mAnimations.Remove(id);
    // Items behind the gap move up by one: if index 2 goes, 3 becomes 2. NotifyLists would
    // otherwise replace the wrong item.
    for (auto& [otherId, other] : mEntries)
        if (other.index > removed.mapped().index) --other.index;
    mAllItems.RemoveAt(removed.mapped().index);
}

void BagItemMgr::OnUnloaded() {
    mAnimationCheck.Dispose();
    mDayWatch.Dispose();
    mAllItems.Dispose();
    for (const Ref<ItemInfo>& item : mAllItems.Items()) {
        // A view may still hold the item after the bag is unloaded, so it must not keep a pointer
        // into it.
        item->mBagVanishTimes = nullptr;
        item->Dispose();
    }
    mAllItems = {};
    mEntries.clear();
}

// ---- counts, and telling the lists ----

void BagItemMgr::UpdateItemCount(int32_t id, int64_t count, bool isAni) {
    Ptr<ItemInfo> item = EnsureGetItemById(id);
    if (!item) return;
    // Using 5 of 3 arrives here as -2 and is stored as 0.
    count = std::max<int64_t>(count, 0);
    if (count > item->Count.Value()) item->IsDispNewTag.SetValue(true);
    // Has to precede the new count: SetValue runs OnCountChanged, which reads this flag to decide
    // whether the lists are told now or later.
    if (count < item->Count.Value() && isAni) item->IsShowUseAni = true;
    item->Count.SetValue(count);
}

// Called for every change of a count, whatever caused it.
void BagItemMgr::OnCountChanged(int32_t id) {
    Entry& entry = mEntries.at(id);
    if (entry.item->IsShowUseAni) AwaitAnimation(id);
    const bool isOwned = entry.item->Count.Value() > 0;
    // Going from 3 to 2 doesn't concern the lists, going from 1 to 0 does.
    if (entry.isOwned == isOwned) return;
    entry.isOwned = isOwned;
    RefreshItem(entry.item);
}

void BagItemMgr::RefreshItem(Ptr<ItemInfo> item) {
    // Another ItemInfo with the same id isn't the one in mAllItems, so it is ignored.
    if (!item || item != EnsureGetItemById(item->Id)) return;
    if (item->IsShowUseAni)
        AwaitAnimation(item->Id).notifiesLists = true;
    else
        NotifyLists(item->Id);
}

void BagItemMgr::NotifyLists(int32_t id) {
    const Entry& entry = mEntries.at(id);
    // The same item goes back to the same place. The replacement is what makes the lists filter
    // and place it again.
    mAllItems.Set(entry.index, entry.item);
}

BagItemMgr::Animation& BagItemMgr::AwaitAnimation(int32_t id) {
    constexpr double longestAnimationSeconds = 1.5;
    if (mAnimationCheck.IsDisposed()) mAnimationCheck = Timer::EveryFrame({this, &BagItemMgr::CheckAnimations});
    // Asking again for the same id extends the time but keeps notifiesLists, so a refresh that is
    // already due isn't lost.
    Animation& animation = mAnimations[id];
    animation.givenUpAt = Clock::RealTime() + longestAnimationSeconds;
    return animation;
}

void BagItemMgr::CheckAnimations() {
    for (int32_t id : mAnimations.Keys()) {
        // A copy, because the entry is removed before notifiesLists is read.
        const Animation animation = mAnimations.Get(id);
        ItemInfo& item = *EnsureGetItemById(id);
        // Waits until the flag is cleared elsewhere or 1.5 seconds have passed. Without the limit,
        // an item whose card isn't there to play would never leave the lists.
        if (item.IsShowUseAni && Clock::RealTime() < animation.givenUpAt) continue;
        item.IsShowUseAni = false;
        mAnimations.Remove(id);
        if (animation.notifiesLists) NotifyLists(id);
    }
    if (mAnimations.IsEmpty()) mAnimationCheck.Dispose();
}

// ---- from the server ----

void BagItemMgr::UpdateItemCount(const SFSObject& item) {
    UpdateItemCount(item.EnsureGetInt("itemId"), item.EnsureGetLong("count"));
}

void BagItemMgr::UpdateItemInfo(const SFSObject& item) { UpdateItemInfo(item.EnsureGetInt("itemId"), item); }

void BagItemMgr::UpdateItemInfo(int32_t id, const SFSObject& data) {
    if (Ptr<ItemInfo> item = EnsureGetItemById(id)) item->ParseData(data);
}

void BagItemMgr::UpdateItems(const SFSArray& records) {
    for (const SFSValue& record : records) {
        if (!record.Is<SFSObject>()) continue;
        if (const SFSValue value = record.As<SFSObject>().GetData("value"); value.Is<SFSObject>())
            UpdateItemInfo(value.As<SFSObject>());
    }
}

void BagItemMgr::HandleUpdateResAndItem(const SFSObject& record) {
    if (!record.ContainsKey("type")) return;
    const EnumRewardType type{record.EnsureGetInt("type")};
    const SFSValue count = record.GetData(type == EnumRewardType::R_GOLD ? "item_count_l" : "item_count");
    if (type == EnumRewardType::R_GOODS)
        UpdateItemCount(record.EnsureGetInt("item_id"), count.ToLong());
    else if (type == EnumRewardType::R_PrerechargePoints)
        record.Take("item_count", Me().ToyPoints);
    else if (count)
        Resources().TakeTotal(ResourceOf(type), count.ToLong());
}

void BagItemMgr::ParseItems(const SFSObject& data) {
    // Vanish times come before the stacks, because the lists sort by them at the moment when an
    // item enters.
    if (const SFSArray times = data.GetSFSArray("vanish_time_good")) {
        mVanishTimes.Clear();
        for (const SFSObject& time : times.Objects())
            mVanishTimes.Set(time.EnsureGetInt("id"), time.EnsureGetLong("t") / 1000);
    }
    if (const SFSArray stacks = data.GetSFSArray("items")) ParseStacks(stacks);
    if (const SFSObject storeInfo = data.GetSFSObject("store_info")) ParseStoreItems(storeInfo);
}

void BagItemMgr::ParseStacks(const SFSArray& stacks) {
    for (const GoodsConfigLine& row : GoodsConfig::DataList()) EnsureGetItemById(row.Id);
    std::unordered_set<int32_t> listedIds;
    for (const SFSObject& stack : stacks.Objects()) {
        Ptr<ItemInfo> item = EnsureGetItemById(stack.EnsureGetInt("itemId"));
        if (!item) continue;
        item->ParseOnInit(stack);
        listedIds.insert(item->Id);
    }
    // The stacks are the whole bag, so what they don't name is gone. Clearing all counts
    // beforehand would instead take owned items out of open lists and put them back.
    for (const Ref<ItemInfo>& item : mAllItems)
        if (!listedIds.contains(item->Id)) item->Count.SetValue(0);
}

// Unlike ParseStacks, this leaves the counts of items that aren't named as they are.
void BagItemMgr::UpdateCriticalData(const SFSObject& data) {
    for (const SFSObject& stack : data.GetSFSArray("items").Objects())
        if (Ptr<ItemInfo> item = EnsureGetItemById(stack.EnsureGetInt("itemId"))) item->UpdateCriticalData(stack);
}

// ---- marks ----

void BagItemMgr::ClearNewTags() {
    for (const Ref<ItemInfo>& item : mAllItems) item->IsDispNewTag.SetValue(false);
}

void BagItemMgr::RefreshDispNew() {
    // As this is a copy, clearing the tags leaves the marks on the cards until the next refresh.
    for (const Ref<ItemInfo>& item : mAllItems) item->IsDispNewItem.SetValue(item->IsDispNewTag.Value());
}

void BagItemMgr::FavouriteItem(int32_t id, Callback<> callback) {
    const std::string uuid = GetItemUUID(id);
    if (uuid.empty()) return;
    const auto toggle = [this, id, callback] {
        ReactiveProperty<bool>& favourite = EnsureGetItemById(id)->Favourite;
        favourite.SetValue(!favourite.Value());
        BagItemFavouriteSubject.OnNext();
        ToastOf(favourite.Value() ? 166034 : 166035);  // "Added to your favourites", "Removed from your favourites"
        callback();
    };
    // The mark is switched only with the reply, so until then the item shows its old state.
    Command("item.collection").PutUtfString("uuid", uuid).Waiting().Send({this, toggle});
}

BagItemMgr& Bag() { return Systems().Item()->BagItemManager(); }
