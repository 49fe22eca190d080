/*
 * Shows the poster of a recruiting event with its remaining time, and leads from its button to the
 * matching pool in the recruiting window. Both the picture and the pool depend on IsForAllies.
 */
#include "activities/heroes/linkrecruit/ActivityLinkRecruitView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/heroes/linkrecruit/ActivityLinkRecruitActivity.h"
#include "heroes/recruit/HeroLotteryModels.h"
#include "heroes/recruit/HeroRecruitView.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"

namespace LinkRecruit {

ActivityLinkRecruitView::ActivityLinkRecruitView(Ptr<ActivityLinkRecruitActivity> activity) : mActivity(activity) {}

void ActivityLinkRecruitView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("m_scrollView/Viewport/Content/HotImage", mPoster);
    node("m_scrollView/Viewport/Content/mBtnJump", &ActivityLinkRecruitView::OnClickJump);
}

void ActivityLinkRecruitView::OnInitializeComponent() {
    // The allies keep the picture of the layout. Only the anniversary's poster depends on the
    // festival in Info.
    if (!mActivity->IsForAllies()) ShowFestivalPoster(*mPoster, mActivity->Info);
    mTime->SetGameActivity(mActivity);
    // ShowActivityView opens the page even before the event begins. After its end, PageAtEnd does the same.
    if (mActivity->State() == EnumActivityState::PendingStart) UIManager::BackToUIMain();
}

void ActivityLinkRecruitView::OnClickJump() {
    // The order matters: the open windows go first, then the jumper opens the recruiting window,
    // and only then can it be found on top.
    UIManager::BackToUIMain();
    HeroRecruitViewJumper().Goto();
    // If another window is on top, the cast gives nothing and the scrolling is left out.
    if (const auto recruiting = Cast<HeroRecruitView>(UIManager::GetTopActionBarView()))
        recruiting->ScrollTo(mActivity->IsForAllies() ? EnumHeroRecruitType::Link : EnumHeroRecruitType::Christmas2019);
}

}  // namespace LinkRecruit
