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
class SceneSwitch;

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
    explicit LayerManager(SceneObjectContext& context);

    void OnInit(std::vector<LayerRegistration> registrations);
    void AddLayer(const LayerRegistration& registration);  // and initializes it
    void AfterLogin();                                     // tells every layer, once for each login
    void OnRoutine();                                      // each frame: OnUpdate or OnPending of the layers
    void OnLateUpdate();
    void OnUnload();  // every layer leaves and is destroyed

    // The callback runs once the new scene stands and the old one is cleared. A request while a switch is going on is
    // dropped, and so is its callback.
    void SwitchScene(SceneType type, std::optional<Vector3> cameraLookat, Callback<> callback);
    bool InSwitching() const { return switching; }
    SafeAction<> AfterSwitch;
    std::optional<Vector3> CameraLookat;  // where the latest switch wants the camera to look

    const RefList<ILayerInterface>& Layers() const { return layers; }  // in the order of making
    Ptr<ILayerInterface> TryGetLayer(SceneType type) const;            // the first one of that type
    template <class T>
    Ptr<T> TryGetLayer() const {
        for (const Ref<ILayerInterface>& layer : layers)
            if (const ILayerInterface& each = *layer; typeid(each) == typeid(T)) return static_cast<T*>(layer.Raw());
        return nullptr;
    }

private:
    friend class SceneSwitch;

    void InitLayer(const Ref<ILayerInterface>& layer);

    SceneObjectContext& context;
    RefList<ILayerInterface> layers;
    DisposableGroup disposables;
    Ref<SceneSwitch> latestSwitch;  // only it ends `switching`
    bool switching = false;
};
