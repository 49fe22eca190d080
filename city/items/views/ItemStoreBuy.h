#pragma once
// Asks how many of an offer he buys, and shows the price. It sends nothing: its opener gets the count, and reports the
// result. After a success the card flies away and the alert closes.
//
//   OpenAlert<ItemStoreBuy>()->InitStoreBuy({.Item = item, .From = card->Root()->Position(),
//                                            .Currency = IconSpriteName(IconType::Gold), .Price = 50, .Held = gold,
//                                            .Buy = buy});

#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/IconType.h"

class ItemCardWithNumber;
class ItemPresenterInfo;
class SlideBarWithButton;

class ItemStoreBuy : public UIAlertBody {
public:
    using BuyAction = Callback<int32_t, Callback<bool>>;  // the count, and a callback for the result
    static constexpr int32_t NoLimit = -1;                // only the limit in the offer's sale data

    struct Offer {
        Ref<ItemPresenterInfo> Item;
        Vector3 From;          // the card flies in from here, in the world
        std::string Currency;  // its sprite
        int32_t Price = 0;     // of one
        int64_t Held = 0;      // how much of the currency he has
        BuyAction Buy;
        int32_t MaxCount = NoLimit;
        std::string LimitText;
    };

    void InitStoreBuy(const Offer& offer);
    void InitBuyArgs(const Offer& offer);   // without the limit's text
    void InitAllianceShopBuy(Offer offer);  // makes that text itself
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
    void ShowCard();
    void InitSlider(int32_t maxCount);
    void UpdatePrice(int32_t count);
    int64_t Total() const { return int64_t{mOffer.Price} * mCount; }
    void OnBuy();
    void Buy();
    void OfferRecharge() const;
    void OnBought(bool isSuccess);

    Ref<Node> mPanel;
    Ref<StyledText> mTitle, mName, mDescription, mLimitText;
    Ref<IconNumberButton> mBuyButton;
    Ref<ItemCardWithNumber> mCard;
    Ref<SlideBarWithButton> mSlider;

    Offer mOffer;
    int32_t mMaxToBuy = 1, mCount = 1;
    int64_t mPiecesInOffer = 1;
    bool mMaxCountIsOne = false;
    Callback<int32_t> mBuyAndClose;
    SerialDisposable mPanelDelay, mUnlock;
};
