#pragma once
// The chat's window: a tab for the kingdom, one for the alliance, one for rooms and private chats, and a drop-down list
// of the cross channels. Each keeps its page while the window is open.

#include <map>

#include "social/chat/ChatStickyController.h"
#include "social/chat/ChatTypes.h"
#include "ui/bars/UIActionBarBaseView.h"

class DropdownBox;
class UIRedPointDigital;

namespace Chat {

class ChatView : public UIActionBarBaseView {
public:
    static void Open(EnumChatTab tab);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnCLickedSettingItem() override { mSettings->SetActive(true); }

    void InitDropBox();
    void ShowTab(EnumChatTab tab);
    void ShowContentView();  // one frame later, once for all changes
    Ref<UIItem> EnsurePage();
    void UpdateStickyInfo();
    void UpdateSign();

    EnumChatTab mShownTab{};
    std::vector<EnumChatTab> mDropBoxTabs;  // the tab for each option of mDropBox
    std::map<EnumChatTab, Ref<UIItem>> mPages;
    Ref<IStickyMessage> mStickyMessage;
    SerialDisposable mDelayedContent;

    Ref<StyledTabView> mTabs;
    Ref<DropdownBox> mDropBox;
    Ref<UIRedPointDigital> mUnreadCount;
    Ref<Node> mContent, mStickyPart, mSignButton, mSettings;
    Ref<UIPlayerHead> mStickyPlayerHead;
    Ref<StyledText> mStickyName, mStickyText;
};

}  // namespace Chat
