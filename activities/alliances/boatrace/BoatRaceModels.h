#pragma once
// What the server sends about the boat race.

#include "activities/common/ranks/RankModels.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class Sprite;

namespace BoatRace {

// What drives a boat. The values are also the ids of the items that he can give.
enum class BoatRaceResType : int32_t { BATTERY = 110001, ENGINE = 110002, LUCKY = 110003 };

// An amount of one of these: what the alliance's boat has, or what he can give.
struct ActivityBoatRaceAllianceResModel {
    BoatRaceResType Type{};
    int32_t Count = 0;
    std::string Speed;  // of the boat's engines, as the server formats it

    void ParseFrom(const SFSObject& data);
    std::string Name() const;
    std::string Desc() const;
    std::string Picture() const;  // a sprite
    Ref<Sprite> Icon() const;
};

struct ActivityBoatRaceBoatModel {
    std::string SpecId;
    int32_t Time = 0;  // seconds that it sails

    void ParseFrom(const SFSObject& data) { data.Take("specId", SpecId).Take("t", Time); }
};

struct ActivityBoatRaceHelperModel {
    std::string Name, Uid, Pic;
    int32_t PicVer = 0;

    void ParseFrom(const SFSObject& data) {
        data.Take("name", Name).Take("uid", Uid).Take("pic", Pic).Take("pic_ver", PicVer);
    }
};

struct ActivityBoatRaceRequesterModel {
    std::string Name, Uid, Pic;
    int32_t PicVer = 0;  // "picVer" here, but "pic_ver" for a helper
    std::vector<ActivityBoatRaceHelperModel> HelperList;

    void ParseFrom(const SFSObject& data) {
        data.Take("name", Name).Take("uid", Uid).Take("pic", Pic).Take("picVer", PicVer).Take("helps", HelperList);
    }
    bool WasHelpedBy(const std::string& uid) const;
};

// The whole race. A reply or push changes only the fields that it contains. Times are world seconds.
struct ActivityBoatRaceProvider {
    static constexpr size_t HelpersNeeded = 3, MostHeroes = 4;

    enum RaceStage : int32_t { NotKnown, Preparing, Sailing, Results };  // it is the alliance's boat that sails

    ReactiveProperty<int32_t> Stage;      // a RaceStage
    int32_t SelectBoat = 0;               // the place of his boat in BoatModelList, from 1; 0: none
    int64_t RewardTime = 0;               // when his own boat arrives; 0: it hasn't left
    int64_t StageTime = 0;                // when the stage ends
    int32_t GetAllianceRewardTime = 120;  // seconds from one find of the alliance's boat to the next

    ItemPresenterInfoList HeroCardInfoList;                     // who sails with his own boat
    std::vector<ActivityBoatRaceAllianceResModel> ResInfoList;  // what he can give
    std::vector<ActivityBoatRaceBoatModel> BoatModelList;
    std::vector<ActivityBoatRaceHelperModel> HelperModelList;         // who have helped him
    std::vector<ActivityBoatRaceRequesterModel> RequesterModelList;   // who need help
    std::vector<ActivityBoatRaceAllianceResModel> AllianceResModels;  // of the boat: battery, engine, luck; or none yet
    std::string AllianceInfo;                                         // the log of the alliance's boat
    int32_t FullBattery = 0;                                          // that the boat set out with
    AllianceRankModels AlRanks{"allianceRankReward"};

    void ParseFrom(const SFSObject& data);
    // Of his own boat.
    bool HasHelpers() const { return HelperModelList.size() >= HelpersNeeded; }
    bool HasLeft() const { return RewardTime != 0; }
    bool HasArrived() const;
    // What is left of the battery by now: in the second stage the boat uses it up.
    int32_t BatteryLeft() const;
    int32_t BatterySeconds() const;

private:
    void ParseHeroes(const SFSArray& heroes);
    void ParseAllianceBoat(const SFSObject& data);
    void AddWonResources(const SFSArray& rewards);

    int64_t mStartTime = 0;     // when the alliance's boat set out
    int32_t mUsePerSecond = 0;  // of its battery, each second
};

// The heroes, and the boat, that he last chose here. The server may know none.
void RememberHeroes(const ItemPresenterInfoList& heroes);
void RememberBoat(int32_t place);

bool IsDressed();  // a festival gives the race its looks
// A text or picture of the festival, where that has its own for it; else the usual one.
std::string SkinText(const std::string& key);
std::string SkinPicture(const std::string& name);

}  // namespace BoatRace
