#pragma once
// How buildings look at their levels. The rows are part of the program.

#include "config/ConfigTable.h"

// Basek3 and Basek4: hidden until the city uses iron or stone. Nextsplitsemicolon: the first number of a list.
// Effectvalue: pairs of effect and value.
NAMED_ENUM(Otherflag_Enum, None, Basek4, Basek3, Nextsplitsemicolon, Effectvalue)
// Shortres: "1.5K". Dividbyk: in hundredths, despite its name. Time: in seconds.
NAMED_ENUM(Formatenum_Enum, None, Shortres, Dividbyk, Time)
// Positive: a gain has a plus sign. Negative is the same as None.
NAMED_ENUM(Prefix_Enum, None, Positive, Negative)
NAMED_ENUM(Suffix_Enum, None, Percent)

// A line of the upgrade view: a value of the building at this level and at the next.
struct Buildeffectparaminfo_Line {
    int32_t Id = 0;
    int32_t Buildid = 0;
    std::string_view Parakey;      // the key of this level's value in the server's building
    int32_t Nextparaindex = 0;     // position of the next level's value in "nextLevelParas", from 1
    std::string_view Languagekey;  // empty for Effectvalue, as the effect has the name
    Otherflag_Enum Buildeffectparaminfo_Otherflag_Mask = Otherflag_Enum();
    Formatenum_Enum Buildeffectparaminfo_Formatenum_Mask = Formatenum_Enum();
    Prefix_Enum Buildeffectparaminfo_Prefix_Mask = Prefix_Enum();
    Suffix_Enum Buildeffectparaminfo_Suffix_Mask = Suffix_Enum();
};
COLUMNS(Buildeffectparaminfo, Buildeffectparaminfo_Line, Id, Buildid, Parakey, Nextparaindex, Languagekey,
        Buildeffectparaminfo_Otherflag_Mask, Buildeffectparaminfo_Formatenum_Mask, Buildeffectparaminfo_Prefix_Mask,
        Buildeffectparaminfo_Suffix_Mask)
struct Buildeffectparaminfo : CompiledTable<BuildeffectparaminfoColumns> {
    static auto GetLineGroupData_Buildid(int32_t key) { return AllBy<&Line::Buildid>(key); }
};

// The levels at which a building's model changes, and the model that is used from each of them on. Above level 30, each
// eleventh one is a rebuilding: 41, 52, 63, 74. Where a rebuilding isn't listed, the model of level 30 is used.
struct Buildleveldisplay_Line {
    int32_t Id = 0;
    int32_t Buildid = 0;
    std::vector<int32_t> Displaylevel;
    std::vector<int32_t> Artconfiglevel;
};
COLUMNS(Buildleveldisplay, Buildleveldisplay_Line, Id, Buildid, Displaylevel, Artconfiglevel)
struct Buildleveldisplay : CompiledTable<BuildleveldisplayColumns> {
    static auto GetLineGroupData_Buildid(int32_t key) { return AllBy<&Line::Buildid>(key); }
};
