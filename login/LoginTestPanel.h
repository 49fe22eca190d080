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
    void UseChannel(int32_t index);
    void UseSelectedServers();
    void LoginAsTypedDevice();
    void OnTest();    // as the typed device's player, a new one if it has none
    void OnNormal();  // to the server selected last
    void OnLogout();
    void OnRTSEditor();

    Ref<InputField> mDeviceId;
    Ref<Dropdown> mServers, mChannel;
    Ref<UIButton> mTestButton;
};
