#pragma once
// The player's own game effects: what the server grants directly, states that count while a status is active, buffs of
// the whole world. It answers the effect engine, and views that show effects, statuses and their ends.

#include <map>

#include "effects/EffectValue.h"
#include "engine/core/Disposable.h"

class BuffComputationSystem;
class SFSArray;
class SFSObject;

// An effect that counts only while its status is active, and only in a range of the main building's level.
struct StateEffect {
    int32_t value = 0;
    int32_t effectId = 0;
    int32_t stateId = 0;
    int32_t minLv = 0, maxLv = 0;  // maxLv below 1: no range
};

class GameEffectGeneralProvider : public Counted {
public:
    static constexpr int32_t PLAYER_PROTECTED_TIME1 = 500000, PLAYER_PROTECTED_TIME6 = 500005;  // shields
    static constexpr int32_t NEW_PLAYER_PROTECTED = 500009;

    explicit GameEffectGeneralProvider(BuffComputationSystem& system) : system(system) {}

    // ---- server data ----
    void InitBuff(const SFSObject& data);  // the login's part; whatever was known before goes
    void AddPushHandlers(DisposableGroup& disposables);
    void OnRecieveStatusPush(const SFSObject& data);
    void UpdateEffectDic(const SFSObject& effects);      // effect id -> value
    void UpdateEffectStatus(const SFSObject& statuses);  // status id -> end in milliseconds

    // ---- values ----
    EffectValue GetEffectValue(GameEffect effect) const;
    void AddEffectValue(GameEffect effect, float value, GESourceType source);
    void UpdateEffectValue(GameEffect effect, float value, GESourceType source);
    float GetEffectValueWithSource(GameEffect effect, GESourceType source) const;
    std::vector<EffectSource> GenerateEffectSourceList(GameEffect effect) const;
    // A research level changed: lists of effects and values, "1|2" and "10|20", of the old and the new level.
    void HandleScienceUpgrade(const std::string& oldEffects, const std::string& oldValues,
                              const std::string& newEffects, const std::string& newValues);

    // ---- statuses: ends in world seconds ----
    void AddOrUpdateStatus(int32_t status, double end);
    double GetStatusEndTime(int32_t status) const;
    double GetProtectedStateEndTime() const;  // of the shield that lasts longest
    bool IsActivedStatus(int32_t status) const;
    void FinishStatus(int32_t status);
    void FinishStatus_AllPlayerProtected();

    // ---- states ----
    void AddEffectState_Direct(const StateEffect& state);
    void AddEffectState(const StateEffect& state);  // replaces the one of the same effect and status
    void AddEffectState(const SFSObject& state);
    void ClearStatusInEffectStateMap(int32_t status);
    void AddStatusInEffectStateMap(int32_t status);              // what the status's row grants
    void AddReadyRemoveStateIds(std::vector<int32_t> statuses);  // they go when the next push brings states

    // ---- buffs of the whole world, in the order of coming ----
    size_t GetWorldBuffCount() const { return worldBuffs.size(); }
    int32_t GetWorldBuffId(size_t index) const { return index < worldBuffs.size() ? worldBuffs[index] : -1; }
    void UpdateWorldBuff(size_t index);  // forgets it when it has ended
    int32_t GetWorldBuffValue(int32_t id) const;
    int32_t GetWorldBuffMinLevel(int32_t id) const;
    int32_t GetWorldBuffMaxLevel(int32_t id) const;

private:
    struct GESource {
        GESourceType Type;
        int32_t Value;
    };

    float Combine(GameEffect effect, float total, float value) const;
    void UpdateEffectSource(GameEffect effect, float value, GESourceType source, bool add);
    void InitEffectSource(const SFSArray& sources);
    void InitEffectState(const SFSArray& states, bool replace);
    void InitWholeWorldBuff(const SFSObject& buffs);
    void InitWorldBuff(const SFSArray& buffs);
    const StateEffect* WorldBuffOfLevel(int32_t id, bool anyLevelToo) const;
    void WarnOfShieldEnd();

    BuffComputationSystem& system;
    std::map<int32_t, float> totals;                     // by effect
    std::map<int32_t, std::vector<StateEffect>> states;  // by effect, in the order of coming
    std::map<int32_t, std::vector<GESource>> sources;    // by effect, only those that the login listed
    std::map<int32_t, double> statusEnds;
    std::vector<int32_t> readyRemoveStates;
    std::vector<int32_t> worldBuffs;
    std::map<int32_t, int32_t> worldBuffValues;
    std::map<int32_t, std::vector<StateEffect>> worldBuffLevels;
};
