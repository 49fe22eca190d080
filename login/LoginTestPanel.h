#pragma once
// For developers, over the loading window: which servers, which store's package and whose device to log in with.

#include "ui/core/UIObject.h"

class Dropdown;
class InputField;
class UIButton;

class LoginTestPanel : public UIItem {
protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnChangeTestPublishChannel(int32_t index);
    void ChangeServerOnUserSelectionInTestMode();
    void LoginAsStated();
    void OnBtnTest_Clicked();    // as the typed device's player, a new one if it has none
    void OnBtnNormal_Clicked();  // to the server selected last
    void OnBtnLogout_Clicked();
    void OnClickRTSEditor();

    Ref<InputField> mUserAccount;
    Ref<Dropdown> mServerType, mChannel;
    Ref<UIButton> mTestButton;
};
