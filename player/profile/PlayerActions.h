#pragma once
// What the player can do about another one, whose page he looks at.

class PlayerModel;

namespace PlayerActions {
void ShowAllianceOrInvite(const PlayerModel& player);
bool MayInvite();  // he has an alliance, and the right
void OpenChat(const PlayerModel& player);
void AddFriend(const PlayerModel& player);
}  // namespace PlayerActions
