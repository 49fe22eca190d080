#pragma once
// What can be done with a message: a list beside its bubble.

#include "social/chat/ChatContext.h"
#include "ui/core/UIObject.h"

namespace Chat {

class ChatMenu : public UIItem {
public:
    struct Choice {
        std::string Title;
        Callback<> Do;
    };
    void InitMenu(const Ref<ChatContext>& context, const Ref<IMMsgItem>& message);
    void InitMenu(const std::vector<Choice>& choices);
    void SetMenuPosition(Ptr<Node> bubble);  // below it, or above where it doesn't fit

private:
    void OnBind(Binder& node) override;

    Ref<Node> mMenu;
};

}  // namespace Chat
