/*
 * Offers the channels in which something can be shared and reports the chosen one to the callback.
 * OnInitializeComponent makes a row for each entry of a fixed table, leaving out the world on
 * request. A click leads to ShareIn, which closes the alerts, runs the callback and then opens the
 * chat at the matching tab.
 */
#include "social/chat/views/ChatShareView.h"

#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace Chat {
namespace {

// Channel goes to the callback, Tab is where the chat opens afterwards, and Label is the id of the
// row's text.
struct ChatShareModel {
    EnumChannelType Channel;
    EnumChatTab Tab;
    int32_t Label;
};
constexpr ChatShareModel channels[] = {{EnumChannelType::Alliance, EnumChatTab::Alliance, 164803},    // "My alliance"
                                       {EnumChannelType::Country, EnumChatTab::World, 164804},        // "The kingdom"
                                       {EnumChannelType::ChatRoom, EnumChatTab::GroupChat, 164805}};  // "A group"

class ChatShareViewCell : public UIItem {
public:
    Callback<> OnClicked;
    void SetData(const std::string& label, bool isActive) {
        mName->SetText(label);
        // Only changes the look: a grey row still takes clicks, so that its handler can say why it
        // refuses.
        ImageExtension::SetGrayForChildren(Root(), !isActive);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClicked(); });
        node("mLabel", mName);
    }
    Ref<StyledText> mName;
};

}  // namespace

void ChatShareView::OnInitializeComponent() {
    std::vector<ChatShareModel> offered;
    for (const ChatShareModel& each : channels)
        if (mWithWorld || each.Channel != EnumChannelType::Country) offered.push_back(each);
    ShowItems<ChatShareViewCell>(mContent, offered, [this](ChatShareViewCell& cell, const ChatShareModel& model) {
        // Decided when the rows are made and captured by the click handler, so the colour and the
        // answer to a click agree.
        const bool isActive = model.Channel != EnumChannelType::Alliance || Me().IsInAlliance();
        cell.SetData(Lang::GetString(model.Label), isActive);
        cell.OnClicked = {this, [this, model, isActive] {
                              if (!isActive) return ToastOf("E100068");  // "You aren't in an alliance."
                              ShareIn(model.Channel, model.Tab);
                          }};
    });
}

void ChatShareView::ShareIn(EnumChannelType channel, EnumChatTab tab) {
    const Share share = mShare;  // this window closes with the others
    // After this call only the copy and the two parameters may be used, no members.
    UIManager::AlertViewManager().CloseAllView();
    share(channel);
    Systems().Chat()->ShowChatView(tab);
    // The callback got only the kind of channel, so he still has to pick the group himself.
    if (tab == EnumChatTab::GroupChat) ToastOf("chat_share_choose_group");
}

}  // namespace Chat
