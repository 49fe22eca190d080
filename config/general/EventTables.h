#pragma once
// Events that the server runs for a limited time: their panels, and special data of single events.

#include "config/ConfigTable.h"

enum class EnumActivityEventType : int32_t;
enum class EnumActivitySchedule : int32_t;
enum class EnumActivityDisplayGroup : int32_t;

// An event in the events' list. Story, Exchange, Num, Pic_Bg, Act_Info, Act_Info2 and Flag_Img aren't used.
struct Activity_PanelConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;  // EnumActivityEventType
    std::string_view Name;
    std::string_view Desc;
    std::string_view Desc_Info;  // text below the rewards on the page shown before the event starts
    std::string_view Story;
    std::string_view Advertise_Pic;
    // The list that shows it (EnumActivityDisplayGroup): 1 the events' window, 3 the campaign's map, 7 the window for
    // players who come back, 0 none.
    int32_t Group = 0;
    int32_t Sort = 0;      // its place there: the lowest comes first, and several may have the same
    int32_t Schedule = 0;  // EnumActivitySchedule: 1 open between its times, 2 always, 0 whenever the server sends it
    // The bars over the parts of a phone's screen that are cut out (EShowSafeBound): 3 if its page has buttons fixed at
    // the bottom, 1 if a list ends there.
    int32_t Safebound = 0;
    int32_t Unlock_Maincity_Lv = 0;  // main-city level that unlocks it, unless the server sends one
    int32_t Exchange = 0;
    int32_t Num = 0;
    std::string_view Show_Desc;  // first text on the page shown before the event starts
    std::string_view Pic_Bg;
    int32_t Offline = 0;  // 1 and 2: switched off, both alike; no row is now
    std::string_view Act_Info;
    std::string_view Act_Info2;
    std::string_view Flag_Img;
    int32_t Showtime = 0;  // 1: the time is to be shown; nothing asks yet

    // None if this client doesn't know the type.
    EnumActivityEventType ActivityType() const { return mActivityType; }
    EnumActivitySchedule ScheduleType() const { return static_cast<EnumActivitySchedule>(Schedule); }
    EnumActivityDisplayGroup DisplayGroup() const { return static_cast<EnumActivityDisplayGroup>(Group); }
    bool IsShowTime() const { return Showtime == 1; }

    void OnLoaded();
    EnumActivityEventType mActivityType = EnumActivityEventType();
};
COLUMNS(Activity_PanelConfig, Activity_PanelConfigLine, Id, Type, Name, Desc, Desc_Info, Story, Advertise_Pic, Group,
        Sort, Schedule, Safebound, Unlock_Maincity_Lv, Exchange, Num, Show_Desc, Pic_Bg, Offline, Act_Info, Act_Info2,
        Flag_Img, Showtime)
struct Activity_PanelConfig : ConfigTable<Activity_PanelConfigColumns> {
    static Ptr<const Line> GetDataByType(int32_t type) { return LastBy<&Line::Type>(type); }
    static EnumActivityEventType GetActivityTypeById(int32_t id);
};

// How points are earned in events.
struct ScoreConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Points = 0;
    int32_t Percent = 0;  // 1: Points are a percentage
};
COLUMNS(ScoreConfig, ScoreConfigLine, Id, Name, Points, Percent)
struct ScoreConfig : ConfigTable<ScoreConfigColumns> {};

// Tasks whose kind and goal are set by the server.
struct Dynamic_TaskConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;  // 1: its progress is the main-city level
    std::string_view Name;
};
COLUMNS(Dynamic_TaskConfig, Dynamic_TaskConfigLine, Id, Type, Name)
struct Dynamic_TaskConfig : ConfigTable<Dynamic_TaskConfigColumns> {};

// Texts for the tasks of "Training Camp".
struct Sevenday_Train_TaskConfigLine {
    int32_t Id = 0;
    std::string_view Name;
};
COLUMNS(Sevenday_Train_TaskConfig, Sevenday_Train_TaskConfigLine, Id, Name)
struct Sevenday_Train_TaskConfig : ConfigTable<Sevenday_Train_TaskConfigColumns> {};

// Levels of the alliances' battle against the computer, from 1 on.
struct Gve_Mainlv_NeedConfigLine {
    int32_t Id = 0;
    int32_t Needlv = 0;      // main-city level needed to fight it
    int32_t Alliancelv = 0;  // alliance level needed to open it
    int32_t Number = 0;      // advised number of members
};
COLUMNS(Gve_Mainlv_NeedConfig, Gve_Mainlv_NeedConfigLine, Id, Needlv, Alliancelv, Number)
struct Gve_Mainlv_NeedConfig : ConfigTable<Gve_Mainlv_NeedConfigColumns> {};

// Festival looks of an event, found by its type.
struct Holiday_Activity_SkinConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;
    std::string_view Poster;
    std::string_view Icon;
    std::string_view Name;
    std::string_view Festival;  // part of keys and picture names: Title + "_" + Festival
    std::string_view Title;
    std::string_view Des;
};
COLUMNS(Holiday_Activity_SkinConfig, Holiday_Activity_SkinConfigLine, Id, Type, Poster, Icon, Name, Festival, Title,
        Des)
struct Holiday_Activity_SkinConfig : ConfigTable<Holiday_Activity_SkinConfigColumns> {};

// Festival looks of a place that code asks for by name. Type isn't used.
struct Holiday_Scene_SkinConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Type = 0;
    std::string_view Poster;
    std::string_view Icon;
    int32_t Iconname = 0;  // localization key
};
COLUMNS(Holiday_Scene_SkinConfig, Holiday_Scene_SkinConfigLine, Id, Name, Type, Poster, Icon, Iconname)
struct Holiday_Scene_SkinConfig : ConfigTable<Holiday_Scene_SkinConfigColumns> {};

// ---- New Year stickers ----

struct StickerConfigLine {
    int32_t Id = 0;
    int32_t Pos = 0;
    std::string_view Icon;
    std::string_view Name;
};
COLUMNS(StickerConfig, StickerConfigLine, Id, Pos, Icon, Name)
struct StickerConfig : ConfigTable<StickerConfigColumns> {};

struct RecipeConfigLine {
    int32_t Id = 0;
    std::string_view Formula;      // sticker positions: a,b
    std::string_view Active_Logo;  // 3: an empty place, 4: a sticker, b: a line break

    const std::vector<int32_t>& RecipeFormula() const { return mRecipeFormula; }
    const std::string& ActiveLogo() const { return mActiveLogo; }

    void OnLoaded();
    std::vector<int32_t> mRecipeFormula;
    std::string mActiveLogo;
};
COLUMNS(RecipeConfig, RecipeConfigLine, Id, Formula, Active_Logo)
struct RecipeConfig : ConfigTable<RecipeConfigColumns> {};

// ---- Halloween ----

struct Halloweenconsume_CandyConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Icon;
};
COLUMNS(Halloweenconsume_CandyConfig, Halloweenconsume_CandyConfigLine, Id, Name, Icon)
struct Halloweenconsume_CandyConfig : ConfigTable<Halloweenconsume_CandyConfigColumns> {};

// A piece of the collection, by its position in its tab. Each tab has its own table.
struct Halloweencollection01ConfigLine {
    int32_t Id = 0;
    std::string_view Pic;
    int32_t Name = 0;  // localization key
    int32_t Des = 0;   // localization key
};
COLUMNS(Halloweencollection01Config, Halloweencollection01ConfigLine, Id, Pic, Name, Des)
struct Halloweencollection01Config : ConfigTable<Halloweencollection01ConfigColumns> {};
SAME_COLUMNS(Halloweencollection02Config, Halloweencollection01Config)
SAME_COLUMNS(Halloweencollection03Config, Halloweencollection01Config)
struct Halloweencollection02Config : ConfigTable<Halloweencollection02ConfigColumns> {};
struct Halloweencollection03Config : ConfigTable<Halloweencollection03ConfigColumns> {};

// ---- Light and dark ----

struct Lightdark_ItemConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;
};
COLUMNS(Lightdark_ItemConfig, Lightdark_ItemConfigLine, Id, Name, Desc, Icon)
struct Lightdark_ItemConfig : ConfigTable<Lightdark_ItemConfigColumns> {};

// Type isn't used.
struct Lightdark_MissionConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Des;  // has placeholders for the link to its place on the map, and for the server's parameter
    int32_t Type = 0;
};
COLUMNS(Lightdark_MissionConfig, Lightdark_MissionConfigLine, Id, Name, Des, Type)
struct Lightdark_MissionConfig : ConfigTable<Lightdark_MissionConfigColumns> {};
