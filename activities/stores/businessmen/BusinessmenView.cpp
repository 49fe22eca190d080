#include "activities/stores/businessmen/BusinessmenView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/businessmen/BusinessmenActivity.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceModel.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/ResourceBar.h"

namespace Businessmen {

namespace {

// The trader's currencies: icon and name of one, and how much of it the player has.
StoreCoin CoinOf(EnumRewardType type) {
    constexpr int32_t noId = -1;  // each of these types is only one thing
    return {RewardSpec::GetPicByType(type, noId), RewardSpec::GetNameByType(type, noId), [type]() -> int64_t {
                if (type == EnumRewardType::R_PrerechargePoints) return Me().ToyPoints.Value();
                if (!RewardSpec::IsWorldResource(type)) return 0;
                return Resources().GetCurResourceByType(RewardSpec::GetWorldResTypeByRewardType(type));
            }};
}

void OfferMoreOf(EnumRewardType type, const std::string& name) {
    if (type == EnumRewardType::R_GOLD) return ToastOf("E100001");  // "Not enough gold"
    if (type == EnumRewardType::R_PrerechargePoints) return ToastOf(Lang::TooFewVouchers);
    if (type > EnumRewardType::R_FOOD) return;  // the trader takes no other currencies
    // The basic resources have the same numbers in both enumerations.
    UIManager::CreateConfirmAlert(
        Lang::GetString(Lang::NeedMoreSeePacks, name, name),
        [type] { Systems().Item()->ShowUseResToolView(EnumResItemType{static_cast<int32_t>(type)}); },
        Lang::GetString(Lang::GetSome, name));
}

class BusinessmenGoodCell : public StoreGoodsCell {
public:
    void Binding(const Ref<BusinessmenGoodModel>& good, BuyAction buy) {
        mType = good->SType;
        mCoin = CoinOf(mType);
        StoreGoodsCell::Binding(good, mCoin, std::move(buy));
        ShowDiscount(100 - good->Discount);  // the row can't work it out, as the goods have no earlier price
        // Unlike in other stores, only simplified Chinese names the tenths to pay. They are rounded up: with 25% off he
        // pays 8 tenths, not 7.
        mDiscountText->SetText(LocalizationService::Instance().IsSimpleChinese()
                                   ? Lang::GetString(Lang::PercentOff, 10 - good->Discount / 10)
                                   : Format("-{0}%", good->Discount));
    }

private:
    void OnClickCell() override {
        if (mCoin.Held() < Goods()->CurrentPrice) return OfferMoreOf(mType, mCoin.Name);
        StoreGoodsCell::OnClickCell();
    }

    EnumRewardType mType{};
    StoreCoin mCoin;
};

// Goods of one kind.
class BusinessmenSubCell : public UIItem {
public:
    void Binding(const Ref<BusinessmenGroup>& group, const StoreGoodsCell::BuyAction& buy) {
        // "Resources", "Speed up", "SALE", "Other"
        constexpr const char* titles[] = {"121997", "108558", "101224", "achievement_category_name_0"};
        const bool isKnown = group->Type >= 1 && group->Type <= std::ssize(titles);
        mTitle->SetText(isKnown ? Lang::GetString(titles[group->Type - 1]) : "");
        // What the tables don't know has no card. The group keeps it, as replies find goods by their places.
        RefList<BusinessmenGoodModel> goods = group->Goods;
        std::erase_if(goods, [](const auto& good) { return !good->ItemPresenterInfo; });
        ShowItems<BusinessmenGoodCell>(
            mGoods, goods,
            [&](BusinessmenGoodCell& cell, const Ref<BusinessmenGoodModel>& good) { cell.Binding(good, buy); });
    }

private:
    void OnBind(Binder& node) override { node("Title/Text", mTitle)("mStackPanel", mGoods); }

    Ref<StyledText> mTitle;
    Ref<Node> mGoods;
};

}  // namespace

// ---- the goods ----

BusinessmenSubView::BusinessmenSubView() : mActivity(GetActivity<BusinessmenActivity>()) {}

void BusinessmenSubView::OnBind(Binder& node) {
    node("mResNode", mResourceBar)("mWaitNode", mAwayPart)("mReadyNode", mHerePart);
    node("mReadyNode/Head/Texts/mLabelTime", mTimeLeft)("mReadyNode/Head/Texts/mLabelNum", mRefreshesLeft);
    node("mReadyNode/Head/mBtnRefresh", mRefreshButton, &BusinessmenSubView::OnClickRefresh);
    node("mReadyNode/Head/mBtnFreeRefresh", mFreeRefreshButton, [this] { mActivity->SendRefreshCmd(); });
    node("mReadyNode/Scroll/Viewport/Content/mScrollNode", mGroups);
}

void BusinessmenSubView::OnInitializeComponent() {
    AddSubitemToNode<GameUI_ResBarItem>(mResourceBar);
    mTimeLeft->Pattern = Lang::GetString("TradingLine_Sell_Time");
    mTimeLeft->Write = &TimeHelper::GetHourTimeStringBySeconds;
    mActivity->Changed.Subscribe({this, &BusinessmenSubView::RefreshView}).AddTo(Disposables());
    RefreshView();
    mActivity->SendGetDataCmd();
}

void BusinessmenSubView::RefreshView() {
    const bool isHere = TimeHelper::GetWorldTimestampInSec() < mActivity->Et;
    mHerePart->SetActive(isHere);
    mAwayPart->SetActive(!isHere);
    if (!isHere) return;
    mTimeLeft->Until(mActivity->Et, {this, &BusinessmenSubView::RefreshView});
    const int32_t left = mActivity->Rlt, gold = mActivity->Rg;
    mRefreshesLeft->SetText(Format("{0}: {1}/{2}", Lang::GetString(163642), left, mActivity->Rmt));  // "Refreshes left"
    mRefreshesLeft->SetColorOverride(WarnIf(left < 1));
    mRefreshButton->SetActive(left > 0 && gold > 0);
    mFreeRefreshButton->SetActive(left > 0 && gold < 1);
    mRefreshButton->SetSpriteName("ui_gold");
    mRefreshButton->SetNumberText(std::to_string(gold));
    ShowGoods();
    mActivity->HasOpenView = true;
}

void BusinessmenSubView::ShowGoods() {
    const StoreGoodsCell::BuyAction buy{
        this, [event = mActivity](const Ref<StoreGoods>& good, int32_t, const Callback<bool>& onDone) {
            event->SendBuyCommand(*good, onDone);
        }};
    ShowItems<BusinessmenSubCell>(
        mGroups, mActivity->GoodList,
        [&](BusinessmenSubCell& cell, const Ref<BusinessmenGroup>& group) { cell.Binding(group, buy); });
}

void BusinessmenSubView::OnClickRefresh() {
    UIManager::CreateConfirmAlert(Lang::GetString("businessmen_refresh", mActivity->Rg),
                                  {mActivity, &BusinessmenActivity::SendRefreshCmd});
}

// ---- the window ----

void BusinessmenView::OnCreateProvider() { SetActionBar(EProviderType::MATERIAL_BACK); }

void BusinessmenView::OnInitializeComponent() {
    AddSubitemToNode<BusinessmenSubView>(mContent)->SetResourcesVisible(false);  // the window's bar shows his resources
}

}  // namespace Businessmen
