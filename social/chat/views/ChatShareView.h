#pragma once
// Asks where the player wants to share something: with his alliance, the world or a group that he opens next.

#include "social/chat/ChatTypes.h"
#include "ui/alerts/UIAlertBody.h"

namespace Chat {

class ChatShareView : public UIAlertBody {
public:
    // Called when he has chosen the channel; must share the thing there. The chat opens afterwards.
    using Share = std::function<void(EnumChannelType channel)>;

    ChatShareView(Share share, bool withWorld) : mShare(std::move(share)), mWithWorld(withWorld) {}
    static void Open(Share share, bool withWorld = true) {
        OpenAlert(Make<ChatShareView>(std::move(share), withWorld));
    }

private:
    void OnBind(Binder& node) override { node("Frame/Content", mContent); }
    void OnInitializeComponent() override;
    void ShareIn(EnumChannelType channel, EnumChatTab tab);

    const Share mShare;
    const bool mWithWorld;
    Ref<Node> mContent;
};

}  // namespace Chat
