#include "effects/GameEffectGeneralProvider.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "config/PresentationTables.h"
#include "config/KingdomTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "net/SFSClientAgent.h"
#include "net/SFSObject.h"

namespace {

// Values of the world's buffs also come with the login's states, under these status ids.
bool IsWorldBuffStatus(int32_t id) {
    constexpr std::pair<int32_t, int32_t> others[] = {{502607, 502616}, {502625, 502715}, {502720, 502729}};
    if (id < 502603) return false;
    return std::none_of(std::begin(others), std::end(others), [&](auto& o) { return id >= o.first && id <= o.second; });
}

// Calls the action with each key that is an id.
template <class Action>
void ForEachId(const SFSObject& data, Action&& action) {
    for (const SFSValue& each : data) {
        if (auto id = ParseNumber<int32_t>(each.Key())) action(*id, each);
    }
}

// Calls the action with each element that is an object; any other is skipped and logged.
template <class Action>
void ForEachObject(const SFSArray& list, const char* what, Action&& action) {
    for (const SFSValue& each : list) Guard(what, [&] { action(each.As<SFSObject>()); });
}

double Seconds(int64_t milliseconds) { return static_cast<double>(milliseconds / 1000); }

}  // namespace

// ---- server data ----

void GameEffectGeneralProvider::InitBuff(const SFSObject& data) {
    if (!data.ContainsKey("effect")) return;  // no part of ours: what is known stays
    totals.clear();
    states.clear();
    sources.clear();
    statusEnds.clear();
    worldBuffs.clear();
    worldBuffValues.clear();
    worldBuffLevels.clear();

    UpdateEffectDic(data.GetSFSObject("effect"));
    if (data.ContainsKey("effectState")) UpdateEffectStatus(data.GetSFSObject("effectState"));
    if (data.ContainsKey("status")) InitEffectState(data.GetSFSArray("status"), false);
    if (data.ContainsKey("e_a")) InitEffectSource(data.GetSFSArray("e_a"));
    if (data.ContainsKey("wholeWorldBuff")) InitWholeWorldBuff(data.GetSFSObject("wholeWorldBuff"));
    if (data.ContainsKey("world_buff_info")) InitWorldBuff(data.GetSFSArray("world_buff_info"));
}

void GameEffectGeneralProvider::AddPushHandlers(DisposableGroup& disposables) {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("status.push", {this, &GameEffectGeneralProvider::OnRecieveStatusPush})
        .AddTo(disposables);
}

// A state that arrives again replaces the one of an earlier message; several of one message all count.
void GameEffectGeneralProvider::OnRecieveStatusPush(const SFSObject& data) {
    if (data.ContainsKey("effectState")) UpdateEffectStatus(data.GetSFSObject("effectState"));
    if (!data.ContainsKey("status")) return;
    for (int32_t status : std::exchange(readyRemoveStates, {})) ClearStatusInEffectStateMap(status);
    InitEffectState(data.GetSFSArray("status"), true);
}

void GameEffectGeneralProvider::UpdateEffectDic(const SFSObject& effects) {
    ForEachId(effects, [this](int32_t id, const SFSValue& value) {
        AddEffectValue(static_cast<GameEffect>(id), static_cast<float>(value.ToInt()), GESourceType::None);
    });
}

void GameEffectGeneralProvider::UpdateEffectStatus(const SFSObject& statuses) {
    ForEachId(statuses, [this](int32_t id, const SFSValue& value) { AddOrUpdateStatus(id, Seconds(value.ToLong())); });
}

void GameEffectGeneralProvider::InitEffectState(const SFSArray& list, bool replace) {
    std::vector<StateEffect> arrived;
    ForEachObject(list, "an effect state", [&](const SFSObject& each) {
        StateEffect state{each.EnsureGetInt("effVal"), each.EnsureGetInt("effNum"), each.EnsureGetInt("stateId")};
        if (IsWorldBuffStatus(state.stateId)) worldBuffValues[state.stateId] = state.value;
        arrived.push_back(state);
    });
    if (replace)
        for (const StateEffect& state : arrived)
            std::erase_if(states[state.effectId], [&](const StateEffect& old) { return old.stateId == state.stateId; });
    for (const StateEffect& state : arrived) AddEffectState_Direct(state);
}

void GameEffectGeneralProvider::InitEffectSource(const SFSArray& list) {
    ForEachObject(list, "an effect's sources", [this](const SFSObject& effects) {
        ForEachId(effects, [this](int32_t id, const SFSValue& value) {
            std::vector<GESource>& of = sources[id];
            ForEachObject(value.As<SFSArray>(), "an effect's source", [&of](const SFSObject& source) {
                auto type = static_cast<GESourceType>(source.EnsureGetInt("ca"));
                int32_t amount = Truncate32(source.EnsureGetFloat("v"));
                auto same = std::find_if(of.begin(), of.end(), [&](const GESource& s) { return s.Type == type; });
                if (same == of.end())
                    of.push_back({type, amount});
                else
                    same->Value += amount;
            });
        });
    });
}

void GameEffectGeneralProvider::InitWholeWorldBuff(const SFSObject& buffs) {
    ForEachId(buffs, [this](int32_t id, const SFSValue& end) {
        AddOrUpdateStatus(id, Seconds(end.ToLong()));
        if (!std::count(worldBuffs.begin(), worldBuffs.end(), id)) worldBuffs.push_back(id);
    });
}

void GameEffectGeneralProvider::InitWorldBuff(const SFSArray& buffs) {
    ForEachObject(buffs, "a buff of the world", [this](const SFSObject& buff) {
        int32_t id = buff.EnsureGetInt("buff_id");
        StateEffect state{buff.EnsureGetInt("buff_val"), id, id, buff.EnsureGetInt("il"), buff.EnsureGetInt("al")};
        AddOrUpdateStatus(id, Seconds(buff.EnsureGetLong("et")));
        AddEffectState_Direct(state);
        if (World_Buff_ScheduleConfig::GetDataById(id) && !std::count(worldBuffs.begin(), worldBuffs.end(), id))
            worldBuffs.push_back(id);
        worldBuffLevels[id].push_back(state);
        worldBuffValues[id] = state.value;
    });
}

// ---- values ----

// Amounts add up, but discounts multiply: 80 % and 90 % leave 72 %.
float GameEffectGeneralProvider::Combine(GameEffect effect, float total, float value) const {
    if (effect != GameEffect::EFFECT_SALE) return total + value;
    if (total == 0) return value;
    if (value == 0) return total;
    return total * value / 100;
}

EffectValue GameEffectGeneralProvider::GetEffectValue(GameEffect effect) const {
    int32_t id = static_cast<int32_t>(effect);
    float sum = 0;
    if (auto total = totals.find(id); total != totals.end()) sum = total->second;
    if (auto list = states.find(id); list != states.end()) {
        int32_t level = system.Neighbours.BaseLevel();
        for (const StateEffect& state : list->second)
            if ((state.maxLv < 1 || (state.minLv <= level && level <= state.maxLv)) && IsActivedStatus(state.stateId))
                sum = Combine(effect, sum, static_cast<float>(state.value));
    }
    return EffectValue(effect == GameEffect::EFFECT_SALE ? sum / 100.0 : sum);
}

void GameEffectGeneralProvider::AddEffectValue(GameEffect effect, float value, GESourceType source) {
    float& total = totals[static_cast<int32_t>(effect)];
    total = Combine(effect, total, value);
    UpdateEffectSource(effect, value, source, true);
}

void GameEffectGeneralProvider::UpdateEffectValue(GameEffect effect, float value, GESourceType source) {
    totals[static_cast<int32_t>(effect)] = value;
    UpdateEffectSource(effect, value, source, false);
}

void GameEffectGeneralProvider::UpdateEffectSource(GameEffect effect, float value, GESourceType source, bool add) {
    auto list = sources.find(static_cast<int32_t>(effect));
    if (source == GESourceType::None || list == sources.end()) return;
    int32_t amount = Truncate32(value);
    for (GESource& each : list->second)
        if (each.Type == source) {
            each.Value = add ? each.Value + amount : amount;
            return;
        }
    list->second.push_back({source, amount});
}

float GameEffectGeneralProvider::GetEffectValueWithSource(GameEffect effect, GESourceType source) const {
    float sum = 0;
    if (auto list = sources.find(static_cast<int32_t>(effect)); list != sources.end())
        for (const GESource& each : list->second)
            if (each.Type == source) sum += static_cast<float>(each.Value);
    return sum;
}

std::vector<EffectSource> GameEffectGeneralProvider::GenerateEffectSourceList(GameEffect effect) const {
    std::vector<EffectSource> list;
    if (auto found = sources.find(static_cast<int32_t>(effect)); found != sources.end())
        for (const GESource& each : found->second) {
            EffectSource source;
            source.Category = EffectCategory::kGameEffect;
            source.SourceType = each.Type;
            source.Effect = static_cast<int32_t>(effect);
            source.DoubleValue = each.Value;
            list.push_back(std::move(source));
        }
    return list;
}

void GameEffectGeneralProvider::HandleScienceUpgrade(const std::string& oldEffects, const std::string& oldValues,
                                                     const std::string& newEffects, const std::string& newValues) {
    auto parse = [](const std::string& effects, const std::string& values) {
        std::vector<std::pair<int32_t, int32_t>> pairs;
        std::vector<std::string_view> ids = Split(effects, '|'), amounts = Split(values, '|');
        for (size_t i = 0; i < ids.size() && i < amounts.size(); ++i)
            if (auto id = ParseNumber<int32_t>(ids[i]))
                pairs.emplace_back(*id, ParseNumber<int32_t>(amounts[i]).value_or(0));
        return pairs;
    };
    auto before = parse(oldEffects, oldValues);
    for (auto [id, value] : parse(newEffects, newValues)) {
        for (auto [oldId, oldValue] : before)
            if (oldId == id) value -= oldValue;
        AddEffectValue(static_cast<GameEffect>(id), static_cast<float>(value), GESourceType::SCIENCE);
    }
}

// ---- statuses ----

void GameEffectGeneralProvider::AddOrUpdateStatus(int32_t status, double end) {
    statusEnds[status] = std::max(end, 0.0);
    if (status >= PLAYER_PROTECTED_TIME1 && status <= PLAYER_PROTECTED_TIME6) WarnOfShieldEnd();
}

double GameEffectGeneralProvider::GetStatusEndTime(int32_t status) const {
    auto end = statusEnds.find(status);
    return end == statusEnds.end() ? 0 : end->second;
}

double GameEffectGeneralProvider::GetProtectedStateEndTime() const {
    double latest = 0;
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        latest = std::max(latest, GetStatusEndTime(shield));
    return latest > 0 ? latest : GetStatusEndTime(NEW_PLAYER_PROTECTED);
}

bool GameEffectGeneralProvider::IsActivedStatus(int32_t status) const {
    return GetStatusEndTime(status) > TimeHelper::GetWorldTimestampInSec();
}

void GameEffectGeneralProvider::FinishStatus(int32_t status) {
    if (statusEnds.count(status)) AddOrUpdateStatus(status, 0);
}

void GameEffectGeneralProvider::FinishStatus_AllPlayerProtected() {
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield) FinishStatus(shield);
}

// A notice on the phone ten minutes before the last shield ends, or at its end when less is left.
void GameEffectGeneralProvider::WarnOfShieldEnd() {
    constexpr int64_t ahead = 600;
    constexpr int32_t firstItem = 200408, lastItem = 200413;  // that give one: they have notices of their own
    Ptr<NotificationSystem> notifications = system.Manager().Notification();
    if (!notifications.WasSet()) return;
    NotifyCtrl& phone = notifications->Notify();
    for (int32_t item = firstItem; item <= lastItem; ++item) phone.CancelNotify(OtherNotifyId(item).id);
    const int64_t left = static_cast<int64_t>(GetProtectedStateEndTime()) - TimeHelper::GetWorldTimestampInSec();
    phone.SendNotification(OtherNotifyId(PLAYER_PROTECTED_TIME1), Lang::GetString("protecttimeout"),
                           left > ahead ? left - ahead : left, true);
}

// ---- states ----

void GameEffectGeneralProvider::AddEffectState_Direct(const StateEffect& state) {
    states[state.effectId].push_back(state);
}

void GameEffectGeneralProvider::AddEffectState(const StateEffect& state) {
    for (StateEffect& each : states[state.effectId])
        if (each.stateId == state.stateId) {
            each = {state.value, state.effectId, state.stateId};
            return;
        }
    AddEffectState_Direct(state);
}

void GameEffectGeneralProvider::AddEffectState(const SFSObject& state) {
    int32_t status = state.EnsureGetInt("stateId");
    AddEffectState(StateEffect{state.EnsureGetInt("effVal"), state.EnsureGetInt("effNum"), status});
    if (state.ContainsKey("et")) AddOrUpdateStatus(status, Seconds(state.EnsureGetLong("et")));
}

void GameEffectGeneralProvider::ClearStatusInEffectStateMap(int32_t status) {
    for (auto& [effect, list] : states)
        std::erase_if(list, [&](const StateEffect& state) { return state.stateId == status; });
}

void GameEffectGeneralProvider::AddStatusInEffectStateMap(int32_t status) {
    auto row = StatusConfig::GetDataById(status);
    if (!row) return;
    for (auto [effect, value] : ParsePairs(row->Effect)) AddEffectState_Direct({value, effect, status});
}

void GameEffectGeneralProvider::AddReadyRemoveStateIds(std::vector<int32_t> statuses) {
    readyRemoveStates = std::move(statuses);
}

// ---- buffs of the world ----

void GameEffectGeneralProvider::UpdateWorldBuff(size_t index) {
    int32_t id = GetWorldBuffId(index);
    if (id == -1 || IsActivedStatus(id)) return;
    worldBuffs.erase(worldBuffs.begin() + index);
    worldBuffValues.erase(id);
    worldBuffLevels.erase(id);
}

const StateEffect* GameEffectGeneralProvider::WorldBuffOfLevel(int32_t id, bool anyLevelToo) const {
    auto list = worldBuffLevels.find(id);
    if (list == worldBuffLevels.end()) return nullptr;
    int32_t level = system.Neighbours.BaseLevel();
    for (const StateEffect& state : list->second)
        if ((state.minLv <= level && level <= state.maxLv) || (anyLevelToo && state.minLv == 0 && state.maxLv == 0))
            return &state;
    return nullptr;
}

int32_t GameEffectGeneralProvider::GetWorldBuffValue(int32_t id) const {
    if (const StateEffect* state = WorldBuffOfLevel(id, true)) return state->value;
    auto value = worldBuffValues.find(id);
    return worldBuffLevels.count(id) || value == worldBuffValues.end() ? 0 : value->second;
}

int32_t GameEffectGeneralProvider::GetWorldBuffMinLevel(int32_t id) const {
    const StateEffect* state = WorldBuffOfLevel(id, false);
    return state ? state->minLv : 0;
}

int32_t GameEffectGeneralProvider::GetWorldBuffMaxLevel(int32_t id) const {
    const StateEffect* state = WorldBuffOfLevel(id, false);
    return state ? state->maxLv : 0;
}
