/*
 * Shows what is left of the Christmas privilege and offers its packs. Opening the view starts a
 * refresh each second, which rewrites the remaining time and leads back to the main screen once it
 * has run out. Both timers are tied to the view's disposables.
 */
#include "effects/status/views/Christmas2018PrivilegeView.h"

#include "app/localization/TimeTexts.h"
#include "engine/time/Timer.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"

namespace {

const Christmas2018Privilege& ChristmasPrivilege() { return Tuning().christmas2018Privilege; }

}  // namespace

void Christmas2018PrivilegeView::Open() {
    UIManager::CreateActionBarView<Christmas2018PrivilegeView>(ViewLayer::ActionBarView,
                                                               /*isFullScreen=*/true);
}

void Christmas2018PrivilegeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("christmas2018_collect_privilege_name"));
}

void Christmas2018PrivilegeView::OnBind(Binder& node) {
    node("m_lblDesc2", mPrivilegeTimeLeft);
    // The numbers are part of the node names, as in "m_node5/m_btnBuy". All three buttons open the
    // same offer.
    for (int privilege : {1, 5, 2})  // in the order of the page
        node(Format("m_node{0}/m_btnBuy", privilege), mBuyButtons.emplace_back(),
             [] { PackOffers::Show(EnumIAPResType::Christmas2018_Gift); });
}

void Christmas2018PrivilegeView::OnInitializeComponent() {
    // Decided once on opening; the end of the privilege needs no update here, since RefreshTime
    // then leaves the view.
    for (const Ref<StyledButton>& button : mBuyButtons) button->SetInteractable(ChristmasPrivilege().IsActive());
    const Callback<> refresh(this, &Christmas2018PrivilegeView::RefreshTime);
    Timer::Every(1, refresh).AddTo(Disposables());
    Timer::EndOfFrame(refresh).AddTo(Disposables());  // after it has opened, as it may have to close at once
}

void Christmas2018PrivilegeView::RefreshTime() {
    const int32_t secondsLeft = ChristmasPrivilege().EndTime - TimeHelper::GetWorldTimestampInSec();
    // Zero already counts as ended, so a time of 0 is never written.
    if (secondsLeft <= 0) return UIManager::BackToUIMain();
    mPrivilegeTimeLeft->SetText(Lang::GetString("privilege_buff_end_time") +
                                TimeHelper::FormatDisplayTimeInSec(secondsLeft));
}
