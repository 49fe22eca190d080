#include "foundation/basic/Agent.h"

#include "engine/assets/Template.h"
#include "engine/core/Slot.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"
#include "engine/world/Light.h"

namespace {

struct Standing {
    Ref<Node> root, windows, scenes, sceneEntities, sceneResources, sceneAdditional, effects, rendercaches;
    Ref<Node> displayCases, comics, marchPool;
    Ref<Camera> uiCamera, defaultCamera;
    Ref<AudioListener> uiAudioListener;
    Ref<Light> light;
};
Slot<Standing> standing;

constexpr int defaultCameraLayer = 31;  // where nothing stands: it only clears the screen

void MakeDefaultCamera() {
    Ref<Node> node = Node::Create("默认相机", standing->root);  // "Default camera"
    standing->defaultCamera = node->Add<Camera>();
    standing->defaultCamera->Clear = CameraClear::Color;
    standing->defaultCamera->Background = {0, 0, 0, 1};
    standing->defaultCamera->Layers = 1u << defaultCameraLayer;
    standing->defaultCamera->Depth = -10;
    node->SetTag(Camera::MainTag);  // the main one while a scene has none of its own
}

void MakeWindow(Ptr<Template> window) {
    if (!window) return;
    const std::string name = "窗体";  // "Window"
    standing->windows = window->Clone(standing->root, &name);
    standing->windows->SetPosition({-100, 0, 0});  // beside the scenes
    Ptr<Canvas> canvas = standing->windows->Get<Canvas>();
    if (!canvas) return;
    canvas->SetPixelPerfect(false);  // whatever its template says; the present one doesn't ask for it
    standing->uiCamera = canvas->GetCamera();
    if (standing->uiCamera) standing->uiAudioListener = standing->uiCamera->GetNode()->Add<AudioListener>();
}

Ref<Node> Renewed(const Ref<Node>& old, const char* name) {
    Destroy(old);
    return Node::Create(name, standing->scenes);
}

}  // namespace

void Agent::Init(Ptr<Node> root, Ptr<Template> window) {
    standing->root = root;
    standing->scenes = Node::Create("场景", root);            // "Scenes"
    standing->effects = Node::Create("特效", root);           // "Effects"
    standing->rendercaches = Node::Create("渲染缓存", root);  // "Render cache"
    standing->rendercaches->SetActive(false);
    MakeDefaultCamera();
    MakeWindow(window);
    standing->sceneEntities = Node::Create("SceneEntity", standing->scenes);
    standing->displayCases = Node::Create("RenderTexture展示柜", root);  // "... display case"
    standing->comics = Node::Create("漫画", root);                       // "Comics"
    standing->marchPool = Node::Create("大地图行军池GO", root);          // "World map's march pool"
    standing->marchPool->SetPosition({0, -10000, 0});                    // far below the world
}

Ptr<Node> Agent::windows() { return standing->windows; }
Ptr<Node> Agent::scenes() { return standing->scenes; }
Ptr<Node> Agent::sceneEntities() { return standing->sceneEntities; }
Ptr<Node> Agent::sceneResources() { return standing->sceneResources; }
Ptr<Node> Agent::sceneAdditional() { return standing->sceneAdditional; }
Ptr<Node> Agent::effects() { return standing->effects; }
Ptr<Node> Agent::rendercaches() { return standing->rendercaches; }
Ptr<Node> Agent::RenderTextureDisplayCases() { return standing->displayCases; }
Ptr<Node> Agent::Comics() { return standing->comics; }
Ptr<Node> Agent::sBigMapMarchPoolGo() { return standing->marchPool; }

void Agent::ClearSceneResource() {
    standing->sceneResources = Renewed(standing->sceneResources, "SceneResource");
    Destroy(standing->rendercaches);
    standing->rendercaches = Node::Create("渲染缓存", standing->root);
    standing->rendercaches->SetActive(false);
}

void Agent::ClearSceneAdditional() {
    standing->sceneAdditional = Renewed(standing->sceneAdditional, "SceneAdditional");
}

Ptr<Camera> Agent::GetUICamera() { return standing->uiCamera; }
Ptr<Camera> Agent::DefaultCamera() { return standing->defaultCamera; }

void Agent::SetDefaultCameraEnabled(bool enabled) {
    if (standing->defaultCamera) standing->defaultCamera->SetActive(enabled);
}

void Agent::SetUIAudioListenerEnabled(bool enabled) {
    if (standing->uiAudioListener) standing->uiAudioListener->SetEnabled(enabled);
}

bool Agent::WorldToRectTransformLocalPosition(Ptr<Node> rect, Ptr<Camera> observerCamera, const Vector3& world,
                                              Vector2& rectLocalPoint) {
    return ScreenToRectPoint(rect, observerCamera->WorldToScreen(world).XY(), GetUICamera(), rectLocalPoint);
}

bool Agent::WorldToRectTransformWorldPosition(Ptr<Node> rect, Ptr<Camera> observerCamera, const Vector3& world,
                                              Vector3& rectWorldPoint) {
    return ScreenToRectPlane(rect, observerCamera->WorldToScreen(world).XY(), GetUICamera(), rectWorldPoint);
}

Ptr<Light> Agent::lightCom() { return standing->light; }
void Agent::SetLightCom(Ptr<Light> light) { standing->light = light; }
void Agent::SetLightIntensity(float intensity) {
    if (standing->light) standing->light->Intensity = intensity;
}
float Agent::GetLightIntensity() { return standing->light ? standing->light->Intensity : 1; }
