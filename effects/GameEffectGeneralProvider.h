#pragma once
// The player's own game effects: what the server grants directly, states that count while a status is active, buffs of
// the whole world. It answers the effect engine, and views that show effects, statuses and their ends.
// GameEffectStatuses.h has its statuses, GameEffectTexts.cpp how effects are shown.

#include <optional>
#include <unordered_map>

#include "effects/EffectValue.h"
#include "effects/GameEffectStatuses.h"
#include "engine/text/Format.h"

class BuffComputationSystem;
class KingdomManagerBuffInfo;
class SFSArray;
class SFSObject;
class WeatherDataProvider;

// An effect that counts only while its status is active, and only in a range of the main building's level.
struct StateEffect {
    int32_t value = 0;
    int32_t effectId = 0;  // GameEffect
    int32_t stateId = 0;
    int32_t minLv = 0;
    int32_t maxLv = 0;  // below 1: no range
};

class GameEffectGeneralProvider : public GameEffectStatuses {
public:
    explicit GameEffectGeneralProvider(BuffComputationSystem& system);

    // ---- server data ----
    void InitBuff(const SFSObject& data);  // from the login's reply; replaces everything known before
    void OnRecieveStatusPush(const SFSObject& data);
    void UpdateEffectDic(const SFSObject& effects);  // effect id -> value to add

    // ---- values ----
    EffectValue GetEffectValue(GameEffect effect) const;
    void AddEffectValue(GameEffect effect, float value, GESourceType source);      // on top of what it has
    void UpdateEffectValue(GameEffect effect, float value, GESourceType source);   // in place of that
    float GetEffectValueWithSource(GameEffect effect, GESourceType source) const;  // nobody calls it yet
    std::vector<EffectSource> GenerateEffectSourceList(GameEffect effect, int32_t containerIndex) const;
    int32_t GetEffectLeftTime(GameEffect effect) const;  // uses, not seconds
    // A research level changed: lists of effects and values, "1|2" and "10|20", of the old and the new level.
    void HandleScienceUpgrade(const std::string& oldEffects, const std::string& oldValues,
                              const std::string& newEffects, const std::string& newValues);

    // ---- states ----
    // Replaces the state of the same effect and status. Without `overrides`, it is only added to an effect without any
    // state.
    void AddEffectState(const StateEffect& state, bool overrides = true);
    void AddEffectState(const SFSObject& state);
    void ClearStatusInEffectStateMap(int32_t status);
    void AddStatusInEffectStateMap(int32_t status);  // what the status's row grants
    // When his skin changes: the states of the old one stay until a push brings new states.
    void AddReadyRemoveStateIds(std::vector<int32_t> statuses);

    // ---- buffs of the whole world, in the order of coming: their ids are those of their effects and statuses ----
    bool HasWorldBuff() const { return !mWorldBuffs.empty(); }
    int32_t GetWorldBuffCount() const { return static_cast<int32_t>(mWorldBuffs.size()); }
    int32_t GetWorldBuffId(int32_t index) const;  // -1: none
    void UpdateWorldBuff(int32_t index);          // forgets it if it has ended
    int32_t GetWorldBuffValue(int32_t id) const;
    int32_t GetWorldBuffMinLevel(int32_t id) const;
    int32_t GetWorldBuffMaxLevel(int32_t id) const;
    WeatherDataProvider& GetWeatherDataProvider() const { return *mWeather; }
    const Ref<KingdomManagerBuffInfo>& GetKingdomManagerBuffInfo() const { return mKingdomBuffs; }

    // ---- how effects are shown; empty for one that no table describes, and for a value of 0 or less ----
    std::string GetGameEffectIcon(GameEffect effect) const;
    std::string GetGameEffectName(GameEffect effect) const;
    std::string GetGameEffectShortName(GameEffect effect) const;
    std::string GetGameEffectNameWithValue(GameEffect effect, float value) const;
    std::string GetGameEffectNameAndValue(GameEffect effect, float value) const;  // always a percentage
    std::string GetGameEffectNameWithoutValue(GameEffect effect) const;           // only tests call it
    std::string GetEffectDisplayValue(GameEffect effect, float value) const;      // "5", "2.50%"
    template <class... Values>
    std::string GetGameEffectDesc(GameEffect effect, const Values&... values) const {
        const std::string text = Description(effect);
        return sizeof...(values) ? Format(text, values...) : text;
    }

private:
    struct GESource {
        GESourceType Type;
        int32_t Value;
    };
    using GESources = std::vector<GESource>;
    // All that one effect gets.
    struct Grants {
        float direct = 0;
        std::vector<StateEffect> states;   // in the order of coming
        std::optional<GESources> sources;  // of the direct value; only for effects that the login listed
    };

    void ResetEffect();
    void UpdateEffectStatus(const SFSObject& statuses);
    void InitEffectState(const SFSArray& states);
    void InitEffectSource(const SFSArray& sources);
    void InitWholeWorldBuff(const SFSObject& buffs);
    void InitWorldBuff(const SFSArray& buffs);
    void AddWorldBuff(int32_t id);
    static void UpdateEffectSource(Grants& grants, float value, GESourceType source, bool add);
    static void UpdateSource(GESources& sources, GESource changed, bool add);
    void ReplaceStates(const std::vector<StateEffect>& arrived);
    const StateEffect* WorldBuffOfLevel(int32_t id, bool anyLevelToo) const;
    int32_t BaseLevel() const;
    bool CountsNow(const StateEffect& state) const;
    std::string Description(GameEffect effect) const;

    BuffComputationSystem& mSystem;  // its owner
    Ref<WeatherDataProvider> mWeather;
    Ref<KingdomManagerBuffInfo> mKingdomBuffs;
    std::unordered_map<GameEffect, Grants> mEffects;
    std::vector<int32_t> mEndedStatuses;
    std::vector<int32_t> mWorldBuffs;
    std::unordered_map<int32_t, int32_t> mWorldBuffValues;
    std::unordered_map<int32_t, std::vector<StateEffect>> mWorldBuffLevels;
};

GameEffectGeneralProvider& GameEffects();
