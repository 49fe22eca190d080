/*
 * Fills in derived fields once a row is loaded, so that later readers get a checked event type,
 * parsed numbers and real line breaks.
 */
#include "config/general/EventTables.h"

#include <algorithm>

#include "activities/framework/ActivityTypes.h"
#include "engine/text/Parse.h"

void Activity_PanelConfigLine::OnLoaded() {
    const auto type = static_cast<EnumActivityEventType>(Type);
    mActivityType = IsNamed(type) ? type : EnumActivityEventType::kEventTypeNone;
}

EnumActivityEventType Activity_PanelConfig::GetActivityTypeById(int32_t id) {
    auto row = GetDataById(id);
    return row ? row->ActivityType() : EnumActivityEventType::kEventTypeNone;
}

void RecipeConfigLine::OnLoaded() {
    // A piece that isn't a number becomes 0 and keeps its place: "3,,5" gives 3, 0, 5.
    for (std::string_view piece : Split(Formula, ',')) mRecipeFormula.push_back(NumberOrZero(piece));
    mActiveLogo = Active_Logo;
    std::replace(mActiveLogo.begin(), mActiveLogo.end(), 'b', '\n');
}
