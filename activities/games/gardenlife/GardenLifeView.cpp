/*
 * Draws the garden's cells and its shop from GardenLifeActivity's Info, and turns taps into the
 * activity's requests. No reply is handled here: the activity parses it and fires Changed, and
 * RefreshView then draws everything anew. Opening cells takes three steps: a check of the player's
 * limit, a check of his vouchers, and a confirmation, after which the request is sent. Showing a
 * tab asks the server for that tab's data.
 */
#include "activities/games/gardenlife/GardenLifeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/gardenlife/GardenLifeActivity.h"
#include "activities/payments/prerecharge/PreRechargeNewActivity.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/IconType.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace GardenLife {

namespace {

constexpr int32_t manyCells = 10;  // that one press can open at random

class GardenLifeCell : public UIItem {
public:
    // A closed cell shows its coloured cover. An open one shows its reward if the player opened it
    // or if it is a big one; otherwise its cover turns gray. Both nodes are set each time, as a
    // cell is bound again at each refresh and may have shown the other one before.
    void Binding(const Ref<GardenLifeCellModel>& data) {
        mModel = data;
        const bool isShown = data->Open && (data->Self || data->BigReward) && !data->Rewards.empty();
        mCard->SetActive(isShown);
        mCover->SetActive(!isShown);
        if (!isShown) {
            mCover->SetHotImageId(Format("garden_life_cell{0}", data->Color));
            return ImageExtension::SetGrayForUI(mCover, data->Open);
        }
        const Ref<ItemPresenterInfo>& reward = data->Rewards.front();
        // What the shop takes is drawn in a style of its own, so that it stands out from ordinary
        // rewards.
        const bool isPlant = GetActivity<GardenLifeActivity>()->Info.IsExchangeItem(*reward);
        constexpr float cardSide = 84;
        mCard->SetContextScaleSize({cardSide, cardSide});
        mCard->SetContext(
            reward, isPlant ? EnumPresenterStyle::NoBorderIconOnlyStyle : EnumPresenterStyle::RewardIconOnlyStyle);
        if (data->BigReward) mCard->Presenter()->PlayFlashEffect();
    }

private:
    void OnBind(Binder& node) override {
        node("HotImage", mCover)("mContent", mCard)("Touch", &GardenLifeCell::OnClick);
    }

    // An open cell is dealt with first, so that tapping it never leads to the messages about the
    // limit or the price. A tap on one's own open cell does nothing.
    void OnClick() {
        const Ref<GardenLifeActivity> garden = GetActivity<GardenLifeActivity>();
        if (mModel->Open) {
            if (!mModel->Self) ToastOf("garden_life_tip1");  // "Somebody has opened this cell already."
            return;
        }
        if (!garden->Info.CanOpen()) return ToastOf("garden_life_full");
        const int32_t price = garden->Info.OneNeedNum;
        // The alert's callback keeps the cell's model and not this item, which a refresh may bind
        // to another cell before the player confirms.
        if (PreRecharge::HasVouchersOrOffersSome(price))
            UIManager::CreateConfirmAlert(
                Lang::GetString("garden_life_tip2", price),  // "Open this cell for {0} {0:voucher|vouchers}?"
                {garden, [garden = garden.Raw(), cell = mModel] { garden->SendAppointCmd(*cell); }});
    }

    Ref<UIHotImage> mCover;
    Ref<ItemCardWithNumber> mCard;
    Ref<GardenLifeCellModel> mModel;
};

}  // namespace

GardenLifeView::GardenLifeView() : mActivity(GetActivity<GardenLifeActivity>()) {}

void GardenLifeView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTopTab", mTabs)("mContent1", mGarden)("mContent2", mShop);
    node("mContent1/Top/mRemainNum", mCountLeft)("mContent1/Top/mReward", mReward)("mContent1/mCells", mCells);
    node("mContent1/Pages/mLeft", mLeft, [this] { TurnPages(-1); })("mContent1/Pages/mPointNum", mPointCount);
    node("mContent1/Pages/mRight", mRight, [this] { TurnPages(1); })("mContent2/mTableView", mOffers);
    node("mContent1/Bottom/mBtnOne", mOnceButton, [this] { OnClickRandom(1); });
    node("mContent1/Bottom/mBtnTen", mTenButton, [this] { OnClickRandom(manyCells); });
}

// The buttons and tabs are set up before the subscriptions and RefreshView fill them. CurPage goes
// back to 1 before ShowTab, which asks for that page and so sends the first request.
void GardenLifeView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("activity_name_236"), Lang::GetString("candy_exchange")});  // "Garden"
    mTabs->onTabChanged.AddListener({this, &GardenLifeView::ShowTab});
    const auto setUp = [](IconNumberButton& button, int32_t times) {
        button.SetSpriteName(IconSpriteName(IconType::VoucherCoins));
        button.SetButtonLabelString(Lang::GetString("garden_life_btn", times));
    };
    setUp(*mOnceButton, 1);
    setUp(*mTenButton, manyCells);
    mActivity->Changed.Subscribe({this, &GardenLifeView::RefreshView}).AddTo(Disposables());
    mActivity->BoolNotify()
        .Subscribe({this, [this](bool hasOffer) { mTabs->SetRedPoint(ShopTab, hasOffer); }})
        .AddTo(Disposables());
    // Vouchers can also change without a reply of this event, so their count has a subscription of
    // its own.
    Me().ToyPoints.Subscribe({this, &GardenLifeView::ShowPoints}).AddTo(Disposables());
    mActivity->Info.CurPage = 1;
    RefreshView();
    ShowTab(GardenTab);
}

// Each change of tab loads the data again, so the cells and offers don't stay as they were at the
// last visit.
void GardenLifeView::ShowTab(int32_t index) {
    mGarden->SetActive(index == GardenTab);
    mShop->SetActive(index == ShopTab);
    if (index == GardenTab)
        mActivity->SendPanelCmd(mActivity->Info.CurPage);
    else
        mActivity->SendExchangePanelCmd();
}

// Shows the vouchers held against the price of one cell, such as "990/10".
void GardenLifeView::ShowPoints() {
    mPointCount->SetText(Format("{0:N0}/{1:N0}", Me().ToyPoints.Value(), mActivity->Info.OneNeedNum));
}

void GardenLifeView::RefreshView() {
    constexpr size_t previews = 4;
    const GardenLifeModel& garden = mActivity->Info;
    mTime->SetGameActivity(mActivity);  // the rules come with the first reply
    // The first number is what may still be opened: with 11 of 60 opened it reads "49/60".
    mCountLeft->SetText(Format("{0}/{1}", garden.TotalNum - garden.CurNum, garden.TotalNum));
    mOnceButton->SetNumberText(std::to_string(garden.OneNeedNum));
    mTenButton->SetNumberText(std::to_string(garden.TenNeedNum));
    // The buttons need a closed cell on this page. The player's own limit doesn't disable them;
    // OnClickRandom checks it and tells him why nothing opens.
    for (const auto& button : {mOnceButton, mTenButton}) button->SetInteractable(garden.HasBoxUnopen());
    ShowPoints();
    // On page 1 of 3 only the right arrow shows, on page 2 both, and on page 3 only the left one.
    mLeft->SetActive(garden.CurPage > 1);
    mRight->SetActive(garden.CurPage < garden.MaxPage);
    mReward->SetRewards(garden.RewardList, /*side=*/64, previews);
    ShowRows<GardenLifeCell>(mCells, garden.CellList);
    // The callbacks hold the offer itself and not its index, so they still mean the same offer
    // after the list has changed.
    ShowRows<ExchangeRow>(mOffers, garden.ExchangeList, [this](ExchangeRow& row, const auto& offer) {
        row.Binding(offer, {this, [this, offer] { mActivity->SendExchangeCmd(*offer); }},
                    {this, [this, offer] { mActivity->SendTipCmd(offer); }});
        row.MakeButtonBlue();
    });
}

// std::clamp needs a lower bound that isn't above the upper one, hence the max for a MaxPage below
// 1. On page 3 of 3 a step of 1 gives 3 again.
void GardenLifeView::TurnPages(int32_t pages) {
    mActivity->SendPanelCmd(std::clamp(mActivity->Info.CurPage + pages, 1, std::max(mActivity->Info.MaxPage, 1)));
}

// One open cell within the limit is enough here, even when ten are asked for; the server decides
// how many it opens. Any count other than 1 costs the price of ten.
void GardenLifeView::OnClickRandom(int32_t times) {
    const GardenLifeModel& garden = mActivity->Info;
    if (!garden.CanOpen()) return ToastOf("garden_life_full");
    const int32_t price = times == 1 ? garden.OneNeedNum : garden.TenNeedNum;
    // "Open {1} {1:cell|cells} at random for {0} {0:voucher|vouchers}?"
    if (PreRecharge::HasVouchersOrOffersSome(price))
        UIManager::CreateConfirmAlert(Lang::GetString("garden_life_tip3", price, times),
                                      {this, [this, times] { mActivity->SendRandomCmd(times); }});
}

}  // namespace GardenLife
