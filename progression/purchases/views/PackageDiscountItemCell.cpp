/*
 * Fills one cell with a pack. Binding stores the pack and ShowPack writes all of it, ending with
 * the price and the countdown. When the countdown of a discount ends, ShowPack runs again and
 * reads the discount data anew; when that of the pack ends, OnTimeOver either starts another or
 * calls OnOver. A click on the cell or on its buy button only opens the page with the details, so
 * no purchase starts here.
 */
#include "progression/purchases/views/PackageDiscountItemCell.h"

#include "app/specs/SmallSpecs.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void PackageDiscountItem1Cell::OnBind(Binder& node) {
    node("CCNode", &PackageDiscountItem1Cell::OnClickPack);
    node("CCNode/mSprPic", mPoster)("CCNode/Texts/mLblTitle", mTitle)("CCNode/Texts/mLblDesc", mSubtitle);
    node("CCNode/mLblCD", mTimeLeft)("CCNode/mDiscountNode", mDiscount);
    node("CCNode/mDiscountNode/mLblDiscount", mDiscountText);
    node.Optional("CCNode/mNodeRewards", mContents).Optional("CCNode/mStampIcon", mStamp);
    node("CCNode/mBtnBuy", &PackageDiscountItem1Cell::OnClickPack)("CCNode/mBtnBuy/Widget/mLblPrice1_2", mPrice);
    node("CCNode/mBtnBuy/Widget/mLblPrice1_1", mFormerPrice)("CCNode/mBtnBuy/mLineDiscount1", mCrossingOut);
}

void PackageDiscountItem1Cell::Binding(const Ref<GoldExchangeItem>& pack) {
    mPack = pack;
    ShowPack();
}

void PackageDiscountItem1Cell::ShowPack() {
    GoldExchangeItem& pack = *mPack;
    ShowPoster(mPoster, pack);
    mTitle->SetText(pack.IapName.Name);
    mSubtitle->SetText(pack.IapName.Subname);
    if (mContents) {
        constexpr size_t maxRewards = 5;
        constexpr float cardSide = 60;
        ItemPresenterInfoList rewards = pack.ItemList();
        // The smaller of the two sizes is taken because resize would otherwise pad a short list
        // with empty rewards: 8 become 5, but 3 stay 3.
        rewards.resize(std::min(rewards.size(), maxRewards));
        mContents->SetRewards(rewards, cardSide);
        // Has to follow SetRewards, as it goes through the cards that are laid out for this pack.
        for (const Ref<ItemCardWithNumber>& card : mContents->Cards()) card->ItemPresenter()->SetClickActive(false);
    }
    if (mStamp) {
        mStamp->SetActive(mShowsStamp);
        if (mShowsStamp) mStamp->SetHotImageId(IAPIconSpce::GetStampIcon(pack.Stamp));
    }
    mDiscount->SetActive(!pack.Discount.empty());
    mDiscountText->SetText("-" + IAPConvertSpec::CovertToDisplayDiscount(pack.Discount));
    ShowPrice();
    ShowTime();
}

// In place of the former price, a pack that is reduced says "Discount".
void PackageDiscountItem1Cell::ShowPrice() {
    const std::string formerPrice = mPack->FormerPrice();
    const bool isReduced = Systems().IAP()->DiscountProvider.IsInDiscountData(*mPack);
    mPrice->SetText(mPack->DisplayDollarDiscount());
    // Three cases: a reduced pack shows the word without a line through it, a pack with only a
    // former price shows that price crossed out, and a pack with neither hides both.
    mFormerPrice->SetActive(isReduced || !formerPrice.empty());
    mFormerPrice->SetText(isReduced ? Lang::GetString("new_goods_str1") : formerPrice);
    mCrossingOut->SetActive(!isReduced && !formerPrice.empty());
}

// Counts down to the end of the discount, and then to the end of the pack.
void PackageDiscountItem1Cell::ShowTime() {
    const IAPDiscountDataProvider& discounts = Systems().IAP()->DiscountProvider;
    const bool isReduced = discounts.IsInDiscountData(*mPack);
    const int64_t end = mPack->CountdownEnd();
    mTimeLeft->Pattern = isReduced ? Lang::GetString("new_goods_str4") : "{0}";  // "Discount ends in {0}"
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mTimeLeft->Root()->SetActive(isReduced || end > 0);
    // The discount comes first, even if the pack has a countdown of its own. With neither, the
    // countdown is stopped, since the cell may have shown another pack before.
    if (isReduced)
        mTimeLeft->Until(discounts.GetDiscountEndTime(*mPack), {this, &PackageDiscountItem1Cell::ShowPack});
    else if (end > 0)
        mTimeLeft->Until(end, {this, &PackageDiscountItem1Cell::OnTimeOver});
    else
        mTimeLeft->Stop();
}

// The countdown may have been that of one day, with more days to come.
void PackageDiscountItem1Cell::OnTimeOver() {
    // ShowTime asks the pack for its next countdown end. An End equal to the current second
    // already counts as over.
    if (mPack->End > TimeHelper::GetWorldTimestampInSec()) return ShowTime();
    OnOver();
}

void PackageDiscountItem1Cell::OnClickPack() {
    GoldExchangeMoreListView::Open()->ShowIAPListView(mPack, /*isShowLimitTime=*/true);
}
