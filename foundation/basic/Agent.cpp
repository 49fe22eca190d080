/*
 * Builds the fixed tree of nodes below the game's root and hands out pointers to its parts. Init
 * has to run first: it fills the shared permanent record, which the other functions read or
 * change. Init leaves the nodes for scene resources and additional things empty; their first
 * clearing creates them, and each later one destroys the old node and puts a new one in its place.
 * The setters for the default camera, the UI listener and the light do nothing while their object
 * is missing.
 */
#include "foundation/basic/Agent.h"

#include "engine/assets/Template.h"
#include "engine/core/Slot.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"
#include "engine/world/Light.h"

namespace {

// A reference here reads as empty once its object is destroyed, as the light does when its node
// goes, so the null tests below also cover things that have gone since.
struct PermanentObjects {
    Ref<Node> root, windows, scenes, sceneEntities, sceneResources, sceneAdditional, effects, rendercaches;
    Ref<Node> displayCases, comics, marchPool;
    Ref<Camera> uiCamera, defaultCamera;
    Ref<AudioListener> uiAudioListener;
    Ref<Light> light;
};
Slot<PermanentObjects> permanent;

constexpr int defaultCameraLayer = 31;  // where nothing stands: it only clears the screen

void MakeDefaultCamera() {
    Ref<Node> node = Node::Create("默认相机", permanent->root);  // "Default camera"
    permanent->defaultCamera = node->Add<Camera>();
    permanent->defaultCamera->Clear = CameraClear::Color;
    permanent->defaultCamera->Background = {0, 0, 0, 1};
    // Just bit 31 is set, 0x80000000. The 1 is unsigned because that bit is the sign of an int.
    permanent->defaultCamera->Layers = 1u << defaultCameraLayer;
    permanent->defaultCamera->Depth = -10;
    node->SetTag(Camera::MainTag);  // the main one while a scene has none of its own
}

// Each step needs the one before: without a template there is no window, without a canvas no UI
// camera, and without that camera no listener. What can't be made stays empty in permanent.
void MakeWindow(Ptr<Template> window) {
    if (!window) return;
    const std::string name = "窗体";  // "Window"
    permanent->windows = window->Clone(permanent->root, &name);
    permanent->windows->SetPosition({-100, 0, 0});  // beside the scenes
    Ptr<Canvas> canvas = permanent->windows->Get<Canvas>();
    if (!canvas) return;
    canvas->SetPixelPerfect(false);  // whatever its template says; the present one doesn't ask for it
    permanent->uiCamera = canvas->GetCamera();
    if (permanent->uiCamera) permanent->uiAudioListener = permanent->uiCamera->GetNode()->Add<AudioListener>();
}

// For a node below scenes that is emptied by replacing it. On the first call old is empty and this
// just creates. The caller must store the result, since permanent still holds the destroyed node
// until then.
Ref<Node> Recreate(const Ref<Node>& old, const char* name) {
    Destroy(old);
    return Node::Create(name, permanent->scenes);
}

}  // namespace

// The order matters: both helpers attach to permanent->root, and sceneEntities needs scenes as its
// parent.
void Agent::Init(Ptr<Node> root, Ptr<Template> window) {
    permanent->root = root;
    permanent->scenes = Node::Create("场景", root);            // "Scenes"
    permanent->effects = Node::Create("特效", root);           // "Effects"
    permanent->rendercaches = Node::Create("渲染缓存", root);  // "Render cache"
    permanent->rendercaches->SetActive(false);
    MakeDefaultCamera();
    MakeWindow(window);
    // Neither clearing function touches this node, so what stands in it outlasts them.
    permanent->sceneEntities = Node::Create("SceneEntity", permanent->scenes);
    permanent->displayCases = Node::Create("RenderTexture展示柜", root);  // "... display case"
    permanent->comics = Node::Create("漫画", root);                       // "Comics"
    permanent->marchPool = Node::Create("大地图行军池GO", root);          // "World map's march pool"
    permanent->marchPool->SetPosition({0, -10000, 0});                    // far below the world
}

Ptr<Node> Agent::windows() { return permanent->windows; }
Ptr<Node> Agent::scenes() { return permanent->scenes; }
Ptr<Node> Agent::sceneEntities() { return permanent->sceneEntities; }
Ptr<Node> Agent::sceneResources() { return permanent->sceneResources; }
Ptr<Node> Agent::sceneAdditional() { return permanent->sceneAdditional; }
Ptr<Node> Agent::effects() { return permanent->effects; }
Ptr<Node> Agent::rendercaches() { return permanent->rendercaches; }
Ptr<Node> Agent::RenderTextureDisplayCases() { return permanent->displayCases; }
Ptr<Node> Agent::Comics() { return permanent->comics; }
Ptr<Node> Agent::sBigMapMarchPoolGo() { return permanent->marchPool; }

// Pointers taken earlier from sceneResources() or rendercaches() lead to destroyed nodes after
// this; ask for them again.
void Agent::ClearSceneResource() {
    permanent->sceneResources = Recreate(permanent->sceneResources, "SceneResource");
    Destroy(permanent->rendercaches);
    permanent->rendercaches = Node::Create("渲染缓存", permanent->root);
    // The replacement has to be switched off like the first one, or renderers parked in it later
    // would show.
    permanent->rendercaches->SetActive(false);
}

void Agent::ClearSceneAdditional() {
    permanent->sceneAdditional = Recreate(permanent->sceneAdditional, "SceneAdditional");
}

Ptr<Camera> Agent::GetUICamera() { return permanent->uiCamera; }
Ptr<Camera> Agent::DefaultCamera() { return permanent->defaultCamera; }

void Agent::SetDefaultCameraEnabled(bool enabled) {
    if (permanent->defaultCamera) permanent->defaultCamera->SetActive(enabled);
}

void Agent::SetUIAudioListenerEnabled(bool enabled) {
    if (permanent->uiAudioListener) permanent->uiAudioListener->SetEnabled(enabled);
}

// Two cameras take part: observerCamera turns the world position into a screen point, then the UI
// camera carries that point onto the plane of rect. The observer must exist, as it is used without
// a test.
bool Agent::WorldToRectTransformLocalPosition(Ptr<Node> rect, Ptr<Camera> observerCamera, const Vector3& world,
                                              Vector2& rectLocalPoint) {
    return ScreenToRectPoint(rect, observerCamera->WorldToScreen(world).XY(), GetUICamera(), rectLocalPoint);
}

bool Agent::WorldToRectTransformWorldPosition(Ptr<Node> rect, Ptr<Camera> observerCamera, const Vector3& world,
                                              Vector3& rectWorldPoint) {
    return ScreenToRectPlane(rect, observerCamera->WorldToScreen(world).XY(), GetUICamera(), rectWorldPoint);
}

Ptr<Light> Agent::lightCom() { return permanent->light; }
void Agent::SetLightCom(Ptr<Light> light) { permanent->light = light; }
// Without a light the value is dropped, not kept for the next one: setting 3 and then reading
// still gives 1.
void Agent::SetLightIntensity(float intensity) {
    if (permanent->light) permanent->light->Intensity = intensity;
}
float Agent::GetLightIntensity() { return permanent->light ? permanent->light->Intensity : 1; }
