#include "settings/CommanderBtnsView.h"

#include "alliance/core/AllianceModel.h"
#include "alliance/views/members/MemberButtons.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

void CommanderBtnsView::Open(const Ref<PlayerModel>& player, bool isMail) {
    OpenAlert<CommanderBtnsView>()->SetData(player, isMail);
}

void CommanderBtnsView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("BtnInitiateChat", mChatButton, [this] {
        CloseAlert();
        Systems().Chat()->ShowPrivateChatRoom(mPlayerModel->Uid);
    });
    node("BtnViewCommander", [this] {
        CloseAlert();
        Systems().Player()->ShowPlayerInfoView("", mPlayerModel->Uid);
    });
    node("BtnBlockFunc", mBlockButton, &CommanderBtnsView::OnClickBlock);
    node("BtnKickOut", mKickOutButton, [this] {
        Alliances::AskToKick(mPlayerModel->Uid, mPlayerModel->Name.Value(), mPlayerModel->Alliance->UId,
                             {this, &CommanderBtnsView::CloseAlert});
    });
}

void CommanderBtnsView::SetData(const Ref<PlayerModel>& player, bool isMail) {
    mPlayerModel = player;
    mChatButton->SetActive(isMail);
    mTitle->SetText(AsTyped(player->Name.Value()));
    // "Block"
    mBlockButton->SetButtonText(Lang::GetString(BlockList().IsShield(player->Uid) ? Lang::UnblockPlayers : 105312));
    mKickOutButton->SetActive(CanKickOut());
}

bool CommanderBtnsView::CanKickOut() const {
    const CurrentPlayerModel& self = Me();
    // A search leaves AllianceRank of a found player empty: his rank stands in his alliance's data.
    return self.Alliance && mPlayerModel->Alliance && self.Alliance->UId == mPlayerModel->Alliance->UId &&
           self.AllianceRank >= AllianceRankType::Rank_4 &&
           mPlayerModel->Alliance->Rank < static_cast<int32_t>(self.AllianceRank);
}

void CommanderBtnsView::OnClickBlock() {
    if (BlockList().IsShield(mPlayerModel->Uid)) {
        BlockList().SendChatShieldUnlock(BlockList().GetUuid(mPlayerModel->Uid));
        return CloseAlert();
    }
    const auto block = [this] {
        BlockList().SendChatShieldLock(mPlayerModel->Uid);
        CloseAlert();
    };
    // "See no more messages from {0}?"
    UIManager::CreateConfirmAlert(Lang::GetString(105313, AsTyped(mPlayerModel->Name.Value())), {this, block});
}
