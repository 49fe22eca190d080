/*
 * Shows the board and, depending on the panel's state, a button to pay, draw or reset, or the hint
 * to strike out a reward. Requests go through the activity, and two events bring the answers back:
 * PanelChanged redraws the page, and Drawn delivers the outcome of a draw. While the light runs,
 * mIsDrawing holds back every redraw and mGot keeps the prizes. MoveLight ends the run once the
 * reply is there and the light stands on the prize, and ShowLotteryResult then redraws the page
 * and shows what was won.
 */
#include "activities/draws/chargelottery/ActivityChargeLotteryView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/common/stores/PackButton.h"
#include "activities/draws/chargelottery/ChargeLotteryActivity.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "city/items/cards/LotteryCells.h"
#include "engine/time/Timer.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace ChargeLottery {

namespace {

// The price now. It needs no event, whose sale would only add the former price.
std::string PriceOf(const std::string& packId) {
    return PackOffer{.PackId = packId}.PriceIn(EnumActivityEventType::kEventTypeNone).Now;
}

}  // namespace

ActivityChargeLotteryView::ActivityChargeLotteryView() : mActivity(GetActivity<ChargeLotteryActivity>()) {}

void ActivityChargeLotteryView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("m_TableBG", mPoster)("mNodeTable/mNodeList", mPrizes);
    node("mNodeTable/mEffectPos", mFlashPlace);
    node("Bottom/mDiscount", mPriceBefore)("Bottom/m_RemoveTips", mRemoveHint);
    node("Bottom/m_ChargeBtn", mChargeButton, &ActivityChargeLotteryView::OnClickCharge);
    node("Bottom/m_LotteryButton", mLotteryButton, &ActivityChargeLotteryView::OnClickLottery);
    node("Bottom/m_LotteryButton/m_LotteryTipsPoint", mLotteryRedDot);
    node("Bottom/m_ResetButton", mResetButton, &ActivityChargeLotteryView::OnClickReset);
}

void ActivityChargeLotteryView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    // Both events are subscribed to before the request at the end, so its reply finds the page
    // listening.
    mActivity->PanelChanged.Subscribe({this, &ActivityChargeLotteryView::RefreshView}).AddTo(Disposables());
    mActivity->Drawn.Subscribe({this, &ActivityChargeLotteryView::OnDrawn}).AddTo(Disposables());
    // After a purchase that wasn't delivered, the new panel leads to RefreshView, which frees the
    // pay button before its five seconds are over.
    const auto onResult = [this](bool isDelivered) {
        if (!isDelivered) mActivity->SendGetCommand();  // else the event has asked
    };
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener({this, onResult});
    mActivity->SendGetCommand();
}

void ActivityChargeLotteryView::OnDestroy() {
    // ShowLotteryResult empties mGot when it shows the prizes, so they aren't handed on a second
    // time here. A reply that comes after the page has gone is told by the activity itself.
    TellWhenPlayed(*mActivity, 0, mGot);  // he leaves before the light has stopped
    UIItem::OnDestroy();
}

void ActivityChargeLotteryView::RefreshView() {
    const Ptr<ChargeLotteryPanelModel> panel = mActivity->Panel;
    // A refresh in the middle of a draw would show the new state, and with it the prize, before
    // the light gets there.
    if (!panel || mIsDrawing) return;  // a running draw updates the page itself
    const ChargeLotteryPanelModel::PanelState state = panel->CurrentState;
    // Any refresh ends the wait that WaitForResult began, so its timer doesn't cause another one
    // later.
    mWaiting.Dispose();
    mChargeButton->SetInteractable(true);
    // The states exclude one another, so at most one of these four parts is visible.
    mChargeButton->SetActive(state == ChargeLotteryPanelModel::Charge);
    mLotteryButton->SetActive(state == ChargeLotteryPanelModel::Lottery);
    mRemoveHint->SetActive(state == ChargeLotteryPanelModel::Remove);
    mResetButton->SetActive(state == ChargeLotteryPanelModel::Reset);
    mLotteryButton->SetInteractable(true);
    mLotteryRedDot->SetActive(true);
    mChargeButton->SetButtonText(PriceOf(panel->ChargeID));
    // The former price belongs to the pay button, so a discount alone doesn't show it in the other
    // states.
    mPriceBefore->SetActive(panel->IsDiscount && state == ChargeLotteryPanelModel::Charge);
    mPriceBefore->SetText(Lang::GetString("Baitailang_8", PriceOf(panel->ChargeID2)));  // "instead of {0}"
    ShowRewards();
}

// While he strikes out a reward, the one that he has just drawn is marked.
void ActivityChargeLotteryView::ShowRewards() {
    const ChargeLotteryPanelModel& panel = *mActivity->Panel;
    const bool canRemove = panel.CurrentState == ChargeLotteryPanelModel::Remove;
    const auto bind = [&](ChargeLotteryItem& cell, const Ref<LotteryItemModel>& item, int index) {
        // While striking out, an open reward is passed on as Removable, and a closed one whose ID
        // equals GetItemID gets the mark. In the other states a cell gets the item's own state and
        // no mark.
        const bool isOpen = item->State == ChargeLotteryItem::Open;
        const bool isJustDrawn = !isOpen && item->ID == panel.GetItemID;
        cell.Binding(item->Reward, index, {this, &ActivityChargeLotteryView::OnClickRemove});
        cell.SetState(canRemove && isOpen ? ChargeLotteryItem::Removable : item->State, canRemove && isJustDrawn);
    };
    ShowItems<ChargeLotteryItem>(mPrizes, panel.LotteryItems, bind);
}

void ActivityChargeLotteryView::OnClickCharge() {
    const PackOffer offer{.PackId = mActivity->Panel->ChargeID};
    const Callback<> onBegun{this, &ActivityChargeLotteryView::WaitForResult};
    const Callback<> onCheaper{this, &ActivityChargeLotteryView::RefreshView};
    // "Buy the pack for {0}, and draw once?"
    UIManager::CreateCustomConfirmAndCancelAlert(Lang::GetString("Baitailang_5", PriceOf(offer.PackId)),
                                                 [=] { offer.Buy(onBegun, onCheaper); });
}

// As PackButton does: a second press would buy another draw.
void ActivityChargeLotteryView::WaitForResult() {
    // The button is freed by whichever comes first: a refresh after a new panel, or this timer if
    // no result arrives.
    constexpr double longestWait = 5;
    mChargeButton->SetInteractable(false);
    mWaiting = Timer::After(longestWait, {this, &ActivityChargeLotteryView::RefreshView});
}

void ActivityChargeLotteryView::OnClickRemove(int index) {
    // The index is the place in LotteryItems that ShowRewards gave to the cell; at() throws if the
    // list has become too short for it.
    const Ref<LotteryItemModel> item = mActivity->Panel->LotteryItems.at(index);
    const std::string name = item->Reward ? item->Reward->Name() : "";  // null: this version doesn't know it
    // The answer is bound to the activity instead of the page, and it carries the item's ID
    // instead of its index, because a newer panel may have another reward at that place.
    UIManager::CreateCustomConfirmAndCancelAlert(
        Lang::GetString("Baitailang_4", name),  // "Strike out {0}? It can't be drawn then."
        {mActivity, [event = mActivity.Raw(), id = item->ID] { event->Remove(id); }});
}

// The server refuses if he lacks the gold, and else pushes what is left of it.
void ActivityChargeLotteryView::OnClickReset() {
    const int32_t price = mActivity->Panel->ResetPrice;
    // A free reset is sent without a question: a price of 0 resets at once, a price of 500 asks
    // first.
    if (price < 1) return mActivity->Reset();
    // "Refill the board for {0:N0} gold?"
    UIManager::CreateCustomConfirmAndCancelAlert(Lang::GetString("Baitailang_6", price),
                                                 {mActivity, &ChargeLotteryActivity::Reset});
}

// ---- the draw ----

void ActivityChargeLotteryView::OnClickLottery() {
    constexpr double stepSeconds = 0.2;
    mCandidates.clear();
    const auto& items = mActivity->Panel->LotteryItems;
    // Collected before the request, because the reply replaces the panel and the drawn reward may
    // no longer be open in it. With open rewards at places 0, 2 and 5, mCandidates is {0, 2, 5}.
    for (int32_t i = 0; i < std::ssize(items); ++i)
        if (items[i]->State == ChargeLotteryItem::Open) mCandidates.push_back(i);
    mSteps = 0;
    // Both flags are set before the request goes out: mIsDrawing blocks refreshes, and mIsAwaited
    // keeps the light moving until OnDrawn clears it.
    mIsDrawing = mIsAwaited = true;
    mLotteryButton->SetInteractable(false);
    mLotteryRedDot->SetActive(false);
    mLight = Timer::Every(stepSeconds, {this, &ActivityChargeLotteryView::MoveLight});
    mActivity->Draw();
}

void ActivityChargeLotteryView::OnDrawn(const ItemPresenterInfoList& prizes) {
    // With prizes in hand and the light running, nothing more happens here; the next MoveLight
    // decides when to stop. After a refusal the result is empty, and showing it merely redraws the
    // page, which makes the draw button usable again.
    mIsAwaited = false;
    mGot = prizes;
    if (prizes.empty() || !mIsDrawing) ShowLotteryResult();  // refused, or he has left and come back
}

void ActivityChargeLotteryView::MoveLight() {
    // The reply is checked first, because until then the panel still names the reward of an
    // earlier draw. Arrival is tested before the next step, so the light rests on the prize for
    // one interval before the result appears.
    if (!mIsAwaited && HasLightArrived()) return ShowLotteryResult();
    // Without candidates the modulo below would divide by zero; the timer goes on ticking until
    // the reply has come.
    if (mCandidates.empty()) return;
    const auto cells = ItemsOf<ChargeLotteryItem>(mPrizes);
    // The light goes round the candidates in order: for {0, 2, 5} the steps 0 to 4 visit 0, 2, 5,
    // 0, 2.
    const size_t place = mCandidates[mSteps % mCandidates.size()];
    ++mSteps;
    if (place < cells.size()) cells[place]->PlayEffect();
}

// The light stops on the drawn prize, but not before it has made a whole round and at least five steps.
bool ActivityChargeLotteryView::HasLightArrived() const {
    constexpr size_t leastSteps = 5;
    const int32_t drawn = mActivity->Panel->DrawnIndex();
    // A light with one place or none has no way to run, and one that can't reach the prize, as
    // with a DrawnIndex of -1, would never stop.
    if (mCandidates.size() < 2 || std::ranges::count(mCandidates, drawn) == 0) return true;
    // mSteps has already been raised past the lit cell, hence the - 1; the first condition keeps
    // that from wrapping at zero. For {0, 2, 5} at least five steps are needed: a prize at 2 is
    // reached after 5 steps, one at 5 after 6, and one at 0 after 7.
    return mSteps >= std::max(leastSteps, mCandidates.size()) &&
           mCandidates[(mSteps - 1) % mCandidates.size()] == drawn;
}

void ActivityChargeLotteryView::ShowLotteryResult() {
    constexpr float secondsOfFlash = 1;
    mLight.Dispose();
    // Must come before RefreshView, which returns at once while this is set.
    mIsDrawing = false;
    RefreshView();
    // Taken out of mGot, so OnDestroy finds nothing left to tell.
    const ItemPresenterInfoList prizes = std::exchange(mGot, {});
    if (prizes.empty()) return;
    CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"),
                       "E_ActivityChargeLottery_crossover2_baodian", mFlashPlace, secondsOfFlash);
    UIManager::CreateGetRewardListAlert(prizes);
}

}  // namespace ChargeLottery
