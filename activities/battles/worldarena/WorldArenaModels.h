#pragma once
// What the server sends about the world arena: his standing and his three teams, a match, and the rewards.

#include "activities/common/ActivityPeakBattleAttackView.h"
#include "activities/common/tasks/ActivityTask.h"
#include "airforce/core/AirforceTypes.h"
#include "city/troops/formations/SavedMarchFormationInfo.h"

namespace Mail {
class MailBattleReportInfoModel;
}

namespace WorldArena {

struct WorldArenaTeamModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsValid() const;              // it has soldiers and, unless the game hides heroes, one of them
    SFSObject ParamsForMarch() const;  // as it is sent

    int32_t Index = 0;
    bool Win = false;  // its round of a match
    const Ref<SavedMarchFormationInfo> FormationInfo = Make<SavedMarchFormationInfo>();
};

class WorldArenaModel : public Counted {
public:
    static constexpr int32_t TEAM_NUM = 3, TEAMHERO_NUM = 4;

    int32_t Rank = 1;  // the higher, the better
    int64_t TotalScore = 0;
    int32_t WinTime = 0, TotalTime = 0;   // matches
    int32_t WinPoint = 0, LosePoint = 0;  // of a match
    bool IsValidFromServer = false;       // the server has his teams
    bool IsClientChangeTeamData = true;   // the teams here can be edited and aren't sent yet
    RefList<WorldArenaTeamModel> TeamModels;

    void OnMade() override { InitTeamModels(); }
    void InitTeamModels();
    void ParseFrom(const SFSObject& data);  // teams that are missing there stay
    double WinRate() const { return TotalTime >= 1 ? 100.0 * WinTime / TotalTime : 0; }
    bool IsTeamValid() const;  // each of them
    Ptr<WorldArenaTeamModel> GetTeamModelById(int32_t index) const;

    // ---- no hero, plane or soldier is in two teams ----
    static constexpr int32_t NoTeam = -1;
    bool HasHeroInTeam(const std::string& uuid, int32_t except = NoTeam) const;
    bool HasPlaneInTeam(EnumPlaneType plane, int32_t except = NoTeam) const;
    int32_t GetArmyNumInOtherTeam(int32_t teamId, const std::string& id) const;
    int32_t GetArmyNumInTeam(int32_t teamId, const std::string& id) const;
    std::vector<std::string> GetFreeHeroes() const;  // the best who are in none, as many as a team has
    EnumPlaneType GetFreePlane() const;
};

// ---- a match ----

// One of the two players.
struct PersionModel : PeakBattleAttackModel {
    void ParseFrom(const SFSObject& data);

    std::string Abbr, Uuid;
    int32_t PicVer = 0;
    int32_t Score = 0;     // as sent; shown nowhere
    int64_t PreScore = 0;  // before the match
    int32_t ChangeScore = 0;
    RefList<WorldArenaTeamModel> TeamModels;
};

struct WorldArenaBattleModel {
    void ParseFrom(const SFSObject& data);

    int32_t WinNum = 0, LoseNum = 0;  // rounds, of the attacker
    PersionModel Attack, Deffend;
};

// ---- rewards ----

struct WorldArenaRankLevelRewardItemData : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    EnumActivityRewardItemStatusType StateAt(int64_t score) const;

    int32_t Id = 0, Need_Point = 0;
    std::string RankIcon;  // also the key of the rank's name
    ItemPresenterInfoList RewardInfoList;
    bool HadReceived = false;
};

struct WorldArenaRankLevelRewardModel {
    void ParseFrom(const SFSObject& data);
    bool HasReward() const;

    int64_t CurScore = 0;
    RefList<WorldArenaRankLevelRewardItemData> RankLevelRewardItemDatas;
};

// ---- reports ----

struct WorldArenaPkMailListModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasWon() const { return IsAtk == Win; }
    void SetHadReadValue(bool b) { HadRead = b; }

    int32_t ReportId = 0;
    bool IsAtk = false, Win = false;  // he attacked; the attacker won
    int64_t ReportTime = 0;           // world seconds
    std::string Result;               // the rounds: "2:1"
    std::string TargetName;
    bool HadRead = false;  // as sent
};

struct WorldArenaPkMailProvider {
    void ParseMailList(const SFSObject& data) { data.Take("list", PkMailListModels); }
    void ParseMailDetailList(const SFSObject& data);

    RefList<WorldArenaPkMailListModel> PkMailListModels;
    // ---- of the one that was opened last ----
    std::map<int32_t, Ref<Mail::MailBattleReportInfoModel>> CurCheckPkMailDetailDic;  // by round
    int32_t CurArenaScore = 0, AddArenaScore = 0;
};

}  // namespace WorldArena
