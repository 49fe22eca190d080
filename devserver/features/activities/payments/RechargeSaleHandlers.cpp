// The sale: its packs are in the shop, and badges lead to it.
#include "activities/framework/ActivityTypes.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace RechargeSale {

constexpr int32_t saleId = 57142;

// The sale's badges are on events of these types, on packs and on gold.
void ShowSaleBadges(DevPlayer& player, const DevValue&) {
    using enum EnumActivityEventType;
    const std::vector<DevValue> types{kEventTypeDailyGift, kEventTypeDailySpecial, kEventTypeMysteryStore};
    if (IsActivityRunning(player, saleId))
        player.ExtData["black_friday"] = {
            {"act", DevValue::List(types, SFSType::IntArray)}, {"gift", 1}, {"gold", 1}, {"event", saleId}};
    else if (player.ExtData["black_friday"]["event"].Int() == saleId)
        player.ExtData.Remove("black_friday");
}

}  // namespace RechargeSale
}  // namespace

void AddRechargeSaleHandlers(DevServer& server) {
    using namespace RechargeSale;
    OnActivityLogin(server, saleId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { ShowPacksInShop(player, saleId, element); });
    server.On("login", ShowSaleBadges);
}
