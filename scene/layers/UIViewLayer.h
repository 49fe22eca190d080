#pragma once
// The scene's fingers and the back key: what a tap on the ground means in each scene, and where the back key leads.

#include "scene/core/SceneLayer.h"
#include "scene/input/InputFilter.h"

class UIViewLayer : public ILayerInterface {
public:
    explicit UIViewLayer(SceneObjectContext& context)
        : ILayerInterface(context, SceneType::None, LayerType::Common),
          inputFilter(Make<InputFilterProperty>(context)) {}

    InputFilterProperty& Inputfilter() { return *inputFilter; }
    ReactiveProperty<SceneType> ShownScene;  // the one entered last
    void SimulateClickGround() { inputFilter->PressInputProperty->SimulateClickGround(); }

    void OnPending() override { InputTick(); }
    void OnUpdate() override;
    Routine OnPreSwitch(SceneType from, SceneType to) override;
    Routine OnSwitching(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    void OnPreLeave() override { inputFilter->Clear(); }

private:
    void InputTick();
    void OnBackKey();
    void AskToQuit();

    Ref<InputFilterProperty> inputFilter;
};
