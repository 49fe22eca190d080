#pragma once
// The base class for data that a battle's layer keeps for all its units. A container is created once and emptied
// between battles.

#include "scene/properties/processes/BindSetProperty.h"

class RTSBattleLayer;

class BattleContainer : public Counted, public ISubsetInterface {
public:
    RTSBattleLayer* BattleLayer = nullptr;

    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnExiting() override {}
    void ClearOnLeave() override {
        BattleLayer = nullptr;
        ClearOnExiting();
    }
};
