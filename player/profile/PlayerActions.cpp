/*
 * Carries out what a player can do to another from a profile page: look at his alliance or invite
 * him to one, write to him, or ask him to be a friend. Each function works from the model passed
 * in, and hands the request to the system in charge once its own checks are passed.
 */
#include "player/profile/PlayerActions.h"

#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "login/session/AwayRefusals.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/friends/FriendController.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

bool PlayerActions::MayInvite() {
    Ptr<AllianceSystem> alliances = Systems().Alliance();
    return Me().IsInAlliance() && alliances->Authority.HaveAuthority(EnumAllianceAuthority::SendInviteMember);
}

void PlayerActions::ShowAllianceOrInvite(const PlayerModel& player) {
    const PlayerSystem& viewer = *Systems().Player();
    // The order decides which message is seen: the migration notice comes before the unlock level,
    // and both come before any alliance is shown.
    if (viewer.DataConfig.Switch.ItemSwitch.CrossAllianceSwitch && player.IsForeverMigrationStateInWorld)
        return ToastOf(166224);  // "This commander has moved here from another..."
    if (!viewer.UnlockDataProvider.IsNewUnlockLevelUnlocked(EnumUnlockType::LM))
        return ToastOf("alliance_unlock_tip", viewer.UnlockDataProvider.GetNewUnlockLevel(EnumUnlockType::LM));
    Ptr<AllianceSystem> alliances = Systems().Alliance();
    if (player.IsInAlliance()) return alliances->ShowAllianceDetailsView(player.Alliance);
    // Without the right to invite, this ends silently. Only those who have it reach the check for
    // other servers.
    if (!MayInvite() || IsRefusedOnOtherServers()) return;
    UIManager::CreateConfirmAlert(Lang::GetString("AllianceInviteConfirm"),
                                  [uid = player.Uid, name = player.Name.Value()] {
                                      Systems().Alliance()->AllianceMgr.InvitePlayerToAlliance(uid, name);
                                  });
}

void PlayerActions::OpenChat(const PlayerModel& player) { Systems().Chat()->ShowPrivateChatRoom(player.Uid); }

void PlayerActions::AddFriend(const PlayerModel& player) {
    if (player.FriendType == EnumPlayerFriendType::BlackList)
        UIManager::CreateConfirmAlert(Lang::GetString("friend_system_48"));  // "This commander is on your blacklist."
    else
        Systems().Player()->FriendCtrl.SendAddFriendRequest(player.Uid, nullptr);
}
