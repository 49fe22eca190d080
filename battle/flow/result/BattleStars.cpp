/*
 * Keeps the star conditions of a battle against an enemy and judges them by the battle's current
 * state. OnInitialize copies the registered values into three events, so values registered later
 * have no effect until it runs again. CheckStarEvent then judges each event, publishes the outcome
 * and counts the stars. Other kinds of battle have no events and so get zero stars.
 */
#include "battle/flow/result/BattleStars.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"

using Event = BattleStarEventType;

std::string IBattleStarEvent::GetDesc() const {
    switch (EventType) {
        // "Win within {0} {0:second|seconds}"
        case Event::ConsumeTime: return Lang::GetString("brick_tower_16", Target);
        // "Keep at least {0} {0:hero|heroes} standing"
        case Event::SelfTroopsAlive: return Lang::GetString("brick_tower_17", Truncate32(Target));
        case Event::BattleResult: return Lang::GetString("brick_tower_15");  // "Win the battle"
        default: return "";
    }
}

float BattleStarContainer::GetConditionValue(Event type) const {
    const auto found = mConditionValues.find(type);
    // A value that was never registered counts as 0; for SelfTroopsAlive that is met even with no
    // hero standing.
    return found == mConditionValues.end() ? 0 : found->second;
}

void BattleStarContainer::OnInitialize() {
    // Cleared before the early return, so that no stars of an earlier battle remain in a battle
    // without any.
    mStarEvents.clear();
    if (!mBattleLayer || mBattleLayer->PreparationData().GameType != EnumRTSGameType::RTS_Enemy_Battle) return;
    for (Event type : {Event::ConsumeTime, Event::SelfTroopsAlive, Event::BattleResult})
        mStarEvents.push_back({type, GetConditionValue(type)});
}

bool BattleStarContainer::IsMet(const IBattleStarEvent& event) const {
    const BattleMapArrangement& arrangement = *mBattleLayer->BattleMapArrangement;
    switch (event.EventType) {
        case Event::ConsumeTime:
            // Time used is the full time minus the rest, and the limit itself still counts: with
            // 180 in full, 120 left and a target of 60, the star is met.
            return static_cast<float>(RTSReferee::BATTLE_LEFT_TIME -
                                      arrangement.Referee->BattleRemainingTime.Value()) <= event.Target;
        case Event::SelfTroopsAlive: {
            int32_t standing = 0;
            mBattleLayer->VirtualHeroSubsets->Foreach(
                [&standing](RTSVirtualHeroEntity& hero) { standing += !hero.IsAllDead(); });
            // The target is cut to a whole number, as in its description: 2.9 asks for 2 heroes.
            return standing >= Truncate32(event.Target);
        }
        // It counts until the result has been sent, so a lost battle reports this star, too. Game servers count only
        // the stars of victories.
        default: return !arrangement.BattleOver->IsSendBattleResult || arrangement.BattleOver->IsWin;
    }
}

int32_t BattleStarContainer::CheckStarEvent() const {
    int32_t met = 0;
    for (const IBattleStarEvent& event : mStarEvents) {
        const bool isMet = IsMet(event);
        met += isMet;
        // Published for missed stars as well, and again at every call, so listeners must cope with
        // repeats.
        MessageBroker::Publish(BattleStarNotify{event.EventType, isMet});
    }
    return met;
}

const IBattleStarEvent* BattleStarContainer::GetBattleStarEvent(Event type) const {
    const auto found = std::ranges::find(mStarEvents, type, &IBattleStarEvent::EventType);
    // Points into the list, so it must not be kept beyond the next OnInitialize or ClearOnExiting.
    return found == mStarEvents.end() ? nullptr : &*found;
}

// The values stay: if he begins the next battle from this one, they are registered already.
void BattleStarContainer::ClearOnExiting() { mStarEvents.clear(); }
