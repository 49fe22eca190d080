/*
 * Checks whether the bag holds enough of one item for an upgrade, prices the missing part in gold,
 * and opens a way to get more. The condition watches the item's count and the attribute that
 * changes its cost; a change of either runs RefreshCondition, which works out all numbers again
 * and notifies through IsDirty. The row's adapter reads those numbers when asked.
 */
#include "city/items/GoodsConditions.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "effects/AttributeWatchers.h"
#include "effects/BuffComputationSystem.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ToastOf.h"

namespace {

// An id without an item gives an empty one, so that Item is never null and its Config can be read
// without a check.
Ref<ItemInfo> BagItemOrEmpty(int32_t id) {
    Ref<ItemInfo> item = Bag().EnsureGetItemById(id);
    return item ? item : ItemInfo::CreateEmpty();
}

}  // namespace

UpgradeConditionGoodsItem::UpgradeConditionGoodsItem(int32_t goodsId, int32_t num, ::AttributeType attributeType)
    : IUpgradeCondition(EnumConditionType::Goods),
      GoodsId(goodsId),
      AttributeType(attributeType),
      Item(BagItemOrEmpty(goodsId)),
      mBaseCount(num) {}

void UpgradeConditionGoodsItem::OnMade() {
    IsCanUp = true;  // gold buys what is missing
    Item->Count.Subscribe({this, &UpgradeConditionGoodsItem::RefreshCondition}).AddTo(mWatching);
    if (auto effect = Systems().BuffComputation()->AttributeTypeObservableController().GetAttributeType(AttributeType))
        effect->Subscribe({this, &UpgradeConditionGoodsItem::RefreshCondition}).AddTo(mWatching);
}

void UpgradeConditionGoodsItem::RefreshCondition() {
    Num = mBaseCount;
    // A default attribute means that no effect applies, and the base cost stands.
    if (AttributeType != ::AttributeType())
        Num = std::max(Systems().BuffComputation()->GetAttributeValue(AttributeType, mBaseCount), 0);
    // Negative if more is held than needed: a cost of 5 with 8 held gives -3, which counts as
    // fulfilled and is priced at 0 by the clamp below.
    LackNum = Num - Bag().GetItemCount(GoodsId);
    IsConditionOk = LackNum < 1;
    // Multiplied in 64 bits: 3,000,000 missing at 1,000 gold each would be 3,000,000,000, which is
    // cut to INT32_MAX instead of overflowing.
    NeedGold = static_cast<int32_t>(std::clamp<int64_t>(int64_t{LackNum} * Item->Config->Price(), 0, INT32_MAX));
    // Forced, because the value may already be true, and setting it again must still reach the
    // listeners.
    IsDirty.SetValueAndForceNotify(true);
}

void UpgradeConditionGoodsItem::ClearBindings() {
    IUpgradeCondition::ClearBindings();
    mWatching.Clear();
}

std::string UpgradeConditionGoodsItemAdapter::GetOperationText() { return Lang::GetString(Lang::GetMore); }

// What isn't sold for gold comes from packs, which aren't offered here while all packs are in one store.
bool UpgradeConditionGoodsItemAdapter::CanBeHad() const {
    return !mCondition->Item->Config->Sales().empty() || PackOffers::AreOffered();
}

// Looks at the sales when the button is pressed. The purchase view receives the whole cost, Num,
// rather than only what is missing.
void UpgradeConditionGoodsItemAdapter::Operation() {
    const Ref<ItemInfo>& item = mCondition->Item;
    // It may have been withdrawn since the row got its button.
    if (!CanBeHad())
        ToastOf("iap_limit_01", item->Name());  // "{0} isn't on sale at the moment."
    else if (!item->Config->Sales().empty())
        Systems().Item()->ShowBatchBuyItemView(item, mCondition->Num);
    else
        PackOffers::Show(EnumIAPItemType::TriggerIapType10, std::vector{item->Id});
}
