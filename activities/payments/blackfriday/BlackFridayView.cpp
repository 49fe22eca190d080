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

BlackFridayView::BlackFridayView() : mActivityInfo(GetActivity<BlackFridayActivity>()) {}

void BlackFridayView::Open() {
    UIManager::CreateActionBarView<BlackFridayView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BlackFridayView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, mActivityInfo->Title());
}

void BlackFridayView::OnBind(Binder& node) {
    node("mBg", mBg)("mLabelDes", mLabelDes)("mReadyTime", mReadyTime);
    for (int i = 0; i < 4; ++i) node(Format("Titles/mLabelTitle{0}", i + 1), mLabelTitles[i]);
    node("mBtnGoTo", mBtnGoTo, [] { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); });
}

void BlackFridayView::OnInitializeComponent() {
    ActivitySkin();
    mActivityInfo->LeftSecondsTillNextState.Subscribe({this, &BlackFridayView::OnTimer}).AddTo(Disposables());
}

void BlackFridayView::ActivitySkin() {
    const SkinActivityInfoV2& info = mActivityInfo->Info;
    const auto day = [](int64_t seconds) {
        return TimeHelper::GetGameDayTimeString(static_cast<double>(seconds), "yyyy/MM/dd");
    };
    // The poster of that sale has the dates in another place. Live servers may hold it; ours doesn't.
    const bool isLastSale = info.Skin == info.HasSkin && info.Festival == "lastsale2020";
    mLabelTitles[2]->SetActive(!isLastSale);
    mLabelTitles[3]->SetActive(isLastSale);
    for (int i : {2, 3}) mLabelTitles[i]->SetText(day(info.StartTime) + " - " + day(info.EndTime));
    if (const auto row = ActivitySkinController::GetActivitySkinConfig(info.ActivityType)) {
        const std::string festival = info.Skin == info.HasSkin ? info.Festival : "";
        mLabelTitles[0]->SetText(Lang::GetString(SkinViewExtends::getString(std::string(row->Title), festival)));
        mLabelTitles[1]->SetText(Lang::GetString(SkinViewExtends::getString(std::string(row->Des), festival)));
    }
    if (PublishHelper::IsKEL_CN_Channel()) {
        for (int i : {0, 1}) mLabelTitles[i]->SetActive(false);
        mLabelTitles[2]->SetColor({1, 1, 1, 1});
    }
    if (!info.DisplayPoster.empty()) mBg->SetHotImageId(info.DisplayPoster);
}

void BlackFridayView::OnTimer() {
    const EnumActivityState state = mActivityInfo->State();
    const std::string left =
        TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(mActivityInfo->LeftSecondsTillNextState.Value()));
    mBtnGoTo->SetActive(state == EnumActivityState::Open);
    mReadyTime->SetActive(state == EnumActivityState::PendingStart);
    mReadyTime->SetText(left);
    if (state == EnumActivityState::Open)
        mLabelDes->SetText(Lang::GetString("challenge_attack_time", left));
    else if (state == EnumActivityState::PendingStart)
        mLabelDes->SetText(Lang::GetString("black_friday_4"));  // "The sale begins in"
    else
        OnKeyBack();
}

}  // namespace BlackFriday
