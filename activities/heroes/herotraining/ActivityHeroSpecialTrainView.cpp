/*
 * Builds the tab bar from one table and puts the page of the selected tab into its node. The table
 * gives each tab its node, title key and flag in Info, so that binding, titles and the choice of
 * the first tab run over the same rows. Selecting a tab, also the first one, goes through
 * OnTabChanged, which creates the page or resets it.
 */
#include "activities/heroes/herotraining/ActivityHeroSpecialTrainView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroexchange/ActivityHeroUpgradeQualityView.h"
#include "activities/heroes/herotraining/ActivityHeroEvolveView.h"
#include "activities/heroes/herotraining/ActivityHeroLevelUpView.h"
#include "ui/ViewParts.h"

namespace HeroTraining {

namespace {

struct TrainingTab {
    const char *Page, *Title;
    // A pointer to a member, as the table is constexpr and the flag is read later from the event's
    // current Info.
    bool ActivityHeroSpecialTrainCom::* IsOpen;
};

// In the order of ActivityHeroSpecialTrainView::Tab.
constexpr TrainingTab trainingTabs[] = {
    {"Center/mNodeStarUp", "hero_star_up_name", &ActivityHeroSpecialTrainCom::StarUpOpen},
    {"Center/mNodeRebirth", "hero_rebirth_name", &ActivityHeroSpecialTrainCom::QualityUpOpen},
    {"Center/mNodeLevelUp", "165271", &ActivityHeroSpecialTrainCom::LevelUpOpen},  // "Train"
};

}  // namespace

ActivityHeroSpecialTrainView::ActivityHeroSpecialTrainView() : mActivity(GetActivity<HeroSpecialTrainActivity>()) {}

void ActivityHeroSpecialTrainView::OnBind(Binder& node) {
    node("Top/mNodeTime", mTime)("Top/mTopTab", mTopTab);
    for (int32_t tab = 0; tab < TabCount; ++tab) node(trainingTabs[tab].Page, mPages[tab]);
}

void ActivityHeroSpecialTrainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity, mActivity->IsOnSchedule() ? "" : Lang::GetString(165277));  // "Always open"
    std::vector<std::string> titles;
    for (const TrainingTab& tab : trainingTabs) titles.push_back(Lang::GetString(tab.Title));
    mTopTab->InitTabs(titles);
    const auto isOpen = [this](const TrainingTab& tab) { return mActivity->Info.*tab.IsOpen; };
    for (int32_t tab = 0; tab < TabCount; ++tab) mTopTab->SetTabActive(tab, isOpen(trainingTabs[tab]));
    // Added before Select below, so that the first selection finds its listener.
    mTopTab->onTabChanged.AddListener({this, &ActivityHeroSpecialTrainView::OnTabChanged});
    const auto first = std::ranges::find_if(trainingTabs, isOpen);  // if none is open, the rebirth is shown
    // The distance from the table's start is the tab's index: with just the level open, first is
    // the third row, which gives 2, LevelUp.
    mTopTab->Select(first == std::end(trainingTabs) ? QualityUp : static_cast<int32_t>(first - trainingTabs),
                    /*force=*/true);
    mTopTab->SetActive(std::ranges::count_if(trainingTabs, isOpen) > 1);
}

// A tab is created when it is first opened, and reset each time it is opened again.
template <class VIEW>
void ActivityHeroSpecialTrainView::ShowTab(Ref<VIEW>& view, Ptr<Node> node) {
    if (view)
        view->ResetInitView();
    else
        view = AddSubitemToNode<VIEW>(node);
}

void ActivityHeroSpecialTrainView::OnTabChanged(int32_t tab) {
    // The page's node is made active before ShowTab fills it, and the other two are hidden.
    for (int32_t each = 0; each < TabCount; ++each) mPages[each]->SetActive(each == tab);
    if (tab == StarUp) ShowTab(mHeroEvolveView, mPages[tab]);
    if (tab == QualityUp) ShowTab(mHeroUpgradeQualityView, mPages[tab]);
    if (tab == LevelUp) ShowTab(mHeroLevelUpView, mPages[tab]);
}

}  // namespace HeroTraining
