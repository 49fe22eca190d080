#pragma once
// The player's rooms and private chats, those with the newest messages first. He makes rooms here, and leaves several at once.

#include <set>

#include "social/chat/ChannelManager.h"
#include "social/chat/views/PlayerChooseListView.h"

class Toggle;

namespace Chat {

class ChatChannelFragment : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void RefreshChannels();
    void OpenEditMode(bool editMode);
    void OnCheckedAllValueChanged(bool isOn);
    void OnChannelClicked(const Ref<ChannelModel>& channel);
    void OnBtnCreateChannel_Clicked();
    void OnCreateChannelConfirm(Ptr<PlayerChooseListView> view, const PlayerChooseListView::Players& players);
    void OnBtnDeleteChannel_Clicked();
    void OnBtnContactMod_Clicked();

    bool mIsEditMode = false;
    std::set<std::string> mChecked;  // ids of channels

    Ref<TableView> mChannelTableView;
    Ref<Toggle> mTogCheckedAll;
    Ref<Node> mLblEmptyTip, mChannelNodeBar, mFootEditorBar;
};

}  // namespace Chat
