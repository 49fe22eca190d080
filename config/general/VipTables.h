#pragma once
// VIP levels with their benefits, and week cards.

#include "config/ConfigTable.h"

// A VIP level. There are two versions of the levels; a switch of the server decides which one is used. Effect grants
// the bonuses: effect;value|... Of the other columns only Point, Speedup, Tech_Speedup and the two queues do something.
// The rest are the numbers that the VIP views show (VipSpec reads them by the columns' names): change them with Effect.
struct VipConfigLine {
    int32_t Id = 0;
    int32_t Point = 0;
    int32_t Area = 0;
    int32_t Hurt = 0;
    int32_t Attack = 0;
    int32_t Defense = 0;
    int32_t Health = 0;
    int32_t Troop = 0;
    int32_t March = 0;
    int32_t Monster = 0;
    int32_t Body = 0;
    int32_t Speedup = 0;
    int32_t Wood = 0;
    int32_t Food = 0;
    int32_t Iron = 0;
    int32_t Silver = 0;
    int32_t Soldier = 0;
    int32_t Fort = 0;
    int32_t Herobag = 0;
    int32_t Research = 0;
    int32_t Gift = 0;
    int32_t Maxpower = 0;
    int32_t Addexp = 0;
    std::string_view Effect;
    int32_t Tech_Speedup = 0;
    int32_t Lightningstrike1 = 0;
    int32_t Lightningstrike2 = 0;
    int32_t Quickfire = 0;
    int32_t Quickcompose = 0;
    int32_t Quickrank = 0;
    int32_t Lightningstrike3 = 0;
    int32_t Lightningstrike = 0;
    int32_t Heal_Resource = 0;
    int32_t Heal_Time = 0;
    int32_t Dianfengzhizhan_Price = 0;
    int32_t Dianfengzhizhan_Pointe = 0;
    int32_t Status = 0;
    int32_t Supervip_4 = 0;
    int32_t Supervip_5 = 0;
    int32_t Supervip_6 = 0;
    int32_t Supervip_7 = 0;
    int32_t Supervip_8 = 0;
    int32_t Supervip_9 = 0;
    int32_t Supervip_10 = 0;
    // in the second version only
    int32_t Building_Queue = 0;
    int32_t Science_Queue = 0;
};
COLUMNS(VipConfig, VipConfigLine, Id, Point, Area, Hurt, Attack, Defense, Health, Troop, March, Monster, Body, Speedup,
        Wood, Food, Iron, Silver, Soldier, Fort, Herobag, Research, Gift, Maxpower, Addexp, Effect, Tech_Speedup,
        Lightningstrike1, Lightningstrike2, Quickfire, Quickcompose, Quickrank, Lightningstrike3, Lightningstrike,
        Heal_Resource, Heal_Time, Dianfengzhizhan_Price, Dianfengzhizhan_Pointe, Status, Supervip_4, Supervip_5,
        Supervip_6, Supervip_7, Supervip_8, Supervip_9, Supervip_10)
struct VipConfig : ConfigTable<VipConfigColumns> {};
COLUMNS(VipnewConfig, VipConfigLine, Id, Point, Area, Hurt, Attack, Defense, Health, Troop, March, Monster, Body,
        Speedup, Wood, Food, Iron, Silver, Soldier, Fort, Herobag, Research, Gift, Maxpower, Addexp, Effect,
        Tech_Speedup, Lightningstrike1, Lightningstrike2, Quickfire, Quickcompose, Quickrank, Lightningstrike3,
        Lightningstrike, Building_Queue, Science_Queue, Heal_Resource, Heal_Time)
struct VipnewConfig : ConfigTable<VipnewConfigColumns> {};

// A privilege that the VIP views compare between levels. Its Name is a column of the levels. Eid isn't used.
struct VipconfigConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Eid = 0;
    std::string_view Text;
    std::string_view Pic;
};
COLUMNS(VipconfigConfig, VipconfigConfigLine, Id, Name, Eid, Text, Pic)
struct VipconfigConfig : ConfigTable<VipconfigConfigColumns> {};

struct WeekcardConfigLine {
    int32_t Id = 0;
    int32_t Exchangeitemid = 0;  // the pack that sells it
    int32_t Titlename = 0;       // localization key
    int32_t Subtitlename = 0;
};
COLUMNS(WeekcardConfig, WeekcardConfigLine, Id, Exchangeitemid, Titlename, Subtitlename)
struct WeekcardConfig : ConfigTable<WeekcardConfigColumns> {
    static Ptr<const Line> GetDataByExchangeitemid(int32_t item) { return LastBy<&Line::Exchangeitemid>(item); }
};
