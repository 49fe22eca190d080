/*
 * Shows a small menu for a player tapped in a list: chat, view his page, or block and unblock him.
 * Open creates the alert and fills it through SetData, which stores the uid and name that the
 * handlers use later. An empty uid sends each of them back to the main screen.
 */
#include "player/profile/PlayerInfoBtnView.h"

#include "app/specs/GameHelpSpec.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

Ref<PlayerInfoBtnView> PlayerInfoBtnView::Open(const std::string& name, const std::string& uid, bool canChat) {
    const Ref<PlayerInfoBtnView> view = OpenAlert<PlayerInfoBtnView>();
    view->SetData(name, uid, canChat);
    return view;
}

void PlayerInfoBtnView::OnBind(Binder& node) {
    node("CCNode/Title/mLblName", mNameText);
    node("CCNode/mBtnChat", mChatButton, &PlayerInfoBtnView::OnClickChat);
    node("CCNode/mBtnView", &PlayerInfoBtnView::OnClickView);
    node("CCNode/mBtnShield", mBlockButton, &PlayerInfoBtnView::OnClickShield);
}

// He neither writes to himself nor blocks himself.
void PlayerInfoBtnView::SetData(const std::string& name, const std::string& uid, bool canChat) {
    const bool isSelf = uid == Me().Uid;
    mName = name;
    mUid = uid;
    mNameText->SetText(AsTyped(name));
    mChatButton->SetActive(canChat && !isSelf);
    mBlockButton->SetActive(!isSelf);
    mBlockButton->SetButtonText(BlockList().IsShield(uid) ? Lang::GetString(Lang::UnblockPlayers)
                                                          : Lang::GetString(105312));  // "Block"
}

// True when no name is expected or when it matches. Otherwise it shows the tip itself, so callers
// only have to stop.
bool PlayerInfoBtnView::CheckName() const {
    if (mCheckName.empty() || mCheckName == mName) return true;
    GameHelpSpec::ShowHelpTips(Lang::GetString(105716));  // "This commander has another name now."
    return false;
}

void PlayerInfoBtnView::OnClickChat() {
    if (mUid.empty()) return UIManager::BackToUIMain();
    // Checked before closing, so that a name that doesn't match leaves the menu open under the
    // tip.
    if (!CheckName()) return;
    CloseAlert();
    Systems().Chat()->ShowPrivateChatRoom(mUid);
}

void PlayerInfoBtnView::OnClickView() {
    if (mUid.empty()) return UIManager::BackToUIMain();
    const bool isSelf = mUid == Me().Uid;
    // His own page opens whatever the expected name is.
    if (!isSelf && !CheckName()) return;
    CloseAlert();
    Systems().Player()->ShowPlayerInfoView(isSelf ? Lang::GetString(Lang::Commander) : "", mUid);
}

void PlayerInfoBtnView::OnClickShield() {
    if (mUid.empty()) return UIManager::BackToUIMain();
    if (BlockList().IsShield(mUid)) {
        // Unblocking goes by the uuid of the block entry, not by the player's uid, and asks for no
        // confirmation.
        BlockList().SendChatShieldUnlock(BlockList().GetUuid(mUid));
        return CloseAlert();
    }
    // Runs only from the confirm alert, so the menu stays open until the block has been sent.
    const auto block = [this] {
        BlockList().SendChatShieldLock(mUid);
        CloseAlert();
    };
    // "Block all messages from {0}?"
    UIManager::CreateConfirmAlert(Lang::GetString(105313, AsTyped(mName)), {this, block});
}
