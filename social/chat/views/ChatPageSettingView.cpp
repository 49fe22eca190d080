/*
 * Fills a channel's settings window: the heads of its members, buttons to add and remove players,
 * a new name for the room and the way out of it. Open creates the window and passes the context to
 * SetContext, which keeps it for the click handlers and draws the heads once. Adding and removing
 * go through a player picker, whose confirmation comes back here and sends the request. After a
 * change the window closes instead of drawing its heads again. It also closes when its context is
 * removed from the channel manager.
 */
#include "social/chat/views/ChatPageSettingView.h"

#include "engine/text/Utf.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/views/ChatPageController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "ui/windows/ChangeNickName.h"

namespace Chat {
namespace {

// A member, or a button behind the members.
struct ChatPageSettingPlayerHeadModel {
    enum EnumHeadType { Player, Add, Reduce } Type;
    Callback<> OnClick;
    // Filled for players only. The two buttons leave Uid and IsOwner at their defaults.
    std::string Uid;
    bool IsOwner = false;
};

class ChatPageSettingPlayerHead : public UIItem {
public:
    // Sets each mark on or off for every model, so a head that is bound again keeps nothing from
    // the model before. Buttons return before the user lookup, because they have no uid to look
    // up.
    void Binding(const ChatPageSettingPlayerHeadModel& model) {
        mOnClick = model.OnClick;
        const bool isPlayer = model.Type == model.Player;
        mPlayerHead->SetActive(isPlayer);
        mAddMark->SetActive(model.Type == model.Add);
        mRemoveMark->SetActive(model.Type == model.Reduce);
        mOwnerMark->SetActive(model.IsOwner);
        mName->SetActive(isPlayer);
        if (!isPlayer) return;
        const Ref<IMUserInfo> user = Systems().Chat()->UserManager.EnsureGetUser(model.Uid);
        mPlayerHead->SetPlayerInfo(user->Uid, user->HeadPicVer);
        mName->SetText(AsTyped(user->Name()));
    }

private:
    void OnBind(Binder& node) override {
        // Reads mOnClick at the time of the click, so the node can be bound before a model has
        // arrived and always runs the callback of the latest one.
        node("", [this] { mOnClick(); });
        node("Head/mPlayerHead", mPlayerHead)("Head/mSprAdd", mAddMark)("Head/mSprReduce", mRemoveMark);
        node("Head/mSprOwner", mOwnerMark)("mLblPlayerName", mName);
    }

    Callback<> mOnClick;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<Node> mAddMark, mRemoveMark, mOwnerMark;
    Ref<StyledText> mName;
};

// Reuses the player's rename dialog for a room: the steps that would ask the server or charge for
// the name are overridden, and the name goes to OnChangeNameConfirm instead.
class ChatRoomChangeNameView : public ChangeNickName {
public:
    Callback<std::string> OnChangeNameConfirm;

private:
    void InitData() override {
        // Set before the base's InitData, so that it already finds the free case.
        mIsFree = true;
        ChangeNickName::InitData();
    }
    std::string GetTitleName() override { return Lang::GetString("change_chat_group_name_text"); }
    std::string GetConfirmText(bool) override { return Lang::GetString("confirm"); }
    // Accepts each name at once, without a request. Its length is dealt with later, in OnRename.
    void SendCheckCommand(const std::string&, Callback<SFSObject>) override { IsCanChange(true); }
    void SendFreeCommand(const std::string& name) override { OnChangeNameConfirm(name); }
    void SendUseItemCommand(const std::string&, const std::string&) override {}  // it costs nothing
};

}  // namespace

void ChatPageSettingView::Open(const Ref<ChatContext>& context) {
    UIManager::CreateActionBarView<ChatPageSettingView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->SetContext(context);
}

void ChatPageSettingView::OnBind(Binder& node) {
    node("mPlayerHeadTableView", mMembers)("mLblTip", mMemberCount);
    node("Bottom/mBtnDelete", &ChatPageSettingView::OnClickLeave);
}

void ChatPageSettingView::SetContext(const Ref<ChatContext>& context) {
    mChatContext = context;
    if (!context) return;
    const ChannelModel& room = *context->Channel;
    // A private chat is always named after the other player.
    SetActionBar(
        room.IsChatPrivate() ? EProviderType::TITLE_BACK_NORMALBG_MUTEX : EProviderType::TITLE_BACK_EDIT_NORMALBG_MUTEX,
        AsTyped(room.ChannelName));
    // Runs for the removal of any channel, so it compares the removed context with its own and
    // ignores the others.
    const auto onContextRemove = [this](const std::string&, const Ref<ChatContext>& removed) {
        if (removed == mChatContext) Close();
    };
    const auto& contexts = Systems().Chat()->Channel.Contexts();
    contexts.ObserveRemove().Subscribe({this, onContextRemove}).AddTo(Disposables());
    ShowMembers();
}

// ---- members ----

void ChatPageSettingView::ShowMembers() {
    using Model = ChatPageSettingPlayerHeadModel;
    const ChannelModel& room = *mChatContext->Channel;
    std::vector<Model> heads;
    // A room of A, B and C that A owns gets five heads: the three members, A with the owner's
    // mark, then Add and Reduce. A private chat gets its two members and Add, with no mark, since
    // RoomOwner is ignored there.
    for (const std::string& uid : room.MemberUidSet) {
        const bool isOwner = !room.IsChatPrivate() && uid == room.RoomOwner;
        // The uid is captured by value, because the click comes long after this loop has ended.
        heads.push_back({Model::Player, [uid] { ChatPageController::ShowPlayerInfo(uid); }, uid, isOwner});
    }
    heads.push_back({Model::Add, {this, &ChatPageSettingView::OnClickAdd}});
    // The server decides who may remove others.
    if (!room.IsChatPrivate()) heads.push_back({Model::Reduce, {this, &ChatPageSettingView::OnClickRemove}});
    ShowRows<ChatPageSettingPlayerHead>(mMembers, heads);
    mMemberCount->SetText(Lang::Labelled(Lang::GetString("chat_channel_user_count_text"), room.MemberUidSet.size()));
}

void ChatPageSettingView::OnClickAdd() {
    const ChannelModel& room = *mChatContext->Channel;
    const Ref<PlayerChooseListView> picker = PlayerChooseListView::Open();
    picker->SelectMode = EnumSelectMode::Unlimited;
    // The picker only collects the choice; AddPlayers decides what the confirmation means for this
    // kind of channel.
    picker->OnChooseConfirm = {this, &ChatPageSettingView::AddPlayers};
    picker->InitAllianceMemberChooseView(room.ChannelName, PlayerChooseListView::EnumTabType::All,
                                         {room.MemberUidSet.begin(), room.MemberUidSet.end()});
}

// Nobody can join a private chat: instead, a room is made with its two members and the chosen players.
void ChatPageSettingView::AddPlayers(Ptr<PlayerChooseListView> picker, const Players& players) {
    // The picker stays open here, so he can still choose somebody.
    if (players.empty()) return ToastOf(Lang::ChooseAPlayer);
    const Ref<ChannelModel>& room = mChatContext->Channel;
    std::vector<std::string> uids = PlayerChooseListView::UidsOf(players);
    if (!room->IsChatPrivate()) {
        // On false both windows stay open and the choice isn't lost.
        if (!Systems().Chat()->NetManager.NetRequestRoomInviteUsers(room, uids, nullptr)) return;
        picker->Close();
        return Close();
    }
    // In a private chat of A and B, choosing C and D gives the new room the uids C, D, A and B.
    uids.insert(uids.end(), room->MemberUidSet.begin(), room->MemberUidSet.end());
    picker->Close();
    const auto onRoom = [this](const Ref<ChatContext>& made) {
        if (!made) return;
        // This window has to go first: TryCloseTopView takes whatever lies on top, and that must
        // be the page underneath. If no room was made, the callback has already returned and this
        // window stays, though the picker is closed.
        Close();
        UIManager::TryCloseTopView();  // the private chat's page
        Systems().Chat()->ShowChatPage(made);
    };
    Systems().Chat()->Channel.CreateChatChannelRoom(uids, {this, onRoom});
}

void ChatPageSettingView::OnClickRemove() {
    const ChannelModel& room = *mChatContext->Channel;
    const Ref<PlayerChooseListView> picker = PlayerChooseListView::Open();
    picker->SelectMode = EnumSelectMode::Unlimited;
    picker->OnChooseConfirm = {this, &ChatPageSettingView::RemovePlayers};
    picker->SetBtnConfirmText(Lang::GetString("blog_delete_label"));
    picker->InitCustomChooseView(room.ChannelName, PlayerChooseListView::EnumTabType::FriendList,
                                 {room.MemberUidSet.begin(), room.MemberUidSet.end()}, {Me().Uid});
}

void ChatPageSettingView::RemovePlayers(Ptr<PlayerChooseListView> picker, const Players& players) {
    if (players.empty()) return ToastOf(Lang::ChooseAPlayer);
    // The picker stays open until the removal is reported, and he may close it himself in the
    // meantime. The weak reference neither keeps it alive nor closes it when it is gone.
    const auto onRemoved = [this, weakPicker = Weak<PlayerChooseListView>(picker)] {
        if (const Ref<PlayerChooseListView> open = weakPicker.Lock()) open->Close();
        Close();
    };
    Systems().Chat()->NetManager.NetRequestRoomKickUsers(mChatContext->Channel->ChannelID,
                                                         PlayerChooseListView::UidsOf(players), {this, onRemoved});
}

// ---- the room ----

void ChatPageSettingView::OnClickEditItem() {
    OpenAlert<ChatRoomChangeNameView>()->OnChangeNameConfirm = {this, &ChatPageSettingView::OnRename};
}

void ChatPageSettingView::OnRename(std::string name) {
    const std::string dots = "...";
    // The dots count towards the limit of 27: a name of 30 units keeps its first 24 and gets three
    // dots, which makes 27 again. A name of exactly 27 stays whole.
    if (Utf16Length(name) > CHAT_CHANNEL_NAME_MAX_LENGTH)
        name = Utf16Sub(name, 0, CHAT_CHANNEL_NAME_MAX_LENGTH - dots.size()) + dots;
    mChatContext->ChangeRoomName(name);
    // The rename dialog is an alert of its own, so closing this window wouldn't be enough.
    UIManager::AlertViewManager().CloseAllView();
    Close();
}

void ChatPageSettingView::OnClickLeave() {
    // Runs only once he has confirmed. Nothing is closed here, because the listener from
    // SetContext does that when the context is removed; until then the window stays.
    const auto quit = [this] { mChatContext->QuitChatRoom(nullptr); };  // this view and the page close with the room
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("quit_chat_channel_tip"), {this, quit});
}

}  // namespace Chat
