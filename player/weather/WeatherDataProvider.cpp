#include "player/weather/WeatherDataProvider.h"

#include "app/localization/Lang.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"

void WeatherEffectModel::ParseFrom(const SFSObject& data) {
    data.Take("t", Type);
    StartTime = data.EnsureGetLong("startTime") / 1000;
    EndTime = data.EnsureGetLong("endTime") / 1000;
}

void WeatherBuffModel::ParseFrom(const SFSObject& data) {
    data.Take("t", Type).Take("buff_id", BuffID).Take("buff_val", BuffVal);
    StartTime = data.EnsureGetLong("st") / 1000;
    EndTime = data.EnsureGetLong("et") / 1000;
}

namespace {

template <class Model>
void Append(const SFSObject& weather, const char* key, RefList<Model>& models) {
    if (!weather.ContainsKey(key)) return;
    for (const SFSValue& each : weather.GetSFSArray(key))
        Guard("a time of weather", [&] {
            auto model = Make<Model>();
            model->ParseFrom(each.As<SFSObject>());
            models.push_back(std::move(model));
        });
}

// The first one that is going on.
template <class Model>
Ptr<Model> Current(const RefList<Model>& models) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    for (const Ref<Model>& each : models)
        if (each->StartTime < now && now < each->EndTime) return each;
    return nullptr;
}

}  // namespace

void WeatherDataProvider::ParseFrom(const SFSObject& weather) {
    Append(weather, "s", EffectModels);
    Append(weather, "e", BuffModels);
    SortByKey(BuffModels, [](const Ref<WeatherBuffModel>& each) { return each->StartTime; });
}

void WeatherDataProvider::Clear() {
    EffectModels.clear();
    BuffModels.clear();
}

bool WeatherDataProvider::IsWeatherEffect() const { return Current(EffectModels) != nullptr; }

EnumWeatherType WeatherDataProvider::GetWeatherEffectModelType() const {
    Ptr<WeatherEffectModel> model = Current(EffectModels);
    return model ? model->Type : EnumWeatherType::Weather_None;
}

Ptr<WeatherBuffModel> WeatherDataProvider::GetWeatherBuffModel() const { return Current(BuffModels); }

int64_t WeatherDataProvider::GetNextWeatherBuffTime() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    for (const Ref<WeatherBuffModel>& each : BuffModels)
        if (each->StartTime > now) return each->StartTime;
    return now;
}

std::string WeatherDataProvider::Name() const { return Lang::GetString("weather06"); }  // "Weather"

// Weathers with the same effect don't add up: the first one counts. Ours never come together.
EffectValue WeatherDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    for (const Ref<WeatherBuffModel>& each : BuffModels)
        if (each->BuffID == static_cast<int32_t>(effect) && each->StartTime < now && now < each->EndTime)
            return EffectValue(each->BuffVal);
    return {};
}

void WeatherDataProvider::OnLoaded() {
    mParentSystem.RegisterSystemEffectProvider(SystemEffectType::WeatherEffect, Ref(this)).AddTo(Disposables());
}
