/*
 * Picks a section's table of steps at run time, though each table is a type of its own. An array
 * pairs each section with three functions made for its table; the lookups find the section there
 * and call one of them.
 */
#include "config/guide/GuideSteps.h"

#include "config/guide/GuideSectionTables.h"

namespace {

// Of Section_Flag, which is never played.
const Guide_Step_Line guideStep[] = {
    {.Guide_Step_Guide_Type_Mask = Guide_Type_Enum::Lag},
};

const Guide_Type_Line guideType[] = {
    {1, Guide_Type_Enum::View}, {2, Guide_Type_Enum::Entity}, {3, Guide_Type_Enum::Layer},
    {4, Guide_Type_Enum::Plot}, {5, Guide_Type_Enum::Lag},    {6, Guide_Type_Enum::Custom_Event},
};

}  // namespace

ROWS(Guide_Step, guideStep)
ROWS(Guide_Type, guideType)

namespace {

struct SectionSteps {
    Guide_Step_Parent::Steps (*sorted)();
    Ptr<const Guide_Step_Line> (*byId)(int32_t id);
    Guide_Step_Parent::Steps (*byStep)(int32_t stepId);
};

// Lambdas without captures become plain function pointers, so the array can be constexpr, and no
// table is read before a call. This needs every table to have Guide_Step_Line rows.
template <class Table>
constexpr SectionSteps StepsOf() {
    return {[] { return Guide_Step_Parent::Steps(Table::SortedLines()); },
            [](int32_t id) { return Table::GetLineData(id); },
            [](int32_t stepId) { return Table::template AllBy<&Guide_Step_Line::Step_Id>(stepId); }};
}

#define SECTION_STEPS(Section, Table) {Section_Index_Enum::Section, StepsOf<Table>()},
constexpr std::pair<Section_Index_Enum, SectionSteps> sections[] = {
    {Section_Index_Enum::Section_Flag, StepsOf<Guide_Step>()}, GUIDE_SECTIONS(SECTION_STEPS)};

const SectionSteps& Find(Section_Index_Enum type) {
    // For None and other values without an entry: callers get empty results and needn't check the
    // section. Static, since a reference to it is returned.
    static constexpr SectionSteps none = {[] { return Guide_Step_Parent::Steps(); },
                                          [](int32_t) { return Ptr<const Guide_Step_Line>(); },
                                          [](int32_t) { return Guide_Step_Parent::Steps(); }};
    for (const auto& [section, steps] : sections)
        if (section == type) return steps;
    return none;
}

}  // namespace

Guide_Step_Parent::Steps Guide_Step_Parent::GetDataContainer(Section_Index_Enum type) { return Find(type).sorted(); }

// Counts rows: two that share a Step_Id count as two.
int32_t Guide_Step_Parent::GetDataCount(Section_Index_Enum type) {
    return static_cast<int32_t>(GetDataContainer(type).size());
}

// The key is an Id; Next_Id holds a Step_Id.
Ptr<const Guide_Step_Line> Guide_Step_Parent::GetLineData(Section_Index_Enum type, int32_t key) {
    return Find(type).byId(key);
}

Guide_Step_Parent::Steps Guide_Step_Parent::Get_Step_IdIndexLineData(Section_Index_Enum type, int32_t key) {
    return Find(type).byStep(key);
}
