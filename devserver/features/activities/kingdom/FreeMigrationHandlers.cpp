// The free move: what it takes depends on the kingdom.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"

namespace {

// Lists the kingdoms that a player can move to, names the price of one and carries out the move
// for goods. Targets, prices and the item come from the "freeMigration" rules of his present
// kingdom. The quote and the move both go through PriceOfMigration, so they refuse the same
// targets and ask the same amount.
constexpr int32_t freeMigrationId = 57235;

const DevValue& MigrationRules(DevPlayer& player) { return std::as_const(player.Kingdom())["freeMigration"]; }

int64_t PriceOfMigration(DevPlayer& player, int32_t kingdom) {
    RunningActivity(player, freeMigrationId);
    const DevValue* target = MigrationRules(player)["kingdoms"].Find("id", kingdom);
    // His own kingdom is refused like an unknown one, and TellMigrations leaves it out of the
    // list.
    if (!target || kingdom == DevCrossings::KingdomOf(player)) throw DevError("server_not_exist");
    return (*target)["price"].Long();
}

DevValue TellMigrations(DevPlayer& player, const SFSObject&) {
    RunningActivity(player, freeMigrationId);
    DevValue kingdoms = DevValue::List();
    for (const DevValue& target : MigrationRules(player)["kingdoms"])
        if (target["id"] != DevCrossings::KingdomOf(player)) kingdoms.Add(target["id"]);
    return {{"item_id", MigrationRules(player)["item"]}, {"group", kingdoms}};
}

DevValue MigrateFreely(DevPlayer& player, const SFSObject& body) {
    // Worked out again from the rules, not taken from the request; a wrong target throws here,
    // before Migrate is called.
    const int64_t price = PriceOfMigration(player, body.EnsureGetInt("serverId"));
    return DevCrossings::Migrate(player, body, DevReward::Goods(MigrationRules(player)["item"].Int(), price));
}

}  // namespace

void AddFreeMigrationHandlers(DevServer& server) {
    server.Handle("free.migration.panel", TellMigrations);
    server.Handle("free.migration.calculate", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{"need", static_cast<int32_t>(PriceOfMigration(player, body.GetInt("dst")))}};
    });
    server.Handle("free.migration.move", MigrateFreely);
}
