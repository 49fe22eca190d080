/*
 * Builds the page of deals from two carousels of packs, with a table of shop groups between them.
 * Both carousels draw their packs from the shop's data provider by type, and Refresh fills them
 * anew after a purchase or a change of data. A tap on a group opens the shop's list for it. A
 * section with nothing to show is hidden.
 */
#include "activities/stores/packagediscount/PackageDiscountView.h"

#include "activities/framework/ActivitySystem.h"
#include "login/legal/JpLawViews.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/views/PackageDiscountItemCell.h"
#include "ui/ViewParts.h"
#include "ui/lists/UICenterTableViewCtrl.h"

namespace PackageDiscounts {

namespace {

// Only its template is different: it has no row with the pack's contents.
class PackageDiscountItem3Cell : public PackageDiscountItem1Cell {};

// A tile for one of the shop's groups. The tap reads mGroup when it happens, so a tile that is
// bound again leads to its new group.
class PackageDiscountItem2Cell : public UIItem {
public:
    void Binding(EnumIapGroup group) {
        mGroup = group;
        mTitle->SetText(IAPConvertSpec::GetIAPGroupTitle(group));
        mPicture->SetHotImageId(PictureOf(group));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBG", mPicture, [this] { Systems().IAP()->ShowPackageListView(mGroup); })("mLblTitle", mTitle);
    }

    static const char* PictureOf(EnumIapGroup group) {
        using enum EnumIapGroup;
        // Groups without a case of their own, such as ones added later, get the third picture.
        switch (group) {
            case Hero:
            case AirForce:
            case Tech: return "gold_exchange_v4_pic4";
            case HeroCultivation:
            case Battle:
            case Privilege: return "gold_exchange_v4_pic5";
            default: return "gold_exchange_v4_pic3";
        }
    }

    EnumIapGroup mGroup{};
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mTitle;
};

}  // namespace

// A row of packs with arrows to its neighbours. The caller chooses the cell class, so the two
// sections can share this code and differ just in their template and in the type of pack.
class PackageDiscountView::Carousel : public UIItem {
public:
    template <class CELL>
    void ShowPacks(EnumIAPResType type) {
        const RefList<GoldExchangeItem> packs = Systems().IAP()->DataProvider.GetIapList(type);
        SetActive(!packs.empty());
        // Set before the rows are shown, because UpdateArrows reads it and runs when the table's
        // index changes.
        mCount = static_cast<int>(packs.size());
        const auto bind = [this](CELL& row, const Ref<GoldExchangeItem>& pack) {
            row.OnOver = {this, &Carousel::CloseContainer};
            row.Binding(pack);
        };
        ShowRows<CELL>(mPacks->CenterTableView(), packs, bind);
        // A purchase can shorten the list without moving the index. The listener for a changed
        // index can't be relied on then, so the arrows are updated here as well.
        UpdateArrows(mPacks->CenterTableView()->GetCurIndex());
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeList/mTableView", mPacks);
        node("Head/mBtnLeft", mLeftButton, [this] { mPacks->CenterTableView()->SubCurIndex(); });
        node("Head/mBtnRight", mRightButton, [this] { mPacks->CenterTableView()->AddCurIndex(); });
    }
    void OnInitializeComponent() override {
        mPacks->BindingComponents();
        mPacks->CenterTableView()->AddCurIndexChangeActionOut({this, &Carousel::UpdateArrows});
    }
    void UpdateArrows(int index) {
        // With three packs, index 0 has just the right arrow, 1 has both and 2 just the left. With
        // no packs and index 0 neither shows, as 0 < -1 is false.
        mLeftButton->SetActive(index > 0);
        mRightButton->SetActive(index < mCount - 1);
    }

    Ref<UICenterTableViewCtrl> mPacks;
    Ref<Node> mLeftButton, mRightButton;
    int mCount = 0;
};

void PackageDiscountView::Open() { UIManager::CreateActionBarView<PackageDiscountView>(); }

void PackageDiscountView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_CLOSE_NORMALBG, Lang::GetString("iap_title"));
}

void PackageDiscountView::OnBind(Binder& node) {
    node("mNodeJapanLaw", mLawNotice);
    node("mScrollView/Viewport/Content/mItem1", mSale);
    node("mScrollView/Viewport/Content/mItem2", mGroupSection);
    node("mScrollView/Viewport/Content/mItem2/mTableView", mGroups);
    node("mScrollView/Viewport/Content/mItem3", mSpecialDay);
}

void PackageDiscountView::OnInitializeComponent() {
    AddSubitemToNode<UIJapanLaw>(mLawNotice);
    mLawNotice->SetActive(UIJapanLaw::Condition());
    const IAPSystem& shop = *Systems().IAP();
    const std::vector<EnumIapGroup> groups = shop.DataProvider.GetUsableIapGroups();
    mGroupSection->SetActive(!groups.empty());
    ShowRows<PackageDiscountItem2Cell>(mGroups, groups);
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &PackageDiscountView::Refresh});
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, &PackageDiscountView::Refresh}).AddTo(Disposables());
    // The listeners tell of later changes; the first filling is done here.
    Refresh();
}

// After a purchase, or with new prices. The groups stay those that had packs when he opened the page.
void PackageDiscountView::Refresh() {
    mSale->ShowPacks<PackageDiscountItem1Cell>(EnumIAPResType::PackageDiscount1);
    mSpecialDay->ShowPacks<PackageDiscountItem3Cell>(EnumIAPResType::PackageDiscount2);
}

}  // namespace PackageDiscounts
