/*
 * Lets the player walk the tree of types, search, buy, and manage his own shelves. A tap on a type
 * either opens the types below it or searches its offers; a tap on an offer opens a window that
 * checks his money before the deal is sent. On the selling side, a tap on an item puts it on sale
 * and a tap on a shelf takes it down. Results land in the shared ActivityExchangeStore, from which
 * the views redraw, and a refused purchase or removal makes them ask the server again. The buying
 * view itself remembers little more than its place in the tree.
 */
#include "activities/stores/exchangestore/ExchangeStoreOffers.h"

#include "activities/framework/ActivitySystem.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"

namespace ExchangeStore {

namespace {

// Exchange points are what players pay beside gold. The models call them coins and silver, too.
bool HasPoints(int32_t price) { return GetActivity<ActivityExchangeStore>()->CoinCount.Value() >= price; }

class ActivityExchangeStoreBuyTypeCell : public UIItem {
public:
    void Binding(const Ref<ActivityExchangeStoreLeafModel>& leaf, Callback<> onClick) {
        mBackground->SetHotImageId(leaf->Color == 1 ? "exchange_store_buy_cell_1" : "exchange_store_buy_cell_2");
        mIcon->SetHotImageId(leaf->Icon);
        mTypeName->SetText(Lang::GetString(leaf->Name));
        mOnClick = std::move(onClick);
    }

private:
    void OnBind(Binder& node) override {
        // The touch is bound once, but the cell can be given another type later. The lambda
        // therefore looks up mOnClick at the moment of the tap.
        node("mBg", mBackground)("Front/mIcon", mIcon)("Front/mDesc", mTypeName)("Touch", [this] { mOnClick(); });
    }

    Ref<UIHotImage> mBackground, mIcon;
    Ref<StyledText> mTypeName;
    Callback<> mOnClick;
};

// The window that confirms a purchase or a sale, with its price.
class OfferAlert : public UIAlertBody {
protected:
    void OnBind(Binder& node) override {
        node("Offer/Thing/mItemNode", mItem)("Offer/Thing/Texts/mItemName", mItemName);
        node("Offer/Thing/Texts/mItemDesc", mItemDescription)("Offer/mGoldNode/mGoldNum", mGoldPrice);
        node("Offer/mSilverNode/mSilverNum", mPointPrice);
        // OnClickConfirm is virtual, so this one binding leads to the purchase or the sale. Both
        // windows use the button named mSellBtn for it.
        node("Bottom/mSellBtn", &OfferAlert::OnClickConfirm)("Bottom/mCancel", &OfferAlert::CloseAlert);
    }
    virtual void OnClickConfirm() = 0;

    void ShowItem(const Ref<ItemPresenterInfo>& item) {
        mItem->SetContextScaleSize({110, 110});
        mItem->SetContext(item);
        mItemName->SetText(item->Name());
        mItemDescription->SetText(item->Desc());
    }

    Ref<ItemCardWithNumber> mItem;
    Ref<StyledText> mItemName, mItemDescription, mGoldPrice, mPointPrice;
};

class ActivityExchangeStoreBuyAlert : public OfferAlert {
public:
    void SetData(const Ref<ActivityExchangeStoreCellModel>& offer, Callback<> onBuy) {
        // Set before the subscription to his gold below, whose handler reads the price from
        // mOffer.
        mOffer = offer;
        mOnBuy = std::move(onBuy);
        ShowItem(offer->Item());
        mSellerName->SetText(AsTyped(offer->Nickname));
        mSellerServer->SetText(std::to_string(offer->ServerId));
        // The seller's server is green when it is the player's own.
        const bool isOfOwnKingdom = offer->ServerId == User().SelfServerId;
        mSellerServer->SetColorOverride(isOfOwnKingdom ? EnumTextStyleColorOverride::Green
                                                       : EnumTextStyleColorOverride::None);
        mGoldPrice->SetText(Format("{0:N0}", offer->GoldPrice));
        mPointPrice->SetText(Format("{0:N0}", offer->SilverPrice));
        // Coloured once, for the points he has when the window opens. OnClickConfirm compares them
        // again.
        mPointPrice->SetColorOverride(WarnIf(!HasPoints(offer->SilverPrice)));
        // Gold, unlike points, can be bought while this window is open.
        const auto showGold = [this] { mGoldPrice->SetColorOverride(WarnIf(!mOffer->IsGoldEnough())); };
        Me().Gold.Subscribe({this, showGold}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override {
        OfferAlert::OnBind(node);
        node("mSellerNode/mSellerName", mSellerName)("mSellerServerNode/mSellerServer", mSellerServer);
    }

    void OnClickConfirm() override {
        // The price consists of gold and points, so either one can stop the purchase. The window
        // stays open then, and he can confirm again once he has enough.
        if (!HasGoldOrOffersShop(mOffer->GoldPrice)) return;
        // "You don't have enough exchange points."
        if (!HasPoints(mOffer->SilverPrice)) return void(UIManager::CreateConfirmAlert(Lang::GetString(165602)));
        // The callback is a member of this window, so it is called before the window closes.
        mOnBuy();
        CloseAlert();
    }

    Ref<StyledText> mSellerName, mSellerServer;
    Ref<ActivityExchangeStoreCellModel> mOffer;
    Callback<> mOnBuy;
};

// The server sets the price. A shelf holds one piece.
class ActivityExchangeStoreSellAlert : public OfferAlert {
public:
    void SetData(const Ref<ItemPresenterInfo>& item, Callback<> onSold) {
        mSoldItem = item;
        mOnSold = std::move(onSold);
        ShowItem(item);
        mItem->SetNumberVisible(false);  // it would be the number in his bag
        // The tax and the price come with the reply. Until then the question mark stands for the
        // unknown tax.
        mTax->SetText("?");
        mActivity->CmdPreviewGoodInfo(item->Id, {this, &ActivityExchangeStoreSellAlert::OnPrice});
    }

private:
    void OnBind(Binder& node) override {
        OfferAlert::OnBind(node);
        node("mTaxNode/mTaxNum", mTax)("mStatusDesc", mOffersOnSale);
    }

    void OnPrice(const SFSObject& data) {
        // The tax arrives as a whole percentage: 5 is shown as "5%".
        mTax->SetText(Format("{0}%", data.EnsureGetInt("tax")));
        mOffersOnSale->SetText(Lang::GetString(165593, data.EnsureGetInt("t_s_c")));  // "On sale now: {0}"
        mGoldPrice->SetText(Format("{0:N0}", data.EnsureGetInt("p1")));
        mPointPrice->SetText(Format("{0:N0}", data.EnsureGetInt("p2")));
    }

    void OnClickConfirm() override {
        // Checked before anything is sent. With three shelves in use the sale goes on; with four
        // the window closes and he gets a hint instead.
        if (mActivity->SellShelves.size() >= ActivityExchangeStore::ShelvesCount) {
            CloseAlert();
            return ToastOf(165605);  // "All your shelves are in use."
        }
        // The window stays until the server has accepted the sale. By then the models are updated,
        // so mOnSold can redraw the shelves and the bag.
        const auto onDone = [this] {
            CloseAlert();
            mOnSold();
        };
        mActivity->CmdSellGood(mSoldItem->Id, {this, onDone});
    }

    const Ref<ActivityExchangeStore> mActivity = GetActivity<ActivityExchangeStore>();
    Ref<StyledText> mTax, mOffersOnSale;
    Ref<ItemPresenterInfo> mSoldItem;
    Callback<> mOnSold;
};

}  // namespace

// ---- an offer ----

void ActivityExchangeStoreCell::OnBind(Binder& node) {
    node("mItemNode", mItem)("Texts/mName", mName)("Texts/mPrices", mPrices)("Texts/mPrices/mCoinIcon", mCoinIcon);
    node("Texts/mPrices/mCoinNum", mPoints);
    node("Texts/mPrices/mBuyNum", mGold)("Touch", &ActivityExchangeStoreCell::OnClick);
}

void ActivityExchangeStoreCell::Binding(const Ref<ActivityExchangeStoreCellModel>& offer, Callback<> onClick) {
    // Drops the timer of the offer that the cell showed before. Otherwise it would turn the new
    // offer grey when the old one ends.
    WhileBound().Clear();
    mOffer = offer;
    mOnClick = std::move(onClick);
    mItem->SetContextScaleSize({90, 90});
    mItem->SetContext(offer->Item());
    mName->SetText(offer->Item()->Name());
    mGold->SetText(Format("{0:N0}", offer->GoldPrice));
    // He doesn't pay for his own offers, so their prices get no warning colour, however little he
    // has. The same goes for the points below.
    mGold->SetColorOverride(WarnIf(!offer->Self && !offer->IsGoldEnough()));
    mPoints->SetColorOverride(WarnIf(!offer->Self && !HasPoints(offer->SilverPrice)));
    ShowExpired(offer->IsOutTime());
    // An expired offer needs no timer, and the time left would be zero or negative.
    if (offer->IsOutTime()) return;
    // The difference is in milliseconds and the timer takes seconds. The cast keeps the fraction:
    // 1,500 ms become 1.5 s, not 1.
    const auto secondsLeft = static_cast<double>(offer->EndTime - TimeHelper::GetWorldTimestampInMilliSec()) / 1000;
    Timer::After(secondsLeft, {this, [this] { ShowExpired(true); }}).AddTo(WhileBound());
}

// Sets everything for both cases, because a cell that showed an expired offer can be bound to a
// running one. It reads the points from mOffer, so Binding has to set that first.
void ActivityExchangeStoreCell::ShowExpired(bool isOutTime) {
    mCoinIcon->SetHotImageId(isOutTime ? "icon_outtime" : "exchange_store_coin");
    mPoints->SetText(isOutTime ? Lang::GetString(165599) : Format("{0:N0}", mOffer->SilverPrice));  // "Expired"
    mItem->SetGray(isOutTime);
    ImageExtension::SetGrayForChildren(mPrices, isOutTime);
}

void ActivityExchangeStoreCell::OnClick() {
    // The time is checked at the tap. His own offers can be opened even when expired, as that is
    // how he takes them off the shelf.
    if (mOffer->Self || !mOffer->IsOutTime()) return mOnClick();
    ToastOf(165599);  // "Expired"
}

// ---- he buys ----

ActivityExchangeStoreBuyView::ActivityExchangeStoreBuyView() : mActivity(GetActivity<ActivityExchangeStore>()) {}

void ActivityExchangeStoreBuyView::OnBind(Binder& node) {
    node("Top/mBackBtn", mBackButton, &ActivityExchangeStoreBuyView::OnClickBack)("Top/mTopTitle", mTitle);
    node("mTabView", mTypes)("mBuyTableView", mGoods)("mNoGoods", mEmptyHint);
}

void ActivityExchangeStoreBuyView::ShowTypes(const Ref<ActivityExchangeStoreLeafModel>& parent) {
    // mParent is the view's place in the tree, and null stands for the top. The back button and
    // the next search both start from it.
    mParent = parent;
    mBackButton->SetActive(parent != nullptr);
    mTitle->SetText(Lang::GetString(parent ? parent->Name : "165576"));  // "What are you looking for?"
    mTypes->SetActive(true);
    mGoods->SetActive(false);
    mEmptyHint->SetActive(false);
    // The lambda holds its own reference to the type, which stays valid if a reply replaces the
    // tree.
    const auto bind = [this](ActivityExchangeStoreBuyTypeCell& cell, const auto& leaf) {
        cell.Binding(leaf, {this, [this, leaf] { OnClickLeaf(leaf); }});
    };
    ShowRows<ActivityExchangeStoreBuyTypeCell>(mTypes, mActivity->TreeModel.Leafs(parent), bind);
}

void ActivityExchangeStoreBuyView::OnClickLeaf(const Ref<ActivityExchangeStoreLeafModel>& leaf) {
    // A type with others below it leads one level down without a request. For the rest, the types
    // stay on screen until the search has been answered.
    if (!mActivity->TreeModel.IsFinal(leaf)) return ShowTypes(leaf);
    mActivity->CmdGetGoods(leaf->Type, {this, [this, leaf] { RefreshGoods(leaf); }});
}

void ActivityExchangeStoreBuyView::OnClickBack() {
    // Works for types and for goods, since mParent is what is shown now. From the goods of B below
    // A, this lists A's types; from A's types, it goes to the top, for which Parent gives null.
    ShowTypes(mParent ? mActivity->TreeModel.Parent(mParent) : nullptr);
}

void ActivityExchangeStoreBuyView::RefreshGoods(const Ref<ActivityExchangeStoreLeafModel>& type) {
    if (mParent != type) mGoods->ResetScroll();  // after a purchase he stays where he is
    // Has to come after the comparison above, which needs the type that was shown before.
    mParent = type;
    mBackButton->SetActive(true);
    mTitle->SetText(Lang::GetString(type->Name));
    mTypes->SetActive(false);
    mGoods->SetActive(true);
    mEmptyHint->SetActive(mActivity->BuyShelves.empty());
    const auto bind = [this](ActivityExchangeStoreCell& cell, const auto& offer) {
        // The offer is captured by reference count, so the open window keeps it even if a new
        // search replaces BuyShelves in the meantime.
        const auto buy = [this, offer] { CmdBuy(*offer); };
        const auto ask = [=, this] { OpenAlert<ActivityExchangeStoreBuyAlert>()->SetData(offer, {this, buy}); };
        cell.Binding(offer, {this, ask});
    };
    ShowRows<ActivityExchangeStoreCell>(mGoods, mActivity->BuyShelves, bind);
}

void ActivityExchangeStoreBuyView::CmdBuy(const ActivityExchangeStoreCellModel& offer) {
    // Remembered now, because mParent may be another type when the reply comes, while BuyShelves
    // then holds what is left of this one.
    const Ref<ActivityExchangeStoreLeafModel> type = mParent;
    // Id and count are copied, so the reward can be shown without going back to `offer`. The
    // reward window is made from them, not from the reply.
    const auto onBought = [this, type, id = offer.ItemId, count = offer.Count] {
        UIManager::CreateGetRewardListAlert({RewardItemFactory::CreateRewardItem(id, count)});
        RefreshGoods(type);
    };
    // After a refusal the list is outdated. The type has none below it, so OnClickLeaf searches it
    // again and RefreshGoods keeps the scroll position.
    const auto searchAgain = [this, type] { OnClickLeaf(type); };
    mActivity->CmdBuy(offer, type->Type, {this, onBought}, {this, searchAgain});
}

// ---- he sells ----

ActivityExchangeStoreSellView::ActivityExchangeStoreSellView() : mActivity(GetActivity<ActivityExchangeStore>()) {}

void ActivityExchangeStoreSellView::OnBind(Binder& node) {
    node("Title/mShelfTitle", mShelfTitle)("mMyShelfTabview", mOwnOffers)("mSellTips", mSellTip);
    node("mSellTableview", mSellableItems);
}

void ActivityExchangeStoreSellView::AskShelves() {
    // The shelves are drawn from the reply, not from what was known before. A refused removal also
    // ends up here.
    mActivity->CmdGetSellPanel({this, &ActivityExchangeStoreSellView::RefreshView});
}

void ActivityExchangeStoreSellView::RefreshView() {
    const ActivityExchangeStore::Offers& shelves = mActivity->SellShelves;
    // "Your shelves: {0}/{1}"
    mShelfTitle->SetText(Lang::GetString(165591, shelves.size(), ActivityExchangeStore::ShelvesCount));
    ShowItems<ActivityExchangeStoreCell>(
        mOwnOffers, shelves, [this](ActivityExchangeStoreCell& cell, const Ref<ActivityExchangeStoreCellModel>& offer) {
            cell.Binding(offer, {this, [this, offer] { OnClickMyShelves(*offer); }});
        });
    // A sale or a removal changes the bag as well as the shelves, so both lists are always redrawn
    // together.
    RefreshCanSellGoods();
}

void ActivityExchangeStoreSellView::RefreshCanSellGoods() {
    ItemPresenterInfoList items;
    for (const int32_t id : mActivity->SellItemIds)
        if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(id); item && item->Count.Value() > 0)
            items.emplace_back(item);
    // "Tap an item to put it on sale."
    mSellTip->SetText(Lang::GetString(items.empty() ? "exchange_store_nothing_to_sell" : "165600"));
    // Passed on by copy to the cards and from there to the window, which outlives this function.
    const Callback<> onSold{this, &ActivityExchangeStoreSellView::RefreshView};
    ShowRows<ItemCardWithNumber>(mSellableItems, items, [this, onSold](ItemCardWithNumber& card, const auto& item) {
        const auto sell = [item, onSold] { OpenAlert<ActivityExchangeStoreSellAlert>()->SetData(item, onSold); };
        card.SetContext(item);
        card.Presenter()->SetClickListener({this, sell});
    });
}

void ActivityExchangeStoreSellView::OnClickMyShelves(const ActivityExchangeStoreCellModel& offer) {
    // Only the id is kept, as a copy. `offer` is a reference, and the shelves may have been
    // replaced by the time he confirms.
    const auto takeDown = [this, id = offer.Id] {
        // On success the reply has already updated the shelves, so redrawing is enough. After a
        // refusal the known shelves are outdated and have to be requested.
        mActivity->CmdCancelSellGood(id, {this, &ActivityExchangeStoreSellView::RefreshView},
                                     {this, &ActivityExchangeStoreSellView::AskShelves});
    };
    UIManager::CreateConfirmAlert(Lang::GetString(165601), {this, takeDown});  // "Take this off your shelf? It..."
}

}  // namespace ExchangeStore
