#pragma once
// The line-up for the next battle: his heroes, lent ones, and a robot. It is stored on the device for each player;
// strike-backs have one of their own, all other battles share one.

#include "battle/flow/BattleGameTypes.h"
#include "heroes/core/HeroDefines.h"

// A place for a hero.
struct RTSTroopsCellModel {
    Ref<HeroCardInfo> HeroInfo;
    bool IsLockCell = false, IsHelpCell = false, ShowFinger = false;
    std::string SaveKey;  // on the device: whether he has ever put a hero here
};

class RTSTroopsLineup {
public:
    static constexpr int32_t RTSHERO_NUM = 8, JOINTHELP_NUM = 2;  // all places, and those for lent heroes

    explicit RTSTroopsLineup(EnumRTSGameType mode) : mMode(mode) {}

    std::vector<std::string> Own, Help;  // uuids
    std::string CrazyRobotID;            // empty: none

    void Load();
    void Save() const;
    void RemoveGone();              // heroes whose time has ended while he chooses: else they would keep their places
    void AutoSelectHero();          // does nothing if a hero was chosen
    void GenerateCrazyRobotData();  // does nothing if the line-up has a robot

    HeroCards ChosenHeroes() const;
    HeroCards HelpHeroes() const;
    std::vector<RTSTroopsCellModel> GetCells() const;  // all places; the finger points at one at most
    void SetAttackers() const;                         // in the battle that is being prepared

    static int32_t UnlockedSlots();

private:
    // A strike-back: only there he can take lent heroes along.
    bool IsJoint() const { return mMode == EnumRTSGameType::RTS_JOINT_ATTACK; }
    size_t OwnSlots() const;
    bool CanFight(const std::string& uuid) const;
    static std::vector<std::string> AutoSelectHeroHasRTSSkills(int32_t count);
    void AddLentHeroes();
    RTSTroopsCellModel CellAt(int32_t row) const;
    std::string KeyOf(const char* record) const;
    static bool PointFinger(RTSTroopsCellModel& cell, int32_t row);  // sets and returns whether it points there

    const EnumRTSGameType mMode;
};
