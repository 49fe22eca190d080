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

class PackageDiscountItem2Cell : public UIItem {
public:
    void Binding(EnumIapGroup group) {
        mGroup = group;
        mLblTitle->SetText(IAPConvertSpec::GetIAPGroupTitle(group));
        mSprBG->SetHotImageId(PictureOf(group));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBG", mSprBG, [this] { Systems().IAP()->ShowPackageListView(mGroup); })("mLblTitle", mLblTitle);
    }

    static const char* PictureOf(EnumIapGroup group) {
        using enum EnumIapGroup;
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
    Ref<UIHotImage> mSprBG;
    Ref<StyledText> mLblTitle;
};

}  // namespace

class PackageDiscountView::Carousel : public UIItem {
public:
    template <class CELL>
    void ShowPacks(EnumIAPResType type) {
        const RefList<GoldExchangeItem> packs = Systems().IAP()->DataProvider.GetIapList(type);
        SetActive(!packs.empty());
        mCount = static_cast<int>(packs.size());
        const auto bind = [this](CELL& row, const Ref<GoldExchangeItem>& pack) {
            row.OnOver = {this, &Carousel::CloseContainer};
            row.Binding(pack);
        };
        ShowRows<CELL>(mTableView->CenterTableView(), packs, bind);
        UpdateArrows(mTableView->CenterTableView()->GetCurIndex());
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeList/mTableView", mTableView);
        node("Head/mBtnLeft", mBtnLeft, [this] { mTableView->CenterTableView()->SubCurIndex(); });
        node("Head/mBtnRight", mBtnRight, [this] { mTableView->CenterTableView()->AddCurIndex(); });
    }
    void OnInitializeComponent() override {
        mTableView->BindingComponents();
        mTableView->CenterTableView()->AddCurIndexChangeActionOut({this, &Carousel::UpdateArrows});
    }
    void UpdateArrows(int index) {
        mBtnLeft->SetActive(index > 0);
        mBtnRight->SetActive(index < mCount - 1);
    }

    Ref<UICenterTableViewCtrl> mTableView;
    Ref<Node> mBtnLeft, mBtnRight;
    int mCount = 0;
};

void PackageDiscountView::Open() { UIManager::CreateActionBarView<PackageDiscountView>(); }

void PackageDiscountView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_CLOSE_NORMALBG, Lang::GetString("iap_title"));
}

void PackageDiscountView::OnBind(Binder& node) {
    node("mNodeJapanLaw", mNodeJapanLaw);
    node("mScrollView/Viewport/Content/mItem1", mSale)("mScrollView/Viewport/Content/mItem3", mSpecialDay);
    node("mScrollView/Viewport/Content/mItem2", mGroupSection)("mScrollView/Viewport/Content/mItem2/mTableView",
                                                               mGroups);
}

void PackageDiscountView::OnInitializeComponent() {
    AddSubitemToNode<UIJapanLaw>(mNodeJapanLaw);
    mNodeJapanLaw->SetActive(UIJapanLaw::Condition());
    const IAPSystem& shop = *Systems().IAP();
    const std::vector<EnumIapGroup> groups = shop.DataProvider.GetUsableIapGroups();
    mGroupSection->SetActive(!groups.empty());
    ShowRows<PackageDiscountItem2Cell>(mGroups, groups);
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &PackageDiscountView::Refresh});
    Refresh();
}

// After a purchase. The groups stay those that had packs when he opened the page.
void PackageDiscountView::Refresh() {
    mSale->ShowPacks<PackageDiscountItem1Cell>(EnumIAPResType::PackageDiscount1);
    mSpecialDay->ShowPacks<PackageDiscountItem3Cell>(EnumIAPResType::PackageDiscount2);  // for a special day
}

}  // namespace PackageDiscounts
