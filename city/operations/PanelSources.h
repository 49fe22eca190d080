#pragma once
// The data from the rest of the game that panels need. Don't include it in headers.

#include "app/KelSystemManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"

namespace Panels {

// The order in which all panels list them.
constexpr EnumWorldResourceType BasicResources[] = {EnumWorldResourceType::Wood, EnumWorldResourceType::Food,
                                                    EnumWorldResourceType::Iron, EnumWorldResourceType::Stone};

inline int32_t Now() { return TimeHelper::GetWorldTimestampInSec(); }
inline int64_t Stock(EnumWorldResourceType type) { return Resources().GetCurResourceByType(type); }
inline BuffComputationSystem& Effects() { return *Systems().BuffComputation(); }

}  // namespace Panels
