#pragma once
// Lets other players take part in an event: one after the other, some seconds after the player's action, or all the
// time while it runs. At each turn a named event is raised for the player, with the neighbour's uid in "by". Its
// changes are pushed like all others of the event, so that an open page shows them.
//
//   DevNeighbours::Act(player, activityId, "market.buys", {.count = 1, .after = 20}, {{"offer", id}});
//   DevNeighbours::AnswerCalls(server, activityId, Chat::POST_TYPE_ALLIANCE_INTERACT, "sponsor.helped", {.count = 3});
//   DevNeighbours::KeepBusy(player, activityId, "market.offers", 60);                     at his login: every minute
//
//   server.On("market.buys", [](DevPlayer& player, const DevValue& data) {
//       DevPlayer& buyer = player.Server.Player(data["by"].Text());
//       ...
//   });

#include "devserver/DevHandlers.h"

namespace Chat {
enum EnumPostType : int32_t;
}

namespace DevNeighbours {

// Those of his kingdom, whose deeds can be made up: not the other games of his device.
std::vector<DevPlayer*> Around(DevPlayer& player);

struct Turns {
    int32_t count = 1;            // of those who take part
    double after = 5, pause = 8;  // seconds until the first turn, and between two
    bool areAllies = false;       // or any of his kingdom
};

void Act(DevPlayer& player, int32_t activityId, const std::string& event, const Turns& turns,
         const DevValue& data = {});
// Lets his allies do this event's deed when he calls for help in the alliance's chat.
void AnswerCalls(DevServer& server, int32_t activityId, Chat::EnumPostType call, const std::string& event, Turns turns);
void KeepBusy(DevPlayer& player, int32_t activityId, const std::string& event, double everySeconds);
// Acts on each day of the event, once he is online; for who stays online, from midnight on.
void ActEachDay(DevServer& server, int32_t activityId, const std::string& event, Turns turns);

}  // namespace DevNeighbours
