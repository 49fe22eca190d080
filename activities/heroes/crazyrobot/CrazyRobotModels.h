#pragma once
// The player's robots, as the server sends them.

#include <map>

#include "config/combat/MonsterTables.h"
#include "config/types/GameEffect.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

namespace CrazyRobot {

struct CrazyRobotEfModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("i", I).Take("v", V).Take("r", R); }

    GameEffect I{};
    float V = 0;  // its value
    float R = 0;  // its ratio
};

// What the next step needs: an item and its count, or instead a condition that he meets.
struct CrazyRobotNiModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("c", C).Take("i", I).Take("ac", AC); }

    int32_t C = 0;   // how many
    std::string I;   // the item's id
    std::string AC;  // "type;value", or empty
};

// A battle skill that it can learn, and what that costs.
struct CrazyRobotRsiModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Rs;             // the skill's id
    ItemPresenterInfoList Ris;  // the items that it costs
    int32_t L = 0;              // the level that the robot needs
};

struct CrazyRobotWeaponEffectModel : Counted {
    CrazyRobotWeaponEffectModel(GameEffect id, float value) : I(id), V(value) {}

    GameEffect I;
    float V;
};

// A robot's weapon at one level.
struct CrazyRobotWeaponModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int64_t P = 0;                                // power
    RefList<CrazyRobotWeaponEffectModel> Effect;  // those of the city first
    ItemPresenterInfoList Cost;                   // of this level

    static bool IsRTSEffect(GameEffect effect);     // it counts in battles, and not in the city
    float GetEffectValue(GameEffect effect) const;  // 0 if it lacks the effect
    bool HaveRTSEffect() const;
};

// A reply replaces the models, so windows look them up again by the id.
struct CrazyRobotModel : ItemPresenterInfo {
    CrazyRobotModel() { Category = EnumItemPresenterCategory::Robot; }
    void ParseFrom(const SFSObject& data);

    std::string I;                         // its id: a number
    int32_t L = 0, Lm = 0;                 // its level, and the highest
    bool Ia = false;                       // he owns it
    int32_t P = 0;                         // power
    int32_t Mlv = 0;                       // of the main building, to activate it
    int32_t MGlv = 0, MWGlv = 0;           // likewise, before its skills and its weapon are shown
    RefList<CrazyRobotEfModel> Efs, Nefs;  // what it gives now, and at its next level
    RefList<CrazyRobotNiModel> Nis;        // needed to activate it, or for its next level
    RefList<CrazyRobotRsiModel> Rsis;
    std::vector<std::string> Rs;  // skills that it has learned
    Ptr<const Crazy_RobotConfigLine> Config;
    int32_t Wl = 0, Wlm = 0;                               // its weapon's level, and the highest
    std::map<GameEffect, std::map<int32_t, float>> WShow;  // what the weapon gives at each of its levels
    Ref<CrazyRobotWeaponModel> CurrentWeaponInfo, NextWeaponInfo;

    std::string Name() const override;
    const std::string& RobotId() const { return I; }
    bool IsOwned() const { return Ia; }
    bool HasLearned(const std::string& skill) const { return std::ranges::count(Rs, skill) > 0; }
    bool IsMaxLv() const { return L >= Lm; }
    bool IsMaxWLv() const { return Wl >= Wlm; }
};

}  // namespace CrazyRobot
