/*
 * Draws the special store's page and the window with its pool. The page requests the current set
 * when it opens, and each GiftsChanged leads to RefreshView, which renews the countdown, the two
 * draw buttons and the rows. The pool is requested on a press, and its window opens once the reply
 * is stored. Both kinds of rows look up their pack through a PackOffer and must cope with a pack
 * that isn't found.
 */
#include "activities/payments/preferentialgift/ActivityPreferentialGiftViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/preferentialgift/ActivityPreferentialGiftActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/items/ItemCards.h"

namespace PreferentialGift {

namespace {

// Shows the first item of a pack as its picture. False: it has none.
bool ShowFirstItem(ItemCardWithNumber& card, const PackOffer& offer, EnumPresenterStyle style) {
    const Ref<GoldExchangeItem> pack = offer.Pack();
    // The pack may be null, so it is tested before its items are. With this, ItemList()[0] below
    // is reached only when there is a first item.
    const bool hasItems = pack && !pack->ItemList().empty();
    card.SetActive(hasItems);
    if (hasItems) card.SetContext(pack->ItemList()[0], style);
    return hasItems;
}

// A pack on sale: its name, its first item as the picture, and the button that buys it.
class ActivityPreferentialGiftCell : public UIItem {
public:
    void Binding(const Ref<ActivityPreferentialGiftModel>& gift) {
        const PackOffer offer{.PackId = gift->IapId, .Left = gift->LeftTime};
        const Ref<GoldExchangeItem> pack = offer.Pack();
        mName->SetText(pack ? pack->IapName.Name : "");
        mBuyButton->Show(offer);
        // ShowFirstItem must stay on the left: it draws the picture as well as testing for one.
        // The other way round, gifts that aren't special would get no picture. It also sets the
        // card's context before the flash effect is played on its presenter.
        if (ShowFirstItem(*mFirstItem, offer, EnumPresenterStyle::RewardIconOnlyStyle) && gift->IsSpecial)
            mFirstItem->Presenter()->PlayFlashEffect();
    }

private:
    void OnBind(Binder& node) override { node("mLblName", mName)("m_iconNode", mFirstItem)("m_btnBuy", mBuyButton); }
    void OnInitializeComponent() override { mBuyButton->SetUp(*GetActivity<ActivityPreferentialGiftActivity>()); }

    Ref<StyledText> mName;
    Ref<ItemCardWithNumber> mFirstItem;
    Ref<PackButton> mBuyButton;
};

// A row of the pool. Nothing is sold here, so in place of a button it tells how many purchases are
// left.
class ActivityPreferentialGiftInfoCell : public UIItem {
public:
    void Binding(const Ref<ActivityPreferentialGiftModel>& gift) {
        constexpr Vector2 cardSize{80, 80};
        const PackOffer offer{.PackId = gift->IapId};
        const Ref<GoldExchangeItem> pack = offer.Pack();
        ShowFirstItem(*mPicture, offer, EnumPresenterStyle::BorderIconOnlyStyle);
        mPicture->SetContextScaleSize(cardSize);
        mName->SetText(pack ? pack->IapName.Name : "");
        mPurchasesLeft->SetText(PurchasesLeft(*gift));
    }

private:
    // For example, 0 gives the text for sold out, -1 the one for no limit, and 4 gives "Left: 4".
    static std::string PurchasesLeft(const ActivityPreferentialGiftModel& gift) {
        if (gift.LeftTime == 0) return Lang::GetString(Lang::SoldOut);
        if (gift.LeftTime < 0) return Lang::GetString("Special_store_no_limit");
        return Lang::GetString(Lang::LeftBefore) + std::to_string(gift.LeftTime);
    }
    void OnBind(Binder& node) override {
        node("mNodeReward", mPicture)("m_infoTTF", mName)("m_numTTF", mPurchasesLeft);
    }

    Ref<ItemCardWithNumber> mPicture;
    Ref<StyledText> mName, mPurchasesLeft;
};

}  // namespace

// ---- the page ----

ActivityPreferentialGiftView::ActivityPreferentialGiftView()
    : mActivity(GetActivity<ActivityPreferentialGiftActivity>()) {}

void ActivityPreferentialGiftView::OnBind(Binder& node) {
    node("mLblCD", mTime)("Top/Texts/m_lblTime", mRefreshTimeLeft)("mScrollView", mGifts);
    const auto openPool = [] { OpenAlert<ActivityPreferentialGiftInfoView>(); };
    // The window opens from the reply, when the pool is there to be shown. The callback is tied to
    // this page, so a player who has left before the reply isn't shown the window.
    node("Top/m_btnRwdPool", [this, openPool] { mActivity->SendGetAllGiftCmd({this, openPool}); });
    // Sends the same request as the button for gold, but without a look at his gold or a question.
    node("Bottom/m_btnFree", mFreeRefreshButton, [this] { mActivity->SendRefreshGiftCmd(); });
    node("Bottom/m_btnFree/m_nodeTipOnce", mFreeDraws);
    node("Bottom/m_btnRefresh", mRefreshButton, &ActivityPreferentialGiftView::OnClickRefresh);
}

void ActivityPreferentialGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mRefreshTimeLeft->Pattern = Lang::GetString(Lang::RenewsIn);
    mRefreshButton->SetButtonLabelString(Lang::GetString("Special_store_3"));  // "Draw others"
    mRefreshButton->SetSpriteName("ui_gold");
    // Both buttons stay hidden until a reply tells which one applies. Before the first reply, free
    // draws and price are both 0, and the page would offer a draw for 0 gold.
    mFreeRefreshButton->SetActive(false);
    mRefreshButton->SetActive(false);
    mActivity->GiftsChanged.Subscribe({this, &ActivityPreferentialGiftView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetGiftCmd();
}

void ActivityPreferentialGiftView::RefreshView() {
    const ActivityPreferentialGiftProvider& gifts = *mActivity->Provider;
    // When the set expires, the next one is requested. Its reply raises GiftsChanged and so comes
    // back here with a new RefreshStamp.
    AskAfter(*mRefreshTimeLeft, gifts.RefreshStamp, *mActivity,
             {mActivity, &ActivityPreferentialGiftActivity::SendGetGiftCmd});
    // The two conditions exclude each other, so one of the buttons is shown at a time. With 2 free
    // draws it is the free one with a 2 on it, and with 0 it is the one with the price in gold.
    mFreeRefreshButton->SetActive(gifts.FreeTime > 0);
    mFreeDraws->SetDigital(gifts.FreeTime);
    mRefreshButton->SetActive(gifts.FreeTime < 1);
    mRefreshButton->SetNumberText(std::to_string(gifts.RefreshGoldCost));
    ShowRows<ActivityPreferentialGiftCell>(mGifts, gifts.ModelList);
}

void ActivityPreferentialGiftView::OnClickRefresh() {
    // The price is read at the press, so the check and the question use the same, latest value.
    const int32_t price = mActivity->Provider->RefreshGoldCost;
    // "See other goods for {0:N0} gold?"
    if (HasGoldOrOffersShop(price))
        UIManager::CreateConfirmAlertWithCheckBox("ActivityPreferentialGiftNotice_",
                                                  Lang::GetString("Special_store_4", price),
                                                  {mActivity, &ActivityPreferentialGiftActivity::SendRefreshGiftCmd});
}

// ---- the pool ----

void ActivityPreferentialGiftInfoView::OnBind(Binder& node) {
    node("AlertViewContentTemplate1/m_listContainer", mPool);
    node("AlertViewContentTemplate1/m_okBtn", &UIAlertBody::CloseAlert);
}

// Fills the list once, without a subscription, as SendGetAllGiftCmd has stored the pool before
// this window is opened.
void ActivityPreferentialGiftInfoView::OnInitializeComponent() {
    ShowRows<ActivityPreferentialGiftInfoCell>(mPool,
                                               GetActivity<ActivityPreferentialGiftActivity>()->Provider->AllModelList);
}

}  // namespace PreferentialGift
