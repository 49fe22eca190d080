/*
 * Keeps the morale that is spent during a battle and regrows up to MAX_RTS_MP. StartMoraleTick()
 * sets the first value and starts a routine that adds the regrowth about once a second, until the
 * referee says that the battle is over or the layer is gone.
 */
#include "battle/flow/RTSMorale.h"

#include <algorithm>
#include <cmath>

#include "app/KelSystemManager.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"

namespace {

constexpr int32_t baseMorale = 60;
constexpr int32_t recoverProcess = 0;

}  // namespace

// Rounds up, so a cut never makes a cost above 0 free: with a cut of 0.25, a cost of 9 becomes 9 /
// 1.25 = 7.2, thus 8.
int32_t RTSMorale::GetMoraleByOrigin(int32_t cost) const {
    return Truncate32(std::ceil(static_cast<float>(cost) / (1 + mCutMorale.Value())));
}

// All or nothing: a refused cost leaves the morale as it is.
bool RTSMorale::UseMorale(int32_t cost) {
    if (!CheckMorale(cost)) return false;
    SetMorlaeSecNum(MorlaeSecNum() - static_cast<float>(cost));
    return true;
}

void RTSMorale::AddMorale(int32_t amount) {
    SetMorlaeSecNum(std::min(MorlaeSecNum() + static_cast<float>(amount), MAX_RTS_MP));
}

// ---- the start ----

int32_t RTSMorale::AtStart(int32_t additional) {
    Ptr<BuffComputationSystem> buffs = HasSystems() ? Systems().BuffComputation() : nullptr;
    // Additional morale is added before the bonus: with 10 more, the attribute is applied to 70.
    // Without the systems the start is 0.
    return buffs ? buffs->GetAttributeValue(AttributeType::RTS_Fight_Energy, baseMorale + additional) : 0;
}

void RTSMorale::InitValues() {
    InitMoraleValue = static_cast<float>(AtStart(mAdditionalMorale));
    // An external value replaces the current morale only; InitMoraleValue keeps the computed
    // start.
    SetMorlaeSecNum(mExternalMorale > 0 ? static_cast<float>(mExternalMorale) : InitMoraleValue);
    // Nothing regrows until a speed is set, which must happen after this.
    mNormalPerSecond = mRushPerSecond = 0;
}

void RTSMorale::StartMoraleTick() {
    InitValues();
    if (mBattleLayer)
        mProcess->SetProcessAndCall(mBattleLayer->GetRoutine(), recoverProcess, Recover(), /*removeLast=*/true);
}

// ---- over time ----

Routine RTSMorale::Recover() {
    while (mBattleLayer) {
        mLastRecoverTime = Clock::RealTime();
        if (!mBattleLayer->BattleMapArrangement->Referee->InBattle()) co_return;
        co_await RoutineWaitfor::OneSecond;
        AddRecovered();
    }
}

float RTSMorale::RecoverSpeed() const {
    switch (mRecoverMode) {
        case EnumMoraleRecoverMode::Rush: return mRushPerSecond;
        case EnumMoraleRecoverMode::Normal: return mNormalPerSecond;
        default: return 0;
    }
}

void RTSMorale::AddRecovered() {
    const float speed = RecoverSpeed();
    if (speed == 0) return;
    // Uses the time that really passed: 1.5 seconds at a speed of 2 add 3.
    const auto elapsed = static_cast<float>(Clock::RealTime() - mLastRecoverTime);
    SetMorlaeSecNum(std::min(MorlaeSecNum() + elapsed * speed, MAX_RTS_MP));
}

void RTSMorale::ChangeRecoverMode(EnumMoraleRecoverMode mode) {
    if (mode == mRecoverMode) return;
    mRecoverMode = mode;
    AddRecovered();
    // Without this, the running tick would count the time before the change again.
    mLastRecoverTime = Clock::RealTime();
}

// ---- its end ----

void RTSMorale::ClearOnExiting() {
    // Stopped first, so that no tick adds morale after it is set to 0.
    mProcess->Clear();
    SetMorlaeSecNum(0);
    SetCutMorale(0);
    mNormalPerSecond = mRushPerSecond = 0;
}

void RTSMorale::ClearOnLeave() {
    mAdditionalMorale = 0;
    mBattleLayer = nullptr;
    ClearOnExiting();
}
