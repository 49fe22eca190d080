#pragma once
// Offers of stores.

#include "city/items/ItemTypes.h"
#include "ui/items/ItemCards.h"

struct ItemPresenterWithPriceModel;

// A cell in a grid of two columns. The cells of events' stores derive from it.
class ItemStoreMallTemplateCell : public UIItem {
public:
    ItemStoreMallTemplateCell() { SetAsset("itemview/prefab/itemstoremalltemplatecell.assetbundle"); }

protected:
    void OnBind(Binder& node) override;
    virtual void OnClickCell() {}  // also called for a click on its card
    void ShowOffer(const Ref<ItemPresenterInfo>& offer);
    void ShowPrice(const std::string& coinSprite, int64_t price, int64_t originalPrice);
    void ShowDiscount(int32_t percentToPay);  // 100: no discount
    void SetSoldOut(bool isSoldOut);

    Ref<ItemCardWithNumber> mItemCard;
    Ref<StyledText> mNameText, mOriginalPriceText, mNewPriceText, mLimitText, mDiscountText;
    Ref<AdvancedImage> mOriginalCoin, mNewCoin;
    Ref<Node> mOriginalPricePart, mDiscountPart, mLock;
    Ref<UIButton> mClickButton;
};

// A cell of the item store.
class ItemStoreMallCell : public ItemStoreMallTemplateCell {
public:
    // `isHotShop`: one of the server's hot offers. Those from the goods table are like any other.
    void InitItemStoreMallCell(const Ref<ItemPresenterInfo>& itemInfo, bool isHotShop, EnumHotGroup hotGroup);

private:
    void OnClickCell() override;
    void ShowLimit(int32_t currentLimit);
    bool IsForToyPoints() const { return mIsHotShop && mHotGroup == EnumHotGroup::Hot_V3_ToyPoint; }

    Ref<ItemPresenterInfo> mOffer;
    bool mIsHotShop = false;
    EnumHotGroup mHotGroup{};
};

// A cell of an exchange for sand coins.
class ItemPresenterWithPrice : public UIItem {
public:
    void SetData(const Ref<ItemPresenterWithPriceModel>& model);
    void SetUnlock(const std::string& text);  // locks it until the next SetData

    // If a condition is true, its action runs instead of the purchase. The first one wins.
    std::vector<std::pair<Function<bool>, Callback<>>> Condition;
    Callback<Ref<ItemPresenterWithPriceModel>, int32_t> ConfirmBuyCallback;  // with the count

private:
    void OnBind(Binder& node) override;
    void OnBuy();
    bool TryBuy(const Ref<ItemPresenterWithPriceModel>& model, int32_t count);

    Ref<ItemPresenter> mItemPresenter;
    Ref<Node> mSoldOutMark, mLockPart;
    Ref<StyledText> mUnlockText, mCost;
    Ref<ItemPresenterWithPriceModel> mModel;
};
