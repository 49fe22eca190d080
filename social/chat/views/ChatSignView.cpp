#include "social/chat/views/ChatSignView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/Events.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "ui/ViewParts.h"

namespace Chat {
namespace {

struct ChatSignModel {
    const char *IconName, *Key;  // of the text, and of the setting that keeps his own wording
};
const std::vector<ChatSignModel> greetings{{"emoj15", "alliance_chat_sign_msg1"},   // "Good day, everybody!"
                                           {"emoj16", "alliance_chat_sign_msg2"},   // "Ready to fight with you!"
                                           {"emoj17", "alliance_chat_sign_msg3"}};  // "Who needs help today?"

std::string MessageOf(const char* key) {
    return UserDefaultSecured::HasKeyWithUserId(key) ? UserDefaultSecured::GetStringForKeyWithUserId(key)
                                                     : Lang::GetString(key);
}

void KeepGreeting(const std::string& key, const std::string& message) {
    UserDefaultSecured::SetStringForKeyWithUserId(key, message);
    UserDefaultSecured::Flush();
}

}  // namespace

class ChatSignCell : public UIItem {
public:
    Callback<std::string, std::string> onCellClicked;

    void SetData(const ChatSignModel& model) {
        mKey = model.Key;
        mEmojiIcon->SetSprite(SpriteCollectionManager::GetSprite(model.IconName));
        mInputField->SetText(MessageOf(model.Key));
        SetEditable(false);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { onCellClicked(mKey, mInputField->GetText()); });
        node("mEmojiIcon", mEmojiIcon)("mInputField", mInputField);
        node("mBtnEdit", mEditButton, [this] {
            SetEditable(!mInputField->IsInteractable());
            if (mInputField->IsInteractable()) mInputField->ActivateInputField();
        });
    }
    void OnInitializeComponent() override {
        const auto onEndEdit = [this](const std::string& text) {
            KeepGreeting(mKey, text);
            // A click on the edit button also ends the editing, by itself. If it were ended here first, that click
            // would start it again.
            if (EventSystem::Current()->Selected() != mEditButton) SetEditable(false);
        };
        mInputField->onEndEdit.AddListener({this, onEndEdit});
    }
    // While the field isn't editable, clicks on it go to the row.
    void SetEditable(bool isEditable) {
        mInputField->SetInteractable(isEditable);
        mInputField->Get<Image>()->SetHitTarget(isEditable);
    }

    std::string mKey;
    Ref<AdvancedImage> mEmojiIcon;
    Ref<InputField> mInputField;
    Ref<Node> mEditButton;
};

void ChatSignView::OnInitializeComponent() {
    ShowItems<ChatSignCell>(mContent, greetings, [this](ChatSignCell& cell, const ChatSignModel& greeting) {
        cell.SetData(greeting);
        cell.onCellClicked = {this, &ChatSignView::Send};
    });
}

void ChatSignView::Send(const std::string& key, const std::string& message) {
    if (message.empty() || !mChatContext->SendMessage(message, SendType::SignIn)) return;
    KeepGreeting(key, message);
    CloseAlert();
}

}  // namespace Chat
