/*
 * Fills a table with one row per entry of the event's Rewards and turns a confirmed press into a
 * request for that reward. Showing the tab only sends the request for the panel; the rows are
 * drawn when RewardsChanged fires, so each such signal redraws them.
 */
#include "activities/games/ghostrichman/ActivityGhostRichmanRewardView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanDialogs.h"
#include "ui/ViewParts.h"

namespace GhostRichman {

ActivityGhostRichmanRewardView::ActivityGhostRichmanRewardView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanRewardView::OnBind(Binder& node) { node("mTabView", mOffers); }

void ActivityGhostRichmanRewardView::OnInitializeComponent() {
    mActivity->RewardsChanged.Subscribe({this, &ActivityGhostRichmanRewardView::RefreshView}).AddTo(Disposables());
}

void ActivityGhostRichmanRewardView::OnShow() { mActivity->CmdGetRewardPanel(); }

void ActivityGhostRichmanRewardView::RefreshView() {
    ShowRows<ExchangeRow>(mOffers, mActivity->Rewards, [this](ExchangeRow& row, const auto& reward) {
        const auto exchange = [event = mActivity.Raw(), id = reward->Id] { event->CmdGetReward(id); };
        // The exchange holds a bare pointer to the event, so the dialog's callback is paired with
        // the event and not with this view.
        const auto ask = [event = mActivity, exchange, reward] {
            // "Do you want to exchange {0} for {1}?"
            UIManager::CreateConfirmAlert(ExchangeQuestion("jika_39", {{reward, 1}}), {event, exchange});
        };
        // The choice is saved first, then the red point is refreshed.
        const auto onChecked = [event = mActivity.Raw(), reward] {
            reward->SaveNeedTips();
            event->RefreshRedPoint();
        };
        row.Binding(reward, {this, ask}, {mActivity, onChecked});
        row.MakeButtonBlue();
    });
}

}  // namespace GhostRichman
