// Saved formations, and the teams of events (EventTeam in DevHeroes.h).
#include "devserver/DevHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/worldmap/DevTeams.h"

namespace {

// The teams of events are kept under the command that sets them.
DevServer::Handler KeepEventTeam(const std::string& command) {
    // The lambda keeps its own copy of the command's name, so the handler still knows its key in
    // "teams" after this function has returned.
    return [command](DevPlayer& player, const SFSObject& body) -> DevValue {
        const DevValue team = DevValue(body).Only({"heroes", "soldiers", "plane_id"});
        // Fighter also finds the hero on trial, so he may stand in a team. One unknown uuid
        // refuses the command before anything is stored.
        for (const DevValue& uuid : team["heroes"]) DevHeroes::Demand(DevHeroes::Fighter(player, uuid));
        player.Kept["teams"][command] = team;
        return DevValue::Object();
    };
}

}  // namespace

DevValue EventTeam(DevPlayer& player, const std::string& command) {
    return DevTeams::AsClientReads({player, player.Kept["teams"][command]}, player);
}

void AddFormationHandlers(DevServer& server) {
    server.Handle("save.formation.information", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        player["fi"] = body.GetSFSArray("fi");
        return {{"fi", player["fi"]}};
    });
    for (const char* command : {"ladder.allocate.army", "new.ladder.set.troops", "battle.royale.set.troop"})
        server.Handle(command, KeepEventTeam(command));
    // Reads under the name of the command that sets the team, not under its own. The key must be
    // the same text as in the loop above, or the team kept there isn't found.
    server.Handle("ladder.allocate.army.info",
                  [](DevPlayer& player, const SFSObject&) { return EventTeam(player, "ladder.allocate.army"); });
    server.Handle("new.ladder.troops.info",
                  [](DevPlayer& player, const SFSObject&) { return EventTeam(player, "new.ladder.set.troops"); });
}
