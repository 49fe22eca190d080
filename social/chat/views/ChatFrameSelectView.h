#pragma once
// The chat bubbles that the player owns; he chooses the one in which others see his messages.

#include "ui/bars/UIActionBarBaseView.h"

namespace Chat {

class ChatFrameSelectView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mBubbles;
    Ref<Node> mEmptyHint;
};

}  // namespace Chat
