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
        mData = bubble;
        const std::string icon(bubble->Config->Pic_Icon);
        mChatFrame->SetSprite(SpriteCollectionManager::GetSprite(std::string(bubble->Config->Pic)));
        mSprChatType->SetActive(!icon.empty());
        if (!icon.empty()) mSprChatType->SetSprite(SpriteCollectionManager::GetSprite(icon));
        mLblName->SetText(bubble->DisplayName());
        const Ref<IMMsgItem> sample = Make<IMMsgItem>();  // the name has the colour of a message in this bubble
        sample->ChatBubbleBg = bubble->Id;
        mLblName->SetColor(ChatMsgHelper::GetMessageTextColor(*sample));
        bubble->Active.Subscribe({mSprSel, &Node::SetActive}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { Decorations().ActivePersonalDecoration(mData, nullptr); });
        node("mChatFrame", mChatFrame)("mChatFrame/mLblName", mLblName)("sprChatType", mSprChatType);
        node("Check/m_sprSel", mSprSel);
    }

    Ref<PersonalDecoInfo> mData;
    Ref<AdvancedImage> mChatFrame, mSprChatType;
    Ref<StyledText> mLblName;
    Ref<Node> mSprSel;
};

}  // namespace

void ChatFrameSelectView::Open() {
    UIManager::CreateActionBarView<ChatFrameSelectView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void ChatFrameSelectView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("chat_frame_select"));
}

void ChatFrameSelectView::OnBind(Binder& node) { node("Center/m_infoList", mInfoList)("Center/mLblEmpty", mLblEmpty); }

void ChatFrameSelectView::OnInitializeComponent() {
    const auto bubbles = Decorations().GetPersonalDecoList(EnumPersonalCategory::ChatBubble, /*onlyUsable=*/true);
    mLblEmpty->SetActive(bubbles.empty());
    ShowRows<ChatFrameSelectCell>(mInfoList, bubbles);
}

}  // namespace Chat
