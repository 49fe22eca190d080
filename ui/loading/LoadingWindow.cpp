/*
 * Draws the progress of a login and switches on a sign-in panel when the login system asks for
 * one. The bar follows a value that all loading screens share, so a window that opens halfway
 * starts where the login stands. The Show...LoginUI methods store the callbacks they are given,
 * and the buttons' handlers only forward to these. The guest and QQ logins share a panel and two
 * of its buttons, so the method that was called last decides what a press does.
 */
#include "ui/loading/LoadingWindow.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "net/NetConfig.h"
#include "player/config/DataConfigModel.h"
#include "ui/controls/TickBox.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"

namespace {
Slot<ReactiveProperty<float>> presentedProgress;
// Lowest value for the first drawing only, so that a login that hasn't begun reads 1% and the bar
// isn't quite empty.
constexpr float firstProgress = 0.01f;

// The agreement's first link leads to the terms, the second to the privacy policy.
void OpenLegalPage(const std::string& link) {
    const auto& hosts = NetConfig::Instance().LegalPages;
    const std::string host = PublishHelper::IsKEL_CN_Channel() ? hosts.China : hosts.Global;
    // Any link but "0" leads to the second page. The language goes right behind the equals sign:
    // link "0" with "en" gives the host followed by /tos.php?lang=en.
    const std::string page = link == "0" ? "/tos.php?lang=" : "/tos_gdpr.php?lang=";
    PlatformHelper::OpenURL(host + page + LocalizationService::Instance().CurrentLanguageAbbr());
}
}  // namespace

ReactiveProperty<float>& LoadingWindow::PresentedProgress() { return presentedProgress.Get(); }

void LoadingWindow::OnBind(Binder& node) {
    node("loadingWindow_Background", mBackground);
    node("slider_progress", mProgress);
    node("slider_progress/Text", mProgressText);
    node("txt_version", mVersion);
    node("LoadingTip", mTipPart);
    node("LoadingTip/LoadingTips", mTip);
    node("LoadingTip/Feedback", mFeedback, &LoadingWindow::OnFeedback);
    node("SdkLoginObj", mLoginPart);
    node("SdkLoginObj/LoginNode/ykBtn", mFirstAccountButton, &LoadingWindow::OnFirstAccount);
    node("SdkLoginObj/LoginNode/wxBtn", mSecondAccountButton, &LoadingWindow::OnSecondAccount);
    node("SdkLoginObj/LoginNode/tundraBtn", mPublisherButton, &LoadingWindow::OnPublisher);
    node("SdkLoginObj/LoginNode/Widget", mLegalPart)("SdkLoginObj/LoginNode/Widget/mLblWarning", mWarning);
    node("SdkLoginObj/LoginNode/Widget/mSpr2", mAgreementBox)("SdkLoginObj/LoginNode/Widget/mLblText2", mAgreement);
    node("SdkLoginObj/LoginNode/Widget/mNodeClick2", &LoadingWindow::OnAgreementBox);
    node("ThirdChannelLoginObj", mStoreLoginPart);
    node("ThirdChannelLoginObj/thirdChannelLoginBtn", mStoreButton, &LoadingWindow::OnStore);
    node("ThirdChannelLoginObj/thirdChannelLoginBtn/huaweiIcon", mHuaweiIcon);
}

void LoadingWindow::OnInitializeComponent() {
    mTipPart->SetActive(false);
    ShowBackground("loading_hal");  // replaces the template's picture, which is the same so far
    PresentedProgress().Subscribe({this, &LoadingWindow::ShowProgress}).AddTo(Disposables());
    // Comes after the subscription, so it has the last word at the start: with 0 it draws 0.01,
    // with 0.4 it draws 0.4. Later values come through the subscription without this lower limit.
    ShowProgress(std::max(firstProgress, PresentedProgress().Value()));
}

void LoadingWindow::ShowBackground(const std::string& assetName) {
    auto picture = AssetBundleLoader::LoadAssetAsDisposable<Sprite>(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("loadingwindow/res"), assetName);
    if (picture.LoomEngineAsset()) mBackground->SetSprite(picture.LoomEngineAsset());
    // Kept with the window's disposables, since the image goes on using the sprite. If loading
    // brings nothing, the old picture stays.
    Disposables().Add(picture);
}

void LoadingWindow::ShowProgress(float val) {
    mProgress->SetValue(val);
    // Rounds down, so 0.996 reads 99% and the text doesn't promise 100% too early.
    mProgressText->SetText(Format("{0}%", static_cast<int>(std::floor(val * 100))));
}

void LoadingWindow::OnFeedback() { GameHelpSpec::ShowConversationWithLogin("Login"); }

void LoadingWindow::SetVersion(const std::string& version) { mVersion->SetText("V" + version); }

void LoadingWindow::ShowFeedback() {
    mTipPart->SetActive(true);
    mTip->SetText(Lang::GetString("E100074"));       // "Connecting takes longer than usual. Please..."
    mFeedback->SetText(Lang::GetString("E100075"));  // "Contact support"
}

void LoadingWindow::ShowThirdChannelLoginUI(Callback<> onStartGame) {
    const bool isHuaWei = PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL();
    mOnStore = std::move(onStartGame);
    mStoreLoginPart->SetActive(true);
    mStoreButton->SetInteractable(true);
    mHuaweiIcon->SetActive(isHuaWei);
    mStoreButton->SetButtonText(isHuaWei ? Lang::GetString("huawei_login")
                                         : "开始游戏");  // "Start the game": all other stores are Chinese
}

void LoadingWindow::ShowSDKLoginUI(Callback<> onWeChat, Callback<> onGuest, Callback<> onPublisherAccount) {
    // The order differs from that of the parameters: the guest callback goes to the first button
    // and WeChat to the second, to match the labels set below.
    mOnFirstAccount = std::move(onGuest);
    mOnSecondAccount = std::move(onWeChat);
    mOnPublisher = std::move(onPublisherAccount);
    mLoginPart->SetActive(true);
    mLegalPart->SetActive(true);
    mPublisherButton->SetActive(Tuning().Switch.ClientSwitches.ShowGlacierEnter);
    // "Play as a guest", "WeChat login", and the publisher's name before "login"
    mFirstAccountButton->SetButtonText("游客模式");
    mSecondAccountButton->SetButtonText("微信登录");
    mPublisherButton->SetButtonText(Lang::GetString("glacier_account_publisher") + "登录");
    // A guest can play for an hour, and loses everything with the app or his device: the text advises him to log in
    // with WeChat.
    mWarning->SetText(
        "在游客模式下，您仅可体验游戏一小时，且游戏数据会在删除游戏、更换设备后清空，"
        "为了保障您的虚拟财产安全，以及让您获得更完善的游戏体验，我们建议您使用微信登陆！");
    // The order of the two links matters, because OpenLegalPage tells them apart by their number:
    // the terms must fill {0} to be link "0".
    const auto link = [](const char* key) { return AsPlainLink(Lang::GetString(key)); };
    // "I have read and accept the {0} and the {1}.", "Terms of Service", "Privacy Policy"
    mAgreement->SetText("[color=ffffffff]" + Lang::GetString("notice4", link("4100008"), link("164725")) + "[/color]");
    mAgreement->OnLinkClick = &OpenLegalPage;
}

void LoadingWindow::OnAgreementBox() {
    mIsAgreementChecked = !mIsAgreementChecked;
    ShowTick(mAgreementBox, mIsAgreementChecked);
}

// Uses the same panel as ShowSDKLoginUI, so it has to hide what that one shows besides the two
// buttons: the agreement with its warning, and the publisher's button.
void LoadingWindow::ShowYYBSDKLoginUI(Callback<> onQQ, Callback<> onWeChat) {
    mOnFirstAccount = std::move(onQQ);
    mOnSecondAccount = std::move(onWeChat);
    mLoginPart->SetActive(true);
    mLegalPart->SetActive(false);
    mPublisherButton->SetActive(false);
    // Enables both, in case an earlier call with false has left them dead.
    DisableQQAndWXBtn(true);
    mFirstAccountButton->SetButtonText("QQ登录");  // "QQ login"
    mSecondAccountButton->SetButtonText("微信登录");
}

void LoadingWindow::DisableQQAndWXBtn(bool enable) {
    mFirstAccountButton->SetInteractable(enable);
    mSecondAccountButton->SetInteractable(enable);
}
