#include "login/LoginTestPanel.h"

#include "app/KelSystemManager.h"
#include "app/platform/PublishHelper.h"
#include "engine/text/Utf.h"
#include "engine/time/Timer.h"
#include "engine/ui/text/InputField.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"
#include "ui/controls/input/Dropdown.h"
#include "ui/core/UIButton.h"

using namespace PublishChannelConstant;

namespace {

constexpr const char* storedType = "Test_TargetServerType";
constexpr double testPause = 5;

// By index of the dropdown.
struct ServerType {
    EnumTargetServer target;
    bool endsGlobalSwitch;  // a Chinese iOS build that was moved to the global servers counts as Chinese again
    const char* channel;
};
constexpr ServerType serverTypes[] = {
    {EnumTargetServer::Dev, true, nullptr},
    {EnumTargetServer::Ptr, false, nullptr},
    {EnumTargetServer::Product, false, nullptr},
    {EnumTargetServer::IOS_CN, true, PUBLISH_KEL_IOS_CN},
    {EnumTargetServer::Android_CN, false, PUBLISH_KEL_Android_CN},
};

void ChangeServer(int32_t index) {
    if (index < 0 || static_cast<size_t>(index) >= std::size(serverTypes)) return;
    const ServerType& type = serverTypes[index];
    if (type.endsGlobalSwitch) PublishHelper::RevertKEL_IOS_CN_2Global();
    if (type.channel) PublishHelper::SetChannelId(type.channel);
    NetConfig::Instance().SetTargetServer(type.target);
}

}  // namespace

void LoginTestPanel::OnBind(Binder& node) {
    node("inp_userAccount", mUserAccount);
    node("DropDownServerTypeSelection", mServerType);
    node("DropDownChannel", mChannel);
    node("ButtonTest", mTestButton, &LoginTestPanel::OnBtnTest_Clicked);
    node("ButtonNormal", &LoginTestPanel::OnBtnNormal_Clicked);
    node("ButtonLogout", &LoginTestPanel::OnBtnLogout_Clicked);
    node("ButtonRTSEditor", &LoginTestPanel::OnClickRTSEditor);
}

void LoginTestPanel::OnInitializeComponent() {
    mUserAccount->onValidateInput = [](const std::string&, int, char32_t typed) { return RefuseEmoji(typed); };
    mUserAccount->SetText(Systems().DeviceInfo()->DeviceID());
    mServerType->SetValue(UserDefaultSecured::GetIntForKeyWithZone(storedType));
    mServerType->Changed.AddListener([](int32_t index) { ChangeServer(index); });
    mChannel->Changed.AddListener({this, &LoginTestPanel::OnChangeTestPublishChannel});
}

void LoginTestPanel::OnChangeTestPublishChannel(int32_t index) {
    if (index == 0) return PublishHelper::Revert2PlatformChannel();
    PublishHelper::RevertKEL_IOS_CN_2Global();
    PublishHelper::SetChannelId(mChannel->Options().at(index));
    if (PublishHelper::IsKEL_IOS_CN()) NetConfig::Instance().SetTargetServer(EnumTargetServer::IOS_CN);
    if (PublishHelper::IsKEL_Android_CN()) NetConfig::Instance().SetTargetServer(EnumTargetServer::Android_CN);
}

void LoginTestPanel::ChangeServerOnUserSelectionInTestMode() {
    UserDefaultSecured::SetIntForKeyWithZone(storedType, mServerType->Value());
    UserDefaultSecured::Flush();
    ChangeServer(mServerType->Value());
    Systems().Login()->ReloadUserDefault();
}

void LoginTestPanel::LoginAsStated() {
    Systems().Login()->Session.ServerInfo->Reset();
    ChangeServerOnUserSelectionInTestMode();
    const std::string& account = mUserAccount->GetText();
    // In the Chinese app stores, the store's account decides who he is.
    if (!account.empty() && !PublishHelper::IsKEL_ThirdChannel_Android_CN())
        Systems().DeviceInfo()->SetDeviceId(account);
    Systems().Login()->SelectLogin();
}

void LoginTestPanel::OnBtnTest_Clicked() {
    mTestButton->SetEnabled(false);
    Timer::After(testPause, {mTestButton, [button = mTestButton.Raw()] { button->SetEnabled(true); }})
        .AddTo(Disposables());
    LoginAsStated();
}

void LoginTestPanel::OnBtnNormal_Clicked() {
    ChangeServerOnUserSelectionInTestMode();
    Systems().Login()->SelectLogin();
}

void LoginTestPanel::OnBtnLogout_Clicked() { Systems().Login()->Logout(); }

void LoginTestPanel::OnClickRTSEditor() {
    LoginSystem::AfterLoginJumpTarget() = EnumLoginJumpTarget::RTSEditor;
    LoginAsStated();
}
