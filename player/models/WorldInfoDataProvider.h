#pragma once
// The player on the world map: where his city stands, how its wall holds, and his stamina.

#include "engine/reactive/ReactiveProperty.h"

class PlayerSystem;
class SFSObject;

struct CurPlayerWorldInfo {
    enum class EnumPlayerWorldMapCityState { None = 0, Normal = 1, Destoried = 2 };  // none: it has no place there yet

    int64_t SelfLocationId = 0;
    int64_t Camp = 0;  // nothing reads it. Live servers may send it
    EnumPlayerWorldMapCityState WorldMapCityState{};
    int32_t Planet = 0, PlanetType = 0;  // as sent; nothing reads them
    int32_t GridType = 0;                // of the ground under it; 0 is plain

    ReactiveProperty<int32_t> Stamina;
    int64_t LastStaminaTime = 0;  // when the server last raised it, in world milliseconds; INT64_MAX: never
    bool ServerStamina = false;   // that moment is new, and recovery hasn't counted from it yet

    // ---- the wall; times are world seconds ----
    ReactiveProperty<int32_t> CityDefValue;
    int32_t CityStartFireStamp = 0, CityFireStamp = 0;  // when that value was true, and when the fire ends
    int32_t LastCityDefTime = 0;                        // of the last repair

    void ParseFrom(const SFSObject& world);
    void UpdateFrom(const SFSObject& data);  // stamina and wall, as far as a reply tells them
    void ReceivePushStaminaRollback(const SFSObject& data);
    void AddCityDefenseVal(int32_t addValue) { CityDefValue.SetValue(CityDefValue.Value() + addValue); }
};

class WorldInfoDataProvider {
public:
    explicit WorldInfoDataProvider(PlayerSystem& system) : mSystem(system) {}

    CurPlayerWorldInfo WorldInfo;
    int32_t MarchArmyMax = 1;  // kinds of troops in one march

    void ParseFrom(const SFSObject& data);
    int32_t GetStaminaMax() const;
    int32_t StaminaUnit() const;  // what counts as one point: 1, or 100 while stamina is counted in hundredths
    static std::string GetPointStr(float posX, float posY, int32_t serverId);  // G3[120:45]

private:
    PlayerSystem& mSystem;
};
