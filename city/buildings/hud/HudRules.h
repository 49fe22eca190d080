/*
 * Short helpers with which the tables state their conditions in one expression. They reach through
 * the global systems for the clock, the buildings and the server's switches, and Buildings()
 * dereferences its system unchecked, so that one must exist first.
 */
#pragma once
// Helpers for the tables of ring menus and bubbles.

#include "activities/framework/ActivityTypes.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace HudRules {

using enum EnumActivityEventType;

// Has<&KelSystemManager::Hero>: whether that system exists.
template <auto getter>
bool Has() {
    // Calls the getter given as a member pointer and tests only whether its result is set, so
    // nothing is dereferenced here.
    return bool((Systems().*getter)());
}

inline int64_t Now() { return TimeHelper::GetWorldTimestampInSec(); }
inline std::string GameDay() { return TimeHelper::GetGameDayTimeString(static_cast<double>(Now()), "yyyy-MM-dd"); }
inline BuildingSystem& Buildings() { return *Systems().Building(); }
inline SwitchModel& ServerSwitches() { return Tuning().Switch; }
inline bool IsAtRest(BuildingLogic& logic) { return logic.StateMgr.CurState() == EnumBuildingStates::Normal; }

void TellTrainingTime(int32_t seconds);  // for the air force's training
void OpenVote();

}  // namespace HudRules
