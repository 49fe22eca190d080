/*
 * Feeds the rename dialog with the player's present name and rename card, and sends its commands.
 * The free and the paid change meet in SendChange, whose reply goes to OnRenamed; that writes the
 * name into the player model only if the reply carries a status.
 */
#include "player/profile/ChangePlayerName.h"

#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"

namespace {

// Also runs when the dialog has been closed.
void OnRenamed(const SFSObject& reply, const std::string& name, const Callback<>& onDone) {
    // Without `status` the name has yet to be reviewed.
    if (!reply.ContainsKey("status")) return UIManager::CreateCommonIconToast(Lang::GetString("nick_name_examine"));
    CurrentPlayerModel& player = Me();
    player.UpdateGold(reply);  // a spent card is told by a push
    player.NickName.SetValue(name);
    player.Name.SetValue(name);  // a lord's two names are the same
    // Uses up the free change: InitData derives mIsFree from this flag when the dialog is next
    // opened.
    player.IsModifyNickName = true;
    UIManager::CreateCommonIconToast(Lang::GetString(105227));  // "Your name was changed."
    onDone();
}

}  // namespace

void NickNamePanelCommand::WhenUnderReview(ExamineType type, Callback<> onUnderReview) {
    Make<NickNamePanelCommand>(type)->Send([onUnderReview](const SFSObject& reply) {
        if (IsUnderReview(reply)) onUnderReview();
    });
}

void ChangePlayerName::Open() { OpenAlert<ChangePlayerName>(); }

std::string ChangePlayerName::GetTitleName() { return Lang::GetString(104152); }  // "Change Name"

void ChangePlayerName::InitData() {
    ChangeNickName::InitData();
    const CurrentPlayerModel& player = Me();
    AddExistsName(player.NickName.Value());
    mIsFree = !player.IsModifyNickName;
    // If no item comes back, mRenameItem keeps the value it had.
    if (Ptr<ItemInfo> card = Bag().EnsureGetItemById(ItemIds::RenameCard))
        mRenameItem = {card->Count.Value(), card->UUID, card->Config->Gold_Price};

    NickNamePanelCommand::WhenUnderReview(NickNamePanelCommand::ExamineType::enumTypNickname,
                                          {this, &ChangePlayerName::SetExamineState});
}

void ChangePlayerName::SendCheckCommand(const std::string& name, Callback<SFSObject> callback) {
    Command("user.check.nickName").PutUtfString("nickName", name).Send(std::move(callback));
}

void ChangePlayerName::SendChange(const std::string& name, const std::string& goodsUid, bool isFree) {
    Command change("user.modify.nickName");
    change.PutUtfString("nickName", name).PutUtfString("goodsUid", goodsUid);
    // A paid change leaves the flag out instead of sending false; a free one sends it along with
    // an empty goodsUid.
    if (isFree) change.PutBool("isFree", true);
    // The two callbacks have different owners. This one belongs to the dialog, the reply handler
    // to the player system, so the model is updated even if the dialog is gone. The handler copies
    // name, since the reference doesn't last until the reply.
    const Callback<> onDone(this, [this] { CommandCallBack(); });
    change.Waiting().Send({Systems().Player().Raw(), [=](const SFSObject& reply) { OnRenamed(reply, name, onDone); }});
}
