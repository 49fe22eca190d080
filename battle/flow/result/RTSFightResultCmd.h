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
    int32_t Skill = 0;      // how many skills were released
    int32_t SkillFlag = 0;  // always 0; the server's result has a place for it
    void AddSoldier(const std::string& armyId, int32_t num);
    void AddHero(const std::string& uuid, int32_t specId, int32_t level, int32_t star, int32_t rankLevel);
    void InitStatuses(int32_t initMorale, const std::string& robotId);

    // ---- of some ----
    int32_t Id = 0, Pos = 0;       // the level and its place in the campaign; or only the point on the world's map
    std::string CrazyRobotId;      // of the campaign's levels, his own fights there included
    std::string Uuid;              // of the New Year's giants: which of them
    int32_t GoodsBoxNum = 0;       // of the same: items dropped
    int32_t Star = 1, Time = 300;  // of the brick tower: stars won, and seconds taken
    SFSObject BattleData;          // of the secret war and the maze: the state of his troops
    // The list of damaged defenders is sent only for some kinds.
    virtual void AddDamaged(int32_t id, int32_t unitType, float healthLeft, float healthChange);
    void AddDiedHero(const std::string& uuid, int32_t soldierCount, int32_t diedCount);

    void OnConstructBody(SFSObject& body) override;

private:
    SFSObject Statistics() const;
    void AddKeysOfKind(SFSObject& body) const;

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
