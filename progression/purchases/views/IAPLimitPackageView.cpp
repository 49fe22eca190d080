/*
 * Fills two pages of limited packs from lists the caller hands in: cards for packs of a day, week
 * or month, and discount rows for packs with a time of their own. Both show a hint when the list
 * is empty. The card page runs one countdown for all its packs and starts it again only when the
 * page type changes. In the other page a row reports through OnOver, which closes the shop if the
 * page is visible.
 */
#include "progression/purchases/views/IAPLimitPackageView.h"

#include "player/config/DataConfigModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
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
    constexpr size_t maxCards = 4;
    ItemPresenterInfoList contents = pack.Contents();
    // The size check is needed because resize also lengthens: a pack with two things would
    // otherwise get two blank entries to make four.
    if (contents.size() > maxCards) contents.resize(maxCards);
    return contents;
}

// World seconds; 0 for a page that is never renewed.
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
    // Sets each optional part both ways, shown or hidden, so binding the cell to another pack
    // leaves nothing of the former one on it.
    void Binding(const Ref<GoldExchangeItem>& pack) {
        constexpr float cardSide = 60;
        mPack = pack;
        mBackground->SetHotImageId(BackgroundOf(pack->PageType));
        ShowPoster(mPoster, *pack);
        // PackBadge can also show a worth or a stamp, but here its root is hidden without a
        // discount; the stamp has an image of its own in this card.
        mBadge->Root()->SetActive(!pack->Discount.empty());
        mBadge->SetPack(*pack);
        mStamp->SetActive(pack->Stamp != EnumIconStamp::None);
        if (pack->Stamp != EnumIconStamp::None) mStamp->SetHotImageId(IAPIconSpce::GetStampIcon(pack->Stamp));
        mContents->SetRewards(ShownContents(*pack), cardSide);
        // Comes after SetRewards, because that call decides which cards the row holds.
        for (const Ref<ItemCardWithNumber>& card : mContents->Cards()) card->ItemPresenter()->SetClickActive(false);
        mAvailable->SetActive(pack->PucharseLimitTimes > 0);
        // "Available: {0}"
        mAvailable->SetText(Lang::GetString("shengdanshangdian_16", pack->PucharseLimitTimes));
        mPrice->SetText(pack->IsFreeGift ? Lang::GetString(Lang::Free) : pack->DisplayDollarDiscount());
        mFreeDot->SetActive(pack->IsFreeGift);
    }

private:
    void OnBind(Binder& node) override {
        // The tap reads mPack when it happens, so it opens the pack bound last and not the one
        // present at OnBind.
        node("mBG", mBackground,
             [this] { GoldExchangeMoreListView::Open()->ShowIAPListView(mPack, /*isShowLimitTime=*/false); });
        node("mPost", mPoster)("Badge", mBadge)("mStamp", mStamp)("mItemNode", mContents)("mRedPoint", mFreeDot);
        node("Bottom/mLImitCount", mAvailable)("Bottom/mDollar", mPrice);
    }

    Ref<GoldExchangeItem> mPack;
    Ref<UIHotImage> mBackground, mPoster, mStamp;
    Ref<PackBadge> mBadge;
    Ref<RewardCardRow> mContents;
    Ref<Node> mFreeDot;
    Ref<StyledText> mAvailable, mPrice;
};

}  // namespace

void IAPLimitPackageView::OnBind(Binder& node) {
    node("mContentNode", mPacks)("txtTips", mEmptyHint)("mTimerNode/mTimer", mTimeLeft);
}

void IAPLimitPackageView::SetData(const RefList<GoldExchangeItem>& packs, EnumPageType pageType) {
    mEmptyHint->SetActive(packs.empty());
    // The rows are filled on each call, even for the page already shown, so a purchase or new data
    // appears while the countdown runs on.
    ShowRows<IAPLimitPackageCell>(mPacks, packs);
    if (pageType == mPage) return;  // a restart in the last second would skip the end
    mPage = pageType;
    mTimeLeft->Pattern = Lang::GetString("iap_limit_refresh");
    mTimeLeft->Until(NextRefresh(pageType), [] { UIManager::BackToUIMain(); });  // its packs are others then
}

void IAPLimitPackageView::ResetListPosition() { mPacks->ResetScroll(); }

void IAPLimitTimePackageView::OnBind(Binder& node) { node("mContentNode", mPacks)("txtTips", mEmptyHint); }

void IAPLimitTimePackageView::SetData(const RefList<GoldExchangeItem>& packs) {
    mEmptyHint->SetActive(packs.empty());
    const auto closeShop = [this] {
        if (IsVisible()) CloseContainer();  // not while he looks at another tab
    };
    // closeShop is captured by value since the rows' callbacks run long after SetData has
    // returned. OnOver is in place before Binding, so whatever Binding starts can already report
    // its end.
    const auto bind = [this, closeShop](PackageDiscountItem1Cell& row, const Ref<GoldExchangeItem>& pack) {
        row.OnOver = {this, closeShop};
        row.Binding(pack);
    };
    ShowRows<PackageDiscountItem1Cell>(mPacks, packs, bind);
}

void IAPLimitTimePackageView::ResetListPosition() { mPacks->ResetScroll(); }
