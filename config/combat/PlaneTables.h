#pragma once
// Planes: their researches, levels and stars, pilots, component boards, equipment and cores.

#include <map>
#include <optional>

#include "config/ConfigTable.h"
#include "config/types/GameEffect.h"
#include "engine/core/OrderedMap.h"

// ---- planes and their researches ----

// A plane. Its id is its EnumPlaneType.
struct Air_Force_PlaneConfigLine {
    int32_t Id = 0;
    int32_t Tetris_Board = 0;  // Board_Id of Tetris_BoardConfig
    std::string_view Name;
    int32_t Des = 0;                     // not used
    std::vector<int32_t> Active_Skills;  // ids of Air_Force_ScienceConfig
    std::vector<int32_t> Defensive_Skills;

    std::vector<int32_t> GetAllSkills() const;  // active ones first
    // The plane's skin in the city. GetSkinName is empty if EnumPlaneType doesn't have the plane's type.
    std::string GetSkinName() const;
    std::string GetSkinPrefabName() const;
};
COLUMNS(Air_Force_PlaneConfig, Air_Force_PlaneConfigLine, Id, Tetris_Board, Name, Des, Active_Skills, Defensive_Skills)
struct Air_Force_PlaneConfig : ConfigTable<Air_Force_PlaneConfigColumns> {};

// A research in the tree of a plane.
struct Air_Force_ScienceConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Description;
    std::string_view Icon;
    std::string_view Position;  // line;slot, the slot from 1 to 4
    std::string_view Relation;  // connectors: numbers 1 to 3, as 1|3
    int32_t Show = 0;           // how values are shown: 1 "%", 2 "s"
    Information Upgradeinfotitle;
    int32_t Plane_Id = 0;
};
COLUMNS(Air_Force_ScienceConfig, Air_Force_ScienceConfigLine, Id, Name, Description, Icon, Position, Relation, Show,
        Upgradeinfotitle, Plane_Id)
struct Air_Force_ScienceConfig : ConfigTable<Air_Force_ScienceConfigColumns> {};

// Skills of the collection book. They are added to the researches.
SAME_COLUMNS(Bigbook_SkillConfig, Air_Force_ScienceConfig)
struct Bigbook_SkillConfig : ConfigTable<Bigbook_SkillConfigColumns> {};

// ---- levels and stars ----

// A plane at one of its levels.
struct Plane_UpgradeConfigLine {
    int32_t Id = 0;
    int32_t Plane_Id = 0;
    int32_t Level = 0;
    int32_t Exp = 0;  // from this level to the next
    int32_t Power = 0;
};
COLUMNS(Plane_UpgradeConfig, Plane_UpgradeConfigLine, Id, Plane_Id, Level, Exp, Power)
struct Plane_UpgradeConfig : ConfigTable<Plane_UpgradeConfigColumns> {
    // 0 if the plane doesn't have this level.
    static int32_t GetAirplanePowerByLevel(int32_t planeId, int32_t level);
    static int32_t GetAirplaneExpByLevel(int32_t planeId, int32_t level);
};

// The points that a plane has from its levels, stars and pilots. UpgradeConfig tells what they are worth.
struct PlaneAttributeInfo {
    int32_t Attack = 0;
    int32_t Defense = 0;
    int32_t Speed = 0;
    bool operator==(const PlaneAttributeInfo&) const = default;
};

// A plane at one of its stars.
struct Plane_UpstarConfigLine {
    int32_t Id = 0;
    int32_t Plane_Id = 0;
    int32_t Star = 0;
    int32_t Max_Lv = 0;  // highest level at this star
    int32_t Atk = 0;
    int32_t Def = 0;
    int32_t Speed = 0;
    int32_t Per_Atk = 0;  // gained per level, for the ten levels up to Max_Lv
    int32_t Per_Def = 0;
    int32_t Per_Speed = 0;
    // cost of the next star: item:count|item:count; after a # the cost with the newer tool
    std::string_view Need_Item;
    std::vector<int32_t> Effect;  // GameEffect
    std::vector<int32_t> Value;   // of each Effect

    int32_t TryGetEffectValue(int32_t effectId) const;  // 0 if it doesn't have the effect
    // Adds what a plane of this level has gained in the star's ten levels.
    void SumAttributeByEachLevel(PlaneAttributeInfo& info, int32_t currentLevel) const;
};
COLUMNS(Plane_UpstarConfig, Plane_UpstarConfigLine, Id, Plane_Id, Star, Max_Lv, Atk, Def, Speed, Per_Atk, Per_Def,
        Per_Speed, Need_Item, Effect, Value)
struct Plane_UpstarConfig : ConfigTable<Plane_UpstarConfigColumns> {
    static auto GetLineListByPlaneId(int32_t planeId) { return AllBy<&Line::Plane_Id>(planeId); }
    static Ptr<const Line> GetLineDataByIDAndStar(int32_t planeId, int32_t star);
    // Adds what the plane has gained in all levels so far.
    static void SumPerValues(PlaneAttributeInfo& info, int32_t planeId, int32_t level);
};

// The effect of a plane's attributes; only the first row is read.
struct UpgradeConfigLine {
    int32_t Id = 0;
    int32_t Per = 0;  // attribute points of a step
    int32_t Atk = 0;  // hundredths of a percent per step
    int32_t Def = 0;
    int32_t Speed = 0;
};
COLUMNS(UpgradeConfig, UpgradeConfigLine, Id, Per, Atk, Def, Speed)
struct UpgradeConfig : ConfigTable<UpgradeConfigColumns> {};

// ---- pilots ----

// A kind of pilot, and his bonus for the plane.
struct PilotConfigLine {
    int32_t Id = 0;
    int32_t Atk = 0;
    int32_t Def = 0;
    int32_t Speed = 0;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;
};
COLUMNS(PilotConfig, PilotConfigLine, Id, Atk, Def, Speed, Name, Desc, Icon)
struct PilotConfig : ConfigTable<PilotConfigColumns> {};

// Pilots who give a bonus if they are together on a plane. Effect isn't used.
struct Pilot_GroupConfigLine {
    int32_t Id = 0;
    int32_t Plane_Id = 0;
    std::string_view Group;  // ids: 1,2,3
    int32_t Effect = 0;
    int32_t Value = 0;      // percent
    std::string_view Desc;  // a format with the bonus
};
COLUMNS(Pilot_GroupConfig, Pilot_GroupConfigLine, Id, Plane_Id, Group, Effect, Value, Desc)
struct Pilot_GroupConfig : ConfigTable<Pilot_GroupConfigColumns> {};

// ---- component boards ----

// The shape of a component board at a star.
struct Tetris_BoardConfigLine {
    int32_t Id = 0;
    int32_t Board_Id = 0;
    int32_t Star = 0;
    std::vector<int32_t> Max_Size;  // rows, columns
    std::string_view Grids;         // cells: row,column;row,column, from 1
};
COLUMNS(Tetris_BoardConfig, Tetris_BoardConfigLine, Id, Board_Id, Star, Max_Size, Grids)
struct Tetris_BoardConfig : ConfigTable<Tetris_BoardConfigColumns> {
    static Ptr<const Line> GetDataByPlane(int32_t boardId, int32_t star);
};

// The shape of a component.
struct Tetris_ComponentConfigLine {
    int32_t Id = 0;
    std::vector<int32_t> Max_Size;  // rows, columns
    std::string_view Grids;         // as in Tetris_BoardConfig
    std::vector<int32_t> Icon_Pos;  // x, y
    std::string_view Icon_Name;
};
COLUMNS(Tetris_ComponentConfig, Tetris_ComponentConfigLine, Id, Max_Size, Grids, Icon_Pos, Icon_Name)
struct Tetris_ComponentConfig : ConfigTable<Tetris_ComponentConfigColumns> {};

// A component that a player places on the board of a plane.
struct Tetris_MaterialConfigLine {
    int32_t Id = 0;
    int32_t Type_Componet = 0;  // its shape
    std::string_view Effect;    // effect;value|effect;value
    std::string_view Icon;
    std::string_view Name;
    int32_t Color = 0;

    OrderedMap<GameEffect, float> EffectDict;  // from Effect
    void OnLoaded();
    std::string GetEffectDesc() const;  // a line for each effect, with its name
};
COLUMNS(Tetris_MaterialConfig, Tetris_MaterialConfigLine, Id, Type_Componet, Effect, Icon, Name, Color)
struct Tetris_MaterialConfig : ConfigTable<Tetris_MaterialConfigColumns> {};

// ---- equipment ----

// A piece of plane equipment.
struct Air_Force_Equip_2ConfigLine {
    int32_t Id = 0;
    int32_t Pos = 0;  // AirplaneEquipPos
    int32_t Color = 0;
    std::string_view Icon;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Effect;            // effect;value|effect;value
    int32_t Strengthen_Num = 0;         // strengthening items for a level, before the level's Consume_Multi
    int32_t Cost_Item_Coefficient = 0;  // multiplies the common refine tools of a breakthrough
    std::string_view Serie;             // empty if the piece belongs to no series
    int32_t Identification_Pool = 0;
    int32_t Identify_Num = 0;      // identification results that the piece carries
    int32_t Strengthen_Maxlv = 0;  // above 0: Air_Force_Equip_Strengthen_NewConfig is used for its levels

    OrderedMap<GameEffect, float> EffectDict;  // from Effect
    void OnLoaded();
    bool UseNewStrengthenInfo() const { return Strengthen_Maxlv > 0; }
    int32_t GetMaxStrengthenLevel() const;  // for this player
};
COLUMNS(Air_Force_Equip_2Config, Air_Force_Equip_2ConfigLine, Id, Pos, Color, Icon, Name, Desc, Effect, Strengthen_Num,
        Cost_Item_Coefficient, Serie, Identification_Pool, Identify_Num, Strengthen_Maxlv)
struct Air_Force_Equip_2Config : ConfigTable<Air_Force_Equip_2ConfigColumns> {
    static int32_t GetEquipMaxStrengthenLevel();  // of all pieces
    static std::span<const Line* const> GetLineListBySerie(std::string_view serie);
};

// The condition that unlocks an equipment slot of a plane.
struct Air_Force_Equip_PosConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;                // AirplaneEquipPos
    std::vector<int32_t> Condition;  // building type and level; if empty, always unlocked
};
COLUMNS(Air_Force_Equip_PosConfig, Air_Force_Equip_PosConfigLine, Id, Type, Condition)
struct Air_Force_Equip_PosConfig : ConfigTable<Air_Force_Equip_PosConfigColumns> {};

// The bonus for wearing several pieces of one series.
struct Air_Force_Equip_SerieConfigLine {
    int32_t Id = 0;
    std::string_view Serie;
    std::string_view Num;             // pieces that each tier needs: 2|4|6
    std::string_view Effect;          // the tiers' effects: effect;value,effect;value|effect;value
    int32_t Color = 0;                // only pieces of this quality count
    int32_t Plane_Id = 0;             // the plane that Special_Effect is for
    std::string_view Special_Effect;  // effect;value, for a full set

    std::vector<int32_t> NeedEquipNum;                                 // from Num
    std::map<int32_t, OrderedMap<GameEffect, float>> NumToEffectDict;  // a tier's effects by the pieces that it needs
    void OnLoaded();
    int32_t GetEffectNeedCount() const;  // effects of all tiers
    // A tier by its exact number of pieces, sorted by effect; empty if there is none.
    std::map<GameEffect, float> GetEffectDictByNum(int32_t num) const;
    std::optional<std::pair<GameEffect, float>> GetSpecialEffect() const;
};
COLUMNS(Air_Force_Equip_SerieConfig, Air_Force_Equip_SerieConfigLine, Id, Serie, Num, Effect, Color, Plane_Id,
        Special_Effect)
struct Air_Force_Equip_SerieConfig : ConfigTable<Air_Force_Equip_SerieConfigColumns> {
    static Ptr<const Line> GetDataBySerie(std::string_view serie) { return LastBy<&Line::Serie>(serie); }
};

// A strengthening level of equipment.
struct Air_Force_Equip_StrengthenConfigLine {
    int32_t Id = 0;            // the level
    float Effect_Add = 0;      // added share of the piece's effects
    int32_t Consume_Item = 0;  // not used
    float Consume_Multi = 0;   // multiplies the piece's Strengthen_Num for the step to the next level
};
COLUMNS(Air_Force_Equip_StrengthenConfig, Air_Force_Equip_StrengthenConfigLine, Id, Effect_Add, Consume_Item,
        Consume_Multi)
struct Air_Force_Equip_StrengthenConfig : ConfigTable<Air_Force_Equip_StrengthenConfigColumns> {};

// For pieces that have a Strengthen_Maxlv.
SAME_COLUMNS(Air_Force_Equip_Strengthen_NewConfig, Air_Force_Equip_StrengthenConfig)
struct Air_Force_Equip_Strengthen_NewConfig : ConfigTable<Air_Force_Equip_Strengthen_NewConfigColumns> {};

// A breakthrough raises the cap of strengthening.
struct Air_Force_Equip_Strengthen_BreakthroughConfigLine {
    int32_t Id = 0;         // the refine level that it reaches
    int32_t Level = 0;      // the cap before it
    int32_t Max_Level = 0;  // the cap after it
    int32_t Neednum = 0;    // spare copies of the piece
};
COLUMNS(Air_Force_Equip_Strengthen_BreakthroughConfig, Air_Force_Equip_Strengthen_BreakthroughConfigLine, Id, Level,
        Max_Level, Neednum)
struct Air_Force_Equip_Strengthen_BreakthroughConfig
    : ConfigTable<Air_Force_Equip_Strengthen_BreakthroughConfigColumns> {
    static int32_t GetRefineStrengthenMaxLevel();  // the cap for every piece, if the player may refine
};

// ---- identification of equipment ----

// A result that identifying a piece can give. Power and Growth_Power aren't used.
struct Airforce_Equip_Identification_BaseConfigLine {
    int32_t Id = 0;
    int32_t Color = 0;
    int32_t Effect_Id = 0;  // GameEffect
    float Effect_Num = 0;
    int32_t Power = 0;
    int32_t Growth_Power = 0;
};
COLUMNS(Airforce_Equip_Identification_BaseConfig, Airforce_Equip_Identification_BaseConfigLine, Id, Color, Effect_Id,
        Effect_Num, Power, Growth_Power)
struct Airforce_Equip_Identification_BaseConfig : ConfigTable<Airforce_Equip_Identification_BaseConfigColumns> {};

// The results that a piece can roll.
struct Airforce_Equip_Identification_PoolConfigLine {
    int32_t Id = 0;
    std::vector<int32_t> Effect_Pool;
};
COLUMNS(Airforce_Equip_Identification_PoolConfig, Airforce_Equip_Identification_PoolConfigLine, Id, Effect_Pool)
struct Airforce_Equip_Identification_PoolConfig : ConfigTable<Airforce_Equip_Identification_PoolConfigColumns> {};

// ---- cores ----

// A core of a plane at one of its levels.
struct Air_Force_CoreConfigLine {
    int32_t Id = 0;
    int32_t Core_Id = 0;
    int32_t Core_Lv = 0;
    int32_t Next_Exp = 0;      // from this level to the next
    std::string_view Effect;   // up to three of effect:value|effect:value
    int32_t Growth_Power = 0;  // only the game server adds it to the plane's power
};
COLUMNS(Air_Force_CoreConfig, Air_Force_CoreConfigLine, Id, Core_Id, Core_Lv, Next_Exp, Effect, Growth_Power)
struct Air_Force_CoreConfig : ConfigTable<Air_Force_CoreConfigColumns> {};

// What it costs to activate a core on a plane.
struct Air_Core_ActiveConfigLine {
    int32_t Id = 0;
    int32_t Plane_Id = 0;
    int32_t Core_Id = 0;
    std::string_view Need_Item;  // item:count|item:count
};
COLUMNS(Air_Core_ActiveConfig, Air_Core_ActiveConfigLine, Id, Plane_Id, Core_Id, Need_Item)
struct Air_Core_ActiveConfig : ConfigTable<Air_Core_ActiveConfigColumns> {};
