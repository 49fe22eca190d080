#pragma once
// The kingdom: its buffs, its rankings, its neighbours, and the resources on its map.

#include "config/ConfigTable.h"
#include "config/types/GameEffect.h"

// How an effect of the king's blessing is shown.
struct King_Blessing_EffectConfigLine {
    int32_t Id = 0;     // GameEffect
    int32_t Type1 = 0;  // 1: a percentage; 2: uses one of two templates
    int32_t Type2 = 0;  // 1 or 2: which description shows the value
    int32_t Type3 = 0;  // 1 or 2: which template
    int32_t Type4 = 0;  // 1: for a percentage, the resulting reduction is shown in brackets
};
COLUMNS(King_Blessing_EffectConfig, King_Blessing_EffectConfigLine, Id, Type1, Type2, Type3, Type4)
struct King_Blessing_EffectConfig : ConfigTable<King_Blessing_EffectConfigColumns> {
    // The effects whose values are percentages.
    static const std::vector<GameEffect>& ListKingBlessingEffectPercent();
};

// A buff that the throne's holder and officers can grant. Buffs with ids above 100 end by themselves; those above 199
// are decrees.
struct Kingdom_Thron_BuffConfigLine {
    int32_t Id = 0;
    int32_t Res = 0;        // below 1: name and description have a placeholder for the value
    std::string_view Icon;  // with ".png"
    std::string_view Name;
    std::string_view Desc;
    std::string_view Officer;  // offices that may grant it: a|b
    int32_t Single = 0;        // from 1 on: he picks the player who gets it

    bool IsGrantedBy(int32_t office) const;
};
COLUMNS(Kingdom_Thron_BuffConfig, Kingdom_Thron_BuffConfigLine, Id, Res, Icon, Name, Desc, Officer, Single)
struct Kingdom_Thron_BuffConfig : ConfigTable<Kingdom_Thron_BuffConfigColumns> {};

// A buff of the ladder competition, which he buys there.
struct Ladder_BuffConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;  // a sprite, or a picture with ".png"
    int32_t Color = 0;      // the quality that its icon's background shows
};
COLUMNS(Ladder_BuffConfig, Ladder_BuffConfigLine, Id, Name, Desc, Icon, Color)
struct Ladder_BuffConfig : ConfigTable<Ladder_BuffConfigColumns> {};

struct Ranking_ListConfigLine {
    int32_t Id = 0;  // kind of ranking
    std::string_view Name;
    std::string_view Frame;  // of a monthly one: the chat bubble that its best players win
};
COLUMNS(Ranking_ListConfig, Ranking_ListConfigLine, Id, Name, Frame)
struct Ranking_ListConfig : ConfigTable<Ranking_ListConfigColumns> {};

struct World_Buff_ScheduleConfigLine {
    int32_t Id = 0;
    std::string_view Icon;
    std::string_view Name;
    std::string_view Description;
    int32_t Detail = 0;  // 1: a tip tells how much time it saves
};
COLUMNS(World_Buff_ScheduleConfig, World_Buff_ScheduleConfigLine, Id, Icon, Name, Description, Detail)
struct World_Buff_ScheduleConfig : ConfigTable<World_Buff_ScheduleConfigColumns> {};

struct Small_ThroneConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Effect;  // GameEffect;percent
};
COLUMNS(Small_ThroneConfig, Small_ThroneConfigLine, Id, Name, Effect)
struct Small_ThroneConfig : ConfigTable<Small_ThroneConfigColumns> {};

// The position of a server's map among its neighbours.
struct ServerposConfigLine {
    int32_t Id = 0;  // the server
    int32_t X = 0;
    int32_t Y = 0;

    int64_t Location() const { return KeyOfTwo(X, Y); }
};
COLUMNS(ServerposConfig, ServerposConfigLine, Id, X, Y)
struct ServerposConfig : ConfigTable<ServerposConfigColumns> {
    static Ptr<const Line> GetServerConfigByLocation(int32_t x, int32_t y) {
        return FirstBy<&Line::Location>(KeyOfTwo(x, y));
    }
};

// The reward for a resource tile on the map.
struct New_ResourceConfigLine {
    int32_t Id = 0;
    int32_t Lv = 0;
    int32_t Type = 0;    // the tile's subtype
    int32_t Reward = 0;  // an item or resource, by its id; 0: none

    int64_t LevelAndType() const { return KeyOfTwo(Lv, Type); }
};
COLUMNS(New_ResourceConfig, New_ResourceConfigLine, Id, Lv, Type, Reward)
struct New_ResourceConfig : ConfigTable<New_ResourceConfigColumns> {
    static Ptr<const Line> GetConfigLineFast(int32_t level, int32_t subType) {
        return FirstBy<&Line::LevelAndType>(KeyOfTwo(level, subType));
    }
};
