/*
 * Shows the cards he holds and the rewards he can exchange them for, and asks before each
 * exchange. The page subscribes to the activity's ModelChanged, requests the data, and draws its
 * rows anew from SuperRewardList at every change. A press on a row opens the dialog with the
 * reward and its cost, and only the dialog's buy button runs the callback that sends the exchange.
 * The dialog knows nothing of the event: all it shows comes from its model, so other exchanges can
 * use it too.
 */
#include "activities/stores/superreward/ActivityExchangeSuperRewardView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/time/Timer.h"
#include "ui/alerts/ToastOf.h"

namespace SuperReward {

// ---- the page ----

namespace {

// The button's visibility and the press both go by this event, so change it here for the two
// together.
constexpr auto trainingCamp = EnumActivityEventType::kEventTypeSevenDayTrain;

}  // namespace

ActivityExchangeSuperRewardView::ActivityExchangeSuperRewardView()
    : mActivity(GetActivity<ThanksgivingRechargeActivity>()) {}

void ActivityExchangeSuperRewardView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/mSprPost", mPoster);
    node("Top/Cards/mSprTicket", mTicketIcon)("Top/Cards/mLblNum", mTickets);
    node("Top/mBtnGo", mGoButton, &ActivityExchangeSuperRewardView::OnClickGo);
    node("mNodeList", mOffers);
}

void ActivityExchangeSuperRewardView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const DefaultSkinActivityInfo& info = mActivity->Info;
    if (info.Skin == info.HasSkin) ShowFestivalPoster(*mPoster, info);
    // It leads to the training, whose boxes offer the cards that he pays with here. That event may end before this one.
    const auto showGo = [this] { mGoButton->SetActive(IsActivityOpen(trainingCamp)); };
    // Called once by hand, so that the button is right before the first second has passed.
    showGo();
    Timer::Every(1, {this, showGo}).AddTo(Disposables());
    ShowHeldCards();
    // Subscribed before the request, so that its reply finds the page listening.
    mActivity->ModelChanged.Subscribe({this, &ActivityExchangeSuperRewardView::RefreshView}).AddTo(Disposables());
    mActivity->SendNewThanksgivingRechargeGetDataCommand();
}

void ActivityExchangeSuperRewardView::ShowHeldCards() {
    const Ptr<ItemInfo> card = Bag().EnsureGetItemById(mActivity->CostItemId);
    // Without the item there is no name, icon or count to show, and the rest of the page works on.
    if (!card) return;
    // The name is copied into the callback, which runs whenever the count changes.
    const auto showCount = [this, name = card->Name()](int64_t count) {
        mTickets->SetText(Format("{0}: {1}", name, count));
    };
    mTicketIcon->SetHotImageId(card->Icon());
    card->Count.Subscribe({this, showCount}).AddTo(Disposables());
}

void ActivityExchangeSuperRewardView::RefreshView() {
    ShowRows<ExchangeRow>(mOffers, mActivity->SuperRewardList, [this](ExchangeRow& row, const auto& info) {
        // Holds the activity and the row's data itself, since the rows may be drawn anew while the
        // question is open.
        const auto exchange = [event = mActivity, info] { event->SendNewThanksgivingRechargeExchangeCommand(*info); };
        const auto ask = [=] {
            // ParseFrom gives each reward exactly one cost, so the first is the whole price.
            const ExchangeOffer::Cost& cost = info->Costs.front();
            OpenAlert<ActivityExchangeItemDialog>()->SetDialog({info->Reward, *cost.Held, cost.Needed}, exchange);
        };
        row.Binding(info, {this, ask}, {mActivity, &ThanksgivingRechargeActivity::SaveInfo});
    });
}

void ActivityExchangeSuperRewardView::OnClickGo() {
    // The button is checked only once a second, so it may still be there just after the training
    // has ended.
    if (!IsActivityOpen(trainingCamp)) return ToastOf("blog_activity_not_open");
    Systems().Activity()->ShowActivityView(trainingCamp);
}

// ---- the question ----

// "It costs {0} {1}{0:|s}."
ActivityExchangeItemDialogModel::ActivityExchangeItemDialogModel(const Ref<ItemPresenterInfo>& target,
                                                                 const ItemPresenterInfo& material, int64_t needCount)
    : Title(target->Name()),
      ItemInfo(target),
      ItemDesc(target->Desc()),
      ExchangeDesc(Lang::GetString("thanksgiving_recharge_exchange_tip1", needCount, material.Name())),
      Price{.ItemId = material.Id, .Count = needCount} {}

void ActivityExchangeItemDialog::SetDialog(const ActivityExchangeItemDialogModel& model, Callback<> callback) {
    Alert()->SetClickBGClose(true);
    // Kept until he presses the buy button. Closing the alert in another way drops the exchange
    // without a call.
    mOnBuy = std::move(callback);
    mTitle->SetText(model.Title);
    mExchangeItem->SetContext(model.ItemInfo);
    const auto onClickCard = [this](const Ptr<ItemPresenter>& card) {
        card->TriggerDefaultClick();
        CloseAlert();  // it would cover a hero's page
    };
    mExchangeItem->Presenter()->SetClickListener({this, onClickCard});
    mItemDescription->SetText(model.ItemDesc);
    // An item without a description leaves no blank text behind.
    mItemDescription->SetActive(!model.ItemDesc.empty());
    mDescription->SetText(model.ExchangeDesc);
    mBuyButton->SetPrice(model.Price);
}

void ActivityExchangeItemDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Content/m_nodeIcon", mExchangeItem)("Content/m_itemDesc", mItemDescription);
    node("Content/m_lblDesc", mDescription);
    node("Bottom/mBtnBuy", mBuyButton, &ActivityExchangeItemDialog::OnClickBuy);
}

void ActivityExchangeItemDialog::OnClickBuy() {
    // If the check fails, nothing is sent and the question stays open.
    if (!mBuyButton->CheckPrice()) return;
    // Runs before the alert closes, because the callback belongs to the dialog.
    mOnBuy();
    CloseAlert();
}

}  // namespace SuperReward
