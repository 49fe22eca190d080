#pragma once
// The permanent objects that contain everything else: scenes, effects, parked renderers, the window of the views. They
// are created once, at the start, and outlive levels and logins.

#include "engine/object/Node.h"

class Camera;
class Light;
class Template;

namespace Agent {

void Init(Ptr<Node> root, Ptr<Template> window);  // the game calls StartAgent, which loads the window

Ptr<Node> windows();  // the window that all views stand in
Ptr<Node> scenes();
Ptr<Node> sceneEntities();    // units, shots and other things of a scene
Ptr<Node> sceneResources();   // none before the first ClearSceneResource
Ptr<Node> sceneAdditional();  // none before the first ClearSceneAdditional
Ptr<Node> effects();
Ptr<Node> rendercaches();               // inactive: what is parked there isn't seen
Ptr<Node> RenderTextureDisplayCases();  // models that windows show as pictures
Ptr<Node> Comics();                     // nobody uses it yet
Ptr<Node> sBigMapMarchPoolGo();         // marches' nodes that wait to be used again

void ClearSceneResource();  // with everything parked in rendercaches
void ClearSceneAdditional();

Ptr<Camera> GetUICamera();  // none when the window has no canvas
Ptr<Camera> DefaultCamera();
void SetDefaultCameraEnabled(bool enabled);
void SetUIAudioListenerEnabled(bool enabled);

// A place in the world, as a camera sees it, on the plane of a UI rectangle: in the rectangle's points, or in the
// world. False when it misses the plane.
bool WorldToRectTransformLocalPosition(Ptr<Node> rect, Ptr<Camera> observerCamera, const Vector3& world,
                                       Vector2& rectLocalPoint);
bool WorldToRectTransformWorldPosition(Ptr<Node> rect, Ptr<Camera> observerCamera, const Vector3& world,
                                       Vector3& rectWorldPoint);

Ptr<Light> lightCom();
void SetLightCom(Ptr<Light> light);
void SetLightIntensity(float intensity);
float GetLightIntensity();  // 1 without a light

}  // namespace Agent
