/*
 * Shows the month's board: a cell for each day, a bar with the boxes, and a poster with the hero
 * and the count of days. RefreshView redraws all of it from the activity's model whenever
 * ModelChanged fires. Taps only send requests; the replies change the model, and that brings the
 * next redraw. The cells read the model themselves, so they must be bound again after each change.
 */
#include "activities/tasks/monthcheckin/MonthCheckInView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/monthcheckin/MonthCheckInActivity.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/ViewParts.h"
#include "ui/items/AllianceTaskBoxInfoView.h"
#include "ui/items/ItemCards.h"

namespace MonthCheckIn {

namespace {

class MonthCheckInCell : public UIItem {
public:
    MonthCheckInCell() : mActivity(GetActivity<MonthCheckInActivity>()) {}

    void Binding(int32_t day, const Ref<ItemPresenterInfo>& reward) {
        constexpr Vector2 cardSize{88, 88};
        // The two never hold for the same day. With CurrentDay 4 and today still open, days 1 to 4
        // get the tick and day 5 the button. If IsVipValid is 1, day 4 gets the button instead and
        // loses its tick.
        const bool canSign = mActivity->Model->CanSign(day), isSigned = mActivity->Model->IsSigned(day);
        mReward->SetContext(reward, EnumPresenterStyle::RewardIconOnlyStyle);
        mReward->SetContextScaleSize(cardSize);
        // The card's own click is off just where the sign button is shown, so the two don't
        // compete for a tap.
        mReward->Presenter()->SetClickActive(!canSign);
        mReward->SetGray(isSigned);
        if (canSign) mReward->Presenter()->PlayFlashEffect();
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

}  // namespace

MonthCheckInView::MonthCheckInView() : mActivity(GetActivity<MonthCheckInActivity>()) {}

void MonthCheckInView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Poster/mSprHero", mHeroPicture)("Poster/mLblTip", mTip);
    node("Poster/m_titleLabel2", mDaysSoFar)("mNodeExtra", mBoxes)("mInfoList", mDays);
}

void MonthCheckInView::OnInitializeComponent() {
    mPhotoItem = Make<HeroPhotoItem>(mHeroPicture, /*isFull=*/true);
    // Hidden until ShowHero has something to load, as the hero is known only from the board's
    // rewards.
    mHeroPicture->SetActive(false);
    mTime->SetGameActivity(mActivity);
    mActivity->ModelChanged.Subscribe({this, &MonthCheckInView::RefreshView}).AddTo(Disposables());
    // Draws what the model already holds, as ModelChanged tells only of later changes.
    RefreshView();
    AskEachDay(*mActivity, {mActivity, &MonthCheckInActivity::SendMonthSignInInfoCommand}).AddTo(Disposables());
    // The board is empty before the first reply and after a month's end. It is outdated after a
    // new day, or after a claim whose answer may have been lost.
    if (mActivity->Model->DictLoginReward.IsEmpty() || mActivity->IsOutdated()) mActivity->SendMonthSignInInfoCommand();
}

void MonthCheckInView::OnDestroy() {
    // Null if the view goes before OnInitializeComponent has made it.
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
    // "One reward a day. Until you take it, it has a red dot."
    mTip->SetText(model.DoubleTimes < 1 ? Lang::GetString("signin_daily_tips1")
                                        : Lang::GetString("signin_daily_tips2", model.DoubleTimes));
    // 0 means that no reward so far was a hero's piece; the picture is then left as it is.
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
    // A single box goes in the middle; the formula below would divide by zero for it.
    if (boxes < 2) return 0.5;
    // The edge is about 0.067, so three boxes stand at 0.067, 0.5 and 0.933.
    return edge + (1 - 2 * edge) * static_cast<double>(index) / (boxes - 1);
}

// A claimed box has been reached as well, so the claim is tested first.
const char* IconOfBox(bool isReached, bool isGot) {
    if (isGot) return "icon_daily_quest_box_5_3";
    return isReached ? "icon_daily_quest_box_5_2" : "icon_daily_quest_box_5_1";
}

}  // namespace

// Boxes stand at even distances whatever their days are, so the fill can't simply be the share of
// days. The points tie days to places: boxes on days 3 and 7 of a board of 30 give (0, 0), (3,
// 0.067), (7, 0.933) and (30, 1).
void MonthCheckInView::RefreshProgressBar() {
    const MonthCheckInInfoModel& model = *mActivity->Model;
    std::vector<RewardBarMark> marks;
    std::vector<BarFill::Point> points{{0, 0}};
    for (const auto& [day, rewards] : model.DictExtraReward) {
        // The marks made so far serve as this box's index, so the place must be worked out before
        // the push.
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

// A box that is reached and unclaimed is claimed; any other just shows its contents. With
// CurrentDay 5, a tap claims an unopened box of day 3 but only previews that of day 7.
void MonthCheckInView::OnClickBox(int32_t day) {
    const MonthCheckInInfoModel& model = *mActivity->Model;
    if (day <= model.CurrentDay && !model.IsGotExtraReward(day))
        return mActivity->SendMonthSignInExtraRewardCommand(day);
    AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::Rewards), model.DictExtraReward.Get(day));
}

}  // namespace MonthCheckIn
