/*
 * Keeps the player's own rights in the alliance and handles the table of which rank holds which
 * right. The player's rights arrive as a list of numbers that replaces the stored set. For the
 * table, the server's flags are joined with the config rows into one list; an edited list goes
 * back under the same right numbers. Names of ranks and rights are resolved here as well, with a
 * rank's custom name taking precedence over the default text.
 */
#include "alliance/core/AllianceAuthorityMgr.h"

#include "alliance/core/AllianceCommon.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"

// Both must hold: the table allows a change of this right for this rank, and the player has rank
// 5.
bool RankAuthority::Editable() const { return IsChangeable && Me().AllianceRank == AllianceRankType::Rank_5; }

// The pair reads "changeable|default": "1|0" is a right that may be changed and isn't held by
// default. Text without exactly two parts yields nothing, and the caller supplies the fallback.
// Whether the rank holds the right now comes from netValue alone, where only 1 means yes.
std::optional<RankAuthority> RankAuthority::FromConfig(std::string_view configValuePair, int32_t netValue) {
    const auto flags = Split(configValuePair, '|');
    if (flags.size() != 2) return {};
    return RankAuthority{.Have = netValue == 1,
                         .DefaultHave = ParseNumber<int32_t>(flags[1]) == 1,
                         .IsChangeable = ParseNumber<int32_t>(flags[0]) == 1};
}

void AllianceRankNameModel::ParseFrom(const SFSObject& data) {
    // The keys count from 1 and the array from 0, so key "3" fills Names[2].
    for (size_t i = 0; i < Names.size(); ++i) data.Take(std::to_string(i + 1), Names[i]);
}

// Rank 0 and ranks outside the range are answered before the array is touched, as rank - 1 would
// miss it.
std::string AllianceRankNameModel::GetNameByRank(int32_t rank) const {
    if (rank == 0) return Lang::GetString(115171);  // "Applicants"
    if (rank < 0 || rank > AllianceLeaderRank) return "";
    // An empty entry means no custom name: rank 3 then takes text 115102, which is 115100 + 3 - 1.
    return Names[rank - 1].empty() ? Lang::GetString(115100 + rank - 1) : Names[rank - 1];  // "Recruit"
}

bool AllianceAuthorityMgr::HaveSettingAuthority() const {
    using enum EnumAllianceAuthority;
    return std::ranges::any_of(
        std::array{ChangeSlogan, ChangeName, ChangeShortName, ChangeRankName, ChangeOpenRecruitment, ChangeLanguage},
        [this](EnumAllianceAuthority each) { return HaveAuthority(each); });
}

EnumAllianceAuthorityLevel AllianceAuthorityMgr::MyAuthorityLevel() const {
    const auto rank = static_cast<int32_t>(Me().AllianceRank);
    // A rank outside the known range becomes level 0, so the cast can't produce a level beyond the
    // leader's.
    return static_cast<EnumAllianceAuthorityLevel>(rank >= 0 && rank <= AllianceLeaderRank ? rank : 0);
}

void AllianceAuthorityMgr::UpdateMyAuthoritiesFromNet(const SFSArray& array) {
    // The list is the full set, not an addition: a right that it no longer names is lost.
    mAuthorities.clear();
    // Numbers that match no value of the enum are dropped instead of being stored as rights.
    const auto knownRights = EnumValues<EnumAllianceAuthority>();
    for (const SFSValue& each : array)
        if (const auto right = EnumAllianceAuthority(each.ToInt()); std::ranges::count(knownRights, right))
            mAuthorities.insert(right);
    // Called once the set is whole, so anything that asks for the player's rights during the
    // recount gets the new answer.
    mParentSystem.AllianceMgr.RedDotInfo->UpdateMainEntryTipNumber();
}

std::string AllianceAuthorityMgr::GetAuthorityName(EnumAllianceAuthority type) {
    using enum EnumAllianceAuthority;
    // Searched by value, so the order of the rows doesn't matter. A right without a row here gets
    // an empty name.
    static constexpr std::pair<EnumAllianceAuthority, const char*> names[] = {
        {ViewMember, "115901"},             // "View members"
        {ChangeLanguage, "115921"},         // "Change language"
        {ChangeSlogan, "115905"},           // "Change declaration"
        {ChangeName, "115907"},             // "Change name"
        {ChangeShortName, "115908"},        // "Change tag"
        {ChangeFlag, "115909"},             // "Change flag"
        {ChangeRankName, "115910"},         // "Rename ranks"
        {ChangeRankPermission, "165085"},   // "Set rights"
        {SendImportantMsg, "165086"},       // "Send important notices"
        {SendComment, "115929"},            // "Write comments"
        {ChangeAnnouncement, "115911"},     // "Change announcement"
        {HideComment, "115931"},            // "Block comments"
        {ChangeOpenRecruitment, "115906"},  // "Change recruitment"
        {SendInviteMember, "115912"},       // "Invite"
        {Quit, "115914"},                   // "Leave alliance"
        {ChangeMemberRank, "165087"},       // "Change ranks"
        {KickMember, "115915"},             // "Remove member"
        {TransferLeader, "115916"},         // "Hand over"
        {ChangeLeader, "115251"},           // "Replace leader"
        {Disband, "115913"},                // "Disband alliance"
        {ApproveJoin, "165088"},            // "Answer applications"
        {SendRecruitmentMsg, "165089"},     // "Call for members"
        {SendInviteMoveCity, "115285"},     // "Invite to move"
        {ResourceHelp, "108729"},           // "Trade"
        {Help, "133133"},                   // "Help"
        {TreasureBox, "164021"},            // "Chests"
        {PlaceCommand, "165090"},           // "Place fortresses"
        {PlaceSupplyDepot, "165091"},       // "Place supply mines"
        {ResearchTerritoryBuff, "165092"},  // "Research territory bonuses"
        {ResearchSuperWeapon, "165093"},    // "Research super weapons"
        {OpenAllianceBoss, "alliance_boss"},
        {OpenLeaderSecretBase, "165094"},  // "Open the secret base"
        {OpenActivity, "133061"},          // "Start events"
        {BattleReport, "165331"},          // "Read battle reports"
    };
    const auto name = std::ranges::find(names, type, &std::pair<EnumAllianceAuthority, const char*>::first);
    return name == std::end(names) ? "" : Lang::GetString(name->second);
}

void AllianceAuthorityMgr::RequestAllianceAuthorityList(Callback<AllianceAuthorityList> callback) {
    Command("alliance.permission.info.show").Loading().Send([callback](const SFSObject& reply) {
        callback(MakeAllAuthorityInfoList(reply));
    });
}

// A rank that the reply or the table lacks doesn't have the right, and can't be given it.
AllianceAuthorityList AllianceAuthorityMgr::MakeAllAuthorityInfoList(const SFSObject& data) {
    AllianceAuthorityList list;
    const SFSObject all = data.GetSFSObject("a");
    // Without the "a" object the result is an empty list, not a list of rights that nobody holds.
    if (!all) return list;
    for (EnumAllianceAuthority right : EnumValues<EnumAllianceAuthority>()) {
        // The right's number is also the id of its row and, as text, its key in the reply. Rights
        // without a row are left out, and so is Max, which isn't a right.
        const auto row = Rank_NewConfig::GetDataById(static_cast<int32_t>(right));
        if (!row || right == EnumAllianceAuthority::Max) continue;
        std::vector<int32_t> rankFlags;
        all.Take(std::to_string(row->Id), rankFlags);
        AllianceAuthorityInfo& info = list.emplace_back(right);
        // A short or absent list is filled up with 0, which means not held: for five ranks, 0, 1
        // becomes 0, 1, 0, 0, 0. A longer list is cut.
        rankFlags.resize(info.RankAuthorities.size());
        // Ordered from rank 1 to the leader, to match the flags. RankAuthorities must not hold
        // more ranks than there are columns here, since its size bounds the loop below.
        const std::string_view pairs[] = {row->R1, row->R2, row->R3, row->R4, row->L};
        // If a rank's pair can't be read, the server's flag still counts and the other fields take
        // their defaults.
        for (size_t i = 0; i < rankFlags.size(); ++i)
            info.RankAuthorities[i] =
                RankAuthority::FromConfig(pairs[i], rankFlags[i]).value_or(RankAuthority{rankFlags[i] == 1});
    }
    return list;
}

// Sends each right in the list with the flags of all its ranks, changed or not, in the shape that
// MakeAllAuthorityInfoList reads. After a reply, the callback gets true only if "s" is 1.
void AllianceAuthorityMgr::RequestSaveAuthorityConfigs(const AllianceAuthorityList& configs, Callback<bool> callback) {
    SFSObject all;
    for (const AllianceAuthorityInfo& info : configs) {
        SFSArray rankFlags;
        // Only Have is sent, as 1 or 0; the default and the changeable flag come from the table
        // and stay out of the request.
        for (const RankAuthority& rank : info.RankAuthorities) rankFlags.AddInt(rank.Have);
        all.PutSFSArray(std::to_string(static_cast<int32_t>(info.AuthorityType)), rankFlags);
    }
    Command("alliance.permission.save")
        .PutSFSObject("a", all)
        .Waiting()
        .OnError(ToastErrorThen(callback))
        .Send([callback](const SFSObject& reply) { callback(reply.EnsureGetInt("s") == 1); });
}
