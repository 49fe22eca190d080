/*
 * Puts the monthly and the deluxe sign-in on one page. Each part gets its view only if it is
 * available, and the tab bar shows only if both are. The deluxe activity's red tip drives the dot
 * on its tab, but only while the player is looking at the other part.
 */
#include "activities/tasks/monthcheckin/ActivityMonthCheckInMainView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/monthcheckin/DeluxeCheckInActivity.h"
#include "activities/tasks/monthcheckin/DeluxeCheckInView.h"
#include "activities/tasks/monthcheckin/MonthCheckInView.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"

namespace MonthCheckIn {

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
    // With a single part there is nothing to switch, and ShowTab below selects it without the bar.
    mTopTab->SetActive(hasMonth && hasDeluxe);
    if (hasMonth) AddSubitemToNode<MonthCheckInView>(mMonthPart);
    if (hasDeluxe) {
        AddSubitemToNode<DeluxeCheckInView>(mDeluxePart);
        // A tip that comes while the deluxe part is open sets no dot, since the player already
        // sees that part. This also clears the dot when the tip goes off.
        const auto showDot = [this](bool on) { mTopTab->SetRedPoint(Deluxe, on && mTopTab->SelectedIndex() == Month); };
        // Stays inside this branch, because the activity is used without a null check.
        GetActivity<DeluxeCheckInActivity>()->Info.ShowRedTip.Subscribe({this, showDot}).AddTo(Disposables());
    }
    ShowTab(hasMonth ? Month : Deluxe);
}

void ActivityMonthCheckInMainView::ShowTab(int32_t tab) {
    mMonthPart->SetActive(tab == Month);
    mDeluxePart->SetActive(tab == Deluxe);
    // Opening the part clears only the dot on the tab. ShowRedTip keeps its value, so its next
    // notification can bring the dot back once the monthly part is selected.
    if (tab == Deluxe) mTopTab->SetRedPoint(Deluxe, false);
}

}  // namespace MonthCheckIn
