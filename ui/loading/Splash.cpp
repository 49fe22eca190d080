#include "ui/loading/Splash.h"

#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "engine/time/Timer.h"

namespace {
constexpr double firstPage = 2, secondPage = 1;  // seconds; only one store has a second page
}

SplashVideoDelgate::SplashVideoDelgate() {
    SetName("SplashVideoDelgate");
    SetAsset("splash/prefab/splash.assetbundle");
}

void SplashVideoDelgate::OnBind(Binder& node) {
    node("mCnLawNode", mCnLawNode);
    node("mCnHuaWeiLawNode", mCnHuaWeiLawNode);
    node("mCnLawNode/mLblCnTip", mLblCnTip);
    node("mLblAndroidCnTip", mLblAndroidCnTip);
    node("mBiLiLogoNode", mBiLiLogoNode);
}

void SplashVideoDelgate::OnInitializeComponent() {
    UIView::OnInitializeComponent();
    const bool isHuaWei = PublishHelper::IsKEL_Android_HUAWEI_CN(), isBiLi = PublishHelper::IsKEL_Android_BiLiBiLi_CN();
    mCnLawNode->SetActive(!isBiLi && LocalizationServiceSpec::GetDefaultLanguageAbbr() == "zh_CN");
    mCnHuaWeiLawNode->SetActive(isHuaWei);
    if (isHuaWei) mLblCnTip->SetActive(false);
    mBiLiLogoNode->SetActive(isBiLi);
    mLblAndroidCnTip->SetActive(PublishHelper::IsIOSCN_AndUnConnect_IOSGlobal() || PublishHelper::IsKEL_Android_CN());
    mVideoTimerDisposable = Timer::After(firstPage, {this, &SplashVideoDelgate::VideoReachedEnd});
}

void SplashVideoDelgate::VideoReachedEnd() {
    for (const Ref<Node>& notice : {mCnLawNode, mCnHuaWeiLawNode, mLblAndroidCnTip, mBiLiLogoNode})
        notice->SetActive(false);
    if (!PublishHelper::IsKEL_Android_BiLiBiLi_CN() || mShowBiLiLogo) return EnterGame();
    mShowBiLiLogo = true;
    mCnLawNode->SetActive(true);
    mVideoTimerDisposable = Timer::After(secondPage, {this, &SplashVideoDelgate::EnterGame});
}

void SplashVideoDelgate::EnterGame() {
    mVideoTimerDisposable.Dispose();
    OnEnd();
    Close();
}
