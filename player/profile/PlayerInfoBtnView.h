#pragma once
// What can be done about a player whose name was tapped in a list.

#include "ui/alerts/UIAlertBody.h"

class PlayerInfoBtnView : public UIAlertBody {
public:
    static Ref<PlayerInfoBtnView> Open(const std::string& name, const std::string& uid, bool canChat = true);
    // The name that the other player is expected to have. Nobody sets it at present, so every name will do.
    void SetCheckName(const std::string& checkName) { mCheckName = checkName; }

private:
    void OnBind(Binder& node) override;
    void SetData(const std::string& name, const std::string& uid, bool canChat);
    bool CheckName() const;
    void OnClickChat();
    void OnClickView();
    void OnClickShield();

    std::string mUid, mName, mCheckName;
    Ref<StyledText> mNameText;
    Ref<Node> mChatButton;
    Ref<StyledButton> mBlockButton;
};
