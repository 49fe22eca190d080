#include "ui/loading/UISnapshotView.h"

#include "app/KelSystemManager.h"
#include "app/localization/LocalizationService.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "engine/draw/Frame.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "scene/core/SceneSystem.h"
#include "ui/loading/LoadingWindow.h"

UISnapshotView::UISnapshotView() { CloseByManager = false; }

void UISnapshotView::OnBind(Binder& node) {
    node("ImgRenderTexture", mPicture);
    node("ImgLogo", mLogo);
    node("slider_progress", mProgress);
}

void UISnapshotView::OnInitializeComponent() {
    mPicture->SetActive(false);
    if (HasSystems()) {
        // A usual move replaces the scene system, a quick one keeps it.
        Systems().ObserveSystemStatus<SceneSystem>().AddListener({this, &UISnapshotView::CloseWhenEntered});
        if (Systems().Scene()) CloseWhenEntered(SystemStatus::OnLoaded);
    }
    const std::string& language = LocalizationService::Instance().CurrentLanguageAbbr();
    if (language == "zh_CN" || language == "zh_TW" || language == "ko") ShowChineseLogo();
    LoadingWindow::PresentedProgress()
        .Subscribe({this, [this](float progress) { mProgress->SetValue(progress); }})
        .AddTo(Disposables());
}

// Closes in the first scene after the login's scene, which is only a stop on the way. The world map closes it itself,
// once the server has told what lies there.
void UISnapshotView::CloseWhenEntered(SystemStatus status) {
    if (status != SystemStatus::OnLoaded) return;
    for (const EnumName& name : NamesOf(SceneType()))
        if (const SceneType scene{static_cast<int32_t>(name.value)};
            scene > SceneType::Login && scene != SceneType::BigMap)
            Systems().Scene()->AddSceneStateAction(scene, SceneStateType::PostEnter, {this, &UISnapshotView::Close});
}

void UISnapshotView::ShowChineseLogo() {
    auto logo = AssetBundleLoader::LoadAssetAsDisposable<Sprite>(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("loadingwindow/res"), "logo_ch");
    if (logo.LoomEngineAsset()) mLogo->SetSprite(logo.LoomEngineAsset());
    Disposables().Add(logo);
}

// At the end of this frame it would be too late: a relogin that he has just asked for takes the scene away then.
void UISnapshotView::CaptureAndShow(const Callback<>& onComplete) {
    if (std::exchange(mHasCaptured, true)) return;
    Root()->SetActive(false);  // its own bar isn't part of the picture
    const Ref<Texture> drawn = Frame::Capture();
    Root()->SetActive(true);
    // A graphics card may lose what it has drawn. Pixels are sent to it again.
    const Ref<Texture> picture = Texture::Create(drawn->Width(), drawn->Height());
    picture->SetPixels(drawn->Pixels());
    mPicture->SetSprite(Sprite::Create(picture));
    mPicture->SetActive(true);
    onComplete();
}
