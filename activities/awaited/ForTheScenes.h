#pragma once
// What the city and the world map ask of events.

#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"

namespace MilitaryRankProvider {
inline void RefreshRewardTips() { Unbuilt(); }
}  // namespace MilitaryRankProvider

// The clouds over what the player hasn't seen yet of a war of single players.
class WorldMapSinglePVPCloudController {
public:
    void InitDatas() { Unbuilt(); }
    void InitVisualField() { Unbuilt(); }
    void AddOrUpdateCloudRenderByLogicPosition(RapidVector2Int logic) { Unbuilt(); }
    void RemoveCloudRenderByLogicPosition(RapidVector2Int logic) { Unbuilt(); }
};
