#pragma once
// The player: the overview of his attributes, his level, portraits and personal decorations.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"
#include "config/types/AttributeType.h"
#include "config/types/GameEffect.h"

enum class CalculationType : int32_t;

// A line of the attribute overview, or an effect in battle reports.
struct LorddetailsConfigLine {
    int32_t Id = 0;
    AttributeType Attr = AttributeType();  // the attribute whose total is shown; none: the effects below
    EnumLordDetailsAreaType Area = EnumLordDetailsAreaType();
    int32_t Type = 0;                      // position in the area; 0 is the area's title
    std::vector<std::string_view> Effect;  // ids of effects, or one key of the player's record such as "war_win"
    EnumLordDetailsShowType Show = EnumLordDetailsShowType();
    EnumLordDetailsBuffType Buff = EnumLordDetailsBuffType();
    std::string_view Name;
    std::string_view Where;  // "mail": battle reports show it
    int32_t Mail_Order = 0;
    std::string_view Attack_Defend;  // sides of the battle for which it is shown: attack|defend
    std::string_view Detail;
    std::vector<OfficeEffect> Effect_Office;  // effects of offices, added to the value

    bool IsTitle() const { return Type == 0; }
    std::string_view SingleEffectId() const { return Effect.empty() ? std::string_view() : Effect[0]; }
    bool IsNormalAttriubte() const;  // true if it is from the player's record
    bool IsAttributeBuf() const;
    GameEffect SingleGameEffect() const;
    std::vector<GameEffect> GameEffects() const;
    ::CalculationType CalulationType() const;
};
COLUMNS(LorddetailsConfig, LorddetailsConfigLine, Id, Attr, Area, Type, Effect, Show, Buff, Name, Where, Mail_Order,
        Attack_Defend, Detail, Effect_Office)
struct LorddetailsConfig : ConfigTable<LorddetailsConfigColumns> {};

// The rewards for a level-up of the lord, if the server doesn't send them.
struct RoleConfigLine {
    int32_t Id = 0;               // 100100 + the level
    std::string_view Level_Item;  // items: 1;2
    std::string_view Level_Num;   // how many of each: 10;20
};
COLUMNS(RoleConfig, RoleConfigLine, Id, Level_Item, Level_Num)
struct RoleConfig : ConfigTable<RoleConfigColumns> {};

// A portrait; everybody has 1.
struct RoleimageConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Img;
    std::string_view Bundle;  // bundle of the full portrait
};
COLUMNS(RoleimageConfig, RoleimageConfigLine, Id, Name, Img, Bundle)
struct RoleimageConfig : ConfigTable<RoleimageConfigColumns> {};

// A personal decoration: chat bubble, head frame, city skin, nameplate, badge...
struct IndividuationConfigLine {
    int32_t Id = 0;
    EnumPersonalCategory Type = EnumPersonalCategory();
    std::string_view Pic;  // a sprite; for a city skin the name of the model and its bundle
    std::string_view Name;
    int32_t Order = 0;
    std::string_view Comefrom;      // where to get it: 1;a|2;b, with an IndividuationGetView_JumpType
    std::string_view Items_Get;     // the target of a click on each source: a|b
    std::string_view Owned_Effect;  // effects while he owns it: effect;value|effect;value
    int32_t Statusid = 0;           // status while it is active
    int32_t Per_Level_Exp = 0;
    int32_t Add_Effect_Rate = 0;  // percent more for each level above 1
    std::string_view Used_Id;     // items that give it experience: item;experience|item;experience
    int32_t Max_Level = 0;
    std::string_view Colorful_Skin;  // colour variants of a city skin: a;b
    std::string_view Color;          // the sprite by which he chooses this variant
    int32_t Color_Skin = 0;          // from 1 on it is a colour variant, which lists leave out
    std::string_view Pic_2;          // a nameplate's ornament, a bubble's second icon, a ground's scene
    std::string_view Content_Color;
    std::string_view Time_Color;
    std::string_view Pic_Icon;  // a bubble's first icon; the frame of the head on the player's panel
    std::string_view Chat_Title;
    std::string_view Items;  // items that activate it: item*count,item*count
    std::string_view Ccb;    // a badge's effect
    int32_t Unlock = 0;      // another decoration that he must own first
    std::string_view Pic3;   // the background of the player's panel while he wears it
    std::string_view Pic2;   // a train's bundle, a home's picture, the ornament on the player's panel

    bool HasColorSkin() const { return !Colorful_Skin.empty(); }
};
COLUMNS(IndividuationConfig, IndividuationConfigLine, Id, Type, Pic, Name, Order, Comefrom, Items_Get, Owned_Effect,
        Statusid, Per_Level_Exp, Add_Effect_Rate, Used_Id, Max_Level, Colorful_Skin, Color, Color_Skin, Pic_2,
        Content_Color, Time_Color, Pic_Icon, Chat_Title, Items, Ccb, Unlock, Pic3, Pic2)
struct IndividuationConfig : ConfigTable<IndividuationConfigColumns> {};
