// The items of each list, and their order.
#include "city/items/ItemSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "config/types/ResourceType.h"
#include "engine/reactive/CollectionViews.h"

namespace {

// Filters and sorts in one. A change moves only one item: the list isn't sorted again.
class LiveItems : public ReactiveCollectionHolder<Ref<ItemInfo>> {
public:
    using Filter = Function<bool, const ItemInfo&>;
    using Order = int32_t (*)(const ItemInfo&, const ItemInfo&);

    LiveItems(const ItemList& all, Filter filter, Order order = BagItemMgr::OrderNumOrding)
        : ReactiveCollectionHolder(Make<Core>(all, std::move(filter), order)) {}

private:
    // Filter and order are asked only when the list is made and when an item is reported as added.
    // If something else that they read changes, such as Para3, the item stays where it is until
    // RefreshItem puts it into the bag's collection again.
    struct Core final : HolderCore<Ref<ItemInfo>> {
        Core(const ItemList& all, Filter filter, Order order)
            : HolderCore(all), filter(std::move(filter)), order(order) {}

        // Turns the three-way result into the strict "before" that sorting and searching expect: a
        // 0 means that neither comes first.
        auto IsBefore() const {
            return [order = order](const Ref<ItemInfo>& a, const Ref<ItemInfo>& b) { return order(*a, *b) < 0; };
        }
        void OnMade() override {
            HolderCore::OnMade();
            for (const Ref<ItemInfo>& item : target.Items())
                if (filter(*item)) items.push_back(item);
            SortBy(items, IsBefore());
        }
        void OnContentAdded(int, const Ref<ItemInfo>& item) override {
            if (!filter(*item)) return;
            // The place in the whole bag doesn't matter here. A binary search finds the one in
            // this order, behind equals: with keys 10, 20, 20, 30, a new 20 goes to index 3.
            const auto place = std::upper_bound(items.begin(), items.end(), item, IsBefore());
            Insert(static_cast<int>(place - items.begin()), item);
        }
        void OnContentRemoved(int, const Ref<ItemInfo>& item) override {
            // The filter can't be asked here: an item that was used up no longer passes it, yet is
            // still in the list. So it is looked up itself, and a negative index means that it
            // wasn't shown.
            if (const int index = IndexOf(item); index >= 0) RemoveAt(index);
        }

        Filter filter;
        Order order;
    };
};

bool IsOwned(const ItemInfo& item) { return item.Count.Value() > 0; }

BagItemGroup BagItemGrouper(const ItemInfo& item) {
    switch (item.Config->Page) {
        case 1: return BagItemGroup::Speedup;
        case 2: return BagItemGroup::Buff;
        case 3: return BagItemGroup::Resource;
        case 4: return item.Config->IsComposeItem() ? BagItemGroup::Fuse : BagItemGroup::Others;
        default: return BagItemGroup::Others;
    }
}

bool ResItemFilter(EnumResItemType group, const ItemInfo& item, int32_t mainCityLevel, bool ignoresCount) {
    if (item.Config->Type() != EnumItemType::Res || ItemType2Spec::Type2ToEnumResItemType(item) != group) return false;
    // What gold can buy is listed from its city level on, whether he has some or not.
    if (item.Config->Price() > 0) return mainCityLevel >= item.Config->GetLimitLv();
    // Only items without a gold price get here, so owning them is the only way to have them
    // listed, unless the count is ignored.
    return ignoresCount || IsOwned(item);
}

// Common speed-ups can't be used for marches.
bool SpeedUpMarchFilter(const ItemInfo& item) {
    if (ItemType2Spec::Type2ToSpeedUpUsingGroup(item) != SpeedUpUsingGroup::Troop) return false;
    constexpr int32_t onlyWhileOwned[] = {210212, 210213};  // even if they have a price; without rows yet
    return IsOwned(item) || (!std::ranges::count(onlyWhileOwned, item.Id) && item.Config->Price() > 0);
}

bool SpeedUpItemFilter(SpeedUpUsingGroup group, const ItemInfo& item) {
    if (BagItemGrouper(item) != BagItemGroup::Speedup) return false;
    // Type2 is taken as the group's number. An owned item of another queue fails the first
    // condition below, and can then be listed only as an offer for gold.
    const SpeedUpUsingGroup itemGroup{item.Config->Type2};
    // A Type3 of 1 offers it for gold at every queue.
    return (IsOwned(item) && (itemGroup == SpeedUpUsingGroup::Common || itemGroup == group)) ||
           (item.Config->Type3 == 1 && item.Config->Price() > 0);
}

template <class T>
int32_t Ascending(T a, T b) {
    // Gives -1, 0 or 1: for 3 and 5 it is 0 - 1 = -1. Subtracting the values themselves could
    // overflow.
    return (a > b) - (a < b);
}

}  // namespace

// Despite its name, an Is_Show of 1 hides it.
bool BagItemMgr::BagItemFilter(const ItemInfo& item) { return IsOwned(item) && item.Config->Is_Show != 1; }

int32_t BagItemMgr::OrderNumOrding(const ItemInfo& item1, const ItemInfo& item2) {
    constexpr int32_t foremost = 200590;  // without a row yet; nothing else depends on this number
    const int64_t end1 = item1.VanishTime(), end2 = item2.VanishTime();
    // The one that vanishes sooner comes first: an end of 500 before one of 800. Any item with an
    // end comes before those without.
    if (end1 > 0 && end2 > 0) return end1 < end2 ? -1 : 1;
    if (end1 > 0 || end2 > 0) return end1 > 0 ? -1 : 1;
    if (item1.Id == foremost || item2.Id == foremost) return item1.Id == foremost ? -1 : 1;
    if (const int32_t order = Ascending(item1.Config->Order_Num, item2.Config->Order_Num)) return order;
    // Ids are unique in the bag, so items with the same Order_Num still have a fixed order,
    // however they came into the list.
    return item1.Id < item2.Id ? -1 : 1;
}

int32_t BagItemMgr::OrderingSpeedUp(const ItemInfo& item1, const ItemInfo& item2) {
    const int32_t group1 = item1.Config->Type2, group2 = item2.Config->Type2;
    if (group1 > 1 && group2 == 1) return -1;  // speed-ups for one kind of queue come before general ones
    if (group1 == 1 && group2 > 1) return 1;
    // Para3 comes from the server. Without it the table's order holds.
    if (item1.Para3.empty() || item2.Para3.empty()) return Ascending(item1.Config->Order_Num, item2.Config->Order_Num);
    // Equal values give 0, so an item that is added later goes behind those already there.
    return Ascending(item1.GetTimeDisplayWithSpeedUp(), item2.GetTimeDisplayWithSpeedUp());
}

// The list keeps the filter as long as it lives, so the filter must hold copies of what it needs,
// not references to the caller's variables.
ItemList BagItemMgr::GetBagItemsAsFilter(Function<bool, const ItemInfo&> filter) const {
    return LiveItems(mAllItems, std::move(filter));
}

ItemList BagItemMgr::GetBagItemsByGroup(BagItemGroup group) const {
    return GetBagItemsAsFilter([group](const ItemInfo& item) {
        return BagItemFilter(item) && (group == BagItemGroup::All || BagItemGrouper(item) == group);
    });
}

// The level is copied into the filter. A list made at level 9 doesn't gain the offers of level 10
// when the city grows; the caller has to get a new one.
ItemList BagItemMgr::GetBagItemsByGroup(EnumResItemType group, int32_t mainCityLevel) const {
    return GetBagItemsAsFilter(
        [=](const ItemInfo& item) { return ResItemFilter(group, item, mainCityLevel, /*ignoresCount=*/false); });
}

ItemList BagItemMgr::GetBagItemsByGroupWithIgnoreCount(EnumResItemType group, int32_t mainCityLevel) const {
    return GetBagItemsAsFilter(
        [=](const ItemInfo& item) { return ResItemFilter(group, item, mainCityLevel, /*ignoresCount=*/true); });
}

ItemList BagItemMgr::GetBagItemsByGroup(SpeedUpUsingGroup group) const {
    const auto filter = [group](const ItemInfo& item) {
        return group == SpeedUpUsingGroup::Troop ? SpeedUpMarchFilter(item) : SpeedUpItemFilter(group, item);
    };
    return LiveItems(mAllItems, filter, OrderingSpeedUp);
}

ItemList BagItemMgr::GetBagItemsAsMailGift() const {
    // The letter itself can't be a gift: it is what sends them.
    return GetBagItemsAsFilter(
        [](const ItemInfo& item) { return IsOwned(item) && item.Config->Is_Gift() && item.Id != ItemIds::GiftLetter; });
}

// Counts only what he owns. The list for the same group can have entries while this is false, as
// it also shows what gold can buy.
bool BagItemMgr::HasSpeedUpItems(SpeedUpUsingGroup group) const {
    return std::ranges::any_of(mAllItems.Items(), [group](const Ref<ItemInfo>& item) {
        return IsOwned(*item) && ItemType2Spec::Type2ToSpeedUpUsingGroup(*item) == group;
    });
}

EnumResItemType BagItemMgr::GetEnumResItemTypeByWorldResource(EnumWorldResourceType type) {
    // The cast needs both enums to have the same numbers from Wood to Food. Resources outside this
    // range have no items and give None.
    const bool hasItems = type >= EnumWorldResourceType::Wood && type <= EnumWorldResourceType::Food;
    return hasItems ? static_cast<EnumResItemType>(type) : EnumResItemType::None;
}
