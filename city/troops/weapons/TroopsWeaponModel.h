#pragma once
// Each of the four kinds of troops has eight parts for weapons. A weapon has a level, a colour, a base effect that
// grows with its level, and random effects.

#include <span>

#include "config/combat/ArmsTables.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

// The number of a colour is also that of the weapon's slots for random effects.
enum class EnumTroopsWeaponColor { None = 0, Green = 1, Blue = 2, Purple = 3, Orange = 4 };

namespace TroopsWeaponDefines {

constexpr int32_t WeaponDesignViewLine = 3, WeaponDesignViewColumn = 6;
// What a tap on a weapon's card does.
enum class EnumTroopsWeaponCellState {
    None,
    Empty,              // a free place in a dialog: lets him choose a weapon, but doesn't put it on
    Add,                // a free slot of his troops: lets him choose one and puts it on, or offers packs
    Normal,             // selects the weapon
    Info,               // opens the alert about it
    Change,             // like Add, where there is a weapon already; no card is in this state yet
    ChangeWithoutEquip  // like Empty, where there is one already
};

struct TypeLook {
    EnumTroopsWeaponType Type;
    const char *TitleKey, *Picture;
    const char* Slots;  // line by line; parts have the numbers of their marks
};
std::span<const TypeLook, 4> Types();
int32_t IndexOf(EnumTroopsWeaponType type);  // throws for an unknown type

}  // namespace TroopsWeaponDefines

// An item and its count.
struct TroopsWeaponGoods {
    int32_t ItemId = 0, Count = 0;
};

struct TroopsWeaponEffect {
    TroopsWeaponEffect() = default;
    TroopsWeaponEffect(int32_t id, double value);

    int32_t Id = 0;  // of its row in Random_PoolConfig
    GameEffect EffectId = GameEffect::None_Effect;
    bool Max = false;  // true: this is the highest possible value
    double EffectValue = 0;
    EnumTroopsWeaponColor Color = EnumTroopsWeaponColor::Green;
};

// The bonus for several weapons of one kind of troops.
struct TroopsWeaponSuitEffect {
    explicit TroopsWeaponSuitEffect(const SuitConfigLine& row);
    float ValueOf(EnumTroopsWeaponColor color) const;  // 0 if the tables don't have the colour

    SuitConfigLine ConfigLine;
    std::vector<float> EffectValues;  // by colour, starting with green
};

class TroopsWeaponModel : public ItemPresenterInfo {
public:
    static constexpr float RecycleRadio = 0.6f;  // share of the spent material that is returned

    explicit TroopsWeaponModel(Ptr<const UnitConfigLine> row);  // null: unknown to the tables
    void ParseFrom(const SFSObject& data);

    std::string Name() const override;
    std::string Desc() const override { return Name(); }
    EnumTroopsWeaponType Type() const { return ConfigLine ? ConfigLine->Arms_Type : EnumTroopsWeaponType(); }
    int32_t Part() const { return ConfigLine ? ConfigLine->Part : 0; }
    EnumTroopsWeaponColor NextColor() const;
    static int32_t GetMaxLvByColor(EnumTroopsWeaponColor color);

    // What recycling returns: the material for its level, plus what its colour adds. `forLevel` is the server's amount
    // for the level; without it, the client estimates the amount.
    std::optional<TroopsWeaponGoods> RecycleReturn(std::optional<int32_t> forLevel = {}) const;

    const Ptr<const UnitConfigLine> ConfigLine;
    std::string Uuid;           // empty unless he owns it
    bool Equip = false;         // his troops use it
    int32_t Lv = 0, MaxLv = 0;  // MaxLv: with its colour
    EnumTroopsWeaponColor WeaponColor = EnumTroopsWeaponColor::None;
    OrderedMap<int32_t, TroopsWeaponEffect> RandomEffect;   // by TroopsWeaponEffect::Id
    Ptr<const Unit_UpgradeConfigLine> Ratio;                // the row of its level
    double ConstEffectValue = 0, NextConstEffectValue = 0;  // the base effect, now and at the next level
    int32_t CostNum = 0;                                    // material spent on it
    Subject<> Refresh;                                      // the server has changed it

private:
    void UpdateBaseEffect();
};
