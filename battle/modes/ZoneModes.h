#pragma once
// What the campaign's map keeps of its modes, and shows at their places.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/BattleGameTypes.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "battle/modes/RTSBossAttackView.h"
#include "battle/modes/RTSGVEGameLevelsContainer.h"
#include "battle/modes/RTSGVEViews.h"
#include "engine/core/Unbuilt.h"

class Node;
class UIItem;

// ---- strike-back ----

struct StrikeBackLevelData : JointLevelData {
    int32_t max = 0;  // sweeps of it in all
};

class RTSStrikeBackContainer : public ZoneContainer {
public:
    int32_t UnLockLv = 0, Floor = -1, CurSweepNums = 0;
    void Parse(const SFSObject& activity) { Unbuilt(); }
    int32_t ActivityTimeLeft() const { return Unbuilt(); }  // seconds
    Ptr<StrikeBackLevelData> GetGameLevelData(int32_t pos) const { return Unbuilt(); }
    bool IsShowBubble() const { return Unbuilt(); }
};
struct CounterattackNodeLevelHud {
    static Ref<UIItem> Follow(Ptr<Node> point) { return Unbuilt(); }  // and launches it
};
struct CounterattackStateHud {
    static Ref<UIItem> Follow(Ptr<Node> point, const Callback<>& onClick) { return Unbuilt(); }  // 5 below it
};
