/*
 * Shows the goods of the shop and passes clicks on to buying. Opening the page requests the shop;
 * the reply fills ActivityVip::Shop and raises ShopChanged, and OnShop builds all the rows anew
 * from it. A click travels from the cell through the Buy callback to OnClickItem, which either
 * offers the membership or opens the purchase window. Both are given a reload, which leads back to
 * OnShop.
 */
#include "activities/payments/members/ActivityVipShopView.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/members/ActivityVip.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/cards/ItemStoreCells.h"
#include "ui/ViewParts.h"

namespace Members {

namespace {

using Buy = Callback<Ref<ItemPresenterInfo>, Vector3>;

class ActivityVipShopItemCell : public ItemStoreMallTemplateCell {
public:
    void Binding(const Ref<ActivityVipShopItemModel>& model, bool isDiamond, Buy buy) {
        const bool isForGold = model->MoneyType == ActivityVipShopItemModel::Money::Coin;
        mOnBuy = std::move(buy);
        // Made anew at each binding, with the sale data in it, and kept because the click hands
        // over this same item.
        mItem = model->GetItemInfo();
        ShowOffer(mItem);
        ShowRank(isDiamond);
        ShowPrice(IconSpriteName(isForGold ? IconType::Gold : IconType::VoucherCoins), model->CurPrice,
                  model->InitPrice);
        // Equal prices pass 100, the full price, whatever Discount says: 500 down to 400 with a
        // Discount of 80 passes 80, but 500 and 500 pass 100.
        ShowDiscount(model->InitPrice != model->CurPrice ? model->Discount : 100);
        // A count of -1 means no limit, so the text is hidden; 0 still shows it, and marks the
        // cell as sold out below.
        mLimitText->SetActive(model->BuyCount >= 0);
        mLimitText->SetText(Lang::GetString(Lang::LeftOver, model->BuyCount));
        SetSoldOut(model->BuyCount == 0);
    }

private:
    void OnClickCell() override { mOnBuy(mItem, mItemCard->Root()->Position()); }

    // Sets pictures and styles for both ranks, so a cell that is bound again keeps nothing of its
    // former look.
    void ShowRank(bool isDiamond) {
        const auto setPicture = [](Ptr<Node> node, const char* sprite) {
            node->Get<Image>()->SetSprite(SpriteCollectionManager::GetSprite(sprite));
        };
        setPicture(Root(), isDiamond ? "member_diamond_back" : "row_back");
        setPicture(mDiscountPart, isDiamond ? "member_diamond_corner" : "badge_red");
        mNameText->SetStyle(isDiamond ? TextStyleEnum::KEL_Yellow_W3_Normal_ : TextStyleEnum::KEL_White_Normal_);
        mNewPriceText->SetStyle(isDiamond ? TextStyleEnum::KEL_Yellow_W3_Medium_
                                          : TextStyleEnum::KEL_Yellow_W2_Medium_);
    }

    Ref<ItemPresenterInfo> mItem;
    Buy mOnBuy;
};

class ActivityVipShopTitleCell : public UIItem {
public:
    void Binding(const std::string& title) { mTitle->SetText(title); }

private:
    void OnBind(Binder& node) override { node("Text", mTitle); }

    Ref<StyledText> mTitle;
};

// Two goods side by side.
class ActivityVipShopItemRowCell : public UIItem {
public:
    void Binding(const RefList<ActivityVipShopItemModel>& goods, bool areDiamond, const Buy& buy) {
        // The callback holds its own copies of the rank and of buy, so it doesn't depend on the
        // arguments of this call.
        ShowItems<ActivityVipShopItemCell>(
            Root(), goods, [areDiamond, buy](ActivityVipShopItemCell& cell, const Ref<ActivityVipShopItemModel>& good) {
                cell.Binding(good, areDiamond, buy);
            });
    }
};

void AddGoods(RowList& rows, const RefList<ActivityVipShopItemModel>& goods, bool areDiamond, const Buy& buy) {
    // Five goods give the rows 0-1, 2-3 and 4 alone; std::min keeps the last pair from reaching
    // past the end. An empty list adds no row.
    for (size_t i = 0; i < goods.size(); i += 2) {
        const RefList<ActivityVipShopItemModel> pair(goods.begin() + i, goods.begin() + std::min(i + 2, goods.size()));
        // Captures by value, because the pair is a local of this loop and the row may be bound
        // after it is gone.
        rows.Add<ActivityVipShopItemRowCell>(
            [pair, areDiamond, buy](ActivityVipShopItemRowCell& row) { row.Binding(pair, areDiamond, buy); });
    }
}

}  // namespace

ActivityVipShopView::ActivityVipShopView() : mActivity(GetActivity<ActivityVip>()) {}

void ActivityVipShopView::Open() { UIManager::CreateActionBarView<ActivityVipShopView>(); }

void ActivityVipShopView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("Huiyuan_4"));  // "Members' Shop"
}

void ActivityVipShopView::OnBind(Binder& node) {
    node("TimeNode/mLblTime", mRefreshTimeLeft)("mShopTableView", mGoods);
    // "Only members can buy here."
    node("TimeNode/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("Huiyuan_26")); });
}

void ActivityVipShopView::OnInitializeComponent() {
    mRefreshTimeLeft->Pattern = Lang::GetString("Huiyuan_28");  // "New goods in {0}"
    // Blank until the first reply brings a time.
    mRefreshTimeLeft->SetText("");
    // Subscribes before the request, so that its reply finds the page listening.
    mActivity->ShopChanged.Subscribe({this, &ActivityVipShopView::OnShop}).AddTo(Disposables());
    mActivity->CmdGetShopData();
}

// Diamond members first see the goods for them.
void ActivityVipShopView::OnShop() {
    const ActivityVipShopModel& shop = mActivity->Shop;
    // Those who aren't members get 0 in place of the shop's refresh time.
    const int64_t next = mActivity->Info.IsActivityVip() ? shop.NextRefreshTime : 0;
    // The request passed here ends in OnShop again, which then sets the time that follows.
    AskForNextMs(*mRefreshTimeLeft, next, *mActivity, {mActivity, &ActivityVip::CmdGetShopData});
    const Buy buy{this, &ActivityVipShopView::OnClickItem};
    RowList rows;
    // Diamond goods are left out for everyone else, even if the reply contains them. Titles appear
    // only when there are two groups to tell apart.
    if (mActivity->Info.IsDiamondVip() && !shop.DiamondItems.empty()) {
        rows.Add<ActivityVipShopTitleCell>(Lang::GetString("Zuanshihuiyuan_2"));  // "Diamond Member"
        AddGoods(rows, shop.DiamondItems, /*areDiamond=*/true, buy);
        rows.Add<ActivityVipShopTitleCell>(Lang::GetString("Zuanshihuiyuan_1"));  // "Member"
    }
    AddGoods(rows, shop.Items, /*areDiamond=*/false, buy);
    ShowRows(mGoods, rows);
}

void ActivityVipShopView::OnClickItem(const Ref<ItemPresenterInfo>& item, Vector3 itemWorldPos) {
    const Callback<> reload{mActivity, &ActivityVip::CmdGetShopData};
    // True means he has been asked to become a member, so this click ends here; the shop is
    // reloaded once he has bought the membership.
    if (mActivity->NeedGoBuyVip(Lang::GetString("Huiyuan_14"), reload)) return;  // "Only members can buy here..."
    // The result is ignored: the shop is requested again either way, which renews the counts that
    // are left.
    Systems().Item()->ShowActivityVipStoreBuy(item, itemWorldPos, [reload](bool) { reload(); }, /*limitText=*/"");
}

}  // namespace Members
