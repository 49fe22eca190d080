/*
 * Shows the sale's poster with its titles, dates and countdown, and a button that leads to the
 * shop. The poster's own parts are filled once when the page opens. After that the activity's
 * remaining seconds drive the page: they refresh the countdown, decide whether the shop button
 * shows, and close the page when the sale is neither pending nor running.
 */
#include "activities/payments/blackfriday/BlackFridayView.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/blackfriday/BlackFridayActivity.h"
#include "app/platform/PublishHelper.h"
#include "config/general/EventTables.h"
#include "engine/time/Timer.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace BlackFriday {

BlackFridayView::BlackFridayView() : mActivity(GetActivity<BlackFridayActivity>()) {}

void BlackFridayView::Open() {
    UIManager::CreateActionBarView<BlackFridayView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BlackFridayView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, mActivity->Title()); }

void BlackFridayView::OnBind(Binder& node) {
    node("mBg", mPoster)("mLabelDes", mState)("mReadyTime", mTimeToStart);
    node("Titles/mLabelTitle1", mTitle)("Titles/mLabelTitle2", mDescription);
    node("Titles/mLabelTitle3", mDates)("Titles/mLabelTitle4", mLastSaleDates);
    node("mBtnGoTo", mGoButton, [] { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); });
}

void BlackFridayView::OnInitializeComponent() {
    ShowPoster();
    // The subscription belongs to the view's Disposables(), so it must not outlive the labels that
    // ShowTimeLeft writes to.
    mActivity->LeftSecondsTillNextState.Subscribe({this, &BlackFridayView::ShowTimeLeft}).AddTo(Disposables());
}

void BlackFridayView::ShowPoster() {
    const SkinActivityInfoV2& info = mActivity->Info;
    // Without a skin the festival stays empty, so the dates keep their usual place and the titles
    // are looked up with an empty festival name.
    const std::string festival = info.Skin == info.HasSkin ? info.Festival : "";
    // The poster of that sale has the dates in another place. Live servers may hold it; ours doesn't.
    ShowDates(/*isLastSale=*/festival == "lastsale2020");
    // With no row for this activity type, both titles keep the text they had.
    if (const auto row = ActivitySkinController::GetActivitySkinConfig(info.ActivityType)) {
        mTitle->SetText(SkinViewExtends::GetLangString({festival}, std::string(row->Title)));
        mDescription->SetText(SkinViewExtends::GetLangString({festival}, std::string(row->Des)));
    }
    if (PublishHelper::IsKEL_CN_Channel()) {
        for (const auto& label : {mTitle, mDescription}) label->SetActive(false);
        mDates->SetColorOverride(EnumTextStyleColorOverride::White);
    }
    ShowFestivalPoster(*mPoster, info);
}

// Both labels get the same text and only one is visible, so the flag changes just the place of the
// dates.
void BlackFridayView::ShowDates(bool isLastSale) {
    const auto day = [](int64_t seconds) {
        return TimeHelper::GetGameDayTimeString(static_cast<double>(seconds), "yyyy/MM/dd");
    };
    mDates->SetActive(!isLastSale);
    mLastSaleDates->SetActive(isLastSale);
    for (const auto& label : {mDates, mLastSaleDates})
        label->SetText(day(mActivity->Info.StartTime) + " - " + day(mActivity->Info.EndTime));
}

// The seconds run to the next state: to the start while the sale is pending, to the end while it
// is open. An open sale puts them inside the sentence of mState, a pending one in mTimeToStart
// below it.
void BlackFridayView::ShowTimeLeft() {
    const EnumActivityState state = mActivity->State();
    const std::string left =
        TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(mActivity->LeftSecondsTillNextState.Value()));
    mGoButton->SetActive(state == EnumActivityState::Open);
    mTimeToStart->SetActive(state == EnumActivityState::PendingStart);
    mTimeToStart->SetText(left);
    // Any state but these two closes the page, just as the back key would.
    if (state == EnumActivityState::Open)
        mState->SetText(Lang::GetString("challenge_attack_time", left));
    else if (state == EnumActivityState::PendingStart)
        mState->SetText(Lang::GetString("black_friday_4"));  // "The sale begins in"
    else
        OnKeyBack();
}

}  // namespace BlackFriday
