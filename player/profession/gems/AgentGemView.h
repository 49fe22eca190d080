#pragma once
// The gems' page of a profession: three pieces of equipment with four slots each, and what the gems of one give.

#include "player/profession/gems/AgentGemControl.h"
#include "ui/core/UIObject.h"

class AgentGemSlotCell;
class PlayerAgentInfo;

class AgentGemView : public UIItem {
public:
    void ShowView();  // asks for his gems, and shows them when they have come

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowEffects(Ptr<Node> list, Ptr<Node> noTips, const std::vector<std::pair<GameEffect, float>>& effects);
    void OnClickEquip(int index);

    Ref<UIHotImage> mPoster;
    RefList<UIHotImage> mGemEquips;
    RefList<AgentGemSlotCell> mSlots;
    Ref<Node> mNoGemEffectHint, mGemEffects, mNoLinkEffectHint, mLinkEffects;
    int32_t mCurrentEquipIndex = 0;
    Ref<PlayerAgentInfo> mAgent;
};
