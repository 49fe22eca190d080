/*
 * Turns the server's answers into the arena's models and answers questions about them.
 * WorldArenaModel makes its teams up front, and later answers fill them in place by index instead
 * of replacing them. Two flags, set together, tell whether the server has his teams and whether
 * the local ones may still be edited. The searches over the teams keep a hero, plane or soldier
 * from being used twice. Reward rows derive their state from the score, and the report provider
 * holds the rounds of a single report.
 */
#include "activities/battles/worldarena/WorldArenaModels.h"

#include "airforce/core/AirforceSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/formations/FormationSources.h"
#include "heroes/core/HeroListMgr.h"
#include "social/reports/BattleReport.h"

namespace WorldArena {

// ---- teams ----

void WorldArenaTeamModel::ParseFrom(const SFSObject& data) {
    FormationInfo->ParseFromWorldArena(data);
    data.Read("index", Index).Read("win", Win);
    // The formation has an index of its own, and ParamsForMarch sends that one. Both must be
    // equal, or a team would be sent under another number than it is found by.
    FormationInfo->Index = Index;
}

// An entry in TroopCountMap isn't enough, as its count may be 0: a team whose entries are all 0 is
// not valid.
bool WorldArenaTeamModel::IsValid() const {
    return (Formations::HidesHeroes() || !FormationInfo->HeroList.empty()) &&
           std::ranges::any_of(FormationInfo->TroopCountMap, [](const auto& troop) { return troop.second > 0; });
}

SFSObject WorldArenaTeamModel::ParamsForMarch() const {
    SFSObject team = FormationInfo->ToTeam();
    team.PutLong("power", FormationInfo->Power);
    team.PutInt("index", FormationInfo->Index);
    return team;
}

// Brings the teams back to empty and editable. Rank, score and match counts are left as they are.
void WorldArenaModel::InitTeamModels() {
    IsValidFromServer = false;
    IsClientChangeTeamData = true;
    TeamModels.clear();
    // The numbers 0, 1 and 2 are the keys by which ParseFrom finds the teams again, so they must
    // be set before any answer is parsed.
    for (int32_t index = 0; index < TEAM_NUM; ++index) {
        const Ref<WorldArenaTeamModel>& team = TeamModels.emplace_back(Make<WorldArenaTeamModel>());
        team->Index = team->FormationInfo->Index = index;
    }
}

void WorldArenaModel::ParseFrom(const SFSObject& data) {
    data.Read("r", Rank).Read("p", TotalScore).Read("wt", WinTime).Read("tt", TotalTime);
    data.Read("wp", WinPoint).Read("lp", LosePoint);
    const std::vector<SFSObject> teams = data.GetSFSArray("all_soldiers").Objects();
    // Both flags follow from the same list. If the server sends teams, they are taken over and
    // editing ends; if it sends none, the local teams stay and remain editable.
    IsValidFromServer = !teams.empty();
    IsClientChangeTeamData = teams.empty();
    // A record whose index fits no team is skipped: with teams 0 to 2, a record for 3 changes
    // nothing.
    for (const SFSObject& record : teams)
        if (const Ptr<WorldArenaTeamModel> team = GetTeamModelById(record.EnsureGetInt("index")))
            team->ParseFrom(record);
}

bool WorldArenaModel::IsTeamValid() const { return std::ranges::all_of(TeamModels, &WorldArenaTeamModel::IsValid); }

// The result is null if no team has this index, so callers have to check it.
Ptr<WorldArenaTeamModel> WorldArenaModel::GetTeamModelById(int32_t index) const {
    const auto found = std::ranges::find(TeamModels, index, &WorldArenaTeamModel::Index);
    return found == TeamModels.end() ? nullptr : found->Raw();
}

// The team being edited is passed as the exception, so its own heroes don't count as taken. NoTeam
// is -1, which no team has as its index, so then all of them are searched.
bool WorldArenaModel::HasHeroInTeam(const std::string& uuid, int32_t except) const {
    return std::ranges::any_of(TeamModels, [&](const Ref<WorldArenaTeamModel>& team) {
        return team->Index != except && std::ranges::count(team->FormationInfo->HeroList, uuid) > 0;
    });
}

// Asked for EnumPlaneType::None, this is true as soon as a searched team has no plane.
bool WorldArenaModel::HasPlaneInTeam(EnumPlaneType plane, int32_t except) const {
    return std::ranges::any_of(TeamModels, [&](const Ref<WorldArenaTeamModel>& team) {
        return team->Index != except && team->FormationInfo->Plane == plane;
    });
}

// If the teams have 100, 50 and 30 soldiers of this kind, the answer for team 1 is 100 + 30 = 130,
// while GetArmyNumInTeam gives 50.
int32_t WorldArenaModel::GetArmyNumInOtherTeam(int32_t teamId, const std::string& id) const {
    int32_t sum = 0;
    for (const Ref<WorldArenaTeamModel>& team : TeamModels)
        if (team->Index != teamId) sum += team->FormationInfo->TroopCountMap.Get(id);
    return sum;
}

int32_t WorldArenaModel::GetArmyNumInTeam(int32_t teamId, const std::string& id) const {
    const Ptr<WorldArenaTeamModel> team = GetTeamModelById(teamId);
    return team ? team->FormationInfo->TroopCountMap.Get(id) : 0;
}

std::vector<std::string> WorldArenaModel::GetFreeHeroes() const {
    std::vector<std::string> free;
    // All heroes are requested, not just four, because the strongest may be in teams already. If
    // the first two are taken, the third to the sixth are returned. With fewer free heroes the
    // list is shorter, or empty.
    for (const Ref<HeroCardInfo>& hero : OwnHeroes().GetStrongestHeroes(INT32_MAX))
        if (std::ssize(free) < TEAMHERO_NUM && !HasHeroInTeam(hero->UUID)) free.push_back(hero->UUID);
    return free;
}

EnumPlaneType WorldArenaModel::GetFreePlane() const {
    // The first free plane in the order of GetAirplanes wins; None means that each one is in a
    // team.
    for (const Ref<AirplaneInfo>& plane : Formations::Planes().GetAirplanes())
        if (!HasPlaneInTeam(plane->Config.PlaneType)) return plane->Config.PlaneType;
    return EnumPlaneType::None;
}

// ---- a match ----

void PersionModel::ParseFrom(const SFSObject& data) {
    PeakBattleAttackModel::ParseFrom(data);
    data.Read("abbr", Abbr).Read("uid", Uuid).Read("picVer", PicVer);
    data.Read("score", Score).Read("p_score", PreScore).Read("c_score", ChangeScore).Read("all_soldiers", TeamModels);
}

void WorldArenaBattleModel::ParseFrom(const SFSObject& data) {
    data.Read("win_n", WinNum).Read("lose_n", LoseNum).Take("attack", Attack).Take("defend", Deffend);
}

// ---- rewards ----

void WorldArenaRankLevelRewardItemData::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("icon", RankIcon).Read("n_p", Need_Point).Read("r", HadReceived);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

EnumActivityRewardItemStatusType WorldArenaRankLevelRewardItemData::StateAt(int64_t score) const {
    using enum EnumActivityRewardItemStatusType;
    // This comes first, as a claimed reward's goal is usually still reached and it would look
    // claimable again. Otherwise the goal itself is enough: with 100 needed, 99 gives EnableType
    // and 100 gives GetType.
    if (HadReceived) return HasGetType;
    return score < Need_Point ? EnableType : GetType;
}

void WorldArenaRankLevelRewardModel::ParseFrom(const SFSObject& data) {
    data.Read("point", CurScore).Read("task", RankLevelRewardItemDatas);
}

bool WorldArenaRankLevelRewardModel::HasReward() const {
    return std::ranges::any_of(RankLevelRewardItemDatas, [this](const auto& row) {
        return row->StateAt(CurScore) == EnumActivityRewardItemStatusType::GetType;
    });
}

// ---- reports ----

void WorldArenaPkMailListModel::ParseFrom(const SFSObject& data) {
    // Win tells of the attacker, not of the player. HasWon therefore compares the two flags: a
    // defender has won when Win is false.
    data.Read("id", ReportId).Read("type", IsAtk).Read("win", Win).Read("t", ReportTime);
    data.Read("result", Result).Read("tn", TargetName).Read("r", HadRead);
}

void WorldArenaPkMailProvider::ParseMailDetailList(const SFSObject& data) {
    // Without this, rounds of the report opened before would stay where the new one has none.
    CurCheckPkMailDetailDic.clear();
    for (int32_t round = 0; round < WorldArenaModel::TEAM_NUM; ++round) {
        // The rounds are keyed by their number as text, "0" to "2". A round that isn't there gets
        // no entry, so readers of the map can't count on all three.
        SFSObject report = data.GetSFSObject(std::to_string(round));
        if (!report) continue;
        // The type is added before the model parses the record, so that it is already there when
        // ParseFrom runs.
        report.PutInt("type", static_cast<int32_t>(Mail::EnumMailType::MAIL_WORLD_ARENA_BATTLE));
        CurCheckPkMailDetailDic[round] = Make<Mail::MailBattleReportInfoModel>();
        CurCheckPkMailDetailDic[round]->ParseFrom(report);
    }
    data.Read("ap", AddArenaScore).Read("cp", CurArenaScore);
}

}  // namespace WorldArena
