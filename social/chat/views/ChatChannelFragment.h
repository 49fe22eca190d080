#pragma once
// The player's rooms and private chats, those with the newest messages first. He makes rooms here, and leaves several
// at once.

#include <set>

#include "social/chat/ChannelManager.h"
#include "social/chat/views/PlayerChooseListView.h"

class Toggle;

namespace Chat {

class ChatChannelFragment : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void ShowChecked();
    void RefreshChannels();
    void OpenEditMode(bool editMode);
    void OnCheckAll(bool isOn);
    void OnClickChannel(const Ref<ChannelModel>& channel);
    void OnClickCreate();
    void OnPlayersChosen(Ptr<PlayerChooseListView> view, const PlayerChooseListView::Players& players);
    void OnClickDelete();
    void OnClickContactMod();

    bool mIsEditMode = false;
    std::set<std::string> mChecked;  // ids of channels

    Ref<TableView> mChannels;
    Ref<Toggle> mCheckAll;
    Ref<Node> mEmptyHint, mNormalBar, mEditBar, mDeleteButton;
};

}  // namespace Chat
