#include "activities/stores/exchangegift/ActivityExchangeGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "activities/stores/exchangegift/ActivityExchangeGift.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPDataProvider.h"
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
        mModel = data;
        mPrice->SetText(IAPDataProvider::GetDisplayPrice(data->Price));
        mExchangesLeft->SetText(data->Limit < 0 ? "" : Lang::GetString(Lang::Left, data->Limit - data->CurNum));
        mExchangeButton->SetButtonText(Lang::GetString(Lang::Points, PointsText(data->NeedPoint)));
        ImageExtension::SetGrayForChildren(mExchangeButton->GetNode(), data->IsSoldOut());
        mRewards->OnMore = [data] { GoldExchangeMoreListView::ShowNormalItemListInfo(data->RwdList); };
        mRewards->SetRewards(data->RwdList, cardSide, maxCards);
        ShowLevel();
    }

private:
    void OnBind(Binder& node) override {
        node("BG", mBackground)("mNodeBox/mImgBox", mBox)("mNodeBox/mLblPrice", mPrice)("mNodeRwd", mRewards);
        node("Right/mLblLimit", mExchangesLeft)("Right/mBtnGet", mExchangeButton,
                                                &ActivityExchangeGiftCell::OnClickReward);
    }

    void ShowLevel() {
        static constexpr Color grounds[] = {{59 / 255.f, 63 / 255.f, 93 / 255.f, 1},
                                            {111 / 255.f, 52 / 255.f, 58 / 255.f, 1},
                                            {168 / 255.f, 121 / 255.f, 33 / 255.f, 1}};
        const int32_t level = static_cast<int32_t>(mModel->Level);
        if (level < 1 || level > std::ssize(grounds)) return;
        mBackground->SetColor(grounds[level - 1]);
        mBox->SetSprite(SpriteCollectionManager::GetSprite(Format("ActivityExchangeGift_box{0}", level)));
    }

    void OnClickReward() {
        const Ref<ActivityExchangeGift> event = GetActivity<ActivityExchangeGift>();
        if (mModel->IsSoldOut()) return ToastOf("E100020");  // "This is sold out for now."
        // "Do you want to open this box for {0:N0} {0:point|points}?"
        if (mModel->CanBuy(event->CurPoint))
            UIManager::CreateConfirmAlert(Lang::GetString("Ganenhuikui_4", mModel->NeedPoint),
                                          {event, [event = event.Raw(), id = mModel->Id] { event->GetRwd(id); }});
        else if (event->IsRewardTime())
            UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooLowAScore));
        // "You don't have enough points. Do you want to see the packs that..."
        else
            UIManager::CreateConfirmAlert(Lang::GetString("Ganenhuikui_8"), &GoToRecommendedPacks);
    }

    Ref<AdvancedImage> mBackground, mBox;
    Ref<StyledText> mPrice, mExchangesLeft;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mExchangeButton;
    Ref<ActivityExchangeGiftModel> mModel;
};

}  // namespace

ActivityExchangeGiftView::ActivityExchangeGiftView() : mActivity(GetActivity<ActivityExchangeGift>()) {}

void ActivityExchangeGiftView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTopNode/Texts/m_lblTip1", mGrades)("mTopNode/Texts/m_lblTip2", mScore);
    node("m_tableNode", mGifts);
}

void ActivityExchangeGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->ModelChanged.Subscribe({this, &ActivityExchangeGiftView::RefreshView}).AddTo(Disposables());
    if (mActivity->State() != EnumActivityState::Open) return RefreshView();
    mActivity->GetViewInfo();
    if (mActivity->IsRewardTime()) return;
    // Then the page must say that purchases bring no more points.
    const int64_t wait = mActivity->Info.RewardTime - TimeHelper::GetWorldTimestampInSec();
    Timer::After(static_cast<double>(wait), {mActivity, &ActivityExchangeGift::GetViewInfo}).AddTo(Disposables());
}

void ActivityExchangeGiftView::RefreshView() {
    RefreshTopNode();
    ShowRows<ActivityExchangeGiftCell>(mGifts, mActivity->ExchangeList);
}

void ActivityExchangeGiftView::RefreshTopNode() {
    std::string grades;
    // "Purchase at {0}: {1:N0} {1:point|points}"
    for (const auto& grade : mActivity->GradeList)
        grades += (grades.empty() ? "" : "\n") +
                  Lang::GetString("Ganenhuikui_1", IAPDataProvider::GetDisplayPrice(grade->ProductId), grade->Points);
    // "Purchases bring no more points. Now exchange those that you have!"
    mGrades->SetText(mActivity->IsRewardTime() ? Lang::GetString("Ganenhuikui_3") : grades);
    mScore->SetText(Lang::GetString("Ganenhuikui_2", PointsText(mActivity->CurPoint)));  // "Score: {0}"
}

}  // namespace ExchangeGift
