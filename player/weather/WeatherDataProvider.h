#pragma once
// The weather on the world map: its looks and its effects, each for a period.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "net/data/SFSObject.h"

class BuffComputationSystem;

enum class EnumWeatherType : int32_t {
    Weather_None = 0,
    Weather_Rain = 1,
    Weather_Snow = 2,  // only a look. Live servers may send it
    Weather_Wind = 3,
    Weather_Max = 4
};

// Times are world seconds; the period excludes both of them.
struct WeatherEffectModel : ISFSModel {
    EnumWeatherType Type{};
    int64_t StartTime = 0, EndTime = 0;
    void ParseFrom(const SFSObject& data) override;
};

struct WeatherBuffModel : ISFSModel {
    EnumWeatherType Type{};
    int64_t StartTime = 0, EndTime = 0;
    int32_t BuffID = 0;  // GameEffect
    int32_t BuffVal = 0;
    void ParseFrom(const SFSObject& data) override;
};

class WeatherDataProvider : public KelSystemController<BuffComputationSystem>, public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    RefList<WeatherEffectModel> EffectModels;  // how it looks
    RefList<WeatherBuffModel> BuffModels;      // what it does, by their starts

    void ParseFrom(const SFSObject& weather);  // adds to what is known
    void Clear();

    // ---- now ----
    bool IsWeatherEffect() const;
    EnumWeatherType GetWeatherEffectModelType() const;
    bool IsWeatherBuff() const { return GetWeatherBuffModel() != nullptr; }
    Ptr<WeatherBuffModel> GetWeatherBuffModel() const;
    int64_t GetNextWeatherBuffTime() const;  // now, if none is coming

    std::string Name() const override;
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

protected:
    void OnLoaded() override;
};
