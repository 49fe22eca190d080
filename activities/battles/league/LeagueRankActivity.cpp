#include "activities/battles/league/LeagueRankActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/ui/layout/Layout.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "player/ranks/LeagueRankView.h"
#include "player/ranks/RankSystem.h"
#include "progression/tutorial/GuideProvider.h"

namespace League {

ACTIVITY_MAKER(LeagueRankActivity)

// It has no times of its own: the league counts by its sections.
void LeagueRankActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    ScheduleType = EnumActivitySchedule::ServerWithoutSchedule;
}

void LeagueRankActivity::SendLeagueRankInfoCommand(Callback<SFSObject> onDone) {
    Request("league.rank.info").Loading().Send(onDone);
}

Ref<UIItem> LeagueRankActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    const auto view = container.AddSubitemToNode<LeagueRankView>(parent);
    view->Root()->Get<VerticalLayout>()->Padding = {16, 16, 16, 12};  // the rankings' page has margins, this frame none
    const auto request = [view = view.Raw()] {
        Systems().Rank()->DataProvider->RequestLeagueRankInfoData({view, &LeagueRankView::SetData});
    };
    view->OnTimeUp = {view.Raw(), request};
    request();
    return view;
}

void LeagueRankActivity::TryStartLeagueGuide() {
    constexpr int32_t firstStep = 51002000;
    if (CanStartGuide())
        Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Guide_League_Rank, firstStep);
}

// The guide is shown only once, and not on the day on which he has put it off.
bool LeagueRankActivity::CanStartGuide() const {
    const Ptr<GuideSystem> guide = Systems().Guide();
    return !guide->IsInGuideProcess() && !PlayerPrefsHelper::GetLeagueRankGuide() &&
           TimeHelper::GetWorldTimestampInSec() >= PlayerPrefsHelper::LeagueRankTomorrow() &&
           State() == EnumActivityState::Open && BaseLevel() >= Tuning().RankingCfg.K3;  // rankings are unlocked
}

}  // namespace League
