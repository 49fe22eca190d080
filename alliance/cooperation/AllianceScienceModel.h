#pragma once
// A research of an alliance. Some of them are super weapons that it can then build.

#include "config/general/AllianceTables.h"
#include "net/data/SFSObject.h"

enum class GameEffect : int32_t;

enum class WeaponEffectType : int32_t { None = 0, OwnTerritoryArea, AnyArea, NotOtherTerritoryArea };
enum class AllianceScienceType : int32_t { Normal = 230000, SuperWeapon = 230001 };

class AllianceScienceModel : public ISFSModel {
public:
    static constexpr int32_t ShownAsPercent = 1, ShownAsArea = 2;  // Config->Show: an effect of 5 reads 5%, or 5X5

    Ptr<const Alliance_ScienceConfigLine> Config;
    int32_t ItemId = 0;
    int32_t Level = 0;  // 0: not researched
    int32_t MaxLv = 0;

    // ---- what the next level asks ----
    int32_t LvCondition = 0;              // level of the alliance's base
    int32_t UpSupplies = 0, UpParts = 0;  // price, paid from its stocks
    std::string ScienceCondition;         // "810603;810701": 810600 at level 3 and 810700 at level 1

    // ---- its effect ----
    std::string Para1, Para2;  // the effect, and its value as descriptions show it
    std::string Para3;         // nothing reads it
    std::string NextPara2;
    GameEffect EffectId{};
    int32_t EffectValue = 0;

    // ---- a super weapon ----
    WeaponEffectType EffectType{};  // where it can be built; None: it is no weapon
    int32_t DeploySupply = 0, DeployParts = 0;
    int32_t Radius = 0, LifeCycle = 0;   // tiles and seconds
    int32_t SwMaxNum = 0, SwNowNum = 0;  // how many can exist at a time, and how many do
    // This level and the next: how many can exist, the side of their area in tiles, and seconds.
    int32_t Max = 0, Range = 0, Time = 0;
    int32_t NextMax = 0, NextRange = 0, NextTime = 0;

    // ---- its place in the tree ----
    float PosX = 0, PosY = 0;
    std::vector<float> Relation;  // the columns of the researches to which it has lines

    void ParseFrom(const SFSObject& data) override;
    void ParseFrom(const std::string& item);  // the form in mails: id;level;value
    std::string GetDescription() const;
    std::string LevelText() const;  // "2/5"
    bool IsWeapon() const { return EffectType != WeaponEffectType::None; }
    bool IsAtMaxLevel() const { return Level >= MaxLv; }
    // Not of weapons that cover an area: that is told as their range. Only for those with a row.
    bool HasShownEffect() const { return !IsWeapon() || Config->Show != ShownAsArea; }

private:
    void TakeConfig();
};
