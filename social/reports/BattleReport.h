#pragma once
// The report of a battle between players, or against an NPC who fights like one. It shows one side's point of view:
// the player's, or that of whoever shared it.

#include <optional>

#include "social/mail/MailReportBlocks.h"

class AirplaneEquipInfo;
struct LadderBuffInfoModel;

namespace Mail {

enum class EnumReportEntry : int32_t { Attacker = 1, Defender = 2, Protection = 3 };  // the last has no player

// The server's name for attackers who come in waves.
constexpr std::string_view Raiders = "164308";

// What the alliance hears of its super weapon. It comes as a battle report, but has only a text.
struct SuperWeaponNews {
    std::string_view Text, Title;  // keys
    int32_t Group;                 // the text under which lists show it
    const char* Icon;              // none: that of a won or lost battle
};
const SuperWeaponNews* SuperWeaponNewsOf(std::string_view title);  // none for any other title

// One player of a side, with heroes and troops.
struct MailHelpReportModel {
    EnumReportEntry Type{};
    std::string Uid, Name;
    std::vector<MailHeroModel> Heroes;
    MailArmies ArmyInfos;

    void ParseFrom(const SFSObject& data);
};

// A streak of victories in the war of the servers, which this battle has made longer or ended.
struct CkfWarInfo {
    int64_t Score = 0;
    // Victories in the reader's row and their points, and those of an opponent's row that this battle has ended.
    int32_t WinNum = 0, AddScore = 0, EndNum = 0, EndScore = 0;

    void ParseFrom(const SFSObject& data);
};

struct MailBattleSide {
    MailBattleSide();

    MailUserModel User;        // who leads it
    MailDetailModel UserList;  // all players of it
    MailArmies Report;         // the leader's troops
    std::vector<MailHelpReportModel> HelpReports;
    std::vector<MailHeroModel> Heroes, PrisonerHeroes;
    MailArmyModel ArmyTotal;
    int64_t PowerLost = 0;
    RefList<AllianceScienceModel> WeaponBuff, WeaponDebuff;  // of the alliances' super weapons
    int32_t PlaneId = -1;                                    // in the arenas; -1: none
    RefList<AirplaneEquipInfo> AirforceEquipsAttachs;        // this and all below only in the arenas
    std::vector<MailDetectAirforceTetrisModel> AirforceTetris;
    EffectValues AirforceEquipEffect;

    MailArmies AllArmies() const;                              // with those of the players who helped
    const MailArmies* ArmiesOf(const std::string& uid) const;  // none if that player isn't on this side
    std::map<int32_t, int64_t> GetNoFightForceInfo() const;    // how many had nobody to fight, by ArmyType
};

class MailBattleReportInfoModel : public MailInfoModel {
public:
    MailBattleReportInfoModel();

    EnumMailBattleType BattleType{};
    MailBattleSide Atk, Def;
    MailAllianceModel DefAlliance;
    std::string Winner;                                      // the uid of the leader who has won; empty: nobody
    int32_t WarPoint = 0;                                    // where it was
    int32_t Turn = 0;                                        // the wave of the Raiders
    int32_t LoseTimes = 0;                                   // defeats in a row
    int32_t MaxRound = 0, RobMine = 0, IsAttackDeclare = 0;  // no view shows these
    int32_t Glory = -1;                                      // below 0: he can't get more today
    bool IsResourceShieldState = false;                      // the defender's stores were shielded: no loot
    MailArmies DefFortLost, DefTowerKill;                    // the defender's traps, and the towers
    bool DefProtectActivate = false;                         // some of the defender's dead were saved
    int32_t ProtectDeadValue = 0;                            // how many
    bool ForcedPlunder = false;                              // a skill has made his loot larger
    std::optional<CkfWarInfo> WarStreak;
    RefList<LadderBuffInfoModel> ListLadderBuffs;
    OrderedMap<std::string, std::string> DictLadderHeroBuffs;
    SkillEffects DictHeroSkillEffect;
    bool IsSharePeakReport = false;  // a report of the peak battle that a player has shared: it has another type

    // ---- as its reader sees it ----
    bool IsAtk = false;      // his side attacked
    bool IsBigLoss = true;   // all his troops were lost, and nobody came back to tell of the battle
    bool CheckMail = false;  // it isn't in the player's mailbox
    int32_t KillNum = 0, DeadNum = 0;
    EnumMailBattleResult ReportState{};
    bool IsWon() const { return ReportState == EnumMailBattleResult::WIN; }
    const MailBattleSide& Side(bool isReaders) const { return isReaders == IsAtk ? Atk : Def; }

    void ParseFrom(const SFSObject& data) override;
    void RefreshContent(const SFSObject& data) override;
    void SortArmsList() override;
    const MailArmies* TryGetArmyListByUid(const std::string& uid) const;
    // A player's name, or the text if `name` is a key: so the server names Raiders, and some opponents in the Big
    // Smash.
    std::string TextOfName(const std::string& name) const;
    std::string NameOf(const MailBattleSide& side) const;  // of its leader, also of visitors and guards
    SkillEffects GetHeroEffectLadder(const MailBattleSide& side, EnumTileType tileType) const;

private:
    void ParseBattle(const SFSObject& data);
    void ParseSides(const SFSObject& data);
    void ParseSandCoins(const SFSObject& data);
    void ParseArena(const SFSObject& data);
    void ShowSuperWeapon(const std::string& text);
    void SetSuperWeaponInfo();
    void ShowBrief(const SFSObject& brief);
    void RefreshCellInfo();
    bool HasReaderAttacked() const;
    EnumMailBattleResult ResultForReader() const;
    void CalculateKillandLoss();
    void RefreshTitles();
};

}  // namespace Mail
