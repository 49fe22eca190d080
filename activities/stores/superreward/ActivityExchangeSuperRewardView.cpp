#include "activities/stores/superreward/ActivityExchangeSuperRewardView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/time/Timer.h"
#include "ui/alerts/ToastOf.h"

namespace SuperReward {

// ---- the page ----

namespace {

constexpr auto trainingCamp = EnumActivityEventType::kEventTypeSevenDayTrain;

}  // namespace

ActivityExchangeSuperRewardView::ActivityExchangeSuperRewardView()
    : mActivity(GetActivity<ThanksgivingRechargeActivity>()) {}

void ActivityExchangeSuperRewardView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("Top/mSprPost", mSprPost);
    node("Top/Cards/mSprTicket", mSprTicket)("Top/Cards/mLblNum", mLblNum);
    node("Top/mBtnGo", mBtnGo, &ActivityExchangeSuperRewardView::OnClickGo);
    node("mNodeList", mNodeList);
}

void ActivityExchangeSuperRewardView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    const DefaultSkinActivityInfo& info = mActivity->Info;
    if (info.Skin == info.HasSkin && info.HasLocalSkinConfig()) mSprPost->SetHotImageId(info.DisplayPoster);
    // It leads to the training, whose boxes offer the cards that he pays with here. That event may end before this one.
    const auto showGo = [this] { mBtnGo->SetActive(IsActivityOpen(trainingCamp)); };
    showGo();
    Timer::Every(1, {this, showGo}).AddTo(Disposables());
    if (const Ptr<ItemInfo> card = Bag().EnsureGetItemById(mActivity->CostItemId)) {
        mSprTicket->SetHotImageId(card->Icon());
        const auto show = [this, name = card->Name()](int64_t held) {
            mLblNum->SetText(Format("{0}: {1}", name, held));
        };
        card->Count.Subscribe({this, show}).AddTo(Disposables());
    }
    mActivity->ModelChanged.Subscribe({this, &ActivityExchangeSuperRewardView::RefreshView}).AddTo(Disposables());
    mActivity->SendNewThanksgivingRechargeGetDataCommand();
}

void ActivityExchangeSuperRewardView::RefreshView() {
    ShowRows<ExchangeRow>(mNodeList, mActivity->SuperRewardList, [this](ExchangeRow& row, const auto& info) {
        const auto exchange = [event = mActivity, info] { event->SendNewThanksgivingRechargeExchangeCommand(*info); };
        const auto ask = [=] {
            const ExchangeOffer::Cost& cost = info->Costs.front();
            OpenAlert<ActivityExchangeItemDialog>()->SetDialog({info->Reward, *cost.Held, cost.Needed}, exchange);
        };
        row.Binding(info, {this, ask}, {mActivity, &ThanksgivingRechargeActivity::SaveInfo});
    });
}

void ActivityExchangeSuperRewardView::OnClickGo() {
    if (IsActivityOpen(trainingCamp))
        Systems().Activity()->ShowActivityView(trainingCamp);
    else
        ToastOf("blog_activity_not_open");
}

// ---- the question ----

// "It costs {0} x {1}."
ActivityExchangeItemDialogModel::ActivityExchangeItemDialogModel(const Ref<ItemPresenterInfo>& target,
                                                                 const ItemPresenterInfo& material, int64_t needCount)
    : Title(target->Name()),
      ItemInfo(target),
      ItemDesc(target->Desc()),
      ExchangeDesc(Lang::GetString("thanksgiving_recharge_exchange_tip1", needCount, material.Name())),
      Price{.ItemId = material.Id, .Count = needCount} {}

void ActivityExchangeItemDialog::SetDialog(const ActivityExchangeItemDialogModel& model, Callback<> callback) {
    Alert()->SetClickBGClose(true);
    mCallback = std::move(callback);
    mTxtTitle->SetText(model.Title);
    mExchangeItem->SetContext(model.ItemInfo);
    mItemDesc->SetText(model.ItemDesc);
    mItemDesc->SetActive(!model.ItemDesc.empty());
    mLblDesc->SetText(model.ExchangeDesc);
    mBtnBuy->SetPrice(model.Price);
}

void ActivityExchangeItemDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitle)("Content/m_nodeIcon", mExchangeItem)("Content/m_itemDesc", mItemDesc);
    node("Content/m_lblDesc", mLblDesc);
    node("Bottom/mBtnBuy", mBtnBuy, [this] {
        if (!mBtnBuy->CheckPrice()) return;
        mCallback();
        CloseAlert();
    });
}

}  // namespace SuperReward
