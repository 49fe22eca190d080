/*
 * Fills the page with one cell for each gift in the activity's mGiftList, or shows a hint when
 * that list is empty. The page holds no gifts of its own: it asks the activity for data once, and
 * GiftsChanged makes it draw the rows from the list. A cell keeps the gift it was last bound to,
 * and both its buttons act on that one, so Binding has to run before either can be pressed.
 */
#include "activities/stores/substitute/ActivitySubstituteActivityView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/substitute/ActivitySubstituteActivity.h"
#include "activities/stores/substitute/ActivitySubstituteActivityChooseView.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace Substitute {

namespace {

class ActivitySubstituteActivityCell : public UIItem {
public:
    void Binding(const Ref<ActivitySubstituteActivityGiftModel>& gift) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 6;
        mGift = gift;
        mName->SetText(gift->Name);
        mPurchasesLeft->SetText(Format("{0}{1}/{2}", Lang::GetString(Lang::LeftBefore), gift->Left(), gift->LimitNum));
        const PackOffer offer = gift->Offer();
        // The offer is copied, but its pack is looked up at the press. If there is none by then,
        // nothing opens.
        mRewards->OnMore = [offer] {
            if (const Ref<GoldExchangeItem> pack = offer.Pack())
                GoldExchangeMoreListView::ShowNormalItemListInfo(Systems().IAP()->DataProvider.ContentsWithGold(*pack));
        };
        mRewards->SetRewards(offer.Contents(), cardSide, maxCards);
        // He can give for a gift once, and not for a pack that is sold out.
        mDonateButton->SetInteractable(!gift->IsDonated && !offer.IsSoldOut());
        mBuyButton->Show(offer);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblTip", mName)("Top/mLblProgress", mPurchasesLeft)("mRewardList", mRewards);
        node("Bottom/mBtnDonate", mDonateButton, [this] { ActivitySubstituteActivityChooseView::Open(mGift); });
        node("Bottom/mBtnBuy", mBuyButton);
    }
    void OnInitializeComponent() override {
        // Set up once for the cell, so it reads mGift at the press and not here, where no gift is
        // bound yet.
        const auto onBuy = [this](const PackOffer& offer) { ActivitySubstituteActivity::BuyItem(*mGift, offer); };
        mBuyButton->SetUp(*GetActivity<ActivitySubstituteActivity>(), {this, onBuy});
    }

    Ref<ActivitySubstituteActivityGiftModel> mGift;
    Ref<StyledText> mName, mPurchasesLeft;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mDonateButton;
    Ref<PackButton> mBuyButton;
};

}  // namespace

ActivitySubstituteActivityView::ActivitySubstituteActivityView()
    : mActivity(GetActivity<ActivitySubstituteActivity>()) {}

void ActivitySubstituteActivityView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mScrollView", mGifts)("mLblTips", mEmptyHint);
}

void ActivitySubstituteActivityView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Subscribed before the request goes out, so that no change it leads to is missed.
    mActivity->GiftsChanged.Subscribe({this, &ActivitySubstituteActivityView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetViewInfoCmd();
}

void ActivitySubstituteActivityView::RefreshView() {
    mEmptyHint->SetActive(mActivity->mGiftList.empty());
    ShowRows<ActivitySubstituteActivityCell>(mGifts, mActivity->mGiftList);
}

}  // namespace Substitute
