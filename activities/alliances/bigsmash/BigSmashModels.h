#pragma once
// What the server sends about the troops of the big smash.

#include "net/data/SFSObject.h"

namespace BigSmash {

struct BigSmashTroopMemberModel {
    std::string Uid, Name, Pic;
    int32_t PicVer = 0;
    int64_t Power = 0;
    bool InCopy = false;  // this member is on the battlefield

    void ParseFrom(const SFSObject& data) {
        data.Take("uid", Uid).Take("name", Name).Take("pic", Pic).Take("picVer", PicVer);
        data.Take("p", Power).Take("in_copy", InCopy);
    }
};

struct BigSmashTroopModel {
    std::string TroopId, LeaderUid;
    int32_t PointPass = 0, PointTotal = 0;  // stages that it has won, and how many there are
    bool InCopy = false;                    // it is fighting
    std::vector<BigSmashTroopMemberModel> Members;

    void ParseFrom(const SFSObject& data) {
        data.Take("troop_id", TroopId).Take("leader_uid", LeaderUid).Take("in_copy", InCopy);
        data.Take("check_point_pass", PointPass).Take("check_point_total", PointTotal).Take("members", Members);
    }
    bool Has(const std::string& uid) const {
        return std::ranges::count(Members, uid, &BigSmashTroopMemberModel::Uid) > 0;
    }
};

struct BigSmashPanelModel {
    // The centre's defence falls by Pre100Dec a minute, and by PreDefDec for every PreKillNum soldiers who fall there.
    int32_t Pre100Dec = 0, PreKillNum = 0, PreDefDec = 0;
    int32_t MaxMember = 0, MinMember = 0;
    int32_t ChallengeTimes = 0, ChallengeTotal = 0;  // fights that he has begun, and may
    std::vector<BigSmashTroopModel> TroopList;

    void ParseFrom(const SFSObject& data) {
        data.Take("per_100_dec", Pre100Dec).Take("per_kill_num", PreKillNum).Take("per_def_dec", PreDefDec);
        data.Take("max_member", MaxMember).Take("min_member", MinMember);
        MaxMember = std::min(MaxMember, 100);  // a place is drawn for each
        data.Take("challenge_times", ChallengeTimes).Take("challenge_total", ChallengeTotal).Take("list", TroopList);
    }
    bool HasChallenge() const { return ChallengeTotal > ChallengeTimes; }
};

}  // namespace BigSmash
