#include "ui/loading/LoadingWindow.h"

#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "ui/style/StyledButton.h"

namespace {
Slot<ReactiveProperty<float>> presentedProgress;
constexpr float firstProgress = 0.01f;
}  // namespace

ReactiveProperty<float>& LoadingWindow::PresentedProgress() { return presentedProgress.Get(); }

LoadingWindow::LoadingWindow() { SetAsset("loadingwindow"); }

void LoadingWindow::OnBind(Binder& node) {
    node("loadingWindow_Background", mBG);
    node("loadingWindow_logo", mLogo);
    node("slider_progress", mProgress);
    node("slider_progress/Text", mProgressText);
    node("txt_version", mVersion);
    node("LoadingTip", _LoadingTip);
    node("LoadingTip/LoadingTips", mLoadingTips);
    node("LoadingTip/Feedback", mFeedback, &LoadingWindow::OnClickFeedback);
    node("SdkLoginObj", SdkLoginObj);
    node("SdkLoginObj/LoginNode/ykBtn", ykBtn, &LoadingWindow::OnClickQQ);
    node("SdkLoginObj/LoginNode/wxBtn", wxBtn, &LoadingWindow::OnClickWeChat);
    node("ThirdChannelLoginObj", ThirdChannelLoginObj);
    node("ThirdChannelLoginObj/thirdChannelLoginBtn", thirdChannelLoginBtn, &LoadingWindow::OnClickStore);
    node("ThirdChannelLoginObj/thirdChannelLoginBtn/huaweiIcon", huaweiIcon);
}

void LoadingWindow::OnInitializeComponent() {
    _LoadingTip->SetActive(false);
    SetLodingBGSprite("loading_hal");
    PresentedProgress().Subscribe({this, &LoadingWindow::SetProgressValue}).AddTo(Disposables());
    SetProgressValue(std::max(firstProgress, PresentedProgress().Value()));
}

void LoadingWindow::SetLodingBGSprite(const std::string& assetName) {
    auto picture = AssetBundleLoader::LoadAssetAsDisposable<Sprite>(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("loadingwindow/res"), assetName);
    if (picture.LoomEngineAsset()) mBG->SetSprite(picture.LoomEngineAsset());
    Disposables().Add(picture);
}

void LoadingWindow::SetProgressValue(float val) {
    mProgress->SetValue(val);
    mProgressText->SetText(Format("{0}%", static_cast<int>(std::floor(val * 100))));
}

void LoadingWindow::OnClickFeedback() { GameHelpSpec::ShowConversationWithLogin("Login"); }

void LoadingWindow::SetVersion(const std::string& version) { mVersion->SetText("V" + version); }

void LoadingWindow::ShowFeedback() {
    _LoadingTip->SetActive(true);
    mLoadingTips->SetText(Lang::GetString("E100074"));
    mFeedback->SetText(Lang::GetString("E100075"));
}

void LoadingWindow::ShowThirdChannelLoginUI(Callback<> onStartGame) {
    const bool isHuaWei = PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL();
    onStore = std::move(onStartGame);
    ThirdChannelLoginObj->SetActive(true);
    thirdChannelLoginBtn->SetInteractable(true);
    huaweiIcon->SetActive(isHuaWei);
    thirdChannelLoginBtn->SetButtonText(isHuaWei ? Lang::GetString("huawei_login") : "开始游戏");
}

void LoadingWindow::ShowYYBSDKLoginUI(Callback<> onQQ, Callback<> onWeChat) {
    onFirstAccount = std::move(onQQ);
    onSecondAccount = std::move(onWeChat);
    SdkLoginObj->SetActive(true);
    DisableQQAndWXBtn(true);
    ykBtn->SetButtonText("QQ登录");
    wxBtn->SetButtonText("微信登录");
}

void LoadingWindow::DisableQQAndWXBtn(bool enable) {
    ykBtn->SetInteractable(enable);
    wxBtn->SetInteractable(enable);
}
