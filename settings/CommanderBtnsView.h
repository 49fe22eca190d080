#pragma once
// The actions for a player whom the search has found.

#include "ui/alerts/UIAlertBody.h"

class PlayerModel;

class CommanderBtnsView : public UIAlertBody {
public:
    static void Open(const Ref<PlayerModel>& player, bool canChat = true);  // canChat: with a button for a private chat

private:
    void OnBind(Binder& node) override;
    void ShowPlayer(const Ref<PlayerModel>& player, bool canChat);
    bool CanKickOut() const;
    void OnClickBlock();

    Ref<PlayerModel> mPlayer;
    Ref<StyledText> mTitle;
    Ref<Node> mChatButton, mKickOutButton;
    Ref<StyledButton> mBlockButton;
};
