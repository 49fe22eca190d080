#pragma once
// What the server sends about the alliances' battle.

#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

namespace AllianceBattles {

// A time slot in which an alliance may fight.
struct AllianceBattlePeriodModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    std::string Times() const;

    std::string RId;         // its id, which the list also shows as its number
    int64_t St = 0, Et = 0;  // world seconds
    bool Sta = false;        // it can be chosen
};

struct AllianceBattleMemberInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Uid, Name, Pic;
    int32_t PicVer = 0;
    int64_t P = 0;   // power
    bool S = false;  // picked
};

struct AllianceBattleSeasonMatchModel : ISFSModel {
    enum Result { NotYet, Victory, Defeat, Tie };

    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;               // from 0
    int32_t Sid = 0, R = NotYet;  // R: a Result
    std::string An, Icon;         // name and flag of the opponent; Sid is its kingdom
    bool Over = false;
};

struct AllianceBattleInfoModel : ISFSModel {
    enum MatchState { NoMatch, MatchReady, MatchOver };
    using Matches = OrderedMap<int32_t, Ref<AllianceBattleSeasonMatchModel>>;

    void ParseFrom(const SFSObject& data) override;
    bool IsAllianceSignedUp() const { return Ap; }
    bool IsSignedUp(const std::string& uid) const;
    Ptr<AllianceBattlePeriodModel> Period(const std::string& id) const;  // none: no such slot
    int32_t Wins() const;                                                // in this season

    bool Ap = false;  // his alliance is signed up
    int32_t R = 0;    // the rank he needs to sign it up
    int32_t MostMembers = 0;
    int32_t MatchState = NoMatch;
    ItemPresenterInfoList WinnerRewards, OtherRewards;
    RefList<AllianceBattlePeriodModel> T;                                 // all time slots
    std::string RId;                                                      // the slot that his alliance has chosen
    RefList<AllianceBattleMemberInfoModel> Ps;                            // who fight for it
    int32_t Sid = 0;                                                      // the battlefield's server; unused
    int32_t PlanetId = 0;                                                 // as sent; shown nowhere
    std::vector<std::pair<int32_t, ItemPresenterInfoList>> SeasonReward;  // by the victories needed
    Matches SeasonMatchsSignin, SeasonMatchsConfig;  // those that his alliance took part in, and all
};

}  // namespace AllianceBattles
