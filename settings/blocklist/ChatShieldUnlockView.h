#pragma once
// Lists the blocked players, and lets the player unblock them.

#include "ui/bars/UIActionBarBaseView.h"

class ChatShieldUnlockView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPlayers();

    Ref<TableView> mPlayers;
    Ref<Node> mEmptyHint;
};
