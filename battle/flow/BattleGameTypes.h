#pragma once
// The kinds of real-time battles, how they are entered, and their grounds.

#include <string>

enum class EnumRTSGameType {
    None = 0,
    RTS_GAMELEVEL = 1,  // nobody starts this kind, nor RTS_FIELD, RTS_RELEASE_FIELD, RTS_NEWER and RTS_CHALLENGE
    RTS_FIELD = 2,
    RTS_RELEASE_FIELD = 3,
    RTS_CLIMBTOWER = 4,   // a level of the campaign's map
    RTS_ALLIANCEGVE = 5,  // an alliance against one base
    RTS_NEWER = 6,
    RTS_CHALLENGE = 7,
    RTS_RES_LEVEL = 8,                // a resource level, which he keeps
    RTS_JOINT_ATTACK = 9,             // a strike-back
    RTS_WORLD_BOSS_ATTACK = 10,       // the kingdom's robot boss
    RTS_ACTIVITY_NEWYEAR = 11,        // the alliance's New Year's giants
    RTS_ACTIVITY_PERSONAL_BOSS = 12,  // a robot that he fights alone
    RTS_HARD_STRIKE_BACK = 13,        // the secret war
    RTS_PLUG_Animation = 14,          // a battle that plays by itself, in the short campaign of the first days
    RTS_PLUG_BATTLE = 15,             // his own fights there
    RTS_Enemy_Battle = 16,            // the brick tower
    RTS_Maze_Battle = 17,
    RTS_Editor = 18,
    RTS_PreBattle = 19,  // a test fight of the editor; it is entered by way of the city
};

enum class EnumRTSClimbAttack_Type {
    None = 0,
    Scout = 1,
    Attack = 2,
    GuideToMove = 3,  // the first try, with a hero that is lent
    Manage = 4,       // he arranges his own buildings
    Editor = 5,
    ShowBattle = 6,  // it plays by itself
};

// The server's numbers for the kinds of battles. For kinds without one (None) none is sent.
enum class EnumRTSGameLevelValue {
    None = -1,
    RTS_RES_LEVEL_TYPE = 5,
    RTS_JOINT_ATTACK_TYPE = 6,
    RTS_ACTIVITY_NEWYEAR_TYPE = 7,
    RTS_ACTIVITY_PERSONALBOSS_TYPE = 8,
    RTS_Hard_StrikeBack_Type = 9,
    RTS_Enemy_Battle_Type = 10,
    RTS_Plug_Type = 11,
    RTS_Maze_Type = 12,
};

enum class EnumRtsBackgroundName {
    ShaFa = 0,  // a sofa. Ships with the client; the others are downloaded
    ChuFang,    // a kitchen
    BingXiang,  // a fridge
    YuShi,      // a bathroom
    SecretBase,
    NewYear_JP,
    NewYear_RUS,
    YuanDan2019_JP,
    ShiNei,  // a room
    Length
};
