/*
 * Shows the market where friend points are exchanged for items. The component asks the controller
 * for the goods, fills one cell for each from the provider, and sets a timer that loads them again
 * after the server's refresh time. A cell follows the stock of its goods and opens the purchase
 * panel, whose answer comes back to Buy. Buy checks the points before the controller sends
 * anything.
 */
#include "player/friends/FriendMarketView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/views/ItemStoreBuy.h"
#include "engine/time/Timer.h"
#include "player/friends/FriendController.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

class FriendScoreMarketCell : public UIItem {
public:
    void Binding(const Ref<FriendScoreMarketModel>& goods) {
        mGoods = goods;
        mCost->SetText(std::to_string(goods->CostFsCount));
        // Goods that open at level 10 show the unlock text at base level 9 and the exchange button
        // at level 10, never both.
        const bool isUnlocked = BaseLevel() >= goods->BLv;
        // "Opens at Command Centre level {0}"
        mUnlockText->SetText(Lang::GetString("artsmonster_levels_open_desc5", goods->BLv));
        mUnlockText->SetActive(!isUnlocked);
        mExchangeButton->SetActive(isUnlocked);
        mName->SetText(goods->ItemInfo ? goods->ItemInfo->Name() : "");
        mItemPresenter->SetActive(bool(goods->ItemInfo));
        // Goods may come without ItemInfo; the cell then has no name and no card, and ShowStock
        // keeps its button disabled.
        if (goods->ItemInfo) mItemPresenter->SetContext(goods->ItemInfo, EnumPresenterStyle::BorderIconOnlyStyle);
        // This subscription is what draws the stock, as nothing else here calls ShowStock. It is
        // tied to the binding, so that former goods don't write into a cell that shows others.
        goods->RemainCount.Subscribe({this, &FriendScoreMarketCell::ShowStock}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("titleLb", mName)("presentNode", mItemPresenter)("mNoLeftCountSpr", mSoldOutMark);
        node("UnExchangeTipsLb", mLimitText)("ExchangeBtn", mExchangeButton, &FriendScoreMarketCell::OnExchange);
        node("ExchangeBtn/Price", mPrice)("ExchangeBtn/Price/presentCountLb", mCost);
        node("mLblUnlock", mUnlockText);
    }

    // Only 0 means sold out. Unlimited passes as being in stock and gets an empty limit text from
    // CountText.
    void ShowStock(int32_t left) {
        mPrice->SetActive(left != 0);
        mSoldOutMark->SetActive(left == 0);
        mLimitText->SetText(CountText());
        mExchangeButton->SetInteractable(left != 0 && mGoods->ItemInfo);
        if (mGoods->ItemInfo) mItemPresenter->SetGray(left == 0);
    }

    std::string CountText() const {
        const int32_t left = mGoods->RemainCount.Value();
        if (left == FriendScoreMarketModel::Unlimited) return "";
        return left == 0 ? Lang::GetString(Lang::SoldOut) : Lang::GetString(Lang::LeftOver, left);
    }

    // Relies on ShowStock having disabled the button for goods without ItemInfo, which is
    // dereferenced here unchecked.
    void OnExchange() {
        const Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
        // The panel is captured by reference because it is handed this very callback: a Ref inside
        // would let the panel keep itself alive. The goods are held by Ref, so the purchase is for
        // what was clicked even if the cell is bound to something else meanwhile. The panel closes
        // once the request is sent; if he can't pay, it stays open and is answered false.
        const auto buy = [&view = *panel, goods = mGoods](int32_t count, const Callback<bool>& answer) {
            if (Buy(*goods, count))
                view.CloseAlert();
            else
                answer(false);
        };
        // Held, MaxCount and LimitText are taken as the panel opens and don't follow later
        // changes; Buy reads the points afresh. MaxCount may be the Unlimited marker instead of a
        // real count.
        panel->InitStoreBuy({.Item = mGoods->ItemInfo,
                             .From = mExchangeButton->GetNode()->Position(),
                             .Currency = FriendDataProvider::FriendScoreHotImge,
                             .Price = mGoods->CostFsCount,
                             .Held = PlayerFriends().mProvider.mFriendPointCount.Value(),
                             .Buy = {panel, buy},
                             .MaxCount = mGoods->RemainCount.Value(),
                             .LimitText = CountText()});
        panel->SetTitle(mGoods->ItemInfo->Name());
    }

    // False: he can't pay, and has been told.
    static bool Buy(const FriendScoreMarketModel& goods, int32_t count) {
        // Widened before multiplying, as 50000 points times 50000 pieces is 2500000000, more than
        // an int32_t holds. With 300 points and a cost of 120, 2 pieces (240) pass and 3 (360)
        // don't.
        const bool canPay = PlayerFriends().mProvider.mFriendPointCount.Value() >= int64_t{goods.CostFsCount} * count;
        if (canPay)
            PlayerFriends().BuyFriendScoreMarketItem(goods.Id, count);
        else
            UIManager::CreateConfirmAlert(Lang::GetString("friend_system_32"));  // "You don't have enough friend..."
        return canPay;
    }

    Ref<FriendScoreMarketModel> mGoods;
    Ref<StyledText> mName, mCost, mLimitText, mUnlockText;
    Ref<ItemCardWithNumber> mItemPresenter;
    Ref<Node> mSoldOutMark, mPrice;
    Ref<StyledButton> mExchangeButton;
};

}  // namespace

void FriendScoreMarketComponent::OnBind(Binder& node) { node("Top/mLblNum", mPoints)("mNodeList", mOffers); }

void FriendScoreMarketComponent::OnInitializeComponent() {
    // Drawn once by hand, since ObserveChange reports later changes only.
    ShowPoints();
    PlayerFriends()
        .mProvider.mFriendPointCount.ObserveChange()
        .Subscribe({this, [this] { ShowPoints(); }})
        .AddTo(Disposables());
    // A new base level can unlock goods, and the cells compare levels only when they are bound, so
    // the rows are shown again.
    City().BaseLevel.ObserveChange().Subscribe({this, &FriendScoreMarketComponent::ShowGoods}).AddTo(Disposables());
    Load();
}

void FriendScoreMarketComponent::Load() {
    PlayerFriends().GetFriendScoreMarketData({this, &FriendScoreMarketComponent::ShowGoods});
}

void FriendScoreMarketComponent::ShowPoints() {
    const FriendDataProvider& data = PlayerFriends().mProvider;
    // "Friend points: {0:N0}"
    mPoints->SetText(data.ArePointsKnown() ? Lang::GetString("friend_system_42", data.mFriendPointCount.Value()) : "");
}

// The server says when the goods will change: soon after it they are asked for again, as it may be a moment late.
void FriendScoreMarketComponent::ShowGoods() {
    ShowRows<FriendScoreMarketCell>(mOffers, PlayerFriends().mProvider.FriendScoreMarketModels);
    const int32_t left = PlayerFriends().mProvider.FriendScoreMarketFreshTime - TimeHelper::GetWorldTimestampInSec();
    constexpr int32_t late = 2;
    // ShowGoods also runs when the base level changes. Without this the earlier timer could still
    // fire and load the goods a second time.
    mRefreshTimer.Dispose();
    // With 10 seconds left it loads after 12. If the answer then still carries the old time, left
    // is -2 and no timer is set, so an outdated time can't cause endless requests. At -1 it waits
    // 1 more second.
    if (left > -late) mRefreshTimer = Timer::After(left + late, {this, &FriendScoreMarketComponent::Load});
}

void FriendScoreMarket::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("friend_system_2"));  // "Market"
}

void FriendScoreMarket::OnBind(Binder& node) { node("mContent", mContent); }

// "Friends give each other points every day. They buy what is..."
void FriendScoreMarket::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString("friend_system_43")); }
