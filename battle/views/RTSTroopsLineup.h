#pragma once
// Who fights in the next battle: his heroes, those who are lent, and a robot. It is kept on the device for each player;
// strike-backs have one of their own, all other battles share one.

#include "battle/flow/BattleGameTypes.h"
#include "heroes/core/HeroDefines.h"

// A place for a hero.
struct RTSTroopsCellModel {
    Ref<HeroCardInfo> HeroInfo;
    bool IsLockCell = false, IsHelpCell = false, ShowFinger = false;
    std::string SaveKey;  // of the finger that points at it, until somebody stands there
};

class RTSTroopsLineup {
public:
    static constexpr int32_t RTSHERO_NUM = 8, JOINTHELP_NUM = 2;  // places, and those of them for the lent

    explicit RTSTroopsLineup(EnumRTSGameType mode) : mMode(mode) {}

    std::vector<std::string> Own, Help;  // uuids
    std::string CrazyRobotID;            // empty: none

    void Load();
    void Save() const;
    void AutoSelectHero();          // unless a hero was chosen
    void GenerateCrazyRobotData();  // unless the line-up has a robot

    HeroCards OwnHeroes() const;
    HeroCards HelpHeroes() const;
    std::vector<RTSTroopsCellModel> GetCells() const;  // all places; a finger points at one at the most
    void SetAttackers() const;                         // of the battle that is prepared

    static int32_t UnlockedSlots();

private:
    bool IsJoint() const { return mMode == EnumRTSGameType::RTS_JOINT_ATTACK; }
    size_t OwnSlots() const;
    bool CanFight(const std::string& uuid) const;
    static std::vector<std::string> AutoSelectHeroHasRTSSkills(int32_t count);
    std::string KeyOf(const char* record) const;
    static bool CheckFinger(RTSTroopsCellModel& cell, int32_t row);

    const EnumRTSGameType mMode;
};
