/*
 * Draws the page of the gift event and turns clicks on its boxes into requests. The view
 * subscribes to ModelChanged and asks the event for its data; each signal then rebuilds the texts
 * at the top and one cell per box. A cell keeps the gift it was last bound to and checks it
 * against the event's current points when clicked. Nothing is changed here directly: opening a box
 * goes through GetRwd, and its reply comes back as another ModelChanged.
 */
#include "activities/stores/exchangegift/ActivityExchangeGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "activities/stores/exchangegift/ActivityExchangeGift.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace ExchangeGift {

namespace {

std::string PointsText(int64_t points) { return ResourcePresentSpec::GetFormattedResourceString(points); }

class ActivityExchangeGiftCell : public UIItem {
public:
    void Binding(const Ref<ActivityExchangeGiftModel>& data) {
        constexpr float cardSide = 76;
        constexpr size_t maxCards = 4;
        mGift = data;
        mPrice->SetText(IAPDataProvider::GetDisplayPrice(data->Price));
        // With a limit of 5 and one box opened this shows 4; a negative limit means unlimited and
        // leaves the text empty.
        mExchangesLeft->SetText(data->Limit < 0 ? "" : Lang::GetString(Lang::Left, data->Limit - data->CurNum));
        mExchangeButton->SetButtonText(Lang::GetString(Lang::Points, PointsText(data->NeedPoint)));
        // Gray is only a look here: a click on a sold-out box still reaches OnClickReward, which
        // answers with a toast.
        ImageExtension::SetGrayForChildren(mExchangeButton->GetNode(), data->IsSoldOut());
        mRewards->OnMore = [data] { GoldExchangeMoreListView::ShowNormalItemListInfo(data->RwdList); };
        mRewards->SetRewards(data->RwdList, cardSide, maxCards);
        ShowLevel();
    }

private:
    void OnBind(Binder& node) override {
        node("BG", mBackground)("mNodeBox/mImgBox", mBoxPicture)("mNodeBox/mLblPrice", mPrice)("mNodeRwd", mRewards);
        node("Right/mLblLimit", mExchangesLeft);
        node("Right/mBtnGet", mExchangeButton, &ActivityExchangeGiftCell::OnClickReward);
    }

    void ShowLevel() {
        using enum EnumActivityExchangeGiftLevel;
        // A level outside 1 to 3 has no picture to choose, so the cell keeps the background and
        // box it already shows.
        if (mGift->Level < Low || mGift->Level > High) return;
        const int32_t level = static_cast<int32_t>(mGift->Level);
        GiftLevelSpec::Paint(mBackground, level);
        mBoxPicture->SetSprite(SpriteCollectionManager::GetSprite(Format("ActivityExchangeGift_box{0}", level)));
    }

    void OnClickReward() {
        const Ref<ActivityExchangeGift> event = GetActivity<ActivityExchangeGift>();
        // This has to come before CanBuy, which is also false for a sold-out box and would lead to
        // the message about too few points.
        if (mGift->IsSoldOut()) return ToastOf("E100020");  // "This is sold out for now."
        if (!mGift->CanBuy(event->CurPoint)) return TellTooFewPoints(event->IsRewardTime());
        // The handler takes the id and not the cell, so it opens the box he was asked about even
        // if the cell has been bound to another gift meanwhile.
        const auto open = [event = event.Raw(), id = mGift->Id] { event->GetRwd(id); };
        // "Do you want to open this box for {0:N0} {0:point|points}?"
        UIManager::CreateConfirmAlert(Lang::GetString("Ganenhuikui_4", mGift->NeedPoint), {event, open});
    }

    static void TellTooFewPoints(bool isRewardTime) {
        if (isRewardTime)  // purchases no longer help
            return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooLowAScore)));
        // "You don't have enough points. Do you want to see the packs that..."
        UIManager::CreateConfirmAlert(Lang::GetString("Ganenhuikui_8"), &GoToRecommendedPacks);
    }

    Ref<AdvancedImage> mBackground, mBoxPicture;
    Ref<StyledText> mPrice, mExchangesLeft;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mExchangeButton;
    Ref<ActivityExchangeGiftModel> mGift;
};

}  // namespace

ActivityExchangeGiftView::ActivityExchangeGiftView() : mActivity(GetActivity<ActivityExchangeGift>()) {}

void ActivityExchangeGiftView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTopNode/Texts/m_lblTip1", mGrades)("mTopNode/Texts/m_lblTip2", mScore);
    node("m_tableNode", mGifts);
}

void ActivityExchangeGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Subscribing comes before the request below, because the reply reaches the page only through
    // this signal.
    mActivity->ModelChanged.Subscribe({this, &ActivityExchangeGiftView::RefreshView}).AddTo(Disposables());
    // Outside the open state nothing is requested; the page shows what the event still holds,
    // which after OnExitState is no boxes.
    if (mActivity->State() != EnumActivityState::Open) return RefreshView();
    mActivity->GetViewInfo();
    if (mActivity->IsRewardTime()) return;
    // Then the page must say that purchases bring no more points.
    const int64_t wait = mActivity->Info.RewardTime - TimeHelper::GetWorldTimestampInSec();
    // With RewardTime at 103 and the clock at 100 the timer runs for 3 seconds. The new reply
    // fires ModelChanged, and RefreshTopNode then swaps the price rules for the notice.
    // Disposables() ties the timer to the page.
    Timer::After(static_cast<double>(wait), {mActivity, &ActivityExchangeGift::GetViewInfo}).AddTo(Disposables());
}

void ActivityExchangeGiftView::RefreshView() {
    RefreshTopNode();
    ShowRows<ActivityExchangeGiftCell>(mGifts, mActivity->ExchangeList);
}

void ActivityExchangeGiftView::RefreshTopNode() {
    std::string rules;
    // "Purchase at {0}: {1:N0} {1:point|points}"
    for (const auto& purchase : mActivity->GradeList)
        rules +=
            (rules.empty() ? "" : "\n") +
            Lang::GetString("Ganenhuikui_1", IAPDataProvider::GetDisplayPrice(purchase->ProductId), purchase->Points);
    // "Purchases bring no more points. Now exchange those that you have!"
    mGrades->SetText(mActivity->IsRewardTime() ? Lang::GetString("Ganenhuikui_3") : rules);
    mScore->SetText(Lang::GetString("Ganenhuikui_2", PointsText(mActivity->CurPoint)));  // "Score: {0:N0}"
}

}  // namespace ExchangeGift
