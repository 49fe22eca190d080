#pragma once
// Asks how many of an offer he buys, and shows the price. It sends nothing: its opener gets the count, and reports the
// result. After a success the card flies away and the alert closes.
//
//   OpenAlert<ItemStoreBuy>()->InitStoreBuy(offer, card->Root()->Position(), IconType::Gold, price, gold, buy);

#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/IconType.h"

class ItemCardWithNumber;
class ItemPresenterInfo;
class SlideBarWithButton;

class ItemStoreBuy : public UIAlertBody {
public:
    using BuyAction = Callback<int32_t, Callback<bool>>;  // the count, and a callback for the result
    static constexpr int32_t NoLimit = -1;                // only the limit in the offer's sale data

    // The card flies in from `beginPos`, a world position. `currencyCount` is how much the player has.
    void InitStoreBuy(const Ref<ItemPresenterInfo>& info, Vector3 beginPos, const std::string& iconName, int32_t price,
                      int64_t currencyCount, BuyAction buy, int32_t maxCount = NoLimit,
                      const std::string& limitText = "");
    void InitStoreBuy(const Ref<ItemPresenterInfo>& info, Vector3 beginPos, IconType iconType, int32_t price,
                      int64_t currencyCount, BuyAction buy, int32_t maxCount = NoLimit,
                      const std::string& limitText = "") {
        InitStoreBuy(info, beginPos, IconSpriteName(iconType), price, currencyCount, buy, maxCount, limitText);
    }
    void InitBuyArgs(const Ref<ItemPresenterInfo>& info, Vector3 beginPos, const std::string& iconName, int32_t price,
                     int64_t currencyCount, BuyAction buy, int32_t maxCount = NoLimit);
    void InitAllianceShopBuy(const Ref<ItemPresenterInfo>& info, Vector3 beginPos, IconType iconType, int32_t price,
                             int64_t currencyCount, BuyAction buy, int32_t maxCount);
    // Closes when he presses the button, without waiting for a result.
    void InitStoreBuyByGold(const Ref<ItemPresenterInfo>& info, Vector3 beginPos, int32_t price, Callback<int32_t> buy);

    bool IsShowSecondConfirm = false;  // asks only if he could buy more than one
    void SetTitle(const std::string& text);
    void SetInfoText(const std::string& limitText);
    void SetNumberVisible(bool visible);
    void SetCommonNumber(int64_t dispCount);
    void ShowSlider(bool show);
    // If he can buy only one, the slider looks full and locked. Without this it is empty, and doesn't move either.
    void SetMaxCountIsOne(bool isOne) { mMaxCountIsOne = isOne; }  // call it before Init

private:
    void OnBind(Binder& node) override;
    void ShowCard(Vector3 beginPos);
    void InitSlider(int32_t maxCount);
    void UpdatePrice(int32_t count);
    int64_t Total() const { return int64_t{mPrice} * mCount; }
    void OnBuy();
    void Buy();
    void OfferRecharge() const;
    void OnBought(bool isSuccess);

    Ref<Node> mPanel;
    Ref<StyledText> mTitle, mName, mDescription, mLimitText;
    Ref<IconNumberButton> mBuyButton;
    Ref<ItemCardWithNumber> mCard;
    Ref<SlideBarWithButton> mSlider;

    Ref<ItemPresenterInfo> mOffer;
    std::string mIconName;
    int32_t mPrice = 0, mMaxToBuy = 1, mCount = 1;
    int64_t mCurrencyCount = 0, mPiecesInOffer = 1;
    bool mMaxCountIsOne = false;
    BuyAction mBuy;
    Callback<int32_t> mBuyAndClose;
    SerialDisposable mPanelDelay, mUnlock;
};
