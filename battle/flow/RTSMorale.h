#pragma once
// Morale: the points that skills cost.

#include "engine/reactive/ReactiveProperty.h"
#include "scene/properties/processes/ProcessProperty.h"

class RTSBattleLayer;

enum class EnumMoraleRecoverMode { None = 0, Normal = 1, Rush = 2 };

class RTSMorale : public Counted {
public:
    static constexpr float MAX_RTS_MP = 999999;

    ReactiveProperty<float> MoraleShowValue{0};  // the current morale
    ReactiveProperty<float> mCutMorale{0};       // makes skills cheaper; 0.5: costs are divided by 1.5
    float InitMoraleValue = 0;                   // at the start, with his bonuses

    // Despite their names: the current morale.
    float MorlaeSecNum() const { return MoraleShowValue.Value(); }
    void SetMorlaeSecNum(float value) { MoraleShowValue.SetValue(value); }

    int32_t GetMoraleByOrigin(int32_t cost) const;  // what a listed cost really is
    bool HasEnoughCost(int32_t cost) const { return MorlaeSecNum() >= cost; }
    bool CheckMorale(int32_t cost) const { return cost >= 1 && HasEnoughCost(cost); }
    bool UseMorale(int32_t cost);  // false, and nothing is taken, if there is too little or the cost is 0
    void AddMorale(int32_t amount);
    void SetCutMorale(float cut) { mCutMorale.SetValue(cut); }

    // ---- what the next battle begins with ----
    static int32_t AtStart(int32_t additional);                                // with his buffs
    void SetAdditionalMorale(int32_t amount) { mAdditionalMorale += amount; }  // on top of earlier ones, before buffs
    void SetExternalMorale(int32_t value) { mExternalMorale = value; }         // in place of all that; 0: none
    void ClearAdditionalMorale() { mExternalMorale = mAdditionalMorale = 0; }  // before each battle sets its own

    // ---- over time ----

    // Battles begin with both speeds at 0, and nobody sets them yet: morale doesn't recover by itself.
    void SetRecoverNormalSpeed(float perSecond) { mNormalPerSecond = perSecond; }
    void SetRecoverRushSpeed(float perSecond) { mRushPerSecond = perSecond; }
    EnumMoraleRecoverMode RecoverMode() const { return mRecoverMode; }
    void ChangeRecoverMode(EnumMoraleRecoverMode mode);

    void SetBattleLayer(RTSBattleLayer* layer) { mBattleLayer = layer; }
    void StartMoraleTick();
    void ClearOnExiting();
    void ClearOnLeave();

private:
    void InitValues();
    Routine Recover();
    float RecoverSpeed() const;  // points a second
    void AddRecovered();

    RTSBattleLayer* mBattleLayer = nullptr;
    Ref<ProcessWithKeyProperty> mProcess = Make<ProcessWithKeyProperty>();
    int32_t mExternalMorale = 0, mAdditionalMorale = 0;
    EnumMoraleRecoverMode mRecoverMode = EnumMoraleRecoverMode::Normal;
    float mNormalPerSecond = 1, mRushPerSecond = 0;  // until the first battle begins
    double mLastRecoverTime = 0;
};
