#pragma once
// A war of the player's alliance: a rally or a single attack, by one of them or against one. Times are world seconds.

#include "worldmap/TileType.h"
#include "worldmap/marches/MarchDetailModel.h"
#include "worldmap/territory/TerritoryDisplayModel.h"

class BaseTileModel;

enum class MassMarchTeamModelBattleType { Attack_Person = 0, Defend_Person, Attack_Team, Defend_Team };
// Attack (At), defence (Df) and health (Bl) of infantry, cavalry, archers and artillery (1 to 4).
enum class CaptainProbCellType { None = 0, At1, At2, At3, At4, Df1, Df2, Df3, Df4, Bl1, Bl2, Bl3, Bl4 };
enum class EnumEnemyType : int32_t {
    ENEMY_TYPE_BATTLE = 0,
    ENEMY_TYPE_SCOUT = 1,
    ENEMY_TYPE_MONSTER = 2,
    ENEMY_TYPE_TRADE = 3,
    ENEMY_TYPE_TEAM = 4,
    ENEMY_TYPE_MEMBER = 5,
    ENEMY_TYPE_MONSTER_ATTACK = 8,
    ENEMY_TYPE_ZOMBIE_ATTACK = 18,
    ENEMY_TYPE_TURKEY = 29
};

struct CaptainProbCellModel {
    CaptainProbCellType Type{};
    std::string Name;
    std::string Value;  // percent: "12.50"
};

// The bonuses that a strong rally's leader gives to all its troops.
struct MassMarchTeamCaptainProbModel {
    std::vector<CaptainProbCellModel> ModelList;

    void ParseFrom(const SFSObject& data);
    // The bonuses that the player would give with these heroes, in the format that ParseFrom reads.
    static SFSObject OfThePlayer(const RefList<class HeroCardInfo>& heroes);
};

class MassMarchTeamMemberModel : public ISFSModel {
public:
    std::string Uuid;  // of the march
    std::string Uid, Name, Abbr, AllianceId, Pic;
    int32_t PicVer = 0;
    bool IsLeader = false;
    int32_t StartTime = 0, ArrivalTime = 0;  // of the way to where they gather
    int32_t TotalTroops = 0;
    std::vector<SoldiersModel> Soldiers;
    std::vector<HeroesModel> Heroes;
    std::vector<HeroesModel> RHeroitems;  // of a reinforcement; nothing reads them

    int32_t GetMaxCountArmyID() const;  // 0 without soldiers
    void ParseFrom(const SFSObject& data) override;
};

class MassMarchTeamModel : public ISFSModel {
public:
    std::string TeamId, MarchId;  // TeamId: of a rally; empty for a single attack
    int32_t Type = 0;             // nobody reads it
    int32_t CrossServer = 0;      // the other kingdom where it is fought; 0: this one
    EnumEnemyType MarchType{};
    MassMarchTeamModelBattleType BattleType{};
    int64_t MySide = 0;                                   // 1: the player's alliance attacks
    bool IsTakePart = false;                              // the player himself is in it
    int32_t CreateTime = 0, WaitTime = 0, MarchTime = 0;  // when it was called, sets out and arrives

    // ---- who attacks ----
    // AttackA... is about the attacker's alliance, as TargetA... below is about the target's.
    std::string AttackUid, AttackName, AttackPic, AttackAName, AttackAAbbr, AttackAIcon;
    int32_t AttackPicVer = -1;  // like 0: no picture of their own
    int64_t AttackId = 0;       // the place of the city
    RefList<MassMarchTeamMemberModel> Members;
    int32_t CurrSoldiers = 0, MaxSoldiers = 0;
    MassMarchTeamCaptainProbModel CaptainProb;
    int32_t MonsterCount = 0, TurkeyTotalTimes = 0;  // when it is an event

    // ---- who is attacked ----
    std::string TargetUid, TargetName, TargetPic, TargetAName, TargetAAbbr, TargetAIcon, BossId;
    int32_t TargetPicVer = 0;
    int64_t TargetId = 0, TargetCityLevel = 0;  // TargetId: its location
    EnumTileType TargetType{};
    RefList<MassMarchTeamMemberModel> ReinforceList;
    int32_t ReinfoceCount = 0, ReinforceMax = 0;  // soldiers
    std::string TerritoryFlag;                    // "true" for a building of an alliance
    TerritoryDisplayModel TerritoryModel;

    bool MySideIsAttacker() const { return MySide == 1; }
    bool HasTeam() const { return !TeamId.empty(); }
    const RefList<MassMarchTeamMemberModel>& MembersOfMySide() const;
    void ParseFrom(const SFSObject& data) override;

private:
    MassMarchTeamModelBattleType BattleTypeOf(bool isOfMonsters) const;
};

// A row of the troops that stand in a building of an alliance.
class AreaMarchTeamMemberModel : public Counted {
public:
    enum class TipType { None = 0, ToBuild, ToGuard, ToFix, MaxSoldier };

    explicit AreaMarchTeamMemberModel(Ref<BaseTileModel> tileModel) : TileModel(std::move(tileModel)) {}

    Ref<BaseTileModel> TileModel;
    Ref<::MassMarchTeamMemberModel> MassMarchTeamMemberModel;  // none: the row shows its tip
    TipType TipString{};
    std::string StateString;
    bool CanDismiss = false;
};
