#pragma once
// Where a moderator claims his gold and, with the rights for it, names others.

#include "ui/bars/UIActionBarBaseView.h"

class ModView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void AskForNextGold();
    void ShowNextGold();

    Ref<StyledButton> mClaimButton;
    Ref<Node> mModeratorsButton, mNameButton;  // for those who may name others
    Ref<StyledText> mNextGold;
};
