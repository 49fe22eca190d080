#include "alliance/core/AllianceAuthorityMgr.h"

#include "alliance/core/AllianceCommon.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"

bool RankAuthority::Editable() const { return IsChangeable && Me().AllianceRank == AllianceRankType::Rank_5; }

std::optional<RankAuthority> RankAuthority::FromConfig(std::string_view configValuePair, int32_t netValue) {
    const auto parts = Split(configValuePair, '|');
    if (parts.size() != 2) return {};
    return RankAuthority{netValue == 1, ParseNumber<int32_t>(parts[1]) == 1, ParseNumber<int32_t>(parts[0]) == 1};
}

void AllianceRankNameModel::ParseFrom(const SFSObject& data) {
    for (size_t i = 0; i < Names.size(); ++i) data.Take(std::to_string(i + 1), Names[i]);
}

std::string AllianceRankNameModel::GetNameByRank(int32_t rank) const {
    if (rank == 0) return Lang::GetString(115171);  // "Applicants"
    if (rank < 0 || rank > AllianceLeaderRank) return "";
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
    return static_cast<EnumAllianceAuthorityLevel>(rank >= 0 && rank <= AllianceLeaderRank ? rank : 0);
}

void AllianceAuthorityMgr::UpdateMyAuthoritiesFromNet(const SFSArray& array) {
    mAuthoritySet.clear();
    const auto known = EnumValues<EnumAllianceAuthority>();
    for (const SFSValue& each : array)
        if (const auto right = EnumAllianceAuthority(each.ToInt()); std::ranges::count(known, right))
            mAuthoritySet.insert(right);
    mParentSystem.AllianceMgr.RedDotInfo->UpdateMainEntryTipNumber();
}

std::string AllianceAuthorityMgr::GetAuthorityName(EnumAllianceAuthority type) {
    static constexpr std::string_view keys[] = {"115901",        "115921", "115905", "115907", "115908",
                                                "115909",        "115910", "165085", "165086", "115929",  // 1001 on
                                                "115911",        "115931", "115906", "115912", "115914",
                                                "165087",        "115915", "115916", "115251", "115913",  // 1011 on
                                                "165088",        "165089", "115285", "108729", "133133",
                                                "164021",        "165090", "165091", "165092", "165093",  // 1021 on
                                                "alliance_boss", "165094", "133061", "",       "165331"};
    const size_t index = static_cast<size_t>(type) - static_cast<size_t>(EnumAllianceAuthority::ViewMember);
    return index < std::size(keys) && !keys[index].empty() ? Lang::GetString(keys[index]) : "";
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
    if (!all) return list;
    for (EnumAllianceAuthority right : EnumValues<EnumAllianceAuthority>()) {
        const auto row = Rank_NewConfig::GetDataById(static_cast<int32_t>(right));
        if (!row || right == EnumAllianceAuthority::Max) continue;
        std::vector<int32_t> held;
        all.Take(std::to_string(row->Id), held);
        held.resize(5);
        AllianceAuthorityInfo& info = list.emplace_back(right);
        const std::string_view pairs[] = {row->R1, row->R2, row->R3, row->R4, row->L};
        for (size_t i = 0; i < held.size(); ++i)
            info.RankAuthorities[i] =
                RankAuthority::FromConfig(pairs[i], held[i]).value_or(RankAuthority{held[i] == 1});
    }
    return list;
}

void AllianceAuthorityMgr::RequestSaveAuthorityConfigs(const AllianceAuthorityList& configs, Callback<bool> callback) {
    SFSObject all;
    for (const AllianceAuthorityInfo& info : configs) {
        SFSArray held;
        for (const RankAuthority& rank : info.RankAuthorities) held.AddInt(rank.Have);
        all.PutSFSArray(std::to_string(static_cast<int32_t>(info.AuthorityType)), held);
    }
    Command("alliance.permission.save")
        .PutSFSObject("a", all)
        .Waiting()
        .OnError(ToastErrorThen(callback))
        .Send([callback](const SFSObject& reply) { callback(reply.EnsureGetInt("s") == 1); });
}
