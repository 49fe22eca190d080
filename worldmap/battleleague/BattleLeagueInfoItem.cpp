#include "worldmap/battleleague/BattleLeagueInfoItem.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

bool BattleLeagueInfoItem::VisibleCondition() const { return Systems().Session()->User().IsBattleLeague(); }

void BattleLeagueInfoItem::OnBind(Binder& node) {
    node("Texts/Time", mTime);
    node("Exit", [] {
        UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_83"), [] {  // "Leave the league's map? Your city..."
            Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(/*serverId=*/0, {},
                                                                                     EnumCrossServerType::BattleLeague);
        });
    });
}

// Counts down to the battle's beginning, and from then on to its end.
void BattleLeagueInfoItem::CountDown() {
    const BattleLeagueDataProvider& league = Systems().Player()->BattleLeagueDataProvider;
    if (league.IsBattleLeagueReadyTime()) {
        mTime->Pattern = Lang::GetString("season_pvp_44");  // "Begins in {0}"
        // In the second after it, the battle has begun.
        mTime->Until(league.ReadyTime + 1, {this, &BattleLeagueInfoItem::CountDown});
    } else {
        mTime->Pattern = Lang::GetString(Lang::TimeLeftBefore) + "{0}";
        mTime->Until(league.EndTime);
    }
}
