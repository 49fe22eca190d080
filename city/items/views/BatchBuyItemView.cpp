/*
 * Lists the batches in which one item is sold for gold, under a headline with the stock he has and
 * needs. ShowView cuts the item's sales text into batches and gives each a row. A row's button
 * asks for confirmation, checks his gold and hands the batch to the buy agent. No result comes
 * back to the view: the headline follows the item's count.
 */
#include "city/items/views/BatchBuyItemView.h"

#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/text/Parse.h"
#include "ui/alerts/GoldCheck.h"

namespace {

class BatchBuyItemCell : public UIItem {
public:
    void Binding(const BatchBuyItemModel& batch) {
        // Kept because OnBuy runs later and takes the name and the price from the batch bound
        // last.
        mBatch = batch;
        mItemPresenter->SetContext(batch.ItemInfo);
        mName->SetText(Format("{0} *{1}", batch.ItemInfo->Name(), batch.BatchCount));
        mDescription->SetText(batch.ItemInfo->Desc());
        mBuyButton->SetSpriteName(IconSpriteName(IconType::Gold));
        mBuyButton->SetNumberText(ItemViews::Grouped(batch.BuffPrice));
        // With an original price of 500 and a BuffPrice of 400 the button gets both; with 500 and
        // 500 the second text is empty.
        mBuyButton->SetOriginalText(batch.OriginalPrice == batch.BuffPrice ? "" : std::to_string(batch.OriginalPrice));
    }

private:
    void OnBind(Binder& node) override {
        node("m_iconNode/Card", mItemPresenter);
        node("Texts/m_nameLabel", mName);
        node("Texts/m_desLabel", mDescription);
        node("BuyCustomButton", mBuyButton, &BatchBuyItemCell::OnBuy);
    }

    void OnBuy() {
        // The batch is copied, so he buys what the question named even if this row is bound to
        // another batch meanwhile. The row itself isn't used.
        auto buy = [batch = mBatch] {
            // Gold is checked after he confirms, as it can change while the question is open.
            if (HasGoldOrOffersShop(batch.BuffPrice, /*backToMain=*/true))
                ItemViews::Items().ItemBuyAgenter().BatchBuy(batch, ItemViews::Gold());
        };
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString(104954, mBatch.ItemInfo->Name()),  // "Buy {0}?"
                                              Lang::GetString("TradingLine_Buy"), mBatch.BuffPrice, buy);
    }

    Ref<ItemPresenter> mItemPresenter;
    Ref<StyledText> mName, mDescription;
    Ref<DiscountIconNumberButton> mBuyButton;
    BatchBuyItemModel mBatch;
};

}  // namespace

void BatchBuyItemView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Buy));
}

void BatchBuyItemView::OnBind(Binder& node) {
    node("m_nameLabel", mName);
    node("TableView", mBatches);
}

void BatchBuyItemView::ShowView(const Ref<ItemInfo>& needItem, int64_t needCount) {
    auto showStock = [this, name = needItem->Name(), needCount](int64_t count) {
        mName->SetText(Lang::GetString(104911, name, count, needCount));  // "{0}: you have {1:N0} of the..."
    };
    // ShowView sets no headline itself: the text comes from this subscription, which lasts as long
    // as the view's disposables.
    needItem->Count.Subscribe({this, showStock}).AddTo(Disposables());
    std::vector<BatchBuyItemModel> batches;
    // A sales text of "a||b" gives two batches, as empty parts are skipped. An empty text gives no
    // rows.
    for (std::string_view sale : Split(needItem->Config->Sales(), '|'))
        if (!sale.empty()) batches.emplace_back().ParseFromConfig(needItem, sale);
    ShowRows<BatchBuyItemCell>(mBatches, batches);
}
