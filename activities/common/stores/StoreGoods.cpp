/*
 * Works out what a store's goods cost and how many he can buy, and shows them in a cell. StoreCoin
 * hides whether he pays with an item or with a kind of currency. Binding() stores goods, coin and
 * purchase action; a press uses these three, reads the held amount anew, and opens the purchase
 * window.
 */
#include "activities/common/stores/StoreGoods.h"

#include <limits>

#include "city/items/views/ItemStoreBuy.h"
#include "city/items/views/ItemViewParts.h"
#include "net/SFSCommand.h"
#include "ui/alerts/ToastOf.h"

StoreCoin StoreCoin::OfItem(int32_t itemId) {
    const Ptr<ItemInfo> coin = Bag().EnsureGetItemById(itemId);
    // Held has to be set even here, because callers call it without a check.
    if (!coin) return {.Held = [] { return int64_t{0}; }};
    // Keeps the id and asks the bag each time, so the amount is never an old one.
    return {coin->Icon(), coin->Name(), [itemId] { return int64_t{Bag().GetItemCount(itemId)}; }};
}

StoreCoin StoreCoin::OfType(IconType type) {
    return {IconSpriteName(type), IconInfo::GetItemNameByType(type),
            [type] { return IconInfo::GetIconValueByType(type); }};
}

// ---- the goods ----

// Where the goods cost nothing, only their limit counts.
int32_t StoreGoods::MostFor(int64_t coins) const {
    // With 250 coins at 100 each he can buy 2, and with one left under the limit 1. The sum stays
    // in 64 bits until the clamp, which also turns a negative rest into 0.
    int64_t maxCount = CurrentPrice > 0 ? coins / CurrentPrice : std::numeric_limits<int32_t>::max();
    if (HasLimit()) maxCount = std::min<int64_t>(maxCount, LeftToBuy());
    return static_cast<int32_t>(std::clamp<int64_t>(maxCount, 0, std::numeric_limits<int32_t>::max()));
}

std::string StoreGoods::LimitText() const { return Lang::GetString(Lang::Left, LeftToBuy()); }

void StoreGoods::OnPressLocked() const { UIManager::CreateToast(LockText()); }

Callback<std::string> StoreGoods::NotBought(Callback<bool> onDone) {
    return [onDone](const std::string& code) {
        SFSCommand::HanlePopDuplicateMsg(code);
        onDone(false);
    };
}

// ---- the cell ----

namespace {

std::string TextBelowPrice(const StoreGoods& goods) {
    if (!goods.IsUnlock) return goods.LockText();
    return goods.HasLimit() ? goods.LimitText() : "";
}

}  // namespace

void StoreGoodsCell::Binding(const Ref<StoreGoods>& goods, StoreCoin coin, BuyAction buy) {
    mGoods = goods;
    mCoin = std::move(coin);
    mBuy = std::move(buy);
    // The old price is never below the current one: without an original price, 50 is shown as 50
    // before, so 100 percent.
    const int32_t price = goods->CurrentPrice, before = std::max(goods->OriginalPrice, price);
    ShowOffer(goods->ItemPresenterInfo);
    ShowPrice(mCoin.Sprite, price, before);
    // A price of 30 instead of 40 gives 75. Free goods would divide by zero, and count as 100.
    ShowDiscount(before > 0 ? static_cast<int32_t>(int64_t{price} * 100 / before) : 100);

    mLock->SetActive(!goods->IsUnlock);
    mItemCard->SetGray(!goods->IsUnlock);
    if (goods->IsUnlock) SetSoldOut(goods->IsSoldOut());  // locked ones stay gray, and can be pressed
    // Has to follow SetSoldOut(), so that sold-out goods with an action of their own can still be
    // pressed.
    if (goods->OnPressSoldOut) mClickButton->SetEnabled(true);
    const std::string info = TextBelowPrice(*goods);
    mLimitText->SetActive(!info.empty());
    mLimitText->SetText(info);
}

void StoreGoodsCell::OnClickCell() {
    if (!mGoods->IsUnlock) return mGoods->OnPressLocked();
    if (mGoods->IsSoldOut()) return mGoods->OnPressSoldOut();
    const int64_t coins = mCoin.Held();
    // "You lack {0} for {1}."
    if (coins < mGoods->CurrentPrice) return ToastOf(104957, mCoin.Name, mGoods->ItemPresenterInfo->Name());
    const int32_t maxCount = mGoods->MostFor(coins);
    const Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    panel->SetMaxCountIsOne(maxCount == 1);
    // Copies goods and action, as the cell may be bound to other goods while the window is open.
    const auto buy = [buy = mBuy, goods = mGoods](int32_t count, Callback<bool> onDone) { buy(goods, count, onDone); };
    panel->InitStoreBuy({.Item = mGoods->ItemPresenterInfo,
                         .From = mItemCard->Root()->Position(),
                         .Currency = mCoin.Sprite,
                         .Price = mGoods->CurrentPrice,
                         .Held = coins,
                         .Buy = buy,
                         .MaxCount = maxCount});
    if (mGoods->HasLimit()) panel->SetInfoText(Lang::GetString("buy_limit_count", mGoods->LeftToBuy()));
}
