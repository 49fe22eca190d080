/*
 * Fills an alert with the time away, its limit and the rewards, and tells the caller when it is
 * gone.
 */
#include "towerdefence/views/TDHangUpAlertView.h"

#include "foundation/utils/time/TimeHelper.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void TDHangUpAlertView::OnBind(Binder& node) {
    node("mTimeLb", mTimeAway);
    node("Content", mRewards);
    node("mHangUpTipsLb", mLimitHint);
    node("Widget/btn_Close", [this] { CloseAlert(); });
}

void TDHangUpAlertView::Open(const TDHangUpInfoModel& model, Callback<> closed) {
    const auto view = OpenAlert<TDHangUpAlertView>();
    // Only time that earned something is shown: after 10 hours with a limit of 8, it says 8.
    view->mTimeAway->SetText(
        TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(std::min(model.HangUpTime, model.HangUpMaxTime))));
    // "Your towers earn for up to {0} {0:hour|hours} without you."
    view->mLimitHint->SetText(Lang::GetString("td_hang_up_2", model.HangUpMaxTime / 3600));
    view->mRewards->SetRewards(model.Rewards, /*side=*/80, /*maxCount=*/5);
    // Tied to the view's disposal and not to the close button, so other ways of closing run it
    // too.
    view->Disposables().Add(Disposable(std::move(closed)));
}
