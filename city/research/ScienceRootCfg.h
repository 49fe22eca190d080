#pragma once
// The classes and stages of research, from the new tables: no server turns the switch off that chooses them. The old
// ones hold the same rows here.

#include "config/general/ResearchTables.h"

struct ScienceRootCfg_V2 {
    static constexpr int32_t CommonTab = 1, PrecisionTab = 3;

    static Ptr<const Science_RootConfigLine> GetDataById(int32_t id);
    static std::vector<const Science_RootConfigLine*> DataList();
};

struct ScienceRootEffectCfg_V2 {
    static Ptr<const Science_Root_EffectConfigLine> GetDataById(int32_t id);
    static std::vector<const Science_Root_EffectConfigLine*> DataList();
};
