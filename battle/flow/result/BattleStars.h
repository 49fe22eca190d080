#pragma once
// Some battles give stars, one for each condition that he meets.

#include <map>
#include <string>
#include <vector>

#include "engine/core/Ref.h"

class RTSBattleLayer;

enum class BattleStarEventType { None = 0, ConsumeTime = 1, SelfTroopsAlive = 2, BattleResult = 3 };

// Published for each condition when they are checked, once a second.
struct BattleStarNotify {
    BattleStarEventType EventType;
    bool StarCondition;
};

// A condition for a star.
struct IBattleStarEvent {
    BattleStarEventType EventType;
    float Target;  // seconds, or heroes

    std::string GetDesc() const;
};

class BattleStarContainer : public Counted {
public:
    // Called by whoever starts the battle, before it is entered. Unregistered values are 0.
    void RegistorConditionValue(BattleStarEventType type, float value) { mConditionValues[type] = value; }
    float GetConditionValue(BattleStarEventType type) const;

    void OnInitialize();
    int32_t CheckStarEvent() const;  // the number of conditions met
    const IBattleStarEvent* GetBattleStarEvent(BattleStarEventType type) const;

    void SetBattleLayer(RTSBattleLayer* layer) { mBattleLayer = layer; }
    void ClearOnExiting();

private:
    bool IsMet(const IBattleStarEvent& event) const;

    RTSBattleLayer* mBattleLayer = nullptr;
    std::vector<IBattleStarEvent> mStarEvents;
    std::map<BattleStarEventType, float> mConditionValues;
};
