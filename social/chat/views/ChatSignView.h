#pragma once
// Signs the player in for the day with one of three greetings to his alliance, in words that he may change.
// Our game server gives nothing for it: the button only stays away until midnight.

#include "social/chat/ChatContext.h"
#include "ui/alerts/UIAlertBody.h"

namespace Chat {

class ChatSignCell;

class ChatSignView : public UIAlertBody {
public:
    explicit ChatSignView(const Ref<ChatContext>& alliance) : mChatContext(alliance) {}
    static void Open(const Ref<ChatContext>& alliance) { OpenAlert(Make<ChatSignView>(alliance)); }

private:
    void OnBind(Binder& node) override { node("Frame/Content", mContent); }
    void OnInitializeComponent() override;
    void Send(const std::string& key, const std::string& message);

    const Ref<ChatContext> mChatContext;
    Ref<Node> mContent;
};

}  // namespace Chat
