// The discounts: their icon is switched on while they run. The client creates it only at a login, so whoever is online
// when they begin sees it after his next one.
#include "devserver/features/activities/ActivityHandlers.h"

void AddPackageDiscountHandlers(DevServer& server) {
    constexpr int32_t packageDiscountId = 58022;
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player["clientLogSwitches"]["packageDiscount"] = int32_t{IsActivityRunning(player, packageDiscountId)};
    });
}
