/*
 * Draws the page of packs: a time node, a poster, a countdown to the next packs, a table with one
 * cell for each pack and a button that draws others. The page asks for the data when it opens and
 * stays unfilled until ModelChanged fires; RefreshView then reads everything from the activity's
 * Model. Countdown and button both lead to another request, whose reply comes back the same way. A
 * cell turns its pack into a PackOffer, which the buy button hands back to OnClickBuy.
 */
#include "activities/payments/anniversaryrecharge/ActivityAnniversaryRechargeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/payments/anniversaryrecharge/AnniversaryRechargeActivity.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace AnniversaryRecharge {

namespace {

// Shows a pack in one of two states, with its blessing or at its normal terms. Binding decides
// which and builds the offer to match.
class ActivityAnniversaryRechargeCell : public UIItem {
public:
    void Binding(const Ref<ActivityAnniversaryRechargeExchangeItemData>& data) {
        mPack = data;
        // True while fewer purchases were made than are blessed: with a Limit of 3 it holds for a
        // BuyCount of 2 and ends at 3. From then on the multiplier is 0.
        const bool isBlessed = data->HasBonusLeft();
        PackOffer offer{.PackId = data->ExchangeID, .Multiple = isBlessed ? data->RewardMultiple : 0};
        // Stricter than isBlessed, as there must also be a multiplier or a lower price. Only then
        // do the store's product and the price replace those of the plain pack.
        if (data->HasCheapEffect()) {
            offer.ProductId = data->ProductId;
            offer.Dollar = data->RewardOffMoney;
        }
        // Can be null, in which case the title stays empty and the bonus badge hidden.
        const Ref<GoldExchangeItem> pack = offer.Pack();
        mTitle->SetText(pack ? pack->IapName.Name : "");
        mBlessedMark->SetActive(data->IsSpecial && isBlessed);
        mBuyButton->Show(offer);
        ShowRewards(offer.Multiple);
        ShowBonus(pack && data->HasCheapEffect());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/m_lblTitle", mTitle)("Top/m_nodeBigBuff", mBlessedMark);
        node("Top/m_nodeDiscount", mBonusBadge)("Top/m_nodeDiscount/m_icon", mIcon);
        node("Top/m_nodeDiscount/m_lblDiscount", mBonus)("content", mRewards)("Top/m_btnGet", mBuyButton);
    }
    void OnInitializeComponent() override {
        // Set up once; the offer changes with each Binding through Show and arrives in OnClickBuy
        // as its parameter.
        mBuyButton->SetUp(*mActivity, {this, &ActivityAnniversaryRechargeCell::OnClickBuy});
    }

    void ShowRewards(int32_t multiple) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 10;
        // Keeps its own Ref to the pack, so the full list belongs to the pack these cards were
        // drawn for.
        mRewards->OnMore = [data = mPack] { GoldExchangeMoreListView::ShowNormalItemListInfo(data->RewardInfoList); };
        // The multiplier is written into the reward objects themselves, so this comes before
        // SetRewards. A 0 is written too, which clears the multiplier of an earlier blessing.
        for (const Ref<ItemPresenterInfo>& reward : mPack->RewardInfoList) reward->Multiple = multiple;
        mRewards->SetRewards(mPack->RewardInfoList, cardSide, maxCards);
    }

    void ShowBonus(bool hasBonus) {
        // The multiplier goes first if a pack has both bonuses: a RewardMultiple of 3 reads "X3",
        // and without one a RewardOff of "20" reads "-20%".
        const bool isMultiple = mPack->RewardMultiple > 0;
        mBonusBadge->SetActive(hasBonus);
        mIcon->SetHotImageId(isMultiple ? "ActivityAnniversaryRechargeIcon1" : "ActivityAnniversaryRechargeIcon2");
        mBonus->SetText(isMultiple ? Format("X{0}", mPack->RewardMultiple) : "-" + mPack->RewardOff + "%");
    }

    // Without its blessing the pack has its full price, so he is asked first.
    void OnClickBuy(const PackOffer& offer) {
        // The page can still be open when the activity ends, so the state is tested at the press,
        // before any purchase.
        if (mActivity->State() != EnumActivityState::Open) {
            UIManager::BackToUIMain();
            return ToastOf("blog_event_end_text");
        }
        // A blessed pack is bought without a question. Otherwise the alert's callback holds a copy
        // of the offer, since it runs after this method has returned.
        if (mPack->HasCheapEffect()) return offer.Buy();
        // "This pack has lost its blessing: you get what it holds, at its..."
        UIManager::CreateConfirmAlert(Lang::GetString("Celestial_bliss_11"), [offer] { offer.Buy(); });
    }

    const Ref<AnniversaryRechargeActivity> mActivity = GetActivity<AnniversaryRechargeActivity>();
    Ref<ActivityAnniversaryRechargeExchangeItemData> mPack;
    Ref<StyledText> mTitle, mBonus;
    Ref<Node> mBlessedMark, mBonusBadge;
    Ref<UIHotImage> mIcon;
    Ref<RewardCardRow> mRewards;
    Ref<PackButton> mBuyButton;
};

}  // namespace

ActivityAnniversaryRechargeView::ActivityAnniversaryRechargeView()
    : mActivity(GetActivity<AnniversaryRechargeActivity>()) {}

void ActivityAnniversaryRechargeView::OnBind(Binder& node) {
    node("mTitleTime", mTime)("DiscountNode", mDiscountIcon);
    node("Top/top_bg", mPoster)("Top/m_lblStage", mRefreshTimeLeft)("m_tableNode", mPacks);
    node("Bottom/m_lblTip", mDrawsLeft);
    node("Bottom/m_btnRefresh", mRefreshButton, &ActivityAnniversaryRechargeView::OnClickRefresh);
    node("Bottom/m_btnRefresh/m_sprTip", mRedDot);
}

void ActivityAnniversaryRechargeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mDiscountIcon->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    ShowFestivalPoster(*mPoster, mActivity->Info);
    mRefreshTimeLeft->Pattern = Lang::GetString("Celestial_bliss_3");  // "New packs in {0}"
    // Subscribed before the request, so its reply is not missed. RefreshView is not called
    // directly, because Model is null until the first reply and it would be dereferenced.
    mActivity->ModelChanged.Subscribe({this, &ActivityAnniversaryRechargeView::RefreshView}).AddTo(Disposables());
    mActivity->SendActivityAnniversaryRechargeGetInfoCommand();
}

void ActivityAnniversaryRechargeView::RefreshView() {
    const ActivityAnniversaryRechargeModel& model = *mActivity->Model;
    const Callback<> ask{mActivity, &AnniversaryRechargeActivity::SendActivityAnniversaryRechargeGetInfoCommand};
    // Keeps the page going by itself: when the time is reached the request is sent, its reply
    // replaces Model and fires ModelChanged, and this method sets the next countdown.
    AskAfter(*mRefreshTimeLeft, model.RefreshTimeStamp, *mActivity, ask);
    mDrawsLeft->SetText(Lang::GetString("Celestial_bliss_5", model.LeftRefreshCount));  // "Draws left: {0}"
    mRedDot->SetDigital(model.LeftRefreshCount);
    ImageExtension::SetGrayForUI(mRefreshButton->BG(), model.LeftRefreshCount < 1);  // a press says so
    ShowPacks();
}

// Each is as high as its rewards.
void ActivityAnniversaryRechargeView::ShowPacks() {
    // The division rounds up and stops at two lines: 6 rewards give one line and a height of 216,
    // 7 give two and 304, and 13 would need three but stay at 304. Without rewards the height is
    // 128.
    constexpr float withoutRewards = 128, lineHeight = 88;
    constexpr size_t cardsInALine = 6, maxLines = 2;
    RowList rows;
    for (const auto& pack : mActivity->Model->ExchangeItemList) {
        const size_t lines = (pack->RewardInfoList.size() + cardsInALine - 1) / cardsInALine;
        rows.Add<ActivityAnniversaryRechargeCell>(pack).Height(
            withoutRewards + lineHeight * static_cast<float>(std::min(lines, maxLines)));
    }
    ShowRows(mPacks, rows);
}

void ActivityAnniversaryRechargeView::OnClickRefresh() {
    // A press can come before the first reply, when there is no model to read.
    if (!mActivity->Model) return;
    if (mActivity->Model->LeftRefreshCount > 0) return mActivity->SendActivityAnniversaryRechargeRefreshInfoCommand();
    // The callback captures nothing of this page, which may be gone once BackToUIMain has run.
    UIManager::CreateConfirmAlert(Lang::GetString("Celestial_bliss_7"), [] {  // "You have used up your draws. Would..."
        UIManager::BackToUIMain();
        Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    });
}

}  // namespace AnniversaryRecharge
