/*
 * Shows a PlayerMarket and turns presses into its requests. The panel keeps no copy of the list:
 * filters, page buttons and deals call the market, its Changed runs RefreshView(), and that draws
 * everything from the market's fields. So tabs and page number follow the answer and not the
 * press. Deals first pass through questions or windows, whose callbacks hold the listing or shelf
 * by Ref, since a new list may arrive while they are open.
 */
#include "activities/common/stores/PlayerMarketPanel.h"

#include "activities/common/stores/MarketDialogs.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

class MarketListingCell : public UIItem {
public:
    void Binding(const PlayerMarket& market, const MarketListing& listing, Callback<> onBuy) {
        // May be null for a kind that the event doesn't know; the cell then has no picture, but
        // still shows seller and price.
        const Ref<ItemPresenterInfo> thing = market.Thing(listing.ItemID);
        mPicture->SetHotImageId(thing ? thing->Icon() : "");
        const std::string name = AsTyped(listing.Name);
        // Seller Ann of server 12 reads "12#Ann"; with server 0 just "Ann".
        mName->SetText(listing.ServerID > 0 ? Format("{0}#{1}", listing.ServerID, name) : name);
        mBuyButton->SetSpriteName(market.Currency().Sprite);
        mBuyButton->SetNumberText(std::to_string(listing.Price));
        mBuyButton->SetInteractable(!listing.IsSelf);
        mOnBuy = std::move(onBuy);
    }

private:
    void OnBind(Binder& node) override {
        // Looks up mOnBuy at the press, so a cell that is bound to another listing needs no new
        // handler.
        node("mPicture", mPicture)("LblName", mName)("BtnBuy", mBuyButton, [this] { mOnBuy(); });
    }

    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName;
    Ref<IconNumberButton> mBuyButton;
    Callback<> mOnBuy;
};

class MarketShelfCell : public UIItem {
public:
    void Binding(const Ref<PlayerMarket>& market, const Ref<MarketShelf>& shelf, Callback<> onClick) {
        // Ends the subscription to the shelf that the cell showed before; otherwise a change of
        // that shelf's lock would draw it over the new one.
        WhileBound().Clear();
        mOnClick = std::move(onClick);
        const auto show = [this, market, shelf](bool isLocked) {
            // A locked shelf counts as without a thing, whatever its ItemID, so the price is
            // hidden too.
            const Ref<ItemPresenterInfo> thing = isLocked ? nullptr : market->Thing(shelf->ItemID);
            const std::string withoutThing = isLocked ? "market_shelf_locked" : "market_shelf_empty";
            mPicture->SetHotImageId(thing ? thing->Icon() : withoutThing);
            mPricePart->SetActive(thing != nullptr);
            mCoinIcon->SetHotImageId(market->Currency().Sprite);
            mPrice->SetText(std::to_string(shelf->Price));
        };
        // This also draws the cell for the first time, as nothing else calls `show`. Later it runs
        // again when Unlock() clears the lock.
        shelf->IsLock.Subscribe({this, show}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mPicture", mPicture)("NodePrice", mPricePart)("NodePrice/SprPriceIcon", mCoinIcon);
        node("NodePrice/LblPriceValue", mPrice)("Touch", [this] { mOnClick(); });
    }

    Ref<UIHotImage> mPicture, mCoinIcon;
    Ref<Node> mPricePart;
    Ref<StyledText> mPrice;
    Callback<> mOnClick;
};

// Copies that only show the kinds: he may have none of them.
ItemPresenterInfoList AsKinds(const ItemPresenterInfoList& things) {
    ItemPresenterInfoList kinds;
    for (const Ref<ItemPresenterInfo>& thing : things) {
        // The reference points into the vector and holds only until the next emplace_back, so each
        // copy is filled at once.
        const Ref<ItemPresenterInfo>& kind = kinds.emplace_back(Make<ItemPresenterInfo>());
        kind->Id = thing->Id;
        kind->SetIcon(thing->Icon());
        // Set on the copy, because the count of the original is what he really has.
        kind->Count.SetValue(1);
    }
    return kinds;
}

}  // namespace

// ---- the panel ----

void PlayerMarketPanel::OnBind(Binder& node) {
    node("SortTypeTab", mSortTabs)("NodeFanYe/SprGoldIcon", mGoldIcon)("NodeFanYe/LblGoldValue", mGold);
    node("Center/TableView", mThings)("Center/Empty", mEmpty);
    node("NodeFanYe/BtnPre", [this] { TurnPages(-1); })("NodeFanYe/BtnNext", [this] { TurnPages(1); });
    node("NodeFanYe/LblPage", mPage)("Title/LblShelfTitle", mShelfTitle)("MyShelves", mMyShelves);
}

void PlayerMarketPanel::Show(const Ref<PlayerMarket>& market, int32_t page) {
    // Only the first call ties the panel to a market and subscribes; later calls just ask for a
    // page, so handlers aren't added twice.
    if (!mMarket) {
        mMarket = market;
        // Lets him switch off the tab that is on, which gives index -1, the same as Filter::None.
        mSortTabs->allowSwitchOff = true;
        // The labels stand in the order of Filter, since a tab's index is cast to it: 0 is the
        // price, 1 the kind, 2 the alliance.
        mSortTabs->InitTabs(
            {Lang::GetString("market_by_price"), Lang::GetString("market_by_kind"), Lang::GetString("market_alliance")},
            static_cast<int32_t>(PlayerMarket::Filter::None));
        mSortTabs->PreToggleOnCheck = {this, &PlayerMarketPanel::PreToggleOnCheck};
        mSortTabs->onTabChanged.AddListener({this, &PlayerMarketPanel::OnTabChanged});
        // Kept in Disposables() and not in WhileBound(), which RefreshView() clears at every run
        // and which would end this subscription with it.
        mMarket->Changed.Subscribe({this, &PlayerMarketPanel::RefreshView}).AddTo(Disposables());
    }
    AskForPage({.Page = page});
}

void PlayerMarketPanel::RefreshView() {
    // A reply can change the currency, so the subscription to the old one's amount ends before the
    // new one is made.
    WhileBound().Clear();
    mGoldIcon->SetHotImageId(mMarket->Currency().Sprite);
    if (ReactiveProperty<int64_t>* gold = mMarket->Held())
        gold->Subscribe({this, [this](int64_t count) { mGold->SetText(std::to_string(count)); }}).AddTo(WhileBound());
    // Without a callback, or showing the tab would count as his choice: OnTabChanged() would ask
    // again, and each answer would lead to the next request. This line also switches on the tab of
    // a chosen kind, and sets the old tab again after a refusal.
    mSortTabs->SetSelectTab(static_cast<int32_t>(mMarket->Asked.By), /*sendCallback=*/false);
    mPage->SetText(Format("{0}/{1}", mMarket->Asked.Page, mMarket->SumPage));
    mEmpty->SetActive(mMarket->Listings.empty());
    ShowRows<MarketListingCell>(mThings, mMarket->Listings, [this](MarketListingCell& cell, const auto& listing) {
        cell.Binding(*mMarket, *listing, {this, [this, listing] { OnClickBuy(listing); }});
    });

    const PlayerMarket::Limit &bought = mMarket->Purchases, &sold = mMarket->Sales;
    // Where nothing is limited: "Your Shelves". Else: "Bought: {0}/{1}   Sold or on sale: {2}/{3}"
    mShelfTitle->SetText(
        bought.Most == 0 && sold.Most == 0
            ? Lang::GetString("my_sell")
            : Lang::GetString("new_strickers_2020_shelf_show_tips", bought.Made, bought.Most, sold.Made, sold.Most));
    ShowItems<MarketShelfCell>(mMyShelves, mMarket->Shelves, [this](MarketShelfCell& cell, const auto& shelf) {
        cell.Binding(mMarket, shelf, {this, [this, shelf] { OnClickShelf(shelf); }});
    });
}

// Another page, which he reads from its top.
void PlayerMarketPanel::AskForPage(const PlayerMarket::Query& query) {
    mThings->ResetScroll();
    mMarket->Ask(query);
}

void PlayerMarketPanel::TurnPages(int32_t pages) {
    // A copy, so the market's own query stays as it is until the server answers. On page 3 of 3,
    // going on gives 4, which is more than SumPage: he gets a toast, and nothing is sent.
    PlayerMarket::Query query = mMarket->Asked;
    query.Page += pages;
    if (query.Page < 1) return ToastOf("first_page");
    if (query.Page > mMarket->SumPage) return ToastOf("end_page");
    AskForPage(query);
}

// ---- filters ----

// He has to choose a kind before its tab switches on. Switching it off, which shows all kinds again, asks nothing.
bool PlayerMarketPanel::PreToggleOnCheck(int32_t index) {
    const auto filter = static_cast<PlayerMarket::Filter>(index);
    // The tab that is already on may always be switched off, so this comes before the checks for
    // switching on.
    if (mMarket->Asked.By == filter) return true;
    if (filter == PlayerMarket::Filter::Alliance && !Me().IsInAlliance()) {
        ToastOf("shelves_alliance_order");
        return false;
    }
    if (filter != PlayerMarket::Filter::Thing) return true;
    const auto find = [this](const Ref<ItemPresenterInfo>& kind) {
        AskForPage({PlayerMarket::Filter::Thing, kind->Id, mMarket->Asked.Page});
    };
    // Returns false below while the window is open, so the tab stays off. When he has chosen,
    // `find` asks for the kind, and the tab goes on with the answer; if he closes the window,
    // nothing has changed.
    NewYearSelectScreenView::Open(Lang::GetString(mMarket->Texts.ChooseToFind), AsKinds(mMarket->Things()),
                                  /*needCount=*/false, {this, find});
    return false;
}

// Another filter keeps the page number: if there are fewer pages, the server answers with the last one.
void PlayerMarketPanel::OnTabChanged(int32_t index) {
    // The kind is 0 because the tab for kinds doesn't come this way: PreToggleOnCheck() holds it
    // back and asks by itself.
    AskForPage({static_cast<PlayerMarket::Filter>(index), 0, mMarket->Asked.Page});
}

// ---- deals ----

void PlayerMarketPanel::OnClickBuy(const Ref<MarketListing>& listing) {
    // Checked when he confirms and not when he presses, since his money and the number of
    // purchases may have changed in between. Lack of money is told before the limit, and only if
    // neither stops him is a request sent.
    const auto buy = [this, listing] {
        if (mMarket->Currency().Held() < listing->Price)
            mMarket->OfferCurrency(listing->Price);
        else if (mMarket->IsReached(mMarket->Purchases))
            UIManager::CreateConfirmAlert(Lang::GetString(mMarket->Texts.MostPurchases, mMarket->Purchases.Most));
        else
            mMarket->Buy(*listing);
    };
    UIManager::CreateConfirmAlert(mMarket->QuestionToBuy(listing->Price), {this, buy});
}

void PlayerMarketPanel::OnClickShelf(const Ref<MarketShelf>& shelf) {
    // The lock comes first, as a locked shelf may have an ItemID of 0 and would otherwise be taken
    // for a free one.
    if (shelf->IsLock.Value()) return AskToUnlock(shelf);
    if (shelf->ItemID > 0) return AskToTakeOff(shelf);
    AskToPutOn(shelf);
}

void PlayerMarketPanel::AskToUnlock(const Ref<MarketShelf>& shelf) {
    const auto unlock = [this, shelf] {
        // Too little gold sends no request; he is offered the shop instead.
        if (HasGoldOrOffersShop(shelf->UnlockGold)) mMarket->Unlock(*shelf);
    };
    UIManager::CreateConfirmAlert(Lang::GetString("shelves_unlock", shelf->UnlockGold), {this, unlock});
}

void PlayerMarketPanel::AskToTakeOff(const Ref<MarketShelf>& shelf) {
    UIManager::CreateConfirmAlert(Lang::GetString(mMarket->Texts.AskToTakeOff),
                                  {this, [this, shelf] { mMarket->TakeOff(*shelf); }});
}

void PlayerMarketPanel::AskToPutOn(const Ref<MarketShelf>& shelf) {
    // Checked before any window opens, so that he doesn't choose a thing and a price in vain. By
    // default the limit is reached at equality: 5 of 5 stops him, 4 of 5 doesn't.
    if (mMarket->IsReached(mMarket->Sales)) {
        UIManager::CreateConfirmAlert(Lang::GetString(mMarket->Texts.MostSales, mMarket->Sales.Most));
        return;
    }
    // Two windows in a row: the first gives the thing, the second its price, and only then is
    // PutOn() called. Closing either of them leaves the shelf as it is.
    const auto askPrice = [this, shelf](const Ref<ItemPresenterInfo>& thing) {
        const auto putOn = [this, shelf, thing](int32_t price) { mMarket->PutOn(*shelf, thing->Id, price); };
        NewYearSellView::Open(Lang::GetString(mMarket->Texts.AskToSell, mMarket->Currency().Name), *thing,
                              {this, putOn});
    };
    NewYearSelectScreenView::Open(Lang::GetString(mMarket->Texts.ChooseToSell), mMarket->Things(), /*needCount=*/true,
                                  {this, askPrice});
}
