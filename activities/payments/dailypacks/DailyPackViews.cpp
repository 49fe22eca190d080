/*
 * Fills two pages from the models of their activities. Opening a page subscribes to ModelChanged
 * and sends a request; the reply replaces the model and fires ModelChanged, which leads to
 * RefreshView. Claims and delivered purchases also end in such a request, so rows are redrawn from
 * the server's data and not patched here. RefreshView also hands AskForNext the end of the day and
 * the same request, for the next day's packs.
 */
#include "activities/payments/dailypacks/DailyPackViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/payments/dailypacks/DailyGiftActivity.h"
#include "activities/payments/dailypacks/DailySpecialActivity.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"

namespace DailyPacks {

// ---- the daily packs ----

ActivityDailyGiftView::ActivityDailyGiftView() : mActivity(GetActivity<DailyGiftActivity>()) {}

void ActivityDailyGiftView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mSale", mDiscountIcon)("mRefresh", mRefreshTimeLeft);
    node("m_tableNode", mGifts);
}

void ActivityDailyGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mDiscountIcon->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    mGifts->ButtonStyle = ButtonStyleEnum::SmallTextButtonGreen;
    mGifts->SetUp(*mActivity, {this, &ActivityDailyGiftView::OnClickRow});
    // Subscribed before the request goes out, so that its reply finds a listener. Disposables()
    // ties the subscription to the page, as the activity lives on after the page is closed.
    mActivity->ModelChanged.Subscribe({this, &ActivityDailyGiftView::RefreshView}).AddTo(Disposables());
    mActivity->SendActivityDailyGiftInfoCommand();
}

// Reads Model without a null check: it runs on ModelChanged, which fires after Model is set, or
// after a purchase from a row, and there are rows only once there is a model.
void ActivityDailyGiftView::RefreshView() {
    mGifts->ShowTasks(ClaimableFirst(mActivity->Model->RewardItemDataList));
    AskForNext(*mRefreshTimeLeft, EndOfToldDay(), *mActivity,
               {mActivity, &DailyGiftActivity::SendActivityDailyGiftInfoCommand});
}

// A row has two ids: the claim takes RewardId, such as "2", and the purchase takes ExchangeItemId,
// such as "daily_gift_2".
void ActivityDailyGiftView::OnClickRow(const ActivityTaskList::Task& row) {
    const Ptr<ActivityDailyGiftRewardItemData> gift = Cast<ActivityDailyGiftRewardItemData>(row);
    if (gift->Status == ActivityDailyGiftRewardItemData::CanGet)
        mActivity->SendActivityDailyGiftRwdCommand(gift->RewardId);
    else
        PackOffer{.PackId = gift->ExchangeItemId}.Buy(nullptr, {this, &ActivityDailyGiftView::RefreshView});
}

// ---- the daily special ----

namespace {

class ActivityDailySpecialCell : public UIItem {
public:
    void Binding(const Ref<ActivityDailySpecialRewardInfo>& data, int index) {
        constexpr int boxes = 3;
        mPack = data;
        // index starts at 0 and there are three pictures: rows 0, 1 and 2 get pictures 1, 2 and 3,
        // and row 5 gets min(6, 3) = 3.
        mBoxButton->SetSprite(
            SpriteCollectionManager::GetSprite(Format("img_Daily_Special_gift_box_{0}", std::min(index + 1, boxes))));
        mLimit->SetText(Lang::GetString(163620, data->TotalCount));  // "{0} a day"
        mBuyButton->Show({.PackId = data->ExchangeId, .Left = data->TotalCount - data->CurrentCount});
        ShowBoxEffect();
        const Ref<GoldExchangeItem> pack = PackOffer{.PackId = data->ExchangeId}.Pack();
        // What stands above needs just the server's row; the texts below need the shop's pack,
        // which may be missing.
        if (!pack) return;
        // These packs' names may contain their price, as {0}.
        mTitle->SetText(Format(pack->IapName.Name, pack->Dollar));
        mGoldAtOnce->SetText(Lang::GetString(163617, pack->GoldDoller));  // "{0:N0} gold at once"
        mWorth->SetText(Lang::GetString(163618, pack->GoldPrice));        // "Worth {0:N0} gold"
    }

private:
    void OnBind(Binder& node) override {
        node("mBtnGiftBox", mBoxButton, &ActivityDailySpecialCell::OnClickBox);
        node("Texts/mLblGiftTitle", mTitle)("Texts/mLblGiftTip1", mGoldAtOnce);
        node("Texts/mLblGiftTip2", mWorth);
        node("Right/mLblLimit", mLimit)("Right/mBtnBuyGift", mBuyButton);
    }

    void OnInitializeComponent() override {
        mBuyButton->SetUp(*GetActivity<DailySpecialActivity>(), {this, &ActivityDailySpecialCell::OnClickBuy});
    }

    // Keeps to the sold-out state when the cell is bound again: a running effect is kept and not
    // stacked, and std::exchange clears mEffect on removal, so that a later row on sale gets a new
    // one.
    void ShowBoxEffect() {
        if (mPack->IsSoldOut()) return RemoveStandaloneEffect(std::exchange(mEffect, nullptr));
        if (mEffect) return;
        mEffect = CreateStandaloneEffect(
            AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_ActivityDailySpecialCell_lizi"), "",
            mBoxButton->GetNode());
    }

    void OnClickBuy(const PackOffer& offer) { GetActivity<DailySpecialActivity>()->ProcessBuyGift(*mPack, offer); }

    // Works for a sold-out pack, too, and tells the list so; without a priced pack nothing opens.
    void OnClickBox() {
        if (const Ref<GoldExchangeItem> pack = PackOffer{.PackId = mPack->ExchangeId}.PricedPack())
            GoldExchangeMoreListView::Open()->ShowActivityDailySpecialBoxListInfo(pack, mPack->IsSoldOut());
    }

    Ref<AdvancedImage> mBoxButton;
    Ref<StyledText> mTitle, mGoldAtOnce, mWorth, mLimit;
    Ref<PackButton> mBuyButton;
    Ref<UIEffectProperty> mEffect;
    Ref<ActivityDailySpecialRewardInfo> mPack;
};

}  // namespace

ActivityDailySpecialView::ActivityDailySpecialView() : mActivity(GetActivity<DailySpecialActivity>()) {}

void ActivityDailySpecialView::OnBind(Binder& node) {
    node("Top/mBox/mBtnRewardBox", mRewardBoxButton, [this] { mActivity->SendUserDailySpecialRewardCommand(); });
    node("Top/mBox/mNodeRewardTips", mRedDot);
    node("Top/mBox/mLblRewardStatus", mRewardState);
    node("mNodeTableView", mPacks)("mRefresh", mRefreshTimeLeft);
}

void ActivityDailySpecialView::OnInitializeComponent() {
    mActivity->ModelChanged.Subscribe({this, &ActivityDailySpecialView::RefreshView}).AddTo(Disposables());
    mActivity->SendUserDailySpecialOpenCommand();
}

void ActivityDailySpecialView::RefreshView() {
    // A reply puts a new object into Model, so this reference is for use within this call and must
    // not be kept.
    const ActivityDailySpecialModel& model = *mActivity->Model;
    // A claimed box is disabled as well as grey, so that a second tap sends no second claim.
    mRewardBoxButton->SetEnabled(!model.HasGetReward);
    mRewardBoxButton->SetGray(model.HasGetReward);
    mRedDot->SetActive(!model.HasGetReward);
    mRewardState->SetText(Lang::GetString(model.HasGetReward ? 163615 : 161990));  // "Claimed today", "Claim now"
    ShowRows<ActivityDailySpecialCell>(mPacks, model.RewardInfoList);
    AskForNext(*mRefreshTimeLeft, EndOfToldDay(), *mActivity,
               {mActivity, &DailySpecialActivity::SendUserDailySpecialOpenCommand});
}

}  // namespace DailyPacks
