#include "activities/tasks/monthcheckin/ActivityMonthCheckInMainView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/monthcheckin/DeluxeCheckInActivity.h"
#include "activities/tasks/monthcheckin/MonthCheckInActivity.h"
#include "alliance/cooperation/tasks/AllianceTaskBoxInfoView.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroPhotoItem.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace MonthCheckIn {

namespace {

class MonthCheckInCell : public UIItem {
public:
    MonthCheckInCell() : mActivity(GetActivity<MonthCheckInActivity>()) {}

    void Binding(int32_t day, const Ref<ItemPresenterInfo>& reward) {
        constexpr Vector2 cardSize{88, 88};
        const bool canSign = mActivity->Model->CanSign(day), isSigned = mActivity->Model->IsSigned(day);
        mReward->SetContext(reward, EnumPresenterStyle::RewardIconOnlyStyle);
        mReward->SetContextScaleSize(cardSize);
        mReward->Presenter()->SetClickActive(!canSign);
        mReward->SetGray(isSigned);
        mDayNumber->SetText(std::to_string(day));
        mTick->SetActive(isSigned);
        mSignButton->SetActive(canSign);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeItem", mReward)("mNodeFlash", mTick)("mLblDay", mDayNumber);
        node("mSign", mSignButton, [this] { mActivity->SendMonthSignInRewardCommand(); });
    }

    const Ref<MonthCheckInActivity> mActivity;
    Ref<ItemCardWithNumber> mReward;
    Ref<StyledText> mDayNumber;
    Ref<Node> mTick, mSignButton;  // the tick of a signed day; the button of the one that he can sign
};

class DeluxeCheckInCell : public UIItem {
public:
    DeluxeCheckInCell() : mActivity(GetActivity<DeluxeCheckInActivity>()) {}

    void Binding(const Ref<SignInBoardModel>& day, int index) {
        constexpr float cardSide = 60;
        constexpr size_t maxCards = 6;
        mDay = day;
        mTip->SetText(Lang::GetString(162399, index + 1));  // "Day {0}"
        mRewards->OnMore = [rewards = day->Rewards] {
            AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::Rewards), rewards);
        };
        mRewards->SetRewards(day->Rewards, cardSide, maxCards);
        const int32_t status = day->Status;
        const bool isClaimable = status == SignInBoardModel::Claimable;
        mClaimButton->SetStyle(isClaimable ? ButtonStyleEnum::SmallTextButtonYellow
                                           : ButtonStyleEnum::SmallTextButtonBlue);
        mClaimButton->SetButtonText(Lang::GetString(TextOf(status)));
        mClaimButton->SetInteractable(isClaimable || status == SignInBoardModel::ToBeBought ||
                                      status == SignInBoardModel::Later);
        mRedDot->SetActive(isClaimable);
    }

private:
    static int32_t TextOf(int32_t status) {
        switch (status) {
            case SignInBoardModel::Claimable: return 163189;   // "Get"
            case SignInBoardModel::Claimed: return 163190;     // "Collected"
            case SignInBoardModel::ToBeBought: return 162401;  // "Buy"
            case SignInBoardModel::Later: return 163213;       // "Tomorrow"
            default: return 162756;                            // "Locked"
        }
    }

    void OnBind(Binder& node) override {
        node("Left/mLblTip", mTip)("Left/mRewards", mRewards);
        node("mBtnReceive", mClaimButton, &DeluxeCheckInCell::OnClickReceive)("mBtnReceive/mSprTip", mRedDot);
    }

    void OnClickReceive() {
        if (mDay->Status == SignInBoardModel::Claimable) mActivity->SendDeluxeSignInRewardCommand(*mDay);
        if (mDay->Status == SignInBoardModel::ToBeBought) Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    }

    const Ref<DeluxeCheckInActivity> mActivity;
    Ref<SignInBoardModel> mDay;
    Ref<StyledText> mTip;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
    Ref<Node> mRedDot;
};

}  // namespace

// ---- the month ----

MonthCheckInView::MonthCheckInView() : mActivity(GetActivity<MonthCheckInActivity>()) {}

void MonthCheckInView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Poster/mSprHero", mHeroPicture)("Poster/mLblTip", mTip);
    node("Poster/m_titleLabel2", mDaysSoFar)("mNodeExtra", mBoxes)("mInfoList", mDays);
}

void MonthCheckInView::OnInitializeComponent() {
    mPhotoItem = Make<HeroPhotoItem>(mHeroPicture, /*isFull=*/true);
    mHeroPicture->SetActive(false);
    mTime->SetGameActivity(mActivity);
    mActivity->ModelChanged.Subscribe({this, &MonthCheckInView::RefreshView}).AddTo(Disposables());
    RefreshView();
    AskEachDay(*mActivity, {mActivity, &MonthCheckInActivity::SendMonthSignInInfoCommand}).AddTo(Disposables());
    if (mActivity->Model->DictLoginReward.IsEmpty() || mActivity->IsOutdated()) mActivity->SendMonthSignInInfoCommand();
}

void MonthCheckInView::OnDestroy() {
    if (mPhotoItem) mPhotoItem->Dispose();
    UIItem::OnDestroy();
}

void MonthCheckInView::RefreshView() {
    const MonthCheckInInfoModel& model = *mActivity->Model;
    std::vector<std::pair<int32_t, Ref<ItemPresenterInfo>>> days;
    for (const auto& [day, reward] : model.DictLoginReward) days.emplace_back(day, reward);
    ShowRows<MonthCheckInCell>(mDays, days,
                               [](MonthCheckInCell& cell, const auto& day) { cell.Binding(day.first, day.second); });
    mDaysSoFar->SetText(Lang::GetString("signin_days", model.CurrentDay));
    // "Sign in once a day: tap that day's reward.", "Sign in once a day: tap that day's reward..."
    mTip->SetText(model.DoubleTimes < 1 ? Lang::GetString("signin_daily_tips1")
                                        : Lang::GetString("signin_daily_tips2", model.DoubleTimes));
    if (model.HeroSpecId > 0) ShowHero(model.HeroSpecId);
    RefreshProgressBar();
}

void MonthCheckInView::ShowHero(int32_t specId) {
    const auto hero = Make<HeroCardInfo>(specId, EnumHeroDataSource::HandBook);
    const Vector2 size = hero->GetHeroImgRect();
    mHeroPicture->SetActive(true);
    mPhotoItem->Load(hero->Icon(), /*isGray=*/false, hero->Name(), {size.x, size.y, 0});
}

namespace {

// From 0 to 1. The first box is near the beginning of the bar, the last one near its end.
double PlaceOfBox(size_t index, size_t boxes) {
    constexpr double edge = 40.0 / 600;
    if (boxes < 2) return 0.5;
    return edge + (1 - 2 * edge) * static_cast<double>(index) / (boxes - 1);
}

const char* IconOfBox(bool isReached, bool isGot) {
    if (isGot) return "icon_daily_quest_box_5_3";
    return isReached ? "icon_daily_quest_box_5_2" : "icon_daily_quest_box_5_1";
}

}  // namespace

void MonthCheckInView::RefreshProgressBar() {
    const MonthCheckInInfoModel& model = *mActivity->Model;
    std::vector<RewardBarMark> marks;
    std::vector<BarFill::Point> points{{0, 0}};
    for (const auto& [day, rewards] : model.DictExtraReward) {
        const double at = PlaceOfBox(marks.size(), model.DictExtraReward.Count());
        const bool isGot = model.IsGotExtraReward(day);
        marks.push_back({.Goal = day,
                         .Icon = IconOfBox(/*isReached=*/day <= model.CurrentDay, isGot),
                         .IsClaimed = isGot,
                         .OnClick = {this, [this, day = day] { OnClickBox(day); }},
                         .Text = Lang::GetString(Lang::Day, day),
                         .At = at});
        points.push_back({static_cast<double>(day), at});
    }
    points.push_back({static_cast<double>(model.DictLoginReward.Count()), 1});
    mBoxes->ShowMarks(model.CurrentDay, marks, BarFill::Between(model.CurrentDay, points));
}

void MonthCheckInView::OnClickBox(int32_t day) {
    const MonthCheckInInfoModel& model = *mActivity->Model;
    if (day <= model.CurrentDay && !model.IsGotExtraReward(day))
        return mActivity->SendMonthSignInExtraRewardCommand(day);
    AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::Rewards), model.DictExtraReward.Get(day));
}

// ---- the paid sign-in ----

DeluxeCheckInView::DeluxeCheckInView() : mActivity(GetActivity<DeluxeCheckInActivity>()) {}

void DeluxeCheckInView::OnBind(Binder& node) { node("mNodeTime", mTime)("Poster/mLblTip", mTip)("mInfoList", mDays); }

void DeluxeCheckInView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->BoardChanged.Subscribe({this, &DeluxeCheckInView::RefreshView}).AddTo(Disposables());
    mActivity->SendDeluxeSignInInfoCommand();
}

void DeluxeCheckInView::RefreshView() {
    ShowRows<DeluxeCheckInCell>(mDays, mActivity->SignInBoards);
    // "Buy any pack for ${0} or more, and claim a reward each day. Today..."
    mTip->Pattern = Lang::GetString(162404, ConfigIAPList::GetDollarByProductId(mActivity->ProductId), "{0}");
    if (!AskForNext(*mTip, mActivity->TodayEndTime, *mActivity,
                    {mActivity, &DeluxeCheckInActivity::SendDeluxeSignInInfoCommand}))
        mTip->Until(mActivity->TodayEndTime);  // no other day comes
}

// ---- the page ----

void ActivityMonthCheckInMainView::OnBind(Binder& node) {
    node("mTopTab", mTopTab)("mNodeMonthCheckIn", mMonthPart)("mNodeDeluxeCheckIn", mDeluxePart);
}

void ActivityMonthCheckInMainView::OnInitializeComponent() {
    // This switch also turns on the cargos of the online rewards.
    const bool hasMonth = Tuning().FunctionOn.K4 == "1";
    const bool hasDeluxe = IsActivityOpen(EnumActivityEventType::kEventDeluxeCheckIn);
    // "Daily Sign‑in", "Deluxe Sign‑in"
    mTopTab->InitTabs({Lang::GetString("activity_name_1003"), Lang::GetString("activity_name_62")});
    mTopTab->onTabChanged.AddListener({this, &ActivityMonthCheckInMainView::ShowTab});
    mTopTab->SetActive(hasMonth && hasDeluxe);
    if (hasMonth) AddSubitemToNode<MonthCheckInView>(mMonthPart);
    if (hasDeluxe) {
        AddSubitemToNode<DeluxeCheckInView>(mDeluxePart);
        const auto showDot = [this](bool on) { mTopTab->SetRedPoint(Deluxe, on && mTopTab->SelectedIndex() == Month); };
        GetActivity<DeluxeCheckInActivity>()->Info.ShowRedTip.Subscribe({this, showDot}).AddTo(Disposables());
    }
    ShowTab(hasMonth ? Month : Deluxe);
}

void ActivityMonthCheckInMainView::ShowTab(int32_t tab) {
    mMonthPart->SetActive(tab == Month);
    mDeluxePart->SetActive(tab == Deluxe);
    if (tab == Deluxe) mTopTab->SetRedPoint(Deluxe, false);
}

}  // namespace MonthCheckIn
