#pragma once
// What both forms of a player's page let the viewer do about him.

class PlayerModel;

namespace PlayerActions {
void ShowAllianceOrInvite(const PlayerModel& player);
bool MayInvite();  // the viewer has an alliance, and the right
void OpenChat(const PlayerModel& player);
void AddFriend(const PlayerModel& player);
}  // namespace PlayerActions
