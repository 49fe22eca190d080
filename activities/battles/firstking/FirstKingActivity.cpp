#include "activities/battles/firstking/FirstKingActivity.h"

#include "activities/battles/firstking/ActivityFirstKingView.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSpec.h"

namespace FirstKing {

ACTIVITY_MAKER(FirstKingActivity, ActivityFirstKingView)

void ActivityFirstKingDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    if (data.ContainsKey("sra")) Reward = RewardItemFactory::Parse2RewardList(data.GetSFSArray("sra"));
}

// Its schedule keeps it open whatever its times are. Before the start that is right, as its page counts down to it, but
// not after the end, if it has one.
EnumActivityState FirstKingActivity::GetCustomizedState() {
    const bool isOver = Info.EndTime > 0 && Info.EndTime <= mCurrentTimeSecondsOnTick;
    return isOver ? EnumActivityState::End : GameActivity::GetCustomizedState();
}

void FirstKingActivity::GoToThrone() {
    constexpr RapidVector2Int throne{WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y};
    UIManager::BackToUIMain();
    PresentKingdomJumper(WorldMapSpec::LogicPositionToLocationId(throne)).Goto();
}

}  // namespace FirstKing
