#include "settings/account/glacier/GAUIManager.h"

#include <cmath>

#include "app/platform/DisplayModeHelper.h"
#include "engine/anim/Tween.h"
#include "engine/device/Input.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "settings/account/glacier/InternalManager.h"
#include "ui/ViewParts.h"
#include "ui/toasts/ToastView.h"

namespace GlacierAccount {

namespace {

constexpr double fadeSeconds = 0.25;

// Takes every touch while the service is asked.
class GAWaitingInterface : public UIItem {
    void OnBind(Binder& node) override { node("BusyIndicator", mBusyIndicator); }
    void OnInitializeComponent() override {
        constexpr double maxWaitSeconds = 15, indicatorDelaySeconds = 0.03;
        mBusyIndicator->SetActive(false);
        Timer::After(indicatorDelaySeconds, {this, [this] { mBusyIndicator->SetActive(true); }}).AddTo(Disposables());
        Timer::After(maxWaitSeconds, {this, &GAWaitingInterface::Close}).AddTo(Disposables());
    }

    Ref<Node> mBusyIndicator;
};

}  // namespace

// ---- an alert ----

void AlertView::OnBind(Binder& node) {
    node("BG", &AlertView::OnOutsideTap)("Content/mTitleLB", mTitle)("Content/mContentLb", mContent);
    node("Content/btns/mCancelLoginBtn", mCancelButton, [this] { Answer(mOnCancel); });
    node("Content/btns/mConfirmLoginBtn", [this] { Answer(mOnConfirm); });
}

void AlertView::InitAlertView(const std::string& content, const std::string& title, const Callback<>& confirm,
                              const Callback<>& cancel) {
    mOnConfirm = confirm;
    mOnCancel = cancel;
    mTitle->SetText(title.empty() ? Lang::GetString("glacier_account_41") : title);  // "Game account"
    if (!content.empty()) mContent->SetText(content);  // else it says that something went wrong
    mCancelButton->SetActive(bool(cancel));
}

void AlertView::OnOutsideTap() {
    if (mClosesOnOutsideTap) Close();
}

// Closes the alert first, before the action opens or closes anything else.
void AlertView::Answer(const Callback<>& action) {
    const Callback<> chosen = action;
    Close();
    chosen();
}

// ---- the screen ----

void GAUIManager::OnBind(Binder& node) {
    node("BaseView", mBaseView)("BaseView", mFade)("PopupView", mPopupView)("TipView", mTipView);
}

void GAUIManager::OnInitializeComponent() {
    // Below the screen's notch. The ratio is a part of the screen's height, and yet it counts in units of the UI's
    // width, as for all other windows (ActionBarViewsLayer.cpp).
    constexpr float insetUnits = 640;
    const float inset = DisplayModeHelper::GetSafeInsetTopHeightRatio() * insetUnits;
    if (inset > 0 && std::isfinite(inset))
        for (const Ref<Node>& layer : {mBaseView, mPopupView}) layer->SetOffsets({}, {0, -inset});
    Tween::Value<float>(mFade, 0, 1, fadeSeconds, {mFade, &AlphaGroup::SetAlpha});
    Timer::EveryFrame({this, &GAUIManager::HandleBackKey}).AddTo(Disposables());
}

bool GAUIManager::PlayFadeOut(const Callback<>& onEnd) {
    if (mIsFadingOut) return false;
    mIsFadingOut = true;
    mFade->SetTakesHits(false);
    Tween::KillAll(mFade);
    Tween::Value<float>(mFade, mFade->Alpha(), 0, fadeSeconds, {mFade, &AlphaGroup::SetAlpha})->OnComplete(onEnd);
    return true;
}

Ref<UIItem> GAUIManager::TopOf(const Ref<Node>& node) const {
    const std::vector<Ref<UIItem>> views = ItemsOf(node);
    return views.empty() ? nullptr : views.back();
}

// Handles the back key, which the game ignores while this is open.
void GAUIManager::HandleBackKey() {
    if (!Input::IsBackPressed() || mIsFadingOut) return;
    if (const Ref<UIItem> popup = TopOf(mPopupView)) return popup->Close();
    BackBaseView();
}

void GAUIManager::BackBaseView() {
    if (const Ref<UIItem> top = TopOf(mBaseView)) top->Close();
    if (const Ref<UIItem> next = TopOf(mBaseView)) return next->Show();
    Account().Destroy();
}

// ---- what is said to the player ----

void GAUIManager::CreateToast(const std::string& toast) {
    const Ref<ToastItem> item = AddSubitemToNode<ToastItem>(mTipView);
    item->Root()->Add<SizeFitter>()->Height = SizeFit::Preferred;  // it may have several lines
    item->InitToastItem({toast, ""});
    item->PlayShortAnim();
}

Ref<AlertView> GAUIManager::CreateAlertView(const std::string& content, const Callback<>& confirm,
                                            const Callback<>& cancel, const std::string& title) {
    const Ref<AlertView> alert = CreatePopupView<AlertView>();
    alert->InitAlertView(content, title, confirm, cancel);
    return alert;
}

void GAUIManager::ShowAlert(const char* textKey) { CreateAlertView(Lang::GetString(textKey)); }

void GAUIManager::ShowWaitInterface() {
    HideWaitInterface();
    AddSubitemToNode<GAWaitingInterface>(mTipView);
}

void GAUIManager::HideWaitInterface() {
    for (const Ref<GAWaitingInterface>& waiting : ItemsOf<GAWaitingInterface>(mTipView)) waiting->Close();
}

}  // namespace GlacierAccount
