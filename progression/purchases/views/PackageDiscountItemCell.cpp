#include "progression/purchases/views/PackageDiscountItemCell.h"

#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void PackageDiscountItem1Cell::OnBind(Binder& node) {
    node("CCNode", &PackageDiscountItem1Cell::OnBtnBuyClick);
    node("CCNode/mSprPic", mSprPic)("CCNode/Texts/mLblTitle", mLblTitle)("CCNode/Texts/mLblDesc", mLblDesc);
    node("CCNode/mLblCD", mLblCD)("CCNode/mDiscountNode", mDiscountNode);
    node("CCNode/mDiscountNode/mLblDiscount", mLblDiscount);
    node.Optional("CCNode/mNodeRewards", mNodeRewards).Optional("CCNode/mStampIcon", mStampIcon);
    node("CCNode/mBtnBuy", &PackageDiscountItem1Cell::OnBtnBuyClick)("CCNode/mBtnBuy/Widget/mLblPrice1_2", mLblPrice);
    node("CCNode/mBtnBuy/Widget/mLblPrice1_1", mLblFormerPrice)("CCNode/mBtnBuy/mLineDiscount1", mLineDiscount);
}

void PackageDiscountItem1Cell::Binding(const Ref<GoldExchangeItem>& pack) {
    mGoldExchangeItem = pack;
    RefreshView();
}

void PackageDiscountItem1Cell::RefreshView() {
    GoldExchangeItem& pack = *mGoldExchangeItem;
    const IAPDiscountDataProvider& discounts = Systems().IAP()->DiscountProvider;
    mSprPic->SetHotImageId("");  // so that a failed download is tried again
    mSprPic->SetHotImageId(pack.PopupImg.PosterName);
    mLblTitle->SetText(pack.IapName.Name);
    mLblDesc->SetText(pack.IapName.Subname);
    if (mNodeRewards) {
        constexpr size_t most = 5;
        ItemPresenterInfoList rewards = pack.ItemList();
        rewards.resize(std::min(rewards.size(), most));
        mNodeRewards->SetRewards(rewards, 60);
        for (const Ref<ItemCardWithNumber>& card : mNodeRewards->Cards()) card->ItemPresenter()->SetClickActive(false);
    }
    if (mStampIcon) {
        mStampIcon->SetActive(mIsShowStamp);
        if (mIsShowStamp) mStampIcon->SetHotImageId(IAPIconSpce::GetStampIcon(pack.Stamp));
    }
    mDiscountNode->SetActive(!pack.Discount.empty());
    mLblDiscount->SetText("-" + IAPConvertSpec::CovertToDisplayDiscount(pack.Discount));

    const std::string former = pack.FormerPrice();
    const bool isReduced = discounts.IsInDiscountData(pack), hasFormer = !former.empty();
    mLblPrice->SetText(IAPDataProvider::GetDisplayPrice(discounts.GetDiscountProductId(pack)));
    mLblFormerPrice->SetActive(isReduced || hasFormer);
    mLblFormerPrice->SetText(isReduced ? Lang::GetString("new_goods_str1")  // "Discount"
                                       : former);
    mLineDiscount->SetActive(hasFormer && !isReduced);
    ShowTime();
}

// Counts down to the end of the discount, and then to the end of the pack.
void PackageDiscountItem1Cell::ShowTime() {
    const IAPDiscountDataProvider& discounts = Systems().IAP()->DiscountProvider;
    const bool isReduced = discounts.IsInDiscountData(*mGoldExchangeItem);
    const int64_t end = mGoldExchangeItem->CountdownEnd();
    mLblCD->Pattern = isReduced ? Lang::GetString("new_goods_str4") : "{0}";  // "Discount ends in {0}"
    mLblCD->Root()->SetActive(isReduced || end > 0);
    if (isReduced)
        mLblCD->Until(discounts.GetDiscountEndTime(*mGoldExchangeItem), {this, &PackageDiscountItem1Cell::RefreshView});
    else if (end > 0)
        mLblCD->Until(end, {this, &PackageDiscountItem1Cell::OnTimeOver});
    else
        mLblCD->Stop();
}

// The countdown may have been that of one day, with more days to come.
void PackageDiscountItem1Cell::OnTimeOver() {
    if (mGoldExchangeItem->End > TimeHelper::GetWorldTimestampInSec()) return ShowTime();
    OnOver();
}

void PackageDiscountItem1Cell::OnBtnBuyClick() {
    GoldExchangeMoreListView::Open()->ShowIAPListView(mGoldExchangeItem, /*isShowLimitTime=*/true);
}
