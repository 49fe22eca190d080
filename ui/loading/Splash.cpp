/*
 * Picks the notices by store and language when the view opens, and lets a timer end the page. For
 * one store VideoReachedEnd then turns to a second page; otherwise it goes on to EnterGame, which
 * calls OnEnd and closes the view. OnEnd must be set before the first timer fires.
 */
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
    node("mCnLawNode", mChineseNotice);
    node("mCnHuaWeiLawNode", mHuaweiNotice);
    node("mCnLawNode/mLblCnTip", mChineseNoticeText);
    node("mLblAndroidCnTip", mSpendingNotice);
    node("mBiLiLogoNode", mBiLiLogo);
}

void SplashVideoDelgate::OnInitializeComponent() {
    UIView::OnInitializeComponent();
    const bool isHuaWei = PublishHelper::IsKEL_Android_HUAWEI_CN(), isBiLi = PublishHelper::IsKEL_Android_BiLiBiLi_CN();
    mChineseNotice->SetActive(!isBiLi && LocalizationServiceSpec::GetDefaultLanguageAbbr() == "zh_CN");
    mHuaweiNotice->SetActive(isHuaWei);
    // This text lies inside mChineseNotice, so only the text goes, while the rest of that notice
    // stays beside Huawei's own.
    if (isHuaWei) mChineseNoticeText->SetActive(false);
    mBiLiLogo->SetActive(isBiLi);
    mSpendingNotice->SetActive(PublishHelper::IsIOSCN_AndUnConnect_IOSGlobal() || PublishHelper::IsKEL_Android_CN());
    mPageTimer = Timer::After(firstPage, {this, &SplashVideoDelgate::VideoReachedEnd});
}

void SplashVideoDelgate::VideoReachedEnd() {
    for (const Ref<Node>& notice : {mChineseNotice, mHuaweiNotice, mSpendingNotice, mBiLiLogo})
        notice->SetActive(false);
    // On the second page the flag is set, so a further call enters the game instead of starting
    // that page again.
    if (!PublishHelper::IsKEL_Android_BiLiBiLi_CN() || mShowsBiLiLogo) return EnterGame();
    mShowsBiLiLogo = true;
    mChineseNotice->SetActive(true);
    mPageTimer = Timer::After(secondPage, {this, &SplashVideoDelgate::EnterGame});
}

void SplashVideoDelgate::EnterGame() {
    // Stops a timer that still runs when a page is ended early, so that it can't enter the game a
    // second time.
    mPageTimer.Dispose();
    OnEnd();
    Close();
}
