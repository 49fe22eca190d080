#pragma once
// The platforms, to bind one or to go to the game of one.

#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "ui/bars/UIActionBarBaseView.h"

class AccountBindNextView : public UIActionBarBaseView {
public:
    static void Open(EnumAccountOperationType operation);  // BindAccount or SwitchAccount

private:
    using Operation = EnumAccountOperationType;

    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override { node("m_description", mDescription)("PlatformBtnLayout", mPlatforms); }
    void InitBindView(Operation operation);
    void OnClickPlatform(Ref<AccountBindData> account);
    void SignIn(const Ref<AccountBindData>& account);

    Operation mOperation = Operation::BindAccount;  // the handler's own may change while this page is open
    Ref<StyledText> mDescription;
    Ref<Node> mPlatforms;
};
