#pragma once
// The alert before a move that has a row in CrossServerSpec.cpp: its purpose, the item that it costs, and how long it
// is possible. Before a raid or the war of the camps, a new player reads that his time to settle elsewhere ends soon.

#include "engine/math/RapidVector2Int.h"
#include "ui/alerts/UIAlertBody.h"
#include "worldmap/kingdom/CrossServerSpec.h"

class CrossKingdomThreeHourTele : public UIAlertBody {
public:
    static void Open(EnumCrossServerType type, int32_t serverId, RapidVector2Int logicPosition);

private:
    void OnBind(Binder& node) override;
    void ShowMove();
    void ShowTimeLeft();
    void OnClickGo();

    EnumCrossServerType mCrossServerType{};
    int32_t mTargetServerId = 0;
    RapidVector2Int mTargetLogicPosition;
    Ref<Node> mItemPlace;
    Ref<StyledText> mTitleText, mDescriptionText, mWarningText;
};
