#pragma once
// An alliance as the server describes it. The player's own is AllianceMgr.MyAlliance, which is also his model's
// Alliance.

#include <array>

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

struct MsgAllianceUpdate {};       // the record of the player's alliance has changed
struct MsgAllianceDismissed {};    // he has disbanded it himself
struct MsgAllianceLeaderChanged {  // nobody receives it
    int32_t OldLeaderRank = 0;
    std::string OldLeaderId;
};

// The fields of an alliance that views only read. AllianceModel adds those that they subscribe to, and the server's
// rule for lively alliances.
struct AllianceRecord {
    std::string UId;  // empty: none
    std::string Name, Abbr, Icon, Intro, Announce;
    std::string Language;  // the key of its name
    std::string Country, CountryIcon;
    std::string LearderUid, LearderName;
    std::array<std::string, 5> RankNames;  // of ranks 1 to 5; empty: the usual one
    int32_t AbbrRename = 0;                // 0: the next change of the tag is free
    int32_t MaxMember = 0, CurMember = 0;
    int32_t Recruit = 0;                                  // 1: anybody joins at once; 0: players apply
    int32_t PowerRestriction = 0, CastleRestriction = 0;  // only for those who must apply
    int64_t Fightpower = 0, Createtime = 0;
    int32_t Oldfightpower = 0, Giftlevel = 0, Reicon = 0;  // nothing reads them
    int32_t Presentlevel = 0, PresentExp = 0, PresentMaxExp = 0;
    int64_t Suppily = 0, ScienceParts = 0, SciencePartsMax = 0;
    int32_t CropCommandLv = 0;            // of its base
    bool LivnessFlag = false;             // lively: pages show it, and it has no other effect
    int32_t ServerId = 0, OServerId = 0;  // its server now, and the one where it was founded
    int64_t SmallThroneIndex = 0;         // the position of its stronghold
    int64_t System = 0;                   // 1: the server has founded it

    // ---- the player's part in his own ----
    int32_t Rank = 0, AllianceHonorPoint = 0;
    int64_t JoinTime = 0;  // world seconds
};

class AllianceModel : public ISFSModel, public AllianceRecord {
public:
    ReactiveProperty<int32_t> Alliancepoint;  // "Alliance Points"; nothing reads them
    ReactiveProperty<int32_t> Helpcount;      // requests that the player can answer
    ReactiveProperty<int32_t> MilitaryNum;    // current wars
    ReactiveProperty<int32_t> ApplyCount;
    ReactiveProperty<int64_t> RallyPoint, LeaderPoint;  // marks on the map
    // An alliance becomes lively once so many members have earned so many points in a week. Clear keeps both, as
    // they hold for all alliances.
    int32_t AllianceLivelyScore = 0, AllianceLivelyPersonCount = 0;

    void ParseFrom(const SFSObject& data) override;
    void Clear();  // no alliance any more; subscriptions stay

    static constexpr const char* GreyFlag = "Allance_flay";
    static std::string FlagOrGrey(const std::string& icon);       // for lists and places that may have no alliance
    static std::string GetAllianceIcon(const std::string& icon);  // "Ocean" for none and for the grey one
    std::string GetAllianceIcon() const { return GetAllianceIcon(Icon); }
    std::string GetFormatedName() const;  // (ABC)Name
    static bool IsSelfLeader();           // the player leads his own
    void AddHelpCount() { Helpcount.SetValue(Helpcount.Value() + 1); }
    void SubtractHelpCount() { Helpcount.SetValue(std::max(Helpcount.Value() - 1, 0)); }
    void UpdateAllianceLivelyScore(int32_t count) { AllianceLivelyScore = count; }
    void UpdateAllianceLivelyPersonCount(int32_t count) { AllianceLivelyPersonCount = count; }

private:
    void MakeCountryIconFromConfig();
};
