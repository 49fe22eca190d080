#include "scene/layers/UIViewLayer.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "engine/device/Input.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"

namespace {

// How a scene takes the finger.
struct Handling {
    SceneType type;
    float zMoveScale;  // a drag up or down moves the camera so much farther
    bool zooms;        // switches the pinch on; else it stays as it was
};
constexpr Handling touches[] = {
    {SceneType::Home, 2, false},     {SceneType::BigMap, 0.165f, true}, {SceneType::RTSZone, 1, true},
    {SceneType::RTSBattle, 1, true}, {SceneType::Inspection, 2, false}, {SceneType::Visit, 2, false},
};

const Handling* TouchOf(SceneType type) {
    for (const Handling& touch : touches)
        if (touch.type == type) return &touch;
    return nullptr;
}

}  // namespace

void UIViewLayer::InputTick() {
    SceneType type = SceneContext.CurrentSceneType();
    if (TouchOf(type) || type == SceneType::TDBattle) inputFilter->InputTrigger();
}

void UIViewLayer::OnUpdate() {
    if (Input::IsBackPressed()) OnBackKey();
    InputTick();
}

Routine UIViewLayer::OnPreSwitch(SceneType from, SceneType to) {
    if (from != SceneType::None && from != SceneType::Login && from != to && to != SceneType::RTSBattle)
        UIManager::Instance().BackToUIMain(true);
    return {};
}

Routine UIViewLayer::OnSwitching(SceneType, SceneType) {
    inputFilter->Clear();
    return {};
}

Routine UIViewLayer::OnPostEnter(SceneType, SceneType to) {
    ShownScene.SetValue(to);
    const Handling* touch = TouchOf(to);
    Ptr<CameraLayer> cameras = SceneContext.Layer<CameraLayer>();
    if (!touch || !cameras.WasSet() || !cameras->CurrentCamera()) return {};
    Ref<CameraProperty> camera = cameras->CurrentCamera()->GetCamera();
    camera->SetZMoveScale(touch->zMoveScale);
    inputFilter->SetCamera(camera);
    inputFilter->PressInputProperty->SetMoveThresholdScale(1);
    if (touch->zooms) inputFilter->CameraZoom.Active = true;
    if (Ref<CityLayer> city = Cast<CityLayer>(Ref(SceneContext.Layers.Find(to))); city.WasSet()) {
        inputFilter->PressInputProperty->OnNothingClick.AddListener(
            {city, [city = city.Raw()] { city->OnNothingClick(); }});
        inputFilter->PressInputProperty->OnTouchMove.AddListener(&CityLayer::HideHud);
        inputFilter->PressInputProperty->BorderEvent.SetSceneInfo(&SceneContext.BasicInfo);
        inputFilter->PressInputProperty->BorderEvent.SetMoveWhenPressedDownNearBorder(true);
    }
    return {};
}

// A view takes the key first. Without one the player goes home, and from there out of the game.
void UIViewLayer::OnBackKey() {
    SceneType type = SceneContext.CurrentSceneType();
    if (SceneContext.Layers.InSwitching() || UIManager::Instance().OnKeyBack()) return;
    if (type == SceneType::BigMap || type == SceneType::RTSZone)
        SceneContext.System.TrySwitchScene(SceneType::Home);
    else
        AskToQuit();
}

void UIViewLayer::AskToQuit() {
    UIManager::Instance().CreateConfirmAndCancelAlert(Lang::GetString("dialog_message_exit_confirm"),
                                                      [] { PlatformHelper::Quit(); });
}
