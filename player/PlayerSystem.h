#pragma once
// The signed-in player, and what the server switches on for him.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/BirthDayModel.h"
#include "player/models/GoldConvertions.h"
#include "player/models/PlayerModel.h"

class PlayerSystem;

struct SwitchModel {
    struct {
        int32_t JapaneseLawSwitch = 0;
        bool GiftMonsterChange = false;  // stamina is counted in hundredths
        bool TraceAirportRenderLog = false;
        bool CrossLoadingSwitch = false;  // servers want to hear when a player from another one has arrived
    } ItemSwitch;
    struct {
        bool CNPrivateRuleSwitch = false, GlobePrivateRuleSwitch = false;
        int32_t PrivacyUpdateTime = 0;  // seconds
        int32_t AnnounceToastLv = 0;    // of the main building, from which on announcements are shown
        bool WorldGetSwitch = false;    // the world map's tiles come in their newer form
        // Plane equipment can be refined.
        bool EquipRefineSwitch = false;
    } ClientSwitches;
    struct {
        int32_t GDPRSwitch = 0;  // 1: he is asked for his consent; 2: he gave it
    } UnGroupedSwitch;
};

// The player's city on the world map.
struct CurPlayerWorldInfo {
    enum class EnumPlayerWorldMapCityState { None = 0, Normal = 1, Destoried = 2 };  // none: it has no place there yet

    int64_t SelfLocationId = 0;
    EnumPlayerWorldMapCityState WorldMapCityState{};
    ReactiveProperty<int32_t> Stamina;
    ReactiveProperty<int32_t> CityDefValue;  // of its wall
    void AddCityDefenseVal(int32_t addValue) { CityDefValue.SetValue(CityDefValue.Value() + addValue); }
};

class WorldInfoDataProvider {
public:
    explicit WorldInfoDataProvider(PlayerSystem& system) : mSystem(system) {}
    CurPlayerWorldInfo WorldInfo;
    int32_t GetStaminaMax() const;

private:
    PlayerSystem& mSystem;
};

// The publisher's own accounts.
struct GlacierAccountUrlModel {
    bool Switch = false;
    std::string HostUrl;
    bool IsLogouting = false;  // the account is being deleted
};

class PlayerSystem : public KelBaseSystem {
public:
    explicit PlayerSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    ::PersonalDecoProvider& PersonalDecoProvider();  // of the player whose city is shown
    ::PersonalDecoProvider OwnPersonalDecoProvider, VisitPersonalDecoProvider;

    CurrentPlayerModel PlayerInfo;
    ::ResToGoldConvertion ResToGoldConvertion;
    struct {
        SwitchModel Switch;
        int32_t MonsterCount = 0;  // the most stamina, before effects
        struct {
            int32_t K3 = 0, K4 = 0;  // from which level of the main building on there is iron, and stone
            int32_t K7 = 0;          // by how many percent an item raises a building's output
        } BuildingBase;
        struct {
            int32_t MarchSpeedBuff = 0;  // a factor that is added
        } CrossArena;
        struct {
            bool DestroyShieldTip = true;  // he is warned before his shield ends by what he does
        } MixedInfo;
        struct {
            double K1 = 0;          // the exponent of a stretch's length
            double K2 = 0, K4 = 0;  // its factor; that of trades
            double K5 = 0;          // how much slower the relic's zone is
        } WorldMarchtime;
    } DataConfig;
    ::WorldInfoDataProvider WorldInfoDataProvider{*this};
    GlacierAccountUrlModel AccountUrl;
    ::BirthDayModel BirthDayModel;
};
