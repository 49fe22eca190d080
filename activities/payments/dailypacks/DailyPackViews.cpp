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
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"

namespace DailyPacks {

// ---- the daily packs ----

ActivityDailyGiftView::ActivityDailyGiftView() : mActivity(GetActivity<DailyGiftActivity>()) {}

void ActivityDailyGiftView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mSale", mSale)("mRefresh", mRefresh);
    node("m_tableNode", mGifts);
}

void ActivityDailyGiftView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mSale->SetType(DiscountIcon::DiscountIconType::enActivity, mActivity->ActivityType());
    mGifts->ButtonStyle = ButtonStyleEnum::SmallTextButtonGreen;
    mGifts->SetUp(*mActivity, {this, &ActivityDailyGiftView::OnClickRow});
    mActivity->ModelChanged.Subscribe({this, &ActivityDailyGiftView::RefreshView}).AddTo(Disposables());
    mActivity->SendActivityDailyGiftInfoCommand();
}

void ActivityDailyGiftView::RefreshView() {
    mGifts->ShowTasks(ClaimableFirst(mActivity->Model->RewardItemDataList));
    AskForNext(*mRefresh, TimeHelper::GetTomorrowTimeInSec(), *mActivity,
               {mActivity, &DailyGiftActivity::SendActivityDailyGiftInfoCommand});
}

void ActivityDailyGiftView::OnClickRow(const ActivityTaskList::Task& row) {
    const Ptr<ActivityDailyGiftRewardItemData> gift = Cast<ActivityDailyGiftRewardItemData>(row);
    if (gift->Status == ActivityDailyGiftRewardItemData::CanGet)
        mActivity->SendActivityDailyGiftRwdCommand(gift->RewardId);
    else
        PackOffer{.PackId = gift->ExchangeItemId}.Buy();
}

// ---- the daily special ----

namespace {

class ActivityDailySpecialCell : public UIItem {
public:
    void Binding(const Ref<ActivityDailySpecialRewardInfo>& data, int index) {
        constexpr int boxes = 3;
        mData = data;
        mBtnGiftBox->SetSprite(
            SpriteCollectionManager::GetSprite(Format("img_Daily_Special_gift_box_{0}", std::min(index + 1, boxes))));
        mLblLimit->SetText(Lang::GetString(163620, data->TotalCount));  // "{0} a day"
        mBtnBuyGift->Show({.PackId = data->ExchangeId, .Left = data->TotalCount - data->CurrentCount});
        ShowBoxEffect();
        const Ref<GoldExchangeItem> pack = PackOffer{.PackId = data->ExchangeId}.Pack();
        if (!pack) return;
        // These packs' names may contain their price, as {0}.
        mLblGiftTitle->SetText(Format(pack->IapName.Name, pack->Dollar));
        mLblGoldAtOnce->SetText(Lang::GetString(163617, pack->GoldDoller));  // "{0:N0} gold at once"
        mLblWorth->SetText(Lang::GetString(163618, pack->GoldPrice));        // "Worth {0:N0} gold"
    }

private:
    void OnBind(Binder& node) override {
        node("mBtnGiftBox", mBtnGiftBox, &ActivityDailySpecialCell::OnClickBox);
        node("Texts/mLblGiftTitle", mLblGiftTitle)("Texts/mLblGiftTip1", mLblGoldAtOnce);
        node("Texts/mLblGiftTip2", mLblWorth);
        node("Right/mLblLimit", mLblLimit)("Right/mBtnBuyGift", mBtnBuyGift);
    }

    void OnInitializeComponent() override {
        const Ptr<DailySpecialActivity> event = GetActivity<DailySpecialActivity>();
        mBtnBuyGift->SetUp(*event, {this, [this, event = event.Raw()](const PackOffer& offer) {
                                        event->ProcessBuyGift(*mData, offer);
                                    }});
    }

    void ShowBoxEffect() {
        if (!mData->IsSoldOut() && !mEffect)
            mEffect = CreateStandaloneEffect(
                AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_ActivityDailySpecialCell_lizi"), "",
                mBtnGiftBox->GetNode());
        else if (mData->IsSoldOut())
            RemoveStandaloneEffect(std::exchange(mEffect, nullptr));
    }

    void OnClickBox() {
        if (const Ref<GoldExchangeItem> pack = PackOffer{.PackId = mData->ExchangeId}.PricedPack())
            GoldExchangeMoreListView::Open()->ShowActivityDailySpecialBoxListInfo(pack, mData->IsSoldOut());
    }

    Ref<AdvancedImage> mBtnGiftBox;
    Ref<StyledText> mLblGiftTitle, mLblGoldAtOnce, mLblWorth, mLblLimit;
    Ref<PackButton> mBtnBuyGift;
    Ref<UIEffectProperty> mEffect;
    Ref<ActivityDailySpecialRewardInfo> mData;
};

}  // namespace

ActivityDailySpecialView::ActivityDailySpecialView() : mActivity(GetActivity<DailySpecialActivity>()) {}

void ActivityDailySpecialView::OnBind(Binder& node) {
    node("Top/mBox/mBtnRewardBox", mBtnRewardBox, [this] { mActivity->SendUserDailySpecialRewardCommand(); });
    node("Top/mBox/mNodeRewardTips", mRedPoint);
    node("Top/mBox/mLblRewardStatus", mLblRewardStatus);
    node("mNodeTableView", mPacks)("mRefresh", mRefresh);
}

void ActivityDailySpecialView::OnInitializeComponent() {
    mActivity->ModelChanged.Subscribe({this, &ActivityDailySpecialView::RefreshView}).AddTo(Disposables());
    mActivity->SendUserDailySpecialOpenCommand();
}

void ActivityDailySpecialView::RefreshView() {
    const ActivityDailySpecialModel& model = *mActivity->Model;
    mBtnRewardBox->SetEnabled(!model.HasGetReward);
    mBtnRewardBox->SetGray(model.HasGetReward);
    mRedPoint->SetActive(!model.HasGetReward);
    mLblRewardStatus->SetText(Lang::GetString(model.HasGetReward ? 163615 : 161990));  // "Claimed today", "Claim now"
    ShowRows<ActivityDailySpecialCell>(mPacks, model.RewardInfoList);
    AskForNext(*mRefresh, TimeHelper::GetTomorrowTimeInSec(), *mActivity,
               {mActivity, &DailySpecialActivity::SendUserDailySpecialOpenCommand});
}

}  // namespace DailyPacks
