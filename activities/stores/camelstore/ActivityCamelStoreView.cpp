/*
 * Lets the player pick goods and offers the pack of the smallest tier that covers their number.
 * The picks are kept in mSelectedItems alone: OnPick changes them, and ShowPicks draws the hint,
 * the buttons and the cards from them, so a change must be followed by ShowPicks. PanelChanged
 * leads to RefreshView, which drops the picks, since the goods may have been replaced. A purchase
 * passes a check that the tier is full and then a question, before the activity gets the goods.
 */
#include "activities/stores/camelstore/ActivityCamelStoreView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/camelstore/ActivityCamelStore.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/items/ItemCards.h"

namespace CamelStore {

ActivityCamelStoreView::ActivityCamelStoreView() : mActivity(GetActivity<ActivityCamelStore>()) {}

void ActivityCamelStoreView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/m_Poster", mPoster)("Top/Texts/mRefreshTime", mRefreshTimeLeft);
    node("Top/Texts/mRegularTips", mTiers)("Shelf/mGoods", mGoods)("mSelectTips", mPickHint);
    node("Bottom/mRefreshFreeBtn", mFreeRefreshButton, [this] { mActivity->SendRefreshCmd(); });
    node("Bottom/mRefreshCoinBtn", mRefreshButton, &ActivityCamelStoreView::OnClickCoinRefresh);
    node("Bottom/mNoselectChargeBtn", mNothingChosenButton,
         [] { UIManager::CreateConfirmAlert(Lang::GetString("Bujishangdian_5")); });  // "Choose what you want first."
    node("Bottom/ChargeNode", mBuyPart)("Bottom/ChargeNode/m_ChargeBtn", mBuyButton);
}

void ActivityCamelStoreView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mRefreshTimeLeft->Pattern = Lang::GetString("refresh_countdown");
    mBuyButton->SetUp(*mActivity, {this, &ActivityCamelStoreView::OnClickBuy});
    mActivity->PanelChanged.Subscribe({this, &ActivityCamelStoreView::RefreshView}).AddTo(Disposables());
    // Brings the buttons and the hint into their state for no picks at once, without waiting for
    // the reply.
    ShowPicks();
    mActivity->SendGetCmd();
}

void ActivityCamelStoreView::RefreshView() {
    const ActivityCamelStorePanelModel& panel = mActivity->Panel;
    AskForNextMs(*mRefreshTimeLeft, panel.NextRefreshTime, *mActivity, {mActivity, &ActivityCamelStore::SendGetCmd});
    mTiers->SetText(TierPrices());
    const bool isFree = panel.CurrentFreeRefreshCount > 0;
    mFreeRefreshButton->SetActive(isFree);
    mRefreshButton->SetActive(!isFree);
    mRefreshButton->SetSpriteName("icon_gold");
    mRefreshButton->SetNumberText(std::to_string(panel.RefreshPrice));
    // Must come before ShowPicks, which would otherwise offer a pack for picks that may no longer
    // be on the shelf.
    mSelectedItems.clear();
    ShowPicks();
}

std::string ActivityCamelStoreView::TierPrices() const {
    std::string lines;
    for (const Ref<ExchangeModel>& tier : mActivity->Panel.ExchangeItems) {
        const PackOffer offer = tier->Offer();
        // A tier whose pack isn't found has no price to show, so it gets no line.
        if (!offer.Pack()) continue;
        const PackOffer::Price price = offer.PriceIn(mActivity->ActivityType());
        // The list names the earlier price where there is one. OnClickBuy asks with the present
        // price, so the two can differ.
        const std::string fullPrice = price.Before.empty() ? price.Now : price.Before;
        if (!lines.empty()) lines += "\n";
        lines += Lang::GetString("Bujishangdian_8", tier->Count, fullPrice);  // "{0} of your choice: {1}"
    }
    return lines;
}

// ---- his picks ----

void ActivityCamelStoreView::ShowGoods() {
    const auto bind = [this](ItemCardWithNumber& card, const Ref<ItemModel>& good) {
        card.SetContextScaleSize({110, 110});
        card.SetContext(good->Item, EnumPresenterStyle::NormalStyle);
        card.OnSelect = {this, [this, good] { OnPick(good); }};
        card.SetSelectCallback();
        // Both states are set outright, as ShowGoods runs after each tap and a card may have to
        // lose its mark.
        if (std::ranges::count(mSelectedItems, good)) return card.PresentAsSelected();
        card.PresentAsUnselected();
    };
    ShowRows<ItemCardWithNumber>(mGoods, mActivity->Panel.Items, bind);
}

// A second tap takes a good back. Once the largest tier is full, a tap on another good adds
// nothing: with tiers for 1 and 3, a fourth pick is ignored. The cards are redrawn even then.
void ActivityCamelStoreView::OnPick(const Ref<ItemModel>& good) {
    const bool wasPicked = std::erase(mSelectedItems, good) > 0;
    if (!wasPicked && mSelectedItems.size() < mActivity->Panel.MostPicks()) mSelectedItems.push_back(good);
    ShowPicks();
}

void ActivityCamelStoreView::ShowPicks() {
    const size_t picks = mSelectedItems.size();
    // Zero is kept away from GetExchangeModel, which would answer with the smallest tier and show
    // the buy button. With tiers for 1 and 3, two picks show "2 of 3" and already the price for
    // three.
    const Ptr<const ExchangeModel> tier = picks > 0 ? mActivity->Panel.GetExchangeModel(picks) : nullptr;
    // "Chosen: {0} of {1}"
    mPickHint->SetText(tier ? Lang::GetString("Bujishangdian_4", picks, tier->Count) : "");
    mNothingChosenButton->SetActive(!tier);
    mBuyPart->SetActive(bool(tier));
    if (tier) mBuyButton->Show(tier->Offer());
    ShowGoods();
}

// ---- buttons ----

void ActivityCamelStoreView::OnClickBuy(const PackOffer& pack) {
    const auto picks = static_cast<int32_t>(mSelectedItems.size());
    // Looked up again from the present picks, to compare their number with what the tier asks for.
    // Two picks in a tier for three end in the hint to choose one more, and nothing is sent.
    const Ptr<const ExchangeModel> tier = mActivity->Panel.GetExchangeModel(picks);
    if (!tier || !pack.Pack()) return;
    // "Choose {0} more to get this price."
    if (picks < tier->Count)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("Bujishangdian_6", tier->Count - picks)));
    const std::string price = pack.PriceIn(mActivity->ActivityType()).Now;
    // Copies the picks, because a refresh can clear mSelectedItems while the question is open. The
    // order then still names the goods that he was asked about.
    const auto buy = [event = mActivity.Raw(), goods = mSelectedItems, pack] { event->SendBuyCmd(goods, pack); };
    // From here on the number of picks equals the tier's count, so front() below has a good to
    // name.
    if (picks > 1)  // "Buy these {1} goods for {0}?"
        return void(
            UIManager::CreateConfirmAndCancelAlert(Lang::GetString("Bujishangdian_3", price, picks), {mActivity, buy}));
    // "Buy {1} for {0}?"
    UIManager::CreateConfirmAlert(Lang::GetString("Bujishangdian_2", price, mSelectedItems.front()->Item->Name()),
                                  {mActivity, buy}, Lang::GetString("TradingLine_Buy"));
}

void ActivityCamelStoreView::OnClickCoinRefresh() {
    // The gold is checked before the question, so that he isn't asked about a refresh that he
    // can't pay for.
    const int32_t price = mActivity->Panel.RefreshPrice;
    // "See other goods for {0:N0} gold?"
    if (HasGoldOrOffersShop(price))
        UIManager::CreateConfirmAlertWithCheckBox("ActivityCamelStore_", Lang::GetString("Special_store_4", price),
                                                  {mActivity, &ActivityCamelStore::SendRefreshCmd});
}

}  // namespace CamelStore
