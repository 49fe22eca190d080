#pragma once
// What an event's store sells for the event's coin, with a limit or a lock. Two stand side by side:
//
//   mGoods = gridlist columns=2                          in the template
//   ShowRows<StoreGoodsCell>(mGoods, mActivity->Goods, [this](StoreGoodsCell& cell, const Ref<MyGoods>& goods) {
//       cell.Binding(goods, StoreCoin::OfItem(goods->CoinId), {this, &MyView::OnBuy});
//   });
//
// He chooses the number in the usual window; OnBuy gets the goods, the count, and a callback for whether they were
// bought.

#include <algorithm>

#include "city/items/cards/ItemStoreCells.h"
#include "ui/controls/IconType.h"

struct StoreCoin {
    static StoreCoin OfItem(int32_t itemId);
    static StoreCoin OfType(IconType type);  // gold, vouchers and the like

    std::string Sprite, Name;
    Function<int64_t> Held;
};

struct StoreGoods : virtual Counted {
    std::string ConfigId;  // by which they are bought
    Ref<::ItemPresenterInfo> ItemPresenterInfo;
    int32_t CurrentPrice = 0, OriginalPrice = 0;  // for one; a higher original one is crossed out
    int32_t MaxBuyCount = -1, HasBuyCount = 0;    // below 0: without a limit
    bool IsUnlock = true;

    bool HasLimit() const { return MaxBuyCount >= 0; }
    bool IsSoldOut() const { return HasLimit() && HasBuyCount >= MaxBuyCount; }
    int32_t MostFor(int64_t coins) const;  // that he can buy at once
    // Only for goods with a limit:
    int32_t LeftToBuy() const { return std::max(MaxBuyCount - HasBuyCount, 0); }
    virtual std::string LimitText() const;  // below the price

    virtual std::string LockText() const { return ""; }
    virtual void OnPressLocked() const;  // shows the lock text
    Callback<> OnPressSoldOut;           // without it, he can't press what is sold out
    // For the request's OnError: shows why, and reports the failure to the window that asked how many.
    static Callback<std::string> NotBought(Callback<bool> onDone);
};

class StoreGoodsCell : public ItemStoreMallTemplateCell {
public:
    using BuyAction = Callback<Ref<StoreGoods>, int32_t, Callback<bool>>;

    void Binding(const Ref<StoreGoods>& goods, StoreCoin coin, BuyAction buy);

protected:
    const Ref<StoreGoods>& Goods() const { return mGoods; }
    void OnClickCell() override;  // asks how many he wants, or shows why he can't buy

private:
    Ref<StoreGoods> mGoods;
    StoreCoin mCoin;
    BuyAction mBuy;
};
