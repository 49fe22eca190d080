/*
 * Declares the window in which a channel's members, name and membership are managed; it is entered
 * through Open, which also supplies the channel.
 */
#pragma once
// A room's members, its name, and the way out of it.

#include "social/chat/ChatContext.h"
#include "social/chat/views/PlayerChooseListView.h"

namespace Chat {

class ChatPageSettingView : public UIActionBarBaseView {
public:
    // Counted in UTF-16 units, including the dots that OnRename puts after a shortened name.
    static constexpr size_t CHAT_CHANNEL_NAME_MAX_LENGTH = 27;

    static void Open(const Ref<ChatContext>& context);

private:
    using Players = PlayerChooseListView::Players;

    void OnBind(Binder& node) override;
    void OnClickEditItem() override;

    void SetContext(const Ref<ChatContext>& context);
    void ShowMembers();
    void OnClickAdd();
    void AddPlayers(Ptr<PlayerChooseListView> picker, const Players& players);
    void OnClickRemove();
    void RemovePlayers(Ptr<PlayerChooseListView> picker, const Players& players);
    void OnRename(std::string name);
    void OnClickLeave();

    // Set by SetContext; the handlers use it without a check, so it must be there before the first
    // click.
    Ref<ChatContext> mChatContext;
    Ref<TableView> mMembers;
    Ref<StyledText> mMemberCount;
};

}  // namespace Chat
