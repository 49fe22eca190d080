#include "progression/purchases/views/IAPLimitPackageView.h"

#include "player/config/DataConfigModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/PackParts.h"
#include "progression/purchases/views/PackageDiscountItemCell.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

constexpr const char* BackgroundOf(EnumPageType page) {
    if (page == EnumPageType::Week) return "iap_limit_week_bg";
    return page == EnumPageType::Month ? "iap_limit_month_bg" : "iap_limit_day_bg";
}

// What the card shows of a pack: its gold and the first few things in it.
ItemPresenterInfoList ShownContents(GoldExchangeItem& pack) {
    constexpr size_t most = 4;
    ItemPresenterInfoList shown = pack.Contents();
    if (shown.size() > most) shown.resize(most);
    return shown;
}

int32_t NextRefresh(EnumPageType page) {
    const IAPIntergrationModel& store = Tuning().IAPIntergrationModel;
    switch (page) {
        case EnumPageType::Month: return store.MonthRefreshSecond();
        case EnumPageType::Week: return store.WeekRefreshSecond();
        case EnumPageType::Daily: return store.DayRefreshSecond();
        default: return 0;
    }
}

class IAPLimitPackageCell : public UIItem {
public:
    void Binding(const Ref<GoldExchangeItem>& pack) {
        constexpr float side = 60;
        mItem = pack;
        // The server sends packs at their full price, and may have sent this one again since the discount began.
        Systems().IAP()->DiscountProvider.UpdateExchangeItem(*pack);
        mBG->SetHotImageId(BackgroundOf(pack->PageType));
        mPost->SetHotImageId("");  // so that a failed download is tried again
        mPost->SetHotImageId(pack->PopupImg.PosterName);
        mBadge->Root()->SetActive(!pack->Discount.empty());
        mBadge->SetPack(*pack);
        mStamp->SetActive(pack->Stamp != EnumIconStamp::None);
        if (pack->Stamp != EnumIconStamp::None) mStamp->SetHotImageId(IAPIconSpce::GetStampIcon(pack->Stamp));
        mItemNode->SetRewards(ShownContents(*pack), side);
        for (const Ref<ItemCardWithNumber>& card : mItemNode->Cards()) card->ItemPresenter()->SetClickActive(false);
        mLImitCount->SetActive(pack->PucharseLimitTimes > 0);
        // "Available: {0}"
        mLImitCount->SetText(Lang::GetString("shengdanshangdian_16", pack->PucharseLimitTimes));
        mDollar->SetText(pack->IsFreeGift ? Lang::GetString(Lang::Free) : pack->DisplayDollarDiscount());
        mRedPoint->SetActive(pack->IsFreeGift);
    }

private:
    void OnBind(Binder& node) override {
        node("mBG", mBG,
             [this] { GoldExchangeMoreListView::Open()->ShowIAPListView(mItem, /*isShowLimitTime=*/false); });
        node("mPost", mPost)("Badge", mBadge)("mStamp", mStamp)("mItemNode", mItemNode)("mRedPoint", mRedPoint);
        node("Bottom/mLImitCount", mLImitCount)("Bottom/mDollar", mDollar);
    }

    Ref<GoldExchangeItem> mItem;
    Ref<UIHotImage> mBG, mPost, mStamp;
    Ref<PackBadge> mBadge;
    Ref<RewardCardRow> mItemNode;
    Ref<Node> mRedPoint;
    Ref<StyledText> mLImitCount, mDollar;
};

}  // namespace

void IAPLimitPackageView::OnBind(Binder& node) {
    node("mContentNode", mTable)("txtTips", mTxtTips)("mTimerNode/mTimer", mTimer);
}

void IAPLimitPackageView::SetData(const RefList<GoldExchangeItem>& packs, EnumPageType pageType) {
    mTxtTips->SetActive(packs.empty());
    ShowRows<IAPLimitPackageCell>(mTable, packs);
    if (std::exchange(mPage, pageType) == pageType) return;  // a restart in the last second would skip the end
    mTimer->Pattern = Lang::GetString("iap_limit_refresh");
    mTimer->Until(NextRefresh(pageType), [] { UIManager::BackToUIMain(); });  // its packs are others then
}

void IAPLimitPackageView::ResetListPosition() { mTable->ResetScroll(); }

void IAPLimitTimePackageView::OnBind(Binder& node) { node("mContentNode", mTable)("txtTips", mTxtTips); }

void IAPLimitTimePackageView::SetData(const RefList<GoldExchangeItem>& packs) {
    mTxtTips->SetActive(packs.empty());
    const auto bind = [this](PackageDiscountItem1Cell& row, const Ref<GoldExchangeItem>& pack) {
        row.OnOver = {this, [this] {
                          if (IsVisible()) CloseContainer();  // not while he looks at another tab of the shop
                      }};
        row.Binding(pack);
    };
    ShowRows<PackageDiscountItem1Cell>(mTable, packs, bind);
}

void IAPLimitTimePackageView::ResetListPosition() { mTable->ResetScroll(); }
