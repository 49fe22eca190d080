#pragma once
// The server's tuning values, a small model for each group. Most come as texts under the keys k1, k2 ... Levels are
// those of the main building, prices are gold.

#include <array>

#include "net/data/SFSObject.h"

enum class EnumWorldResourceType : int32_t;
namespace Chat {
enum class EnumChannelType : int32_t;
}

struct AccountCfgModel {
    int32_t maxGameCnt = 0;  // games of one account
    // 1: warns before attacks on cities below this level whose players registered at most cnt_forbidden_playingtime
    // hours ago.
    int32_t cnt_forbidden_swith = 0, cnt_forbidden_level = 0;
    double cnt_forbidden_playingtime = 0;
    void ParseFrom(const SFSObject& data);
};

// ---- alliances ----

struct AlScienceCfgModel {
    bool Switch = false;  // the main screen has a button for the alliance's weapons; nothing else depends on it
    void ParseFrom(const SFSObject& data);
};

struct AllianceArenaModel {
    std::vector<int32_t> ServerList;  // its battlefields
    void ParseFrom(const SFSObject& data) { data.Take("pvp_sids", ServerList); }
};

struct AllianceCostModel {
    int32_t K1 = 0, K2 = 0, K3 = 0;  // prices of a new name, abbreviation and flag
    int32_t K5 = 0, K6 = 0;          // of founding one, and the level from which that is free
    int32_t K8 = 0;                  // the level from which one may be founded
    int32_t K4 = 0, K7 = 0;          // as sent
    void ParseFrom(const SFSObject& data);
};

// The most that an alliance may ask of those who join.
struct AllianceRecruitConfig {
    std::string K1;  // as sent
    int32_t RecruitMaxLevel = 0, RecruitMaxPower = 0;
    void ParseFrom(const SFSObject& data) {
        data.Read("k1", K1).Read("k2", RecruitMaxLevel).Read("k3", RecruitMaxPower);
    }
};

struct AllianceTerritory1Model {
    std::string K9;  // the level for its mines and weapons
    void ParseFrom(const SFSObject& data) { data.Read("k9", K9); }
};

struct InviteCostModel {
    int32_t K1 = 0;  // the price of a call for members
    void ParseFrom(const SFSObject& data);
};

struct WorldAlliancewarModel {
    int32_t World_alliance_war_min_level = 0;  // only cities above it can be rallied against
    int32_t K2 = 0;                            // members of a rally, before effects
    void ParseFrom(const SFSObject& data);
};

// ---- the city ----

struct BuildingBaseModel {
    int32_t K1 = 0;          // at how many percent of its store an output is ready
    int32_t K2 = 0;          // soldiers of one training, before buildings and effects
    int32_t K3 = 0, K4 = 0;  // the levels from which there is iron, and stone
    int32_t K5 = 0;          // soldiers of a march and beds of hospitals, likewise
    int32_t K6 = 0;          // as sent
    int32_t K7 = 0;          // by how many percent an item raises a building's output
    void ParseFrom(const SFSObject& data);
};

struct CdToycoinModel {
    float K1 = 0, K2 = 0;  // what time costs in toy coins: see PriceOfTime
    void ParseFrom(const SFSObject& data);
    int32_t GetToyCoinByTime(int32_t seconds, bool isInstant) const;  // an instant finish always costs something
};

// The last seconds that cost nothing to end.
struct FreeSpeedUpTimeCfg {
    int32_t BuildMinSpeedUpTime = 0, TechMinSpeedUpTime = 0;
    void ParseOnInit(const SFSObject& dataConfig);
};

struct PlayerMaxModel {
    std::string K3;  // the highest level of buildings
    void ParseFrom(const SFSObject& data) { data.Read("k3", K3); }
    int32_t MaxBuildLv() const;
};

struct WorldFire1Model {
    int32_t K2 = 0;  // as sent
    int32_t K3 = 0;  // what a repair of the wall brings
    int32_t K4 = 0;  // the price of putting out its fire
    void ParseFrom(const SFSObject& data);
};

struct WorldFire2Model {
    int32_t K1 = 0, K3 = 0;  // defence that burns away in an hour: on special ground, and on plain ground
    void ParseFrom(const SFSObject& data);
};

// ---- the world ----

struct CrossArenaModel {
    int32_t MarchSpeedBuff = 0;  // how many times its own value is added to the march speed: 1 doubles it
    void ParseFrom(const SFSObject& data) { data.Read("march_speed_buff", MarchSpeedBuff); }
};

// The load that one piece takes.
struct ResourcesWeightModel {
    int32_t WoodWeight = 0, StoneWeight = 0, IronWeight = 0, FoodWeight = 0, SilverWeight = 0, GoldWeight = 0;
    void ParseFrom(const SFSObject& data);
    int32_t GetResourceWeightByType(EnumWorldResourceType type) const;
};

struct WbConditionModel {
    std::string K1, K2;  // the level and the item for a move to another battlefield
    void ParseFrom(const SFSObject& data) { data.Read("k1", K1).Read("k2", K2); }
};

struct WorldMarchTimeModel {
    double K1 = 0;          // the exponent of a stretch's length
    double K2 = 0, K4 = 0;  // its factor; that of trades
    double K5 = 0;          // the factor by which marches take longer in the relic's zone
    void ParseFrom(const SFSObject& data);
};

struct WorldRallyModel {
    std::array<int32_t, 8> K{};  // the waiting times to choose from, in minutes
    void ParseFrom(const SFSObject& data);
};

// ---- chat, ranks and pictures ----

// The channels that reach beyond the server.
struct ChatCrossModel {
    bool CrossServersChatSwitch = false, CrossLanguageChatSwitch = false;
    int32_t CrossServersChatCdTime = 0, CrossLanguageChatCdTime = 0;  // seconds between two messages
    int32_t CrossServersChatBaseLvLimit = 0, CrossLanguageChatBaseLvLimit = 0;
    void ParseFrom(const SFSObject& data);
    bool ChannelIsUnlock(Chat::EnumChannelType channel) const;
};

struct NoticeModel {
    int32_t NoticePrice = 0;  // of a broadcast
    void ParseFrom(const SFSObject& data) { data.Read("k3", NoticePrice); }
};

struct RankingCfgModel {
    int32_t K3 = 0;  // the level at which rankings open
    void ParseFrom(const SFSObject& data);
};

struct FunctionOn5Model {
    int32_t picUploadFlag = 0;  // not 0: hides that a picture is waiting for its review
    void ParseFrom(const SFSObject& data) { data.Read("k2", picUploadFlag); }
};

struct HeadBanModel {
    float picModelTime = 0;  // seconds without uploads, for each refused picture
    void ParseFrom(const SFSObject& data) { picModelTime = data.EnsureGetUtfStringAsFloat("k8", 0); }
};

// ---- offers and events ----

// Opens the page with that Christmas's favours, which the server grants. Live servers may send it.
struct Christmas2018Privilege {
    bool Active = false;
    int32_t EndTime = 0;  // world seconds
    void ParseFrom(const SFSObject& data);
    bool IsActive() const;
};

struct FunctionOnModel {
    std::string K4;  // "1": the cargo and the monthly check-in page are open
    void ParseFrom(const SFSObject& data) { data.Read("k4", K4); }
};

// All packs in one store, which renews its limited ones by day, week and month.
struct IAPIntergrationModel {
    enum class WeekType { Monday = 1, Sunday = 2 };

    bool Switch = false;  // on: most panels offer no packs for what is missing, and say so
    WeekType WeekRefreshType = WeekType::Monday;
    void ParseFrom(const SFSObject& data);
    // The next time, in world seconds.
    int32_t DayRefreshSecond() const;
    int32_t WeekRefreshSecond() const;
    int32_t MonthRefreshSecond() const;
};

struct PlannerTargetModel {
    bool ApproachOfAchievingSwitch = false;  // missing things show where to get them
    int32_t RTSStrikeBackUnlockMainCityLv = 0, SciencePointUnlockMainCityLv = 0;
    void ParseFrom(const SFSObject& data);
};
