#pragma once
// The stages of research, from the old table or the new one, as the server's switch says.

#include "config/ResearchTables.h"

struct ScienceRootCfg_V2 {
    static Ptr<const Science_RootConfigLine> GetDataById(int32_t id);
};
