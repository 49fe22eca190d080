#pragma once
// How a player deletes his account of the publisher, in four steps, and how he keeps one that is being deleted.

#include "ui/core/UIObject.h"

namespace GlacierAccount {

class GALogoutMainView : public UIItem {
public:
    // What the third step asked for, for the last one.
    std::string Password, VerificationCode;
    template <class STEP>
    void HandleStep() {
        RemoveSubitemsFromNode(mContent);
        AddSubitemToNode<STEP>(mContent);
    }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<Node> mContent;
};

class GALogoutPopupTipsView : public UIItem {
    void OnBind(Binder& node) override;
    void OnConfirm();
};

}  // namespace GlacierAccount
