/*
 * Shows an alert with the actions for one player: private chat, profile, block or unblock, and
 * removal from the alliance. Open creates the alert and hands the player to ShowPlayer, which
 * keeps it in mPlayer and sets the title and the buttons to match. The handlers bound in OnBind
 * read mPlayer at the click, so ShowPlayer has to come before any of them.
 */
#include "settings/CommanderBtnsView.h"

#include "alliance/core/AllianceModel.h"
#include "alliance/views/members/MemberButtons.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

void CommanderBtnsView::Open(const Ref<PlayerModel>& player, bool canChat) {
    OpenAlert<CommanderBtnsView>()->ShowPlayer(player, canChat);
}

void CommanderBtnsView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("BtnInitiateChat", mChatButton, [this] {
        CloseAlert();
        Systems().Chat()->ShowPrivateChatRoom(mPlayer->Uid);
    });
    node("BtnViewCommander", [this] {
        CloseAlert();
        Systems().Player()->ShowPlayerInfoView("", mPlayer->Uid);
    });
    node("BtnBlockFunc", mBlockButton, &CommanderBtnsView::OnClickBlock);
    node("BtnKickOut", mKickOutButton, [this] {
        Alliances::AskToKick(mPlayer->Uid, mPlayer->Name.Value(), mPlayer->Alliance->UId,
                             {this, &CommanderBtnsView::CloseAlert});
    });
}

void CommanderBtnsView::ShowPlayer(const Ref<PlayerModel>& player, bool canChat) {
    mPlayer = player;
    mChatButton->SetActive(canChat);
    mTitle->SetText(AsTyped(player->Name.Value()));
    // "Block"
    mBlockButton->SetButtonText(Lang::GetString(BlockList().IsShield(player->Uid) ? Lang::UnblockPlayers : 105312));
    mKickOutButton->SetActive(CanKickOut());
}

// A missing alliance on either side means no. The own rank must be strictly higher, so two members
// of equal rank can't remove each other.
bool CommanderBtnsView::CanKickOut() const {
    const CurrentPlayerModel& self = Me();
    // A search leaves AllianceRank of a found player empty: the rank stands in the data of the alliance.
    return self.Alliance && mPlayer->Alliance && self.Alliance->UId == mPlayer->Alliance->UId &&
           self.AllianceRank >= AllianceRankType::Rank_4 &&
           mPlayer->Alliance->Rank < static_cast<int32_t>(self.AllianceRank);
}

void CommanderBtnsView::OnClickBlock() {
    if (BlockList().IsShield(mPlayer->Uid)) {
        // Unlocking goes by the uuid that the block list gives for this player, locking by the
        // player's Uid.
        BlockList().SendChatShieldUnlock(BlockList().GetUuid(mPlayer->Uid));
        return CloseAlert();
    }
    // Handed to the confirm alert: the click alone neither sends the lock nor closes this alert.
    const auto block = [this] {
        BlockList().SendChatShieldLock(mPlayer->Uid);
        CloseAlert();
    };
    // "Block all messages from {0}?"
    UIManager::CreateConfirmAlert(Lang::GetString(105313, AsTyped(mPlayer->Name.Value())), {this, block});
}
