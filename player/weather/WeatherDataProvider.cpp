/*
 * Turns the server's weather data into two lists of timed periods, one for looks and one for
 * effects, and answers which of them is going on. The answers are worked out from the world clock
 * at each call, so a period begins and ends without any event or update. Parsing adds to the
 * lists, so a caller that wants to replace them calls Clear first. Once loaded, the provider
 * registers as a source of effects, and GetEffectValue then serves the buff system.
 */
#include "player/weather/WeatherDataProvider.h"

#include "app/localization/Lang.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"

void WeatherEffectModel::ParseFrom(const SFSObject& data) {
    data.Take("t", Type).TakeSeconds("startTime", StartTime).TakeSeconds("endTime", EndTime);
}

void WeatherBuffModel::ParseFrom(const SFSObject& data) {
    data.Take("t", Type).Take("buff_id", BuffID).Take("buff_val", BuffVal);
    data.TakeSeconds("st", StartTime).TakeSeconds("et", EndTime);
}

namespace {

template <class Model>
void AppendTimes(const SFSObject& weather, const char* key, RefList<Model>& models) {
    if (!weather.ContainsKey(key)) return;
    for (const SFSValue& each : weather.GetSFSArray(key))
        Guard("a time of weather", [&] {
            // The model joins the list only after it was parsed, so an entry that throws halfway
            // leaves nothing half-read behind.
            auto model = Make<Model>();
            model->ParseFrom(each.As<SFSObject>());
            models.push_back(std::move(model));
        });
}

template <class Model>
bool IsGoingOn(const Model& weather) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both comparisons are strict: a period from 100 to 200 is going on from 101 to 199.
    return weather.StartTime < now && now < weather.EndTime;
}

template <class Model>
Ptr<Model> FirstGoingOn(const RefList<Model>& models) {
    const auto found = std::ranges::find_if(models, [](const Ref<Model>& each) { return IsGoingOn(*each); });
    return found == models.end() ? nullptr : Ptr<Model>(*found);
}

}  // namespace

void WeatherDataProvider::ParseFrom(const SFSObject& weather) {
    AppendTimes(weather, "s", EffectModels);
    AppendTimes(weather, "e", BuffModels);
    // Sorts the whole list, older entries included, because GetNextWeatherBuffTime stops at the
    // first start that lies ahead.
    SortByKey(BuffModels, [](const Ref<WeatherBuffModel>& each) { return each->StartTime; });
}

void WeatherDataProvider::Clear() {
    EffectModels.clear();
    BuffModels.clear();
}

bool WeatherDataProvider::IsWeatherEffect() const { return FirstGoingOn(EffectModels) != nullptr; }

EnumWeatherType WeatherDataProvider::GetWeatherEffectModelType() const {
    Ptr<WeatherEffectModel> model = FirstGoingOn(EffectModels);
    return model ? model->Type : EnumWeatherType::Weather_None;
}

Ptr<WeatherBuffModel> WeatherDataProvider::GetWeatherBuffModel() const { return FirstGoingOn(BuffModels); }

int64_t WeatherDataProvider::GetNextWeatherBuffTime() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // With starts at 100, 200 and 300 and the clock at 150, this gives 200.
    for (const Ref<WeatherBuffModel>& each : BuffModels)
        if (each->StartTime > now) return each->StartTime;
    return now;
}

std::string WeatherDataProvider::Name() const { return Lang::GetString("weather06"); }  // "Weather"

// Weathers with the same effect don't add up: the first one counts. Ours never come together.
EffectValue WeatherDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    for (const Ref<WeatherBuffModel>& each : BuffModels)
        if (each->BuffID == static_cast<int32_t>(effect) && IsGoingOn(*each)) return EffectValue(each->BuffVal);
    return {};
}

void WeatherDataProvider::OnLoaded() {
    mParentSystem.RegisterSystemEffectProvider(SystemEffectType::WeatherEffect, Ref(this)).AddTo(Disposables());
}
