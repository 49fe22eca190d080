#pragma once
// What clicks in a page's list do.

#include "social/chat/ChatContext.h"

class Node;

namespace Chat {

class ChatMenu;

class ChatPageController : public Counted {
public:
    ChatPageController(const Ref<ChatContext>& context, const Ref<ChatMenu>& menu)
        : mChatContext(context), mChatMenu(menu) {}

    // Leads to what the message is about, else opens the menu beside it.
    void ClickMessageHandler(Ptr<Node> showNode, const Ref<IMMsgItem>& message);
    bool Resend(const Ref<IMMsgItem>& message) { return mChatContext->Resend(message); }
    static void ShowPlayerInfo(const std::string& uid);
    static std::string KeyOf(const IMMsgItem& message);  // by which a shared report is remembered as read

private:
    const Ref<ChatContext> mChatContext;
    const Ref<ChatMenu> mChatMenu;
};

}  // namespace Chat
