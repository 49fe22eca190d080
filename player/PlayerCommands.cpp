/*
 * Builds the request whose reply brings the state of the head's review into the player's model,
 * and only then calls the caller back.
 */
#include "player/PlayerCommands.h"

#include "player/models/PlayerModel.h"

GetPowerInfoCommand::GetPowerInfoCommand(Callback<> callback) : SFSCommand("get.power.info") {
    CurrentPlayerModel& player = Me();
    const auto onReply = [&player, callback](const SFSObject& reply) {
        reply.Take("nextUpdateTime", player.PicNextUpdateTime).Take("state", player.PicVerState);
        reply.Take("banTime", player.PicBanTime);
        callback();
    };
    OnResponse = {&player, onReply};
}
