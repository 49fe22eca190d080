#pragma once
// The result of a battle. One class serves all kinds: a table row says which keys each has. Some events derive their
// own class.

#include "battle/flow/BattleGameTypes.h"
#include "net/SFSCommand.h"

class RTSFightResultCmd : public SFSCommand {
public:
    // Without a type: with only the keys that all battles have.
    explicit RTSFightResultCmd(std::string commandName, EnumRTSGameType gameType = EnumRTSGameType::None);
    explicit RTSFightResultCmd(EnumRTSGameType gameType);
    static bool IsReported(EnumRTSGameType gameType);  // false for kinds whose result isn't sent

    // ---- of every battle ----
    bool Win = false;
    SFSArray Soldiers, Heroes;
    int32_t Skill = 0, SkillFlag = 0;  // how many skills were released; always 0
    void AddSoldier(const std::string& armyId, int32_t num);
    void AddHero(const std::string& uuid, int32_t specId, int32_t level, int32_t star, int32_t rankLevel);
    void InitStatuses(int32_t initMorale, const std::string& robotId);

    // ---- of some ----
    int32_t Id = 0, Pos = 0;         // the level (sent as 1 for 101), and its place on the campaign's map
    std::string CrazyRobotId, Uuid;  // the robot on his side; the target of a New Year's battle
    int32_t GoodsBoxNum = 0, Star = 1, Time = 300;  // dropped items, stars, and the seconds that the fight took
    SFSObject BattleData;  // his troops as they are now, for modes in which they keep their losses
    // Adds a defender's remaining health, and its change. cid is his unit type. Kinds without such a list ignore it.
    virtual void AddDamaged(int32_t id, int32_t cid, float cur, float delta);
    void AddDiedHero(const std::string& uuid, int32_t soldierCount, int32_t diedCount);

    void OnConstructBody(SFSObject& body) override;

private:
    const EnumRTSGameType mGameType = EnumRTSGameType::None;
    SFSArray mDamagedDefenders, mDiedHeroes;
    bool mHasStatuses = false;  // the two below are known, and sent
    int32_t mInitMorale = 0;
    std::string mRobotId;
};

// ---- of battles that no view begins: for a point on the world's map, and against a boss ----

struct RTSFieldResultCmd : RTSFightResultCmd {
    explicit RTSFieldResultCmd(int32_t pointId);
    void OnConstructBody(SFSObject& body) override;
};

struct RTSFieldReleaseResultCmd : RTSFightResultCmd {
    explicit RTSFieldReleaseResultCmd(int32_t pointId);
    SFSArray Defenders;
    void AddDefender(int32_t life, int32_t configId);
    void OnConstructBody(SFSObject& body) override;
};

// Of a boss, with nothing but the damage to each part. The robot boss's own fights report in another form.
struct RTSBossResultCmd : RTSFightResultCmd {
    RTSBossResultCmd();
    SFSArray Damageds;
    using RTSFightResultCmd::AddDamaged;
    void AddDamaged(int32_t id, int32_t damageHp);
    void OnConstructBody(SFSObject& body) override;
};
