#pragma once
// The war of the toy soldiers' headquarters, as its page and its battlefield share it.

#include "devserver/DevPlayer.h"

namespace DevToyWar {

inline constexpr int32_t toyFieldId = 9007;

// Keeps the "start" of the event, the building that each alliance has "declared" war on, when the "fight" begins, and
// each lord's "points".
DevValue& WarOf(DevServer& server);
const DevValue& Rules(DevServer& server);
int64_t PointsOf(DevPlayer& lord);

struct Times {
    int64_t SignIn = 0, Fight = 0, End = 0;  // the first ends the declarations
};

Times TimesOf(DevPlayer& player);     // refused if he hasn't got the event
bool HasDeclared(DevPlayer& player);  // his alliance, on any building

}  // namespace DevToyWar
