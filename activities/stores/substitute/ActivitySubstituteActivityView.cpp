#include "activities/stores/substitute/ActivitySubstituteActivityView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/substitute/ActivitySubstituteActivity.h"
#include "activities/stores/substitute/ActivitySubstituteActivityChooseView.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace Substitute {

namespace {

class ActivitySubstituteActivityCell : public UIItem {
public:
    void Binding(const Ref<ActivitySubstituteActivityGiftModel>& gift) {
        constexpr float cardSide = 80;
        constexpr size_t mostCards = 6;
        mData = gift;
        mLblTip->SetText(gift->Name);
        mLblProgress->SetText(Format("{0}{1}/{2}", Lang::GetString(Lang::LeftBefore), gift->Left(), gift->LimitNum));
        mRewardList->OnMore = [offer = gift->Offer()] {
            if (const Ref<GoldExchangeItem> pack = offer.Pack())
                GoldExchangeMoreListView::ShowNormalItemListInfo(Systems().IAP()->DataProvider.ContentsWithGold(*pack));
        };
        mRewardList->SetRewards(gift->Offer().Contents(), cardSide, mostCards);
        mBtnDonate->SetInteractable(!gift->IsDonated && !gift->Offer().IsSoldOut());
        mBtnBuy->Show(gift->Offer());
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblTip", mLblTip)("Top/mLblProgress", mLblProgress)("mRewardList", mRewardList);
        node("Bottom/mBtnDonate", mBtnDonate, [this] { ActivitySubstituteActivityChooseView::Open(mData); });
        node("Bottom/mBtnBuy", mBtnBuy);
    }
    void OnInitializeComponent() override {
        const auto onBuy = [this](const PackOffer& offer) { ActivitySubstituteActivity::BuyItem(*mData, offer); };
        mBtnBuy->SetUp(*GetActivity<ActivitySubstituteActivity>(), {this, onBuy});
    }

    Ref<ActivitySubstituteActivityGiftModel> mData;
    Ref<StyledText> mLblTip, mLblProgress;
    Ref<RewardCardRow> mRewardList;
    Ref<StyledButton> mBtnDonate;
    Ref<PackButton> mBtnBuy;
};

}  // namespace

ActivitySubstituteActivityView::ActivitySubstituteActivityView()
    : mActivity(GetActivity<ActivitySubstituteActivity>()) {}

void ActivitySubstituteActivityView::OnBind(Binder& node) {
    node("mTimeNode", mTimeNode)("mScrollView", mGifts)("mLblTips", mLblNoGifts);
}

void ActivitySubstituteActivityView::OnInitializeComponent() {
    mTimeNode->SetGameActivity(mActivity);
    mActivity->GiftsChanged.Subscribe({this, &ActivitySubstituteActivityView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetViewInfoCmd();
}

void ActivitySubstituteActivityView::RefreshView() {
    mLblNoGifts->SetActive(mActivity->mGiftList.empty());
    ShowRows<ActivitySubstituteActivityCell>(mGifts, mActivity->mGiftList);
}

}  // namespace Substitute
