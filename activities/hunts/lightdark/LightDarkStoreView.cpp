/*
 * Shows the reputation with both sides and the goods of one side's store. RefreshView rebuilds
 * everything from the activity's StoreInfoModel whenever the store data, the selected side or any
 * of the player's purses changes. For each good it makes a LightDarkGoods, which a
 * LightDarkStoreItem displays with its coin and price. A click either does nothing, offers to get
 * more of the coin, or goes on to the common purchase, which ends in the activity's buy command.
 */
#include "activities/hunts/lightdark/LightDarkStoreView.h"

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/lightdark/ActivityLightDark.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/controls/BarFill.h"

namespace LightDark {

namespace {

// Keeps the model beside the common fields, because the kind of coin and the level that unlocks
// the goods are read from there.
struct LightDarkGoods : StoreGoods {
    Ref<LightDarkStoreItemModel> Model;

    std::string LimitText() const override {
        if (Model->ConsumeNum < 1) return "";                             // not for sale
        return Lang::GetString("lightdark14", HasBuyCount, MaxBuyCount);  // "Limit: {0}/{1}"
    }
    std::string LockText() const override {
        const std::string level = LightDarkStoreInfoModel::GetReputationLevelText(Model->UnlockLevel);
        return Lang::GetString("lightdark12", Format("<color=#fff0a0>{0}</color>", level));  // "Only for the {0}"
    }
};

Ref<LightDarkGoods> GoodsOf(const Ref<LightDarkStoreItemModel>& model) {
    const auto goods = Make<LightDarkGoods>();
    goods->Model = model;
    goods->ConfigId = model->Id;
    goods->ItemPresenterInfo = RewardItemFactory::CreateRewardItem(model->ItemId, model->ItemNum);
    // The price is for one purchase, not for one piece: with ItemNum 10 and ConsumeNum 50, he pays
    // 50 for all ten.
    goods->CurrentPrice = model->ConsumeNum;
    goods->MaxBuyCount = model->LimitTimes;
    goods->HasBuyCount = model->CurTimes;
    goods->IsUnlock = model->Unlock;
    return goods;
}

StoreCoin CoinOf(LightDarkStoreCostType type) {
    using enum LightDarkStoreCostType;
    // Gold and vouchers must be dealt with before the casts below, which hold only for the four
    // resources.
    if (type == Gold) return StoreCoin::OfType(IconType::Gold);
    if (type == VoucherCoins) return StoreCoin::OfType(IconType::VoucherCoins);
    const auto reward = static_cast<EnumRewardType>(type);  // resources have the same numbers in both enumerations
    const auto resource = static_cast<EnumWorldResourceType>(type);
    // The stock is a function rather than a number, so each call of Held reads what he has at that
    // moment.
    return {RewardSpec::GetPicByType(reward, -1), RewardSpec::GetNameByType(reward, -1),
            [resource] { return Resources().GetCurResourceByType(resource); }};
}

// Gold and vouchers have their own ways to get more; for a resource he is first asked, and on his
// consent the view for using resource items opens.
void OfferMore(LightDarkStoreCostType type) {
    if (type == LightDarkStoreCostType::Gold) return UIManager::ShowGoldRechargeShopView();
    if (type == LightDarkStoreCostType::VoucherCoins) return OfferVouchers(/*backToMain=*/true);
    const std::string name = CoinOf(type).Name;
    const auto resource = static_cast<EnumWorldResourceType>(type);
    UIManager::CreateConfirmAlert(
        Lang::GetString(Lang::NeedMoreSeePacks, name, name),
        [resource] { Systems().Item()->ShowUseResToolView(BagItemMgr::GetEnumResItemTypeByWorldResource(resource)); },
        Lang::GetString(Lang::GetSome, name));
}

class LightDarkStoreItem : public StoreGoodsCell {
public:
    void Show(const Ref<LightDarkGoods>& goods, BuyAction buy) {
        const StoreCoin coin = CoinOf(goods->Model->CostType);
        Binding(goods, coin, std::move(buy));
        // These lines follow Binding so that they have the last word on the coin and the price.
        // Goods with a price of 0 show neither.
        const bool isForSale = goods->CurrentPrice > 0;
        mNewCoin->SetActive(isForSale);
        mNewPriceText->SetActive(isForSale);
        // With 40 held and a price of 50 the number gets the warning colour; with exactly 50 it
        // doesn't.
        mNewPriceText->SetColorOverride(WarnIf(coin.Held() < goods->CurrentPrice));
    }

private:
    void OnClickCell() override {
        // The cast relies on Show, which takes only LightDarkGoods; a cell of this class must not
        // be bound to other goods.
        const LightDarkStoreItemModel& model = *static_cast<const LightDarkGoods&>(*Goods()).Model;
        if (model.ConsumeNum < 1) return;  // it isn't for sale
        // Locked goods skip this test, so he isn't sent to get more of a coin for something he
        // can't buy yet. They go to the common handler like those he can afford.
        if (model.Unlock && CoinOf(model.CostType).Held() < model.ConsumeNum) return OfferMore(model.CostType);
        StoreGoodsCell::OnClickCell();
    }
};

}  // namespace

LightDarkStoreView::LightDarkStoreView()
    : mActivity(GetActivity<ActivityLightDark>()), mStoreType(LightDarkStoreType::Dark) {}

void LightDarkStoreView::OnBind(Binder& node) {
    // Ties one side's nodes to its struct. The click handler copies the type, because it outlives
    // this lambda's parameters.
    const auto bind = [&node, this](const std::string& path, Side& side, LightDarkStoreType type) {
        node(path, side.Poster, [this, type] { SelectStoreType(type); });
        node(path + "/mProgress", side.Progress)(path + "/mProgress/Text", side.Score);
        node(path + "/mLblLevel", side.Level)(path + "/mSprPosterMask", side.Mask);
    };
    bind("NodePage/mBtnTab1", mDark, LightDarkStoreType::Dark);
    bind("NodePage/mBtnTab2", mLight, LightDarkStoreType::Light);
    node("mTableView", mGoods);
}

void LightDarkStoreView::OnInitializeComponent() {
    mActivity->StoreChanged.Subscribe({this, &LightDarkStoreView::RefreshView}).AddTo(Disposables());
    using enum EnumWorldResourceType;
    CurrentPlayerModel& player = Me();
    // The colour of a price depends on what he holds, so each currency that a price can use is
    // watched. The type of the list is deduced from these two pointers, and the resources added
    // below must match it.
    std::vector purses = {&player.Gold, &player.ToyPoints};  // toy points are the vouchers
    for (const auto resource : {Wood, Stone, Iron, Food}) purses.push_back(&Resources().GetResPropertyByType(resource));
    for (const auto* purse : purses)
        purse->ObserveChange().Subscribe({this, &LightDarkStoreView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

// Needs no request, since StoreInfos holds the goods of both sides.
void LightDarkStoreView::SelectStoreType(LightDarkStoreType storeType) {
    mStoreType = storeType;
    RefreshView();
}

void LightDarkStoreView::RefreshView() {
    ShowSide(mDark, LightDarkStoreType::Dark);
    ShowSide(mLight, LightDarkStoreType::Light);
    RefList<LightDarkGoods> goods;
    const auto& stores = mActivity->StoreInfoModel.StoreInfos;
    // A side may have no entry, as before the first reply; the list is then empty.
    if (const auto store = stores.find(mStoreType); store != stores.end())
        for (const Ref<LightDarkStoreItemModel>& model : store->second) goods.push_back(GoodsOf(model));
    // The type is copied, so a purchase goes to the store in which the goods were shown, even if
    // he has switched sides since.
    const auto buy = [event = mActivity.Raw(), type = mStoreType](const Ref<StoreGoods>& bought, int32_t count,
                                                                  Callback<bool> onDone) {
        event->SendLightDarkStoreBuyCommand(type, bought->ConfigId, count, onDone);
    };
    ShowRows<LightDarkStoreItem>(mGoods, goods, [this, buy](LightDarkStoreItem& cell, const Ref<LightDarkGoods>& good) {
        cell.Show(good, {mActivity, buy});
    });
}

void LightDarkStoreView::ShowSide(const Side& side, LightDarkStoreType type) {
    const LightDarkStoreInfoModel& store = mActivity->StoreInfoModel;
    const Reputation& reputation = store.Of(type);
    side.Mask->SetActive(type != mStoreType);
    // The selected side can't be clicked again, which would only redraw the same goods.
    side.Poster->SetEnabled(type != mStoreType);
    side.Progress->SetValue(store.Progress(type));
    side.Score->SetText(store.IsHighest(type) ? "MAX" : Format("{0:N0}/{1:N0}", reputation.Score, reputation.MaxScore));
    side.Level->SetText(Lang::GetString(Lang::Now, LightDarkStoreInfoModel::GetReputationLevelText(reputation.Level)));
}

}  // namespace LightDark
