#include "activities/stores/superreward/ActivityExchangeSuperRewardView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "city/items/views/ItemViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace SuperReward {

// ---- the page ----

ActivityExchangeSuperRewardView::ActivityExchangeSuperRewardView()
    : mActivity(GetActivity<ThanksgivingRechargeActivity>()) {
    SetAsset("activity");
}
ActivityExchangeSuperRewardView::~ActivityExchangeSuperRewardView() = default;

void ActivityExchangeSuperRewardView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("Top/mSprPost", mSprPost);
    node("Top/Cards/mSprTicket", mSprTicket)("Top/Cards/mLblNum", mLblNum);
    node("Top/mBtnGo", mBtnGo, &ActivityExchangeSuperRewardView::OnClickGoBtn);
    node("mNodeList", mNodeList);
}

void ActivityExchangeSuperRewardView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    const DefaultSkinActivityInfo& info = mActivity->Info;
    if (info.Skin == info.HasSkin && info.HasLocalSkinConfig()) mSprPost->SetHotImageId(info.DisplayPoster);
    // It leads to the training, whose boxes offer the cards that he pays with here.
    mBtnGo->GetNode()->SetActive(IsActivityOpen(EnumActivityEventType::kEventTypeSevenDayTrain));
    if (const Ptr<ItemInfo> card = ItemViews::Bag().EnsureGetItemById(mActivity->CostItemId)) {
        mSprTicket->SetHotImageId(card->Icon());
        const auto show = [this, name = card->Name()](int64_t held) {
            mLblNum->SetText(Format("{0}: {1}", name, held));
        };
        card->Count.Subscribe({this, show}).AddTo(Disposables());
    }
    mActivity->ModelChanged.Subscribe({this, &ActivityExchangeSuperRewardView::SetView}).AddTo(Disposables());
    mActivity->SendNewThanksgivingRechargeGetDataCommand();
}

void ActivityExchangeSuperRewardView::SetView() {
    ShowRows<ExchangeRow>(mNodeList, mActivity->SuperRewardList, [this](ExchangeRow& row, const auto& info) {
        const auto exchange = [event = mActivity, info] { event->SendNewThanksgivingRechargeExchangeCommand(*info); };
        row.Binding(info, {this, [=] { ActivityExchangeItemDialog::Open(*info, exchange); }},
                    {mActivity, &ThanksgivingRechargeActivity::SaveInfo});
    });
}

void ActivityExchangeSuperRewardView::OnClickGoBtn() {
    constexpr auto training = EnumActivityEventType::kEventTypeSevenDayTrain;
    if (IsActivityOpen(training))
        Systems().Activity()->ShowActivityView(training);
    else
        ToastOf("blog_activity_not_open");
}

// ---- the question ----

ActivityExchangeItemDialog::ActivityExchangeItemDialog() { SetAsset("activity"); }
ActivityExchangeItemDialog::~ActivityExchangeItemDialog() = default;

void ActivityExchangeItemDialog::Open(const SuperRewardInfo& row, Callback<> exchange) {
    const auto dialog = OpenAlert<ActivityExchangeItemDialog>();
    const ExchangeOffer::Cost& cost = row.Costs.front();
    dialog->Alert()->SetClickBGClose(true);
    dialog->mExchange = std::move(exchange);
    dialog->txt_Title->SetText(row.Reward->Name());
    dialog->mExchangeItem->SetContext(row.Reward);
    dialog->m_itemDesc->SetText(row.Reward->Desc());
    dialog->m_itemDesc->GetNode()->SetActive(!row.Reward->Desc().empty());
    // "It costs {0} x {1}."
    dialog->m_lblDesc->SetText(
        Format(Lang::GetString("thanksgiving_recharge_exchange_tip1"), cost.Needed, cost.Held->Name()));
    dialog->mBtnBuy->SetPrice({.ItemId = cost.Held->Id, .Count = cost.Needed});
}

void ActivityExchangeItemDialog::OnBind(Binder& node) {
    node("Title/txt_Title", txt_Title)("Content/m_nodeIcon", mExchangeItem)("Content/m_itemDesc", m_itemDesc);
    node("Content/m_lblDesc", m_lblDesc);
    node("Bottom/mBtnBuy", mBtnBuy, [this] {
        if (!mBtnBuy->CheckPrice()) return;
        mExchange();
        CloseAlert();
    });
}

}  // namespace SuperReward
