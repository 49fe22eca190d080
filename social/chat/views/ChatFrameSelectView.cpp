/*
 * Lists the chat bubbles that the player owns and activates the one he taps. The view fetches the
 * list once, when it is initialized, and each row shows the bubble's picture, an optional icon and
 * its name. A tap goes to the player's decorations. The mark of the chosen row follows the
 * bubble's Active value, so the rows needn't be rebuilt after a choice.
 */
#include "social/chat/views/ChatFrameSelectView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatMsgHelper.h"
#include "ui/ViewParts.h"

namespace Chat {
namespace {

PersonalDecoProvider& Decorations() { return Systems().Player()->OwnPersonalDecoProvider; }

class ChatFrameSelectCell : public UIItem {
public:
    void Binding(const Ref<PersonalDecoInfo>& bubble) {
        mBubble = bubble;
        const std::string icon(bubble->Config->Pic_Icon);
        mChatFrame->SetSprite(SpriteCollectionManager::GetSprite(std::string(bubble->Config->Pic)));
        // Switched both on and off, because a reused cell may still have the icon of another
        // bubble.
        mTypeIcon->SetActive(!icon.empty());
        if (!icon.empty()) mTypeIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
        mName->SetText(bubble->DisplayName());
        const Ref<IMMsgItem> sample = Make<IMMsgItem>();  // the name has the colour of a message in this bubble
        // The colour is looked up by message, so this one exists just to carry the bubble's id and
        // is dropped afterwards.
        sample->ChatBubbleBg = bubble->Id;
        mName->SetColor(ChatMsgHelper::GetMessageTextColor(*sample));
        // Activating another bubble changes this value too, which takes the mark off the old row.
        bubble->Active.Subscribe({mSelectedMark, &Node::SetActive}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        // Reads mBubble at the time of the tap, so one handler serves whichever bubble the cell
        // shows.
        node("", [this] { Decorations().ActivePersonalDecoration(mBubble, nullptr); });
        node("mChatFrame", mChatFrame)("mChatFrame/mLblName", mName)("sprChatType", mTypeIcon);
        node("Check/m_sprSel", mSelectedMark);
    }

    Ref<PersonalDecoInfo> mBubble;
    Ref<AdvancedImage> mChatFrame, mTypeIcon;
    Ref<StyledText> mName;
    Ref<Node> mSelectedMark;
};

}  // namespace

void ChatFrameSelectView::Open() {
    UIManager::CreateActionBarView<ChatFrameSelectView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void ChatFrameSelectView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("chat_frame_select"));
}

void ChatFrameSelectView::OnBind(Binder& node) { node("Center/m_infoList", mBubbles)("Center/mLblEmpty", mEmptyHint); }

void ChatFrameSelectView::OnInitializeComponent() {
    const auto bubbles = Decorations().GetPersonalDecoList(EnumPersonalCategory::ChatBubble, /*onlyOwned=*/true);
    mEmptyHint->SetActive(bubbles.empty());
    ShowRows<ChatFrameSelectCell>(mBubbles, bubbles);
}

}  // namespace Chat
