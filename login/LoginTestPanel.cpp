/*
 * Lets a developer choose where and as whom to log in, then hands over to
 * LoginSystem::SelectLogin. Changing a dropdown acts at once on NetConfig and PublishHelper, while
 * the chosen servers are stored only when a login button is pressed. UseSelectedServers applies
 * the server dropdown once more at that moment, so it has the last word over a target that the
 * channel dropdown set. Then ServerInfo is loaded again from the user defaults, and only after
 * that does the login go on.
 */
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

constexpr const char* serverTypeKey = "Test_TargetServerType";
constexpr double secondsBetweenTests = 5;

// The entries of the dropdown, in its order.
struct ServerType {
    EnumTargetServer target;
    bool endsGlobalSwitch;  // a Chinese iOS build that was moved to the global servers counts as Chinese again
    // Null leaves the channel as it is: picking Ptr after Android_CN changes the target but keeps
    // the Chinese channel.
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
    // With five entries, 0 to 4 are valid; another index, such as -1 or 5, changes nothing.
    if (index < 0 || static_cast<size_t>(index) >= std::size(serverTypes)) return;
    const ServerType& type = serverTypes[index];
    if (type.endsGlobalSwitch) PublishHelper::RevertKEL_IOS_CN_2Global();
    if (type.channel) PublishHelper::SetChannelId(type.channel);
    NetConfig::Instance().SetTargetServer(type.target);
}

}  // namespace

void LoginTestPanel::OnBind(Binder& node) {
    node("inp_userAccount", mDeviceId);
    node("DropDownServerTypeSelection", mServers);
    node("DropDownChannel", mChannel);
    node("ButtonTest", mTestButton, &LoginTestPanel::OnTest);
    node("ButtonNormal", &LoginTestPanel::OnNormal);
    node("ButtonLogout", &LoginTestPanel::OnLogout);
    node("ButtonRTSEditor", &LoginTestPanel::OnRTSEditor);
}

void LoginTestPanel::OnInitializeComponent() {
    mDeviceId->onValidateInput = [](const std::string&, int, char32_t typed) { return RefuseEmoji(typed); };
    mDeviceId->SetText(Systems().DeviceInfo()->DeviceID());
    // Set before the listener is added, so showing the stored choice doesn't yet switch the
    // servers; a login button does that.
    mServers->SetValue(UserDefaultSecured::GetIntForKeyWithZone(serverTypeKey));
    mServers->Changed.AddListener([](int32_t index) { ChangeServer(index); });
    mChannel->Changed.AddListener({this, &LoginTestPanel::UseChannel});
}

void LoginTestPanel::UseChannel(int32_t index) {
    if (index == 0) return PublishHelper::Revert2PlatformChannel();
    PublishHelper::RevertKEL_IOS_CN_2Global();
    PublishHelper::SetChannelId(mChannel->Options().at(index));
    if (PublishHelper::IsKEL_IOS_CN()) NetConfig::Instance().SetTargetServer(EnumTargetServer::IOS_CN);
    if (PublishHelper::IsKEL_Android_CN()) NetConfig::Instance().SetTargetServer(EnumTargetServer::Android_CN);
}

void LoginTestPanel::UseSelectedServers() {
    UserDefaultSecured::SetIntForKeyWithZone(serverTypeKey, mServers->Value());
    UserDefaultSecured::Flush();
    ChangeServer(mServers->Value());
    Systems().Login()->ReloadUserDefault();
}

void LoginTestPanel::LoginAsTypedDevice() {
    // Reset must come before UseSelectedServers, which ends by loading ServerInfo; afterwards it
    // would act on what was just loaded.
    Systems().Login()->Session.ServerInfo->Reset();
    UseSelectedServers();
    const std::string& account = mDeviceId->GetText();
    // In the Chinese app stores, the store's account decides who he is.
    if (!account.empty() && !PublishHelper::IsKEL_ThirdChannel_Android_CN())
        Systems().DeviceInfo()->SetDeviceId(account);
    Systems().Login()->SelectLogin();
}

void LoginTestPanel::OnTest() {
    // Off for five seconds, so that repeated taps don't start one login after another.
    mTestButton->SetEnabled(false);
    Timer::After(secondsBetweenTests, {mTestButton, [button = mTestButton.Raw()] { button->SetEnabled(true); }})
        .AddTo(Disposables());
    LoginAsTypedDevice();
}

void LoginTestPanel::OnNormal() {
    UseSelectedServers();
    Systems().Login()->SelectLogin();
}

void LoginTestPanel::OnLogout() { Systems().Login()->Logout(); }

void LoginTestPanel::OnRTSEditor() {
    // The target is static and must be set before the login goes on; it stays until something sets
    // another.
    LoginSystem::AfterLoginJumpTarget() = EnumLoginJumpTarget::RTSEditor;
    LoginAsTypedDevice();
}
