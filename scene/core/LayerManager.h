#pragma once
// Owns every layer, ticks them by their state, and switches scenes. Which layers there are stands in
// SceneLayerList.cpp.

#include <optional>
#include <vector>

#include "engine/core/Disposable.h"
#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"
#include "scene/core/SceneLayer.h"

class SceneObjectContext;

struct LayerRegistration {
    Ref<ILayerInterface> (*make)(SceneObjectContext& context);
    bool nextFrame = false;  // made one frame after the others
};
template <class T>
LayerRegistration RegisterLayer(bool nextFrame = false) {
    return {[](SceneObjectContext& context) -> Ref<ILayerInterface> { return Make<T>(context); }, nextFrame};
}
std::vector<LayerRegistration> RegisteredLayers();

class LayerManager {
public:
    explicit LayerManager(SceneObjectContext& context) : context(context) {}

    void OnInit(std::vector<LayerRegistration> registrations);
    void AfterLogin();
    void OnRoutine();
    void OnLateUpdate();
    void OnUnload();  // every layer leaves and is destroyed

    // The callback runs once the new scene stands and the old one is cleared. A request while a switch is going on is
    // dropped, and so is its callback.
    void SwitchScene(SceneType type, std::optional<Vector3> cameraLookat, Callback<> callback);
    bool InSwitching() const { return switching; }
    SafeAction<> AfterSwitch;
    std::optional<Vector3> CameraLookat;  // where the newest switch wants the camera to look

    Ptr<ILayerInterface> Find(SceneType type) const;  // the first layer of that type
    template <class T>
    Ptr<T> Find() const {
        for (const Ref<ILayerInterface>& layer : layers)
            if (Ptr<T> found = Cast<T>(layer); found.WasSet()) return found;
        return nullptr;
    }
    const std::vector<Ref<ILayerInterface>>& All() const { return layers; }

private:
    friend class SceneSwitch;

    void Create(const LayerRegistration& registration);
    void InitLayer(const Ref<ILayerInterface>& layer);

    SceneObjectContext& context;
    std::vector<Ref<ILayerInterface>> layers;
    DisposableGroup disposables;
    Ref<Counted> running;  // the newest switch; only it ends `switching`
    bool switching = false;
};
