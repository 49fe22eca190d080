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
        mLblTitle->SetText(pack ? pack->IapName.Name : "");
        mNodeBigBuff->SetActive(data->IsSpecial && isBlessed);
        mBtnGet->Show(offer);
        ShowRewards(offer.Multiple);
        ShowBonus(pack && data->HasCheapEffect());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/m_lblTitle", mLblTitle)("Top/m_nodeBigBuff", mNodeBigBuff);
        node("Top/m_nodeDiscount", mNodeDiscount)("Top/m_nodeDiscount/m_icon", mIcon);
        node("Top/m_nodeDiscount/m_lblDiscount", mLblDiscount)("content", mContent)("Top/m_btnGet", mBtnGet);
    }
    void OnInitializeComponent() override {
        mBtnGet->SetUp(*mActivity, {this, &ActivityAnniversaryRechargeCell::OnClickBuy});
    }

    void ShowRewards(int32_t multiple) {
        constexpr float cardSide = 80;
        constexpr size_t MaxCellNum = 10;
        mContent->OnMore = [data = mData] { GoldExchangeMoreListView::ShowNormalItemListInfo(data->RewardInfoList); };
        for (const Ref<ItemPresenterInfo>& reward : mData->RewardInfoList) reward->Multiple = multiple;
        mContent->SetRewards(mData->RewardInfoList, cardSide, MaxCellNum);
    }

    void ShowBonus(bool hasBonus) {
        const bool isMultiple = mData->RewardMultiple > 0;
        mNodeDiscount->SetActive(hasBonus);
        mIcon->SetHotImageId(isMultiple ? "ActivityAnniversaryRechargeIcon1" : "ActivityAnniversaryRechargeIcon2");
        mLblDiscount->SetText(isMultiple ? Format("X{0}", mData->RewardMultiple) : "-" + mData->RewardOff + "%");
    }

    // Without its blessing the pack has its full price, so he is asked first.
    void OnClickBuy(const PackOffer& offer) {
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
    Ref<StyledText> mLblTitle, mLblDiscount;
    Ref<Node> mNodeBigBuff, mNodeDiscount;
    Ref<UIHotImage> mIcon;
    Ref<RewardCardRow> mContent;
    Ref<PackButton> mBtnGet;
};

}  // namespace

ActivityAnniversaryRechargeView::ActivityAnniversaryRechargeView()
    : mActivity(GetActivity<AnniversaryRechargeActivity>()) {}

void ActivityAnniversaryRechargeView::OnBind(Binder& node) {
    node("mTitleTime", mTitleTime)("DiscountNode", mDiscountNode);
    node("Top/top_bg", mTopBg)("Top/m_lblStage", mLblStage)("m_tableNode", mTableNode);
    node("Bottom/m_lblTip", mLblTip);
    node("Bottom/m_btnRefresh", &ActivityAnniversaryRechargeView::OnClickRefresh)("Bottom/m_btnRefresh/m_sprTip",
                                                                                  mSprTip);
}

void ActivityAnniversaryRechargeView::OnInitializeComponent() {
    mTitleTime->SetGameActivity(mActivity);
    mDiscountNode->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    if (!mActivity->Info.DisplayPoster.empty()) mTopBg->SetHotImageId(mActivity->Info.DisplayPoster);
    mLblStage->Pattern = Lang::GetString("Celestial_bliss_3");  // "New packs in {0}"
    mActivity->ModelChanged.Subscribe({this, &ActivityAnniversaryRechargeView::RefreshView}).AddTo(Disposables());
    mActivity->SendActivityAnniversaryRechargeGetInfoCommand();
}

void ActivityAnniversaryRechargeView::RefreshView() {
    const ActivityAnniversaryRechargeModel& model = *mActivity->Model;
    const Callback<> ask{mActivity, &AnniversaryRechargeActivity::SendActivityAnniversaryRechargeGetInfoCommand};
    // The time was rounded down: only a second later have the new packs surely come.
    const int64_t next = model.RefreshTimeStamp > 0 ? model.RefreshTimeStamp + 1 : 0;
    AskForNext(*mLblStage, next, *mActivity, ask);
    mLblTip->SetText(Lang::GetString("Celestial_bliss_5", model.LeftRefreshCount));  // "Draws left today: {0}"
    mSprTip->SetDigital(model.LeftRefreshCount);
    ShowRows<ActivityAnniversaryRechargeCell>(mTableNode, model.ExchangeItemList);
}

void ActivityAnniversaryRechargeView::OnClickRefresh() {
    if (!mActivity->Model) return;
    if (mActivity->Model->LeftRefreshCount > 0) return mActivity->SendActivityAnniversaryRechargeRefreshInfoCommand();
    UIManager::CreateConfirmAlert(Lang::GetString("Celestial_bliss_7"), [] {  // "You have used up today's draws..."
        UIManager::BackToUIMain();
        Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    });
}

}  // namespace AnniversaryRecharge
