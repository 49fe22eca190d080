#pragma once
// A bunker of the battle league on the mini-map, with lines to the bunkers that it is connected to.

#include "engine/math/RapidVector2Int.h"
#include "ui/core/UIObject.h"

class MiniMapBattleLeagueItem : public UIItem {
public:
    void InitMiniMapItem(int64_t locationId, Callback<> onTap);

private:
    void OnBind(Binder& node) override;
    void ShowStatus();
    void DrawConnections(int32_t index);
    const Ref<Node>& LineTowards(RapidVector2Int offset) const;

    Ref<AdvancedImage> mBottom, mFlag;
    Ref<Node> mLeftUp, mLeftDown, mRightUp, mRightDown;
    int64_t mLocation = 0;
    Callback<> mOnTap;
};
