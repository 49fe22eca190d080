#include "worldmap/battleleague/BattleLeagueInfoItem.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

bool BattleLeagueInfoItem::VisibleCondition() const { return User().IsBattleLeague(); }

void BattleLeagueInfoItem::OnBind(Binder& node) {
    node("Texts/Time", mTime);
    node("Exit", [] {
        UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_83"), [] {  // "Leave the league's map? Your city..."
            // The request that led here leads home, too: it names no server and no place.
            Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(/*serverId=*/0, {},
                                                                                     EnumCrossServerType::BattleLeague);
        });
    });
}

void BattleLeagueInfoItem::OnInitializeComponent() {
    Timer::Every(1, {this, &BattleLeagueInfoItem::CountDown}).AddTo(Disposables());
    CountDown();
}

// To the battle's beginning, and from then on to its end. The main screen may stay the same from one battlefield to the
// next, and so may this panel.
void BattleLeagueInfoItem::CountDown() {
    if (!VisibleCondition()) return;
    const BattleLeagueDataProvider& league = Systems().Player()->BattleLeagueDataProvider;
    const bool isReadyTime = league.IsBattleLeagueReadyTime();
    // "Begins in {0}"
    mTime->Pattern = isReadyTime ? Lang::GetString("season_pvp_44") : Lang::GetString(Lang::TimeLeftBefore) + "{0}";
    mTime->Until(isReadyTime ? league.ReadyTime : league.EndTime);
}
