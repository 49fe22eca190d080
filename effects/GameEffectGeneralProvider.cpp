/*
 * Keeps one record per effect with a direct amount, the states that depend on a status, and
 * sometimes a breakdown of the direct amount by source. Server messages and game events fill these
 * records, and GetEffectValue combines them at each call, so a state stops counting by itself once
 * its status ends or the main building's level leaves its range. The ends of statuses are kept in
 * the base class. A login's data clears everything before it is read, while later pushes are
 * merged into what is there. Buffs of the world are also kept in lists of their own, for the
 * views.
 */
#include "effects/GameEffectGeneralProvider.h"

#include <algorithm>

#include "city/buildings/BuildingSystem.h"
#include "config/general/KingdomTables.h"
#include "config/general/PresentationTables.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/weather/WeatherDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"

namespace {

// Live servers may announce the world's buffs in "wholeWorldBuff", which only tells when they end. Their values then
// come with the player's states, under these status ids. Ours doesn't do so.
bool IsWorldBuffStatus(int32_t id) {
    // Both ends belong to the range.
    struct Range {
        int32_t First, Last;
    };
    // The world's statuses start here and have no upper end, only gaps. So 502603 and 502617 are
    // of the world, 502610 is not, and 502730 is again.
    constexpr int32_t firstOfWorld = 502603;
    constexpr Range notOfWorld[] = {{502607, 502616}, {502625, 502715}, {502720, 502729}};
    const auto contains = [id](const Range& range) { return id >= range.First && id <= range.Last; };
    return id >= firstOfWorld && std::ranges::none_of(notOfWorld, contains);
}

// Calls the action with each key that is an id.
template <class Action>
void ForEachId(const SFSObject& data, Action&& action) {
    for (const SFSValue& each : data) {
        // Messages mix ids with named keys in one object. A key that isn't a number is passed
        // over, which InitWholeWorldBuff relies on for "king_buff".
        if (auto id = ParseNumber<int32_t>(each.Key())) action(*id, each);
    }
}

// Calls the action with each element that is an object; any other is skipped and logged.
template <class Action>
void ForEachObject(const SFSArray& list, const char* what, Action&& action) {
    for (const SFSValue& each : list) Guard(what, [&] { action(each.As<SFSObject>()); });
}

// The level range stays at 0, so such a state counts at every level.
StateEffect StateOf(const SFSObject& data) {
    return {.value = data.EnsureGetInt("effVal"),
            .effectId = data.EnsureGetInt("effNum"),
            .stateId = data.EnsureGetInt("stateId")};
}

// Messages give ends in milliseconds, while statuses are kept and compared in seconds.
double Seconds(int64_t milliseconds) { return static_cast<double>(milliseconds / DateTime::Second); }

// Amounts add up. But a discount is the percentage of the price that is left, and these multiply: 80% and 90% make 72%.
// 0 means that there is no discount.
float Combine(GameEffect effect, float total, float value) {
    if (effect != GameEffect::EFFECT_SALE) return total + value;
    // Sums start at 0, so without these two checks the first discount would be multiplied by 0 and
    // be lost.
    if (total == 0) return value;
    if (value == 0) return total;
    return total * value / 100;
}

}  // namespace

GameEffectGeneralProvider::GameEffectGeneralProvider(BuffComputationSystem& system)
    : GameEffectStatuses(system.Manager()), mSystem(system), mKingdomBuffs(Make<KingdomManagerBuffInfo>()) {
    mWeather = AddController<WeatherDataProvider>(&system);
}

// Without a BuildingSystem the level is 0, so states whose range starts at 1 or higher don't
// count.
int32_t GameEffectGeneralProvider::BaseLevel() const {
    Ptr<BuildingSystem> buildings = mSystem.Manager().Building();
    return buildings != nullptr ? buildings->BaseLevel() : 0;
}

// ---- server data ----

void GameEffectGeneralProvider::InitBuff(const SFSObject& data) {
    if (!data.ContainsKey("effect")) return;  // nothing for us: the known values stay
    // UpdateEffectDic adds to what is known. Without the reset, a second login would count the
    // direct values twice.
    ResetEffect();
    UpdateEffectDic(data.GetSFSObject("effect"));
    if (data.ContainsKey("effectState")) UpdateEffectStatus(data.GetSFSObject("effectState"));
    if (data.ContainsKey("status")) InitEffectState(data.GetSFSArray("status"));
    // These amounts only explain the direct values read above and don't change them.
    if (data.ContainsKey("e_a")) InitEffectSource(data.GetSFSArray("e_a"));
    if (data.ContainsKey("wholeWorldBuff")) InitWholeWorldBuff(data.GetSFSObject("wholeWorldBuff"));
    // Has to come after "status": InitEffectState replaces states with the same effect and status,
    // and would throw out those added here.
    if (data.ContainsKey("world_buff_info")) InitWorldBuff(data.GetSFSArray("world_buff_info"));
    if (data.ContainsKey("weather")) mWeather->ParseFrom(data.GetSFSObject("weather"));
}

// Also for the data of another server: without this, those of the old one would count as well.
void GameEffectGeneralProvider::ResetEffect() {
    mEffects.clear();
    ForgetStatuses();
    mEndedStatuses.clear();
    mWorldBuffs.clear();
    mWorldBuffValues.clear();
    mWorldBuffLevels.clear();
    mWeather->Clear();
    mKingdomBuffs->Clear();
}

// Nothing is reset here. Statuses and states that the push doesn't name stay as they are.
void GameEffectGeneralProvider::OnRecieveStatusPush(const SFSObject& data) {
    if (data.ContainsKey("effectState")) UpdateEffectStatus(data.GetSFSObject("effectState"));
    if (!data.ContainsKey("status")) return;
    // The old states go before the new ones are read, so a status that is in both keeps what has
    // just arrived. The exchange empties the list, so each is cleared once; a push without
    // "status" returns earlier and leaves the list waiting.
    for (int32_t status : std::exchange(mEndedStatuses, {})) ClearStatusInEffectStateMap(status);
    InitEffectState(data.GetSFSArray("status"));
}

// Values are added, so the same data given twice counts twice. With the source None, the breakdown
// by source stays untouched.
void GameEffectGeneralProvider::UpdateEffectDic(const SFSObject& values) {
    ForEachId(values, [this](int32_t id, const SFSValue& value) {
        AddEffectValue(static_cast<GameEffect>(id), static_cast<float>(value.ToInt()), GESourceType::None);
    });
}

// The keys are statuses and the values their ends. This sets when states count, not what they
// grant.
void GameEffectGeneralProvider::UpdateEffectStatus(const SFSObject& statuses) {
    ForEachId(statuses, [this](int32_t id, const SFSValue& end) { AddOrUpdateStatus(id, Seconds(end.ToLong())); });
}

// All states are gathered before any is stored, because ReplaceStates lets states of one batch
// stand side by side. Two entries of 5 and 7 for the same effect and status give 12, unless the
// effect is a discount.
void GameEffectGeneralProvider::InitEffectState(const SFSArray& list) {
    std::vector<StateEffect> arrived;
    ForEachObject(list, "an effect state", [&](const SFSObject& each) {
        const StateEffect state = StateOf(each);
        // The announcement in "wholeWorldBuff" has no values, so GetWorldBuffValue finds them here
        // by the status id.
        if (IsWorldBuffStatus(state.stateId)) mWorldBuffValues[state.stateId] = state.value;
        arrived.push_back(state);
    });
    ReplaceStates(arrived);
}

// Each element maps effect ids to arrays of sources, with the kind in "ca" and the amount in "v".
void GameEffectGeneralProvider::InitEffectSource(const SFSArray& list) {
    const auto addSources = [this](int32_t effect, const SFSValue& value) {
        std::optional<GESources>& sources = mEffects[static_cast<GameEffect>(effect)].sources;
        // Even an empty array creates the breakdown. From then on UpdateEffectSource keeps it up
        // to date, which it doesn't do for effects without one.
        if (!sources) sources.emplace();
        ForEachObject(value.As<SFSArray>(), "an effect's source", [&sources](const SFSObject& source) {
            const auto type = static_cast<GESourceType>(source.EnsureGetInt("ca"));
            // Entries of the same kind are summed: 5 and 7 become one entry of 12.
            UpdateSource(*sources, {type, Truncate32(source.EnsureGetFloat("v"))}, /*add=*/true);
        });
    };
    ForEachObject(list, "an effect's sources", [&](const SFSObject& byEffect) { ForEachId(byEffect, addSources); });
}

// Only the ends are stored here, and the buffs are listed for the views. What they grant comes
// with the states.
void GameEffectGeneralProvider::InitWholeWorldBuff(const SFSObject& buffs) {
    if (buffs.ContainsKey("king_buff")) mKingdomBuffs->UpdateActiveBuff(buffs.GetSFSArray("king_buff"));
    ForEachId(buffs, [this](int32_t id, const SFSValue& end) {
        AddOrUpdateStatus(id, Seconds(end.ToLong()));
        AddWorldBuff(id);
    });
}

// One buff may come in several entries, each for its own range of levels. With 5 for levels 1 to
// 10 and 8 for levels 11 to 20, a player at level 12 gets 8.
void GameEffectGeneralProvider::InitWorldBuff(const SFSArray& buffs) {
    ForEachObject(buffs, "a buff of the world", [this](const SFSObject& buff) {
        const int32_t id = buff.EnsureGetInt("buff_id");
        const StateEffect state{.value = buff.EnsureGetInt("buff_val"),
                                .effectId = id,
                                .stateId = id,
                                .minLv = buff.EnsureGetInt("il"),
                                .maxLv = buff.EnsureGetInt("al")};
        AddOrUpdateStatus(id, Seconds(buff.EnsureGetLong("et")));
        // Appended directly, since ReplaceStates called for each entry would leave only the last
        // range of a buff. That works because InitBuff has cleared the older states before.
        mEffects[static_cast<GameEffect>(id)].states.push_back(state);
        if (World_Buff_ScheduleConfig::GetDataById(id)) AddWorldBuff(id);  // those without a row aren't shown
        mWorldBuffLevels[id].push_back(state);
        mWorldBuffValues[id] = state.value;
    });
}

void GameEffectGeneralProvider::AddWorldBuff(int32_t id) {
    // A buff with several level ranges arrives more than once but takes one place, that of its
    // first arrival.
    if (!std::count(mWorldBuffs.begin(), mWorldBuffs.end(), id)) mWorldBuffs.push_back(id);
}

// ---- values ----

bool GameEffectGeneralProvider::CountsNow(const StateEffect& state) const {
    // The status must be active whatever the level is. A range includes both of its ends, and with
    // a maxLv below 1 minLv isn't looked at.
    if (!IsActivedStatus(state.stateId)) return false;
    if (state.maxLv < 1) return true;
    const int32_t level = BaseLevel();
    return level >= state.minLv && level <= state.maxLv;
}

// States are checked anew at each call, so the result can change with time or the building's level
// although no message came. An effect without a record gives an empty value.
EffectValue GameEffectGeneralProvider::GetEffectValue(GameEffect effect) const {
    auto found = mEffects.find(effect);
    if (found == mEffects.end()) return {};
    float ofStates = 0;
    for (const StateEffect& state : found->second.states)
        if (CountsNow(state)) ofStates = Combine(effect, ofStates, static_cast<float>(state.value));
    if (effect != GameEffect::EFFECT_SALE) return EffectValue(static_cast<double>(found->second.direct) + ofStates);
    // Discounts are returned as a fraction, not as a percentage. A direct 80 and states of 90 give
    // 0.8 first, then 0.8 * 90 / 100 = 0.72. A part that is 0 is left out, and a result of 0 means
    // that there is no discount, not that the price is 0.
    double priceFraction = 0;  // the fraction of a price that is left
    for (float each : {found->second.direct, ofStates})
        if (each != 0) priceFraction = (priceFraction == 0 ? each : priceFraction * each) / 100;
    return EffectValue(priceFraction);
}

// The direct amount and its breakdown change together, so both have to go through here. For
// discounts the new value multiplies the old one, as Combine does it.
void GameEffectGeneralProvider::AddEffectValue(GameEffect effect, float value, GESourceType source) {
    Grants& grants = mEffects[effect];
    grants.direct = Combine(effect, grants.direct, value);
    UpdateEffectSource(grants, value, source, /*add=*/true);
}

// Only the direct amount is replaced. States with an active status still count on top of it.
void GameEffectGeneralProvider::UpdateEffectValue(GameEffect effect, float value, GESourceType source) {
    Grants& grants = mEffects[effect];
    grants.direct = value;
    UpdateEffectSource(grants, value, source, /*add=*/false);
}

void GameEffectGeneralProvider::UpdateEffectSource(Grants& grants, float value, GESourceType source, bool add) {
    // An effect without a breakdown doesn't get one here, as it would show only the latest change
    // and not what came before. The breakdown holds whole numbers, while the direct amount keeps
    // its fraction.
    if (source != GESourceType::None && grants.sources) UpdateSource(*grants.sources, {source, Truncate32(value)}, add);
}

// Without `add`, the amount replaces that of the same source.
void GameEffectGeneralProvider::UpdateSource(GESources& sources, GESource changed, bool add) {
    // A source that isn't listed yet is appended in both modes. So each kind has at most one
    // entry.
    const auto same = std::ranges::find(sources, changed.Type, &GESource::Type);
    if (same == sources.end())
        sources.push_back(changed);
    else
        same->Value = add ? same->Value + changed.Value : changed.Value;
}

float GameEffectGeneralProvider::GetEffectValueWithSource(GameEffect effect, GESourceType source) const {
    float sum = 0;
    if (auto found = mEffects.find(effect); found != mEffects.end() && found->second.sources)
        for (const GESource& each : *found->second.sources)
            if (each.Type == source) sum += static_cast<float>(each.Value);
    return sum;
}

std::vector<EffectSource> GameEffectGeneralProvider::GenerateEffectSourceList(GameEffect effect,
                                                                              int32_t containerIndex) const {
    // Only the direct amount is broken down. What states grant isn't in this list, and an effect
    // without a breakdown gives an empty one.
    std::vector<EffectSource> list;
    if (auto found = mEffects.find(effect); found != mEffects.end() && found->second.sources)
        for (const GESource& each : *found->second.sources) {
            EffectSource source;
            source.Category = EffectCategory::kGameEffect;
            source.SourceType = each.Type;
            source.GameEffect = effect;
            source.DoubleValue = each.Value;
            source.ContainerIndex = containerIndex;
            list.push_back(std::move(source));
        }
    return list;
}

int32_t GameEffectGeneralProvider::GetEffectLeftTime(GameEffect effect) const {
    Ptr<IAPSystem> shop = mSystem.Manager().IAP();
    // Uses from the shop's gift count even if the effect has no record here.
    int32_t uses = shop ? shop->TrainGiftDataProvider.GetTrainGiftEffectLeftTime(effect) : 0;
    auto found = mEffects.find(effect);
    Ptr<BuffSystem> statuses = mSystem.Manager().Buff();
    if (found == mEffects.end() || statuses == nullptr) return uses;
    // Adds the uses left for each state whose status is active. The level range plays no part in
    // this.
    for (const StateEffect& state : found->second.states)
        if (IsActivedStatus(state.stateId))
            uses += statuses->DataController().GetLeftEffectCountsToolStatus(state.stateId);
    return uses;
}

namespace {

// "1|2" and "10|20" as effects with their values; one that is named twice counts twice.
OrderedMap<GameEffect, int32_t> MakeEffectValueDictFromString(const std::string& effects, const std::string& values) {
    // Ids and amounts are paired by position, and the shorter list sets the end: "1|2" with "10"
    // gives only effect 1. "1|1" with "10|20" gives effect 1 with 30. A part that isn't an id is
    // skipped together with its amount.
    OrderedMap<GameEffect, int32_t> map;
    const std::vector<std::string_view> ids = Split(effects, '|'), amounts = Split(values, '|');
    for (size_t i = 0; i < ids.size() && i < amounts.size(); ++i)
        if (auto id = ParseNumber<int32_t>(ids[i])) map[static_cast<GameEffect>(*id)] += NumberOrZero(amounts[i]);
    return map;
}

}  // namespace

// An effect that only the old level has isn't taken away. In our tables, all levels have the same effects.
void GameEffectGeneralProvider::HandleScienceUpgrade(const std::string& oldEffects, const std::string& oldValues,
                                                     const std::string& newEffects, const std::string& newValues) {
    const auto before = MakeEffectValueDictFromString(oldEffects, oldValues);
    for (const auto& [effect, value] : MakeEffectValueDictFromString(newEffects, newValues)) {
        // The direct amount already holds the old level's value, so only the difference is added:
        // from 10 to 15 adds 5. A lower new value gives a negative difference.
        const int32_t delta = value - before.Get(effect);
        AddEffectValue(effect, static_cast<float>(delta), GESourceType::SCIENCE);
        // The city's defence is also kept in the player's WorldInfo, which has to move by the same
        // difference.
        if (Ptr<PlayerSystem> player = mSystem.Manager().Player();
            effect == GameEffect::CITY_DEF_VALUE && player != nullptr)
            player->WorldInfoDataProvider.WorldInfo.AddCityDefenseVal(delta);
    }
}

// ---- states ----

// Replaces states of earlier messages with the same effect and status; those of one message all count.
void GameEffectGeneralProvider::ReplaceStates(const std::vector<StateEffect>& arrived) {
    // All old states are removed before any new one is added. In a single loop, the second state
    // of a batch would remove the first if both have the same effect and status. An empty batch
    // changes nothing.
    for (const StateEffect& state : arrived)
        std::erase_if(mEffects[static_cast<GameEffect>(state.effectId)].states,
                      [&](const StateEffect& old) { return old.stateId == state.stateId; });
    for (const StateEffect& state : arrived) mEffects[static_cast<GameEffect>(state.effectId)].states.push_back(state);
}

void GameEffectGeneralProvider::AddEffectState(const StateEffect& state, bool overrides) {
    // Without `overrides`, any state the effect has blocks the new one, even one of another status
    // or one that has ended.
    if (overrides || mEffects[static_cast<GameEffect>(state.effectId)].states.empty()) ReplaceStates({state});
}

void GameEffectGeneralProvider::AddEffectState(const SFSObject& state) {
    const StateEffect arrived = StateOf(state);
    ReplaceStates({arrived});
    // Without "et" the status keeps the end known so far; if none is known, the state is stored
    // but doesn't count.
    if (state.ContainsKey("et")) AddOrUpdateStatus(arrived.stateId, Seconds(state.EnsureGetLong("et")));
}

void GameEffectGeneralProvider::ClearStatusInEffectStateMap(int32_t status) {
    // One status may grant several effects, so all records are searched. The status's end and the
    // direct amounts stay.
    for (auto& [effect, grants] : mEffects)
        std::erase_if(grants.states, [&](const StateEffect& state) { return state.stateId == status; });
}

void GameEffectGeneralProvider::AddStatusInEffectStateMap(int32_t status) {
    // A status without a row leaves its present states alone. Those added here count only once
    // AddOrUpdateStatus has set an end that lies ahead.
    auto row = StatusConfig::GetDataById(status);
    if (!row) return;
    std::vector<StateEffect> granted;
    for (auto [effect, value] : ParsePairs(row->Effect))
        granted.push_back({.value = value, .effectId = effect, .stateId = status});
    ReplaceStates(granted);
}

void GameEffectGeneralProvider::AddReadyRemoveStateIds(std::vector<int32_t> statuses) {
    mEndedStatuses = std::move(statuses);
}

// ---- buffs of the world ----

int32_t GameEffectGeneralProvider::GetWorldBuffId(int32_t index) const {
    return index >= 0 && index < GetWorldBuffCount() ? mWorldBuffs[index] : -1;
}

void GameEffectGeneralProvider::UpdateWorldBuff(int32_t index) {
    const int32_t id = GetWorldBuffId(index);
    // A bad index and a buff that is still active are both left alone.
    if (id == -1 || IsActivedStatus(id)) return;
    // Later buffs move down one place, so a loop with a rising index would step over the next one.
    // The buff's states stay in mEffects, where they no longer count because the status has ended.
    mWorldBuffs.erase(mWorldBuffs.begin() + index);
    mWorldBuffValues.erase(id);
    mWorldBuffLevels.erase(id);
}

// The first entry that fits wins, in the order of coming. The pointer leads into mWorldBuffLevels
// and must not be kept beyond a change of that map.
const StateEffect* GameEffectGeneralProvider::WorldBuffOfLevel(int32_t id, bool anyLevelToo) const {
    auto list = mWorldBuffLevels.find(id);
    if (list == mWorldBuffLevels.end()) return nullptr;
    const int32_t level = BaseLevel();
    for (const StateEffect& state : list->second)
        if ((state.minLv <= level && level <= state.maxLv) || (anyLevelToo && state.minLv == 0 && state.maxLv == 0))
            return &state;
    return nullptr;
}

int32_t GameEffectGeneralProvider::GetWorldBuffValue(int32_t id) const {
    if (const StateEffect* state = WorldBuffOfLevel(id, /*anyLevelToo=*/true)) return state->value;
    auto value = mWorldBuffValues.find(id);
    // A buff that has level ranges, none of which fits, is worth 0. The value stored by status is
    // used only for buffs without any entry in mWorldBuffLevels.
    return mWorldBuffLevels.count(id) || value == mWorldBuffValues.end() ? 0 : value->second;
}

int32_t GameEffectGeneralProvider::GetWorldBuffMinLevel(int32_t id) const {
    // A buff for any level has no bounds to show, so it isn't asked for and gives 0, as does one
    // without a fitting range.
    const StateEffect* state = WorldBuffOfLevel(id, /*anyLevelToo=*/false);
    return state ? state->minLv : 0;
}

int32_t GameEffectGeneralProvider::GetWorldBuffMaxLevel(int32_t id) const {
    const StateEffect* state = WorldBuffOfLevel(id, /*anyLevelToo=*/false);
    return state ? state->maxLv : 0;
}

// A short way to the provider that BuffComputationSystem owns. That system has to exist already,
// since its pointer isn't checked.
GameEffectGeneralProvider& GameEffects() { return Systems().BuffComputation()->GetGameEffectGeneralProvider(); }
