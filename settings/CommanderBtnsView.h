#pragma once
// The actions for a player whom the search has found.

#include "ui/alerts/UIAlertBody.h"

class PlayerModel;

class CommanderBtnsView : public UIAlertBody {
public:
    static void Open(const Ref<PlayerModel>& player, bool isMail = true);  // isMail: with a button for a private chat

private:
    void OnBind(Binder& node) override;
    void SetData(const Ref<PlayerModel>& player, bool isMail);
    bool CanKickOut() const;
    void OnClickBlock();

    Ref<PlayerModel> mPlayerModel;
    Ref<StyledText> mTitle;
    Ref<Node> mChatButton, mKickOutButton;
    Ref<StyledButton> mBlockButton;
};
