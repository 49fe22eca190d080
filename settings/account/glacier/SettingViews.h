#pragma once
// The window of the account that is signed in, with the publisher's games and their news; and of those that this device
// remembers.

#include "ui/core/UIObject.h"

namespace GlacierAccount {

class GASettingView : public UIItem {
public:
    void SetSettingViewInfo();  // the account that is signed in
    void SetSwitchViewInfo();   // those that this device remembers

private:
    void OnBind(Binder& node) override;

    Ref<Node> mLoggedInPart, mCenter;
    Ref<StyledText> mLoggedInName;
};

}  // namespace GlacierAccount
