/*
 * Reads the classes and stages of research from either of two sets of tables. One switch chooses
 * for all four lookups and is asked anew at each call, so a row and a list agree only while it
 * stays the same.
 */
#include "city/research/ScienceRootCfg.h"

#include "app/KelSystemManager.h"
#include "player/config/DataConfigModel.h"

namespace {

bool UsesNewTree() { return Tuning().Switch.ItemSwitch.TowerDefence_HideScienceSwitch; }

// Collects pointers to the table's own rows, without copying them. Line is the type shared by the
// old and new tables, so that both branches of a choice return the same vector type.
template <class Line, class Table>
std::vector<const Line*> LinesOf() {
    std::vector<const Line*> lines;
    for (const Line& line : Table::DataList()) lines.push_back(&line);
    return lines;
}

}  // namespace

Ptr<const Science_RootConfigLine> ScienceRootCfg_V2::GetDataById(int32_t id) {
    return UsesNewTree() ? Science_Root_NewConfig::GetDataById(id) : Science_RootConfig::GetDataById(id);
}

std::vector<const Science_RootConfigLine*> ScienceRootCfg_V2::DataList() {
    using Line = Science_RootConfigLine;
    return UsesNewTree() ? LinesOf<Line, Science_Root_NewConfig>() : LinesOf<Line, Science_RootConfig>();
}

Ptr<const Science_Root_EffectConfigLine> ScienceRootEffectCfg_V2::GetDataById(int32_t id) {
    return UsesNewTree() ? Science_Root_Effect_NewConfig::GetDataById(id) : Science_Root_EffectConfig::GetDataById(id);
}

std::vector<const Science_Root_EffectConfigLine*> ScienceRootEffectCfg_V2::DataList() {
    using Line = Science_Root_EffectConfigLine;
    return UsesNewTree() ? LinesOf<Line, Science_Root_Effect_NewConfig>() : LinesOf<Line, Science_Root_EffectConfig>();
}
