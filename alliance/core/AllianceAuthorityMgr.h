#pragma once
// The ranks of an alliance, from 1 to the leader's 5, and the rights of each.

#include <array>
#include <optional>
#include <set>

#include "app/KelBaseSystem.h"
#include "engine/core/Enum.h"
#include "net/data/SFSObject.h"

class AllianceSystem;

enum class EnumAllianceAuthorityLevel : int32_t { None = 0, R1, R2, R3, R4, R5 };
constexpr int32_t AllianceApplicantRank = 0, AllianceLeaderRank = 5;

// TransferLeader: a leader hands over. ChangeLeader: a member takes over from a leader who is away.
// ViewMember, SendComment, ResourceHelp, Help, TreasureBox, OpenActivity and BattleReport only stand in the list of
// rights: neither the client nor our server asks for them, live servers may. There is no 1034.
NAMED_ENUM(EnumAllianceAuthority, ViewMember = 1001, ChangeLanguage, ChangeSlogan, ChangeName, ChangeShortName,
           ChangeFlag, ChangeRankName, ChangeRankPermission, SendImportantMsg, SendComment, ChangeAnnouncement,
           HideComment, ChangeOpenRecruitment, SendInviteMember, Quit, ChangeMemberRank, KickMember, TransferLeader,
           ChangeLeader, Disband, ApproveJoin, SendRecruitmentMsg, SendInviteMoveCity, ResourceHelp, Help, TreasureBox,
           PlaceCommand, PlaceSupplyDepot, ResearchTerritoryBuff, ResearchSuperWeapon, OpenAllianceBoss,
           OpenLeaderSecretBase, OpenActivity, BattleReport = 1035, Max)

// One right, as one rank has it.
struct RankAuthority {
    bool Have = false, DefaultHave = false;
    bool IsChangeable = false;  // by the leader
    bool Editable() const;      // by the player
    // From the table's "changeable|default" and the server's 1 for a rank that has it; none for any other text.
    static std::optional<RankAuthority> FromConfig(std::string_view configValuePair, int32_t netValue);
};

struct AllianceAuthorityInfo {
    EnumAllianceAuthority AuthorityType{};
    std::array<RankAuthority, 5> RankAuthorities;  // rank 1 first
};
using AllianceAuthorityList = std::vector<AllianceAuthorityInfo>;

struct AllianceRankNameModel {
    std::array<std::string, 5> Names;  // those that the alliance has chosen, rank 1 first
    void ParseFrom(const SFSObject& data);
    std::string GetNameByRank(int32_t rank) const;  // 0: of the applicants
};

class AllianceAuthorityMgr : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    // ---- the player's own ----
    bool HaveAuthority(EnumAllianceAuthority authority) const { return mAuthorities.contains(authority); }
    bool HaveSettingAuthority() const;
    EnumAllianceAuthorityLevel MyAuthorityLevel() const;
    void UpdateMyAuthoritiesFromNet(const SFSArray& array);

    // ---- those of all ranks ----
    static std::string GetAuthorityName(EnumAllianceAuthority type);
    void RequestAllianceAuthorityList(Callback<AllianceAuthorityList> callback);
    static AllianceAuthorityList MakeAllAuthorityInfoList(const SFSObject& data);
    void RequestSaveAuthorityConfigs(const AllianceAuthorityList& configs, Callback<bool> callback);

private:
    void OnUnloaded() override { mAuthorities.clear(); }

    std::set<EnumAllianceAuthority> mAuthorities;
};
