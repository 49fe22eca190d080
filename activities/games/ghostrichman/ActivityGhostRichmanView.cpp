/*
 * Builds the page, forwards the event's signals to the tab control and shows the view of the
 * selected tab. The event's object is the shared state: it wants a tab through TabWanted and
 * lights two red points, and this page only passes that on. OnTabChanged then switches the three
 * child views on or off.
 */
#include "activities/games/ghostrichman/ActivityGhostRichmanView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanDialogs.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanExchangeView.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanGameView.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanRewardView.h"
#include "ui/ViewParts.h"

namespace GhostRichman {

ActivityGhostRichmanView::ActivityGhostRichmanView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTabNode", mTabs)("mContent/mGame", mGameView);
    node("mContent/mExchange", mExchangeView)("mContent/mReward", mRewardView);
}

void ActivityGhostRichmanView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Board", "Offers", "Rewards"
    mTabs->InitTabs({Lang::GetString("jika_1"), Lang::GetString("jika_2"), Lang::GetString("jika_3")});
    mTabs->onTabChanged.AddListener({this, &ActivityGhostRichmanView::OnTabChanged});
    mActivity->TabWanted.Subscribe({this, [this](int32_t index) { mTabs->Select(index); }}).AddTo(Disposables());
    mActivity->OneTabTip.Subscribe({this, [this](bool on) { mTabs->SetRedPoint(BoardTab, on); }}).AddTo(Disposables());
    mActivity->ThreeTabTip.Subscribe({this, [this](bool on) { mTabs->SetRedPoint(RewardsTab, on); }})
        .AddTo(Disposables());
    // The refresh is bound to the event, while the subscription itself ends with this page's
    // Disposables.
    AskEachDay(*mActivity, {mActivity, &ActivityGhostRichman::RefreshSoon}).AddTo(Disposables());
    // Both panels are requested as soon as the page is built, whichever tab is selected.
    mActivity->CmdGetTaskPanel();
    mActivity->CmdGetRewardPanel();
}

void ActivityGhostRichmanView::OnTabChanged(int32_t index) {
    // This check belongs to the offers tab alone and runs before its view is activated.
    if (index == OffersTab) ActivityGhostRichmanExchangeView::CheckAlliance();
    // Each view compares the index with its own tab, so no two of them are active together.
    mGameView->SetActive(index == BoardTab);
    mExchangeView->SetActive(index == OffersTab);
    mRewardView->SetActive(index == RewardsTab);
}

}  // namespace GhostRichman
