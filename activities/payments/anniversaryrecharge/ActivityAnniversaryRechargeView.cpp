#include "activities/payments/anniversaryrecharge/ActivityAnniversaryRechargeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/payments/anniversaryrecharge/AnniversaryRechargeActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace AnniversaryRecharge {

namespace {

class ActivityAnniversaryRechargeCell : public UIItem {
public:
    void Binding(const Ref<ActivityAnniversaryRechargeExchangeItemData>& data) {
        mData = data;
        const bool isBlessed = data->HasBonusLeft();
        PackOffer offer{.PackId = data->ExchangeID, .Multiple = isBlessed ? data->RewardMultiple : 0};
        if (data->HasCheapEffect()) {
            offer.ProductId = data->ProductId;
            offer.Dollar = data->RewardOffMoney;
        }
        const Ref<GoldExchangeItem> pack = offer.Pack();
        m_lblTitle->SetText(pack ? pack->IapName.Name : "");
        m_nodeBigBuff->SetActive(data->IsSpecial && isBlessed);
        m_btnGet->Show(offer);
        ShowRewards(offer.Multiple);
        ShowBonus(pack && data->HasCheapEffect());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/m_lblTitle", m_lblTitle)("Top/m_nodeBigBuff", m_nodeBigBuff);
        node("Top/m_nodeDiscount", m_nodeDiscount)("Top/m_nodeDiscount/m_icon", m_icon);
        node("Top/m_nodeDiscount/m_lblDiscount", m_lblDiscount)("content", content)("Top/m_btnGet", m_btnGet);
    }
    void OnInitializeComponent() override {
        m_btnGet->SetUp(*mActivity, {this, &ActivityAnniversaryRechargeCell::OnBuy});
    }

    void ShowRewards(int32_t multiple) {
        constexpr float cardSide = 80;
        constexpr size_t MaxCellNum = 10;
        content->OnMore = [data = mData] { GoldExchangeMoreListView::ShowNormalItemListInfo(data->RewardInfoList); };
        for (const Ref<ItemPresenterInfo>& reward : mData->RewardInfoList) reward->Multiple = multiple;
        content->SetRewards(mData->RewardInfoList, cardSide, MaxCellNum);
    }

    void ShowBonus(bool hasBonus) {
        const bool isMultiple = mData->RewardMultiple > 0;
        m_nodeDiscount->SetActive(hasBonus);
        m_icon->SetHotImageId(isMultiple ? "ActivityAnniversaryRechargeIcon1" : "ActivityAnniversaryRechargeIcon2");
        m_lblDiscount->SetText(isMultiple ? Format("X{0}", mData->RewardMultiple) : "-" + mData->RewardOff + "%");
    }

    // Without its blessing the pack has its full price, so he is asked first.
    void OnBuy(const PackOffer& offer) {
        if (mActivity->State() != EnumActivityState::Open) {
            UIManager::BackToUIMain();
            return ToastOf("blog_event_end_text");
        }
        if (mData->HasCheapEffect()) return offer.Buy();
        // "This pack has lost its blessing: you get what it holds, at its..."
        UIManager::CreateConfirmAlert(Lang::GetString("Celestial_bliss_11"), [offer] { offer.Buy(); });
    }

    const Ref<AnniversaryRechargeActivity> mActivity = GetActivity<AnniversaryRechargeActivity>();
    Ref<ActivityAnniversaryRechargeExchangeItemData> mData;
    Ref<StyledText> m_lblTitle, m_lblDiscount;
    Ref<Node> m_nodeBigBuff, m_nodeDiscount;
    Ref<UIHotImage> m_icon;
    Ref<RewardCardRow> content;
    Ref<PackButton> m_btnGet;
};

}  // namespace

ActivityAnniversaryRechargeView::ActivityAnniversaryRechargeView()
    : mActivity(GetActivity<AnniversaryRechargeActivity>()) {}

void ActivityAnniversaryRechargeView::OnBind(Binder& node) {
    node("mTitleTime", mTitleTime)("DiscountNode", DiscountNode);
    node("Top/top_bg", top_bg)("Top/m_lblStage", m_lblStage)("m_tableNode", m_tableNode);
    node("Bottom/m_lblTip", m_lblTip);
    node("Bottom/m_btnRefresh", &ActivityAnniversaryRechargeView::OnRefresh)("Bottom/m_btnRefresh/m_sprTip", m_sprTip);
}

void ActivityAnniversaryRechargeView::OnInitializeComponent() {
    mTitleTime->SetGameActivity(mActivity);
    DiscountNode->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    if (!mActivity->Info.DisplayPoster.empty()) top_bg->SetHotImageId(mActivity->Info.DisplayPoster);
    m_lblStage->Pattern = Lang::GetString("Celestial_bliss_3");  // "New packs in {0}"
    mActivity->ModelChanged.Subscribe({this, &ActivityAnniversaryRechargeView::SetView}).AddTo(Disposables());
    mActivity->SendActivityAnniversaryRechargeGetInfoCommand();
}

void ActivityAnniversaryRechargeView::SetView() {
    const ActivityAnniversaryRechargeModel& model = *mActivity->Model;
    const Callback<> ask{mActivity, &AnniversaryRechargeActivity::SendActivityAnniversaryRechargeGetInfoCommand};
    // The time was rounded down: only a second later have the new packs surely come.
    const int64_t next = model.RefreshTimeStamp > 0 ? model.RefreshTimeStamp + 1 : 0;
    AskForNext(*m_lblStage, next, *mActivity, ask);
    m_lblTip->SetText(Lang::GetString("Celestial_bliss_5", model.LeftRefreshCount));  // "Draws left today: {0}"
    m_sprTip->SetDigital(model.LeftRefreshCount);
    ShowRows<ActivityAnniversaryRechargeCell>(m_tableNode, model.ExchangeItemList);
}

void ActivityAnniversaryRechargeView::OnRefresh() {
    if (!mActivity->Model) return;
    if (mActivity->Model->LeftRefreshCount > 0) return mActivity->SendActivityAnniversaryRechargeRefreshInfoCommand();
    UIManager::CreateConfirmAlert(Lang::GetString("Celestial_bliss_7"), [] {  // "You have used up today's draws..."
        UIManager::BackToUIMain();
        Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    });
}

}  // namespace AnniversaryRecharge
