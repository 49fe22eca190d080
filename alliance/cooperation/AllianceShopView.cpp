// The shop for honour, and the panel that explains how invitations bring more honour.

#include "alliance/cooperation/AllianceShopView.h"
#include "alliance/views/AllianceViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/views/ItemViewParts.h"
#include "player/config/DataConfigModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"

namespace {

AllianceShopCtrl& HonorShop() { return Alliances::System().ShopCtrl; }

std::string HonorText(int32_t honor) { return Format("{0:N0}", honor); }

class AllianceShopCell : public UIItem {
public:
    // Shows one of the goods and follows its limit. ShowLimit is called from this subscription
    // alone, so text, mark and button change with the remaining number.
    void Binding(int32_t goodsId) {
        mItem = Bag().EnsureGetItemById(goodsId);
        mCard->SetContext(mItem, EnumPresenterStyle::BorderIconOnlyStyle);
        mName->SetText(mItem->Name());
        mPrice->SetText(HonorText(mItem->Config->Price_All));
        mItem->SaleConfig()->AllianceShopCurLimit.Subscribe({this, &AllianceShopCell::ShowLimit}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("ItemRoot", mCard)("mLblName", mName)("mLblBuyCount", mBought)("mSprSold", mSoldOutMark);
        node("mImageBtnBuy", mBuyButton, &AllianceShopCell::Buy)("mImageBtnBuy/Price/mLblPrice", mPrice);
    }
    void OnInitializeComponent() override {
        mCard->SetSize({104, 104});
        // The card doesn't take presses itself: buying goes through the button, which can be
        // switched off.
        mCard->SetClickActive(false);
    }

    // Gets what is left and shows what was bought: a limit of 5 with 2 left reads as 3 of 5. Below
    // 1 left, the cell turns grey, is marked and can't be pressed.
    void ShowLimit(int32_t left) {
        const ShopSaleConfig& sale = *mItem->SaleConfig();
        const int32_t limit = sale.AllianceShopMaxLimit.Value();
        // Needs both the limit of the item and the switch. If either is missing, no count is shown
        // and the item can't look sold out.
        const bool isLimited = sale.IsAllianceShopLimit && Tuning().Switch.ItemSwitch.SwitchStoreDailyLimit;
        const bool isSoldOut = isLimited && left < 1;
        mBought->SetText(isLimited ? ItemViews::LimitText(limit - left, limit) : "");
        mSoldOutMark->SetActive(isSoldOut);
        mCard->SetGray(isSoldOut);
        mBuyButton->SetInteractable(!isSoldOut);
    }

    // The honour has to cover one piece at least, and the number of pieces is left to the dialog
    // that opens.
    void Buy() {
        // "You don't have enough honour."
        if (HonorShop().AllianceHonorPoint() < mItem->Config->Price_All) return ToastOf(115826);
        // A maximum of 5 with 2 left lets him buy 2 at most, while a maximum of 0 means no limit
        // and gives -1.
        const ShopSaleConfig& sale = *mItem->SaleConfig();
        // -1: any number. The server keeps to the limit even where a switch hides it.
        const int32_t maxCount = sale.AllianceShopMaxLimit.Value() < 1 ? -1 : sale.AllianceShopCurLimit.Value();
        Systems().Item()->ShowAllianceShopBuy(mItem, mCard->Root()->Position(), nullptr, maxCount,
                                              /*isSecondConfirm=*/true);
    }

    Ref<ItemInfo> mItem;
    Ref<ItemPresenter> mCard;
    Ref<StyledText> mName, mPrice, mBought;
    Ref<Button> mBuyButton;
    Ref<Node> mSoldOutMark;
};

// Nothing but a frame with title and help. The goods are in AllianceShopSubView, so that other
// screens can show them without this bar.
class AllianceShopView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(115206));  // "Alliance Shop"
    }
    void OnCLickedHelpItem() override { GameHelpSpec::ShowSingleFAQByHelpLinkId(45216); }
    void OnBind(Binder& node) override { node("mContent", mContent); }
    void OnInitializeComponent() override { AddSubitemToNode<AllianceShopSubView>(mContent); }

    Ref<Node> mContent;
};

// Shows the numbers the controller already has, then asks for new ones and fills the texts again
// when they arrive.
class InfiniteAllianceHonorView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("Text", mDescription)("Numbers/mLblTodayNum", mToday)("Numbers/mLblTotalNum", mTotal);
    }

    void OnInitializeComponent() override {
        auto show = [this] {
            // "For each player whom you invite and who joins, you get {0:N0} honour."
            mDescription->SetText(Lang::GetString(251009, HonorShop().InfiniteAlHonorInvitePoint));
            mToday->SetText(Lang::GetString(251015, HonorShop().InfiniteAlHonorTodayNumber));  // "Today: {0:N0}"
            mTotal->SetText(Lang::GetString(251016, HonorShop().InfiniteAlHonorTotalNumber));  // "In all: {0:N0}"
        };
        // Subscribed before the request goes out, so the reply finds its listener.
        HonorShop().InfiniteAllianceHonorObserver.Subscribe({this, show}).AddTo(Disposables());
        show();
        HonorShop().RequestInfiniteAlHonorData();
    }

    Ref<StyledText> mDescription, mToday, mTotal;
};

}  // namespace

// Binds by names relative to its own node, so a screen that takes in this part has to provide a
// layout with these three children.
void AllianceShopSubView::OnBind(Binder& node) {
    node("Honor/mLblPointNum", mHonor)("mInfoList", mGoods)("mLblNoMSG", mEmptyHint);
}

void AllianceShopSubView::OnInitializeComponent() {
    // Set once, because the list of goods comes from the config and a purchase doesn't change it.
    mEmptyHint->SetActive(HonorShop().AllianceGoodsList().empty());
    // Fires after a purchase, when the controller already has the new honour and limits.
    HonorShop().AllianceShopBuyObserver.Subscribe({this, &AllianceShopSubView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

// Draws the honour and binds the cells again. The goods stay the same and keep their order, so
// after a purchase it is the honour above them that differs.
void AllianceShopSubView::RefreshView() {
    mHonor->SetText(HonorText(HonorShop().AllianceHonorPoint()));
    ShowRows<AllianceShopCell>(mGoods, HonorShop().AllianceGoodsList());
}

void AllianceSystem::ShowAllianceShopView() { Alliances::OpenView<AllianceShopView>(); }
void AllianceShopCtrl::ShowInfiniteAllianceHonorView() { OpenAlert<InfiniteAllianceHonorView>(); }
