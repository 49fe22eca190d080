/*
 * Puts the store's page together: tabs to buy and to sell, the store's own shop that takes their
 * place, and a window with past trades. The page shows the buying tab at once and then requests
 * the tree of types, whose reply starts the buying view again. Switching between parts just shows
 * and hides nodes. The parts share one ActivityExchangeStore, and redraw from its models when a
 * request has been answered.
 */
#include "activities/stores/exchangestore/ActivityExchangeStoreView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/exchangestore/ExchangeStoreOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"

namespace ExchangeStore {

// The store's own goods, for exchange points.
class ActivityExchangeStoreCoinMall : public UIItem {
    void OnBind(Binder& node) override { node("mTableViews", mGoods); }
    void OnShow() override {
        // mHasGoods is set when a reply is shown, not when the request goes out. If no reply came,
        // the next time the shop is shown it asks again.
        if (!mHasGoods) mActivity->CmdCoinMallPanel({this, &ActivityExchangeStoreCoinMall::RefreshView});
    }

    void RefreshView() {
        mHasGoods = true;
        ShowRows<StoreGoodsCell>(mGoods, mActivity->CoinMall, [this](StoreGoodsCell& cell, const auto& goods) {
            cell.Binding(goods, StoreCoin::OfType(IconType::ExchangeStoreCoin),
                         {this, &ActivityExchangeStoreCoinMall::OnClickBuy});
        });
    }

    void OnClickBuy(const Ref<StoreGoods>& goods, int32_t count, const Callback<bool>& onDone) {
        const auto onEnd = [this, onDone](bool isBought) {
            // The cell hears of the result first, while it still stands for these goods, because
            // RefreshView binds the rows anew. Both happen after a refusal, too.
            onDone(isBought);
            RefreshView();
        };
        mActivity->CmdCoinMallBuyCmd(goods->ConfigId, count, {this, onEnd});
    }

    const Ref<ActivityExchangeStore> mActivity = GetActivity<ActivityExchangeStore>();
    Ref<TableView> mGoods;
    bool mHasGoods = false;  // the server has told them since the page opened
};

namespace {

class ActivityExchangeStoreRecordCell : public UIItem {
public:
    void Binding(const Ref<ActivityExchangeStoreRecordModel>& record) {
        // Any type other than Sale is shown as a purchase, in the normal colour.
        mKind->SetText(Lang::GetString(record->IsSale() ? "shelves_sell" : "TradingLine_Buy"));
        mKind->SetColorOverride(record->IsSale() ? EnumTextStyleColorOverride::Green
                                                 : EnumTextStyleColorOverride::None);
        mName->SetText(record->Name());
        mGold->SetText(Format("{0:N0}", record->Gold));
        mSilver->SetText(Format("{0:N0}", record->Silver));
        // The record has milliseconds and the formatter takes seconds, so 90,500 becomes 90.5.
        mTime->SetText(TimeHelper::GetGameDayTimeString(static_cast<double>(record->Time) / 1000, "MM-dd HH:mm"));
    }

private:
    void OnBind(Binder& node) override {
        node("mExchange", mKind)("mName", mName)("mGold", mGold)("mSilver", mSilver)("mTime", mTime);
    }

    Ref<StyledText> mKind, mName, mGold, mSilver, mTime;
};

class ActivityExchangeStoreRecordView : public UIAlertBody {
    void OnBind(Binder& node) override { node("mRecordTabview", mRecords)("mEmpty", mEmptyHint); }
    void OnInitializeComponent() override {
        // Runs when the reply is there. The hint is set in both cases, so it doesn't matter how
        // the layout starts out.
        const auto show = [this](const RefList<ActivityExchangeStoreRecordModel>& records) {
            mEmptyHint->SetActive(records.empty());
            ShowRows<ActivityExchangeStoreRecordCell>(mRecords, records);
        };
        // Asked whenever the window is made, so trades since the last time are included.
        GetActivity<ActivityExchangeStore>()->CmdGetRecord({this, show});
    }

    Ref<TableView> mRecords;
    Ref<Node> mEmptyHint;
};

}  // namespace

ActivityExchangeStoreView::ActivityExchangeStoreView() : mActivity(GetActivity<ActivityExchangeStore>()) {}

void ActivityExchangeStoreView::OnBind(Binder& node) {
    // The paths have to match the layout below this page. The Buy tab's node also contains the
    // buttons for the shop and the records, so they disappear with it.
    node("mTimerNode", mEventTime)("mCoinNode/mCoinName", mCoins)("mStore", mStorePart)("mStore/mTabs", mTabs);
    node("mStore/mBuyNode", mBuyPart)("mStore/mBuyNode/mBuyContent", mBuyView)("mStore/mSellNode", mSellView);
    node("mStore/mBuyNode/mBottom/mCoinMallBtn", [this] { ShowMall(true); });
    node("mStore/mBuyNode/mBottom/mRecordBtn", [] { OpenAlert<ActivityExchangeStoreRecordView>(); });
    node("mMall", mCoinMall)("mMall/TopNode/mBackBtn", [this] { ShowMall(false); });
}

void ActivityExchangeStoreView::OnInitializeComponent() {
    mEventTime->SetGameActivity(mActivity);
    // The label follows the points by itself, whichever reply changes them, so no request here has
    // to refresh it. The subscription belongs to the page's Disposables.
    mActivity->CoinCount.Subscribe({this, [this](int64_t coins) { mCoins->SetText(Format("{0:N0}", coins)); }})
        .AddTo(Disposables());
    mTabs->InitTabs({Lang::GetString(165574), Lang::GetString(165575)});  // "Buy", "Sell"
    mTabs->onTabChanged.AddListener({this, &ActivityExchangeStoreView::ShowTab});
    // Called directly, so that just one of the two parts is visible before he has touched a tab.
    ShowTab(BuyTab);
    // The tab above could show no more than the types known so far. This draws them again when the
    // reply has filled the tree.
    mActivity->CmdGetPanel({mBuyView, &ActivityExchangeStoreBuyView::Init});
}

void ActivityExchangeStoreView::ShowTab(int32_t tab) {
    mBuyPart->SetActive(tab == BuyTab);
    mSellView->SetActive(tab == SellTab);
    // Picking the tab runs the same Init as the reply to CmdGetPanel does. The types come from the
    // models, so this needs no new request for the tree.
    if (tab == BuyTab) mBuyView->Init();
}

void ActivityExchangeStoreView::ShowMall(bool isShown) {
    // The whole store part is switched, tabs included, and the nodes inside it are left alone.
    // Going back therefore leads to the tab that he came from.
    mStorePart->SetActive(!isShown);
    mCoinMall->SetActive(isShown);
}

}  // namespace ExchangeStore
