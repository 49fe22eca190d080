#include "effects/GameEffectGeneralProvider.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/KingdomTables.h"
#include "config/general/PresentationTables.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectSpec.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/weather/WeatherDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"

namespace {

// Live servers may announce the world's buffs in "wholeWorldBuff", which only tells when they end. Their values then
// come with the player's states, under these status ids. Ours doesn't do so.
bool IsWorldBuffStatus(int32_t id) {
    constexpr int32_t firstOfWorld = 502603;
    constexpr std::pair<int32_t, int32_t> others[] = {{502607, 502616}, {502625, 502715}, {502720, 502729}};
    const auto contains = [id](const auto& range) { return id >= range.first && id <= range.second; };
    return id >= firstOfWorld && std::ranges::none_of(others, contains);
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

double Seconds(int64_t milliseconds) { return static_cast<double>(milliseconds / DateTime::Second); }

constexpr int64_t warnedAheadSeconds = 600;  // before a shield ends

// Amounts add up. But a discount is the percentage of the price that is left, and these multiply: 80% and 90% make 72%.
// 0 means that there is no discount.
float Combine(GameEffect effect, float total, float value) {
    if (effect != GameEffect::EFFECT_SALE) return total + value;
    if (total == 0) return value;
    if (value == 0) return total;
    return total * value / 100;
}

bool IsShield(int32_t status) {
    return status >= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1 &&
           status <= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME6;
}

}  // namespace

GameEffectGeneralProvider::GameEffectGeneralProvider(BuffComputationSystem& system)
    : mSystem(system), mKingdomBuffs(Make<KingdomManagerBuffInfo>()) {
    mWeather = AddController<WeatherDataProvider>(&system);
}

int32_t GameEffectGeneralProvider::BaseLevel() const {
    Ptr<BuildingSystem> buildings = mSystem.Manager().Building();
    return buildings != nullptr ? buildings->BaseLevel() : 0;
}

// ---- server data ----

void GameEffectGeneralProvider::InitBuff(const SFSObject& data) {
    if (!data.ContainsKey("effect")) return;  // nothing for us: the known values stay
    ResetEffect();
    UpdateEffectDic(data.GetSFSObject("effect"));
    if (data.ContainsKey("effectState")) UpdateEffectStatus(data.GetSFSObject("effectState"));
    if (data.ContainsKey("status")) InitEffectState(data.GetSFSArray("status"));
    if (data.ContainsKey("e_a")) InitEffectSource(data.GetSFSArray("e_a"));
    if (data.ContainsKey("wholeWorldBuff")) InitWholeWorldBuff(data.GetSFSObject("wholeWorldBuff"));
    if (data.ContainsKey("world_buff_info")) InitWorldBuff(data.GetSFSArray("world_buff_info"));
    if (data.ContainsKey("weather")) mWeather->ParseFrom(data.GetSFSObject("weather"));
}

// Also for the data of another server: without this, those of the old one would count as well.
void GameEffectGeneralProvider::ResetEffect() {
    mEffects.clear();
    mStatusEnds.clear();
    mEndedStatuses.clear();
    mWorldBuffs.clear();
    mWorldBuffValues.clear();
    mWorldBuffLevels.clear();
    mWeather->Clear();
    mKingdomBuffs->Clear();
    WarnOfShieldEnd();
}

void GameEffectGeneralProvider::OnRecieveStatusPush(const SFSObject& data) {
    if (data.ContainsKey("effectState")) UpdateEffectStatus(data.GetSFSObject("effectState"));
    if (!data.ContainsKey("status")) return;
    for (int32_t status : std::exchange(mEndedStatuses, {})) ClearStatusInEffectStateMap(status);
    InitEffectState(data.GetSFSArray("status"));
}

void GameEffectGeneralProvider::UpdateEffectDic(const SFSObject& values) {
    ForEachId(values, [this](int32_t id, const SFSValue& value) {
        AddEffectValue(static_cast<GameEffect>(id), static_cast<float>(value.ToInt()), GESourceType::None);
    });
}

void GameEffectGeneralProvider::UpdateEffectStatus(const SFSObject& statuses) {
    ForEachId(statuses, [this](int32_t id, const SFSValue& end) { AddOrUpdateStatus(id, Seconds(end.ToLong())); });
}

void GameEffectGeneralProvider::InitEffectState(const SFSArray& list) {
    std::vector<StateEffect> arrived;
    ForEachObject(list, "an effect state", [&](const SFSObject& each) {
        StateEffect state{each.EnsureGetInt("effVal"), each.EnsureGetInt("effNum"), each.EnsureGetInt("stateId")};
        if (IsWorldBuffStatus(state.stateId)) mWorldBuffValues[state.stateId] = state.value;
        arrived.push_back(state);
    });
    ReplaceStates(arrived);
}

void GameEffectGeneralProvider::InitEffectSource(const SFSArray& list) {
    const auto addSources = [this](int32_t effect, const SFSValue& value) {
        std::optional<GESources>& sources = mEffects[static_cast<GameEffect>(effect)].sources;
        if (!sources) sources.emplace();
        ForEachObject(value.As<SFSArray>(), "an effect's source", [&sources](const SFSObject& source) {
            const auto type = static_cast<GESourceType>(source.EnsureGetInt("ca"));
            UpdateSource(*sources, {type, Truncate32(source.EnsureGetFloat("v"))}, /*add=*/true);
        });
    };
    ForEachObject(list, "an effect's sources", [&](const SFSObject& byEffect) { ForEachId(byEffect, addSources); });
}

void GameEffectGeneralProvider::InitWholeWorldBuff(const SFSObject& buffs) {
    if (buffs.ContainsKey("king_buff")) mKingdomBuffs->UpdateActiveBuff(buffs.GetSFSArray("king_buff"));
    ForEachId(buffs, [this](int32_t id, const SFSValue& end) {
        AddOrUpdateStatus(id, Seconds(end.ToLong()));
        AddWorldBuff(id);
    });
}

void GameEffectGeneralProvider::InitWorldBuff(const SFSArray& buffs) {
    ForEachObject(buffs, "a buff of the world", [this](const SFSObject& buff) {
        const int32_t id = buff.EnsureGetInt("buff_id");
        StateEffect state{buff.EnsureGetInt("buff_val"), id, id, buff.EnsureGetInt("il"), buff.EnsureGetInt("al")};
        AddOrUpdateStatus(id, Seconds(buff.EnsureGetLong("et")));
        mEffects[static_cast<GameEffect>(id)].states.push_back(state);
        if (World_Buff_ScheduleConfig::GetDataById(id)) AddWorldBuff(id);  // those without a row aren't shown
        mWorldBuffLevels[id].push_back(state);
        mWorldBuffValues[id] = state.value;
    });
}

void GameEffectGeneralProvider::AddWorldBuff(int32_t id) {
    if (!std::count(mWorldBuffs.begin(), mWorldBuffs.end(), id)) mWorldBuffs.push_back(id);
}

// ---- values ----

bool GameEffectGeneralProvider::CountsNow(const StateEffect& state) const {
    if (!IsActivedStatus(state.stateId)) return false;
    if (state.maxLv < 1) return true;
    const int32_t level = BaseLevel();
    return level >= state.minLv && level <= state.maxLv;
}

EffectValue GameEffectGeneralProvider::GetEffectValue(GameEffect effect) const {
    auto found = mEffects.find(effect);
    if (found == mEffects.end()) return {};
    float ofStates = 0;
    for (const StateEffect& state : found->second.states)
        if (CountsNow(state)) ofStates = Combine(effect, ofStates, static_cast<float>(state.value));
    if (effect != GameEffect::EFFECT_SALE) return EffectValue(static_cast<double>(found->second.direct) + ofStates);
    double priceFraction = 0;  // the fraction of a price that is left
    for (float each : {found->second.direct, ofStates})
        if (each != 0) priceFraction = (priceFraction == 0 ? each : priceFraction * each) / 100;
    return EffectValue(priceFraction);
}

void GameEffectGeneralProvider::AddEffectValue(GameEffect effect, float value, GESourceType source) {
    Grants& grants = mEffects[effect];
    grants.direct = Combine(effect, grants.direct, value);
    UpdateEffectSource(grants, value, source, /*add=*/true);
}

void GameEffectGeneralProvider::UpdateEffectValue(GameEffect effect, float value, GESourceType source) {
    Grants& grants = mEffects[effect];
    grants.direct = value;
    UpdateEffectSource(grants, value, source, /*add=*/false);
}

void GameEffectGeneralProvider::UpdateEffectSource(Grants& grants, float value, GESourceType source, bool add) {
    if (source != GESourceType::None && grants.sources) UpdateSource(*grants.sources, {source, Truncate32(value)}, add);
}

// Without `add`, the amount replaces that of the same source.
void GameEffectGeneralProvider::UpdateSource(GESources& sources, GESource changed, bool add) {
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
    int32_t uses = shop ? shop->TrainGiftDataProvider.GetTrainGiftEffectLeftTime(effect) : 0;
    auto found = mEffects.find(effect);
    Ptr<BuffSystem> statuses = mSystem.Manager().Buff();
    if (found == mEffects.end() || statuses == nullptr) return uses;
    for (const StateEffect& state : found->second.states)
        if (IsActivedStatus(state.stateId))
            uses += statuses->DataController().GetLeftEffectCountsToolStatus(state.stateId);
    return uses;
}

namespace {

// "1|2" and "10|20" as effects with their values; one that is named twice counts twice.
OrderedMap<GameEffect, int32_t> MakeEffectValueDictFromString(const std::string& effects, const std::string& values) {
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
        const int32_t delta = value - before.Get(effect);
        AddEffectValue(effect, static_cast<float>(delta), GESourceType::SCIENCE);
        if (Ptr<PlayerSystem> player = mSystem.Manager().Player();
            effect == GameEffect::CITY_DEF_VALUE && player != nullptr)
            player->WorldInfoDataProvider.WorldInfo.AddCityDefenseVal(delta);
    }
}

// ---- statuses ----

void GameEffectGeneralProvider::AddOrUpdateStatus(int32_t status, double end) {
    mStatusEnds[status] = std::max(end, 0.0);
    FileStreamLogger::Instance().LogFormat(LoggerCategory::UILoad, "AddStatus:{0}:{1}", status, end);
    if (!IsShield(status)) return;
    WarnOfShieldEnd();
    ReportShieldEnd(status);
}

double GameEffectGeneralProvider::GetStatusEndTime(int32_t status) const {
    auto end = mStatusEnds.find(status);
    return end == mStatusEnds.end() ? 0 : end->second;
}

double GameEffectGeneralProvider::GetProtectedStateEndTime() const {
    return std::max(GetStatusEndTime(NEW_PLAYER_PROTECTED), GetStatusEndTime(LatestShield()));
}

// The one that ends last; the first one if there is none.
int32_t GameEffectGeneralProvider::LatestShield() const {
    int32_t latest = PLAYER_PROTECTED_TIME1;
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        if (GetStatusEndTime(shield) > GetStatusEndTime(latest)) latest = shield;
    return latest;
}

bool GameEffectGeneralProvider::IsActivedStatus(int32_t status) const {
    return GetStatusEndTime(status) > TimeHelper::GetWorldTimestampInSec();
}

void GameEffectGeneralProvider::FinishStatus(int32_t status) {
    if (mStatusEnds.count(status)) AddOrUpdateStatus(status, 0);
}

void GameEffectGeneralProvider::FinishStatus_AllPlayerProtected() {
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield) FinishStatus(shield);
}

// One notice on the phone, ten minutes before the last shield ends, or at its end when less is left.
void GameEffectGeneralProvider::WarnOfShieldEnd() {
    using NotifyIdProviderFactory::OtherNotifyIdProvider;
    constexpr int32_t firstItem = 200408, lastItem = 200413;  // shields whose own reminders this replaces
    Ptr<NotificationSystem> notifications = mSystem.Manager().Notification();
    if (notifications == nullptr) return;
    NotifyCtrl& phone = notifications->GetNotifyCtrl();
    for (int32_t item = firstItem; item <= lastItem; ++item) phone.CancelQueueNotify(OtherNotifyIdProvider(item));
    for (int32_t shield = PLAYER_PROTECTED_TIME1; shield <= PLAYER_PROTECTED_TIME6; ++shield)
        phone.CancelQueueNotify(OtherNotifyIdProvider(shield));
    const int32_t latestShield = LatestShield();
    const int64_t secondsLeft = Truncate64(GetStatusEndTime(latestShield)) - TimeHelper::GetWorldTimestampInSec();
    if (secondsLeft < 1) return;
    phone.SendNotification(OtherNotifyIdProvider(latestShield), Lang::GetString("protecttimeout"),
                           secondsLeft > warnedAheadSeconds ? secondsLeft - warnedAheadSeconds : secondsLeft);
}

void GameEffectGeneralProvider::ReportShieldEnd(int32_t status) {
    const int64_t secondsLeft = Truncate64(GetStatusEndTime(status)) - TimeHelper::GetWorldTimestampInSec();
    Ptr<NetSystem> net = mSystem.Manager().Net();
    if (secondsLeft < 1 || net == nullptr) return;
    net->SendClientDebugCommand(Format("Shield TimeOut {0}", status),
                                Format("total left: {0} , and {1} seconds before the shield expires (10 min before)",
                                       secondsLeft, secondsLeft - warnedAheadSeconds));
}

// ---- states ----

// Replaces states of earlier messages with the same effect and status; those of one message all count.
void GameEffectGeneralProvider::ReplaceStates(const std::vector<StateEffect>& arrived) {
    for (const StateEffect& state : arrived)
        std::erase_if(mEffects[static_cast<GameEffect>(state.effectId)].states,
                      [&](const StateEffect& old) { return old.stateId == state.stateId; });
    for (const StateEffect& state : arrived) mEffects[static_cast<GameEffect>(state.effectId)].states.push_back(state);
}

void GameEffectGeneralProvider::AddEffectState(const StateEffect& state, bool overrides) {
    if (overrides || mEffects[static_cast<GameEffect>(state.effectId)].states.empty()) ReplaceStates({state});
}

void GameEffectGeneralProvider::AddEffectState(const SFSObject& state) {
    const int32_t status = state.EnsureGetInt("stateId");
    ReplaceStates({{state.EnsureGetInt("effVal"), state.EnsureGetInt("effNum"), status}});
    if (state.ContainsKey("et")) AddOrUpdateStatus(status, Seconds(state.EnsureGetLong("et")));
}

void GameEffectGeneralProvider::ClearStatusInEffectStateMap(int32_t status) {
    for (auto& [effect, grants] : mEffects)
        std::erase_if(grants.states, [&](const StateEffect& state) { return state.stateId == status; });
}

void GameEffectGeneralProvider::AddStatusInEffectStateMap(int32_t status) {
    auto row = StatusConfig::GetDataById(status);
    if (!row) return;
    std::vector<StateEffect> granted;
    for (auto [effect, value] : ParsePairs(row->Effect)) granted.push_back({value, effect, status});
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
    if (id == -1 || IsActivedStatus(id)) return;
    mWorldBuffs.erase(mWorldBuffs.begin() + index);
    mWorldBuffValues.erase(id);
    mWorldBuffLevels.erase(id);
}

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
    return mWorldBuffLevels.count(id) || value == mWorldBuffValues.end() ? 0 : value->second;
}

int32_t GameEffectGeneralProvider::GetWorldBuffMinLevel(int32_t id) const {
    const StateEffect* state = WorldBuffOfLevel(id, /*anyLevelToo=*/false);
    return state ? state->minLv : 0;
}

int32_t GameEffectGeneralProvider::GetWorldBuffMaxLevel(int32_t id) const {
    const StateEffect* state = WorldBuffOfLevel(id, /*anyLevelToo=*/false);
    return state ? state->maxLv : 0;
}

// ---- how effects are shown ----

namespace {

using EffectText = std::string_view Game_EffectConfigLine::*;

// The column Show of Game_EffectConfig. Texts write only the second kind of percentage with its sign.
enum ShownAs { ShownAsPercentage = 0, ShownAsNumber = 1, ShownAsPercentageInTexts = 2 };

// The text whose key is in `column`, or in `otherwise` if that is empty.
std::string TextOf(GameEffect effect, EffectText column, EffectText otherwise = &Game_EffectConfigLine::Name) {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row) return "";
    const std::string_view key = (*row).*column;
    return Lang::GetString(key.empty() ? (*row).*otherwise : key);
}

}  // namespace

std::string GameEffectGeneralProvider::GetGameEffectIcon(GameEffect effect) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    return row ? std::string(row->Icon) : "";
}

std::string GameEffectGeneralProvider::GetGameEffectName(GameEffect effect) const {
    return GameEffectSpec::EffectName(effect);
}

std::string GameEffectGeneralProvider::GetGameEffectShortName(GameEffect effect) const {
    return GameEffectSpec::ShortEffectName(effect);
}

std::string GameEffectGeneralProvider::Description(GameEffect effect) const {
    return TextOf(effect, &Game_EffectConfigLine::Desc, &Game_EffectConfigLine::Name_With_Value);
}

std::string GameEffectGeneralProvider::GetGameEffectNameWithValue(GameEffect effect, float value) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row || !(value > 0)) return "";
    return Format(TextOf(effect, &Game_EffectConfigLine::Name_With_Value),
                  row->Show == ShownAsPercentageInTexts ? Format("{0:F1}%", value) : Format("{0:F0}", value));
}

std::string GameEffectGeneralProvider::GetGameEffectNameAndValue(GameEffect effect, float value) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row || !(value > 0)) return "";
    const std::string percentage = Format("{0:F1}%", value);
    if (row->Name_With_Value.empty()) return GetGameEffectName(effect) + percentage;
    return Lang::GetString(row->Name_With_Value, percentage);
}

std::string GameEffectGeneralProvider::GetGameEffectNameWithoutValue(GameEffect effect) const {
    std::string text = Format(TextOf(effect, &Game_EffectConfigLine::Name_With_Value), "");
    text.resize(text.find_last_not_of('%') + 1);
    return text;
}

std::string GameEffectGeneralProvider::GetEffectDisplayValue(GameEffect effect, float value) const {
    auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row || !(value > 0)) return "";
    const bool isPercentage = row->Show == ShownAsPercentage || row->Show == ShownAsPercentageInTexts;
    return isPercentage ? Format("{0:F2}%", value) : Format("{0:F0}", value);
}

GameEffectGeneralProvider& GameEffects() { return Systems().BuffComputation()->GetGameEffectGeneralProvider(); }
