#pragma once
// The player's own city.

#include "scene/home/CityLayer.h"

class HomeLayer : public CityLayer {
public:
    explicit HomeLayer(SceneObjectContext& context) : CityLayer(context, SceneType::Home) {}

    SafeAction<> OnNothingClickAction;  // after a tap on the ground
    bool SwitchHomeSkin(int32_t skinId);

    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPreExit(SceneType to) override;
    Routine OnExiting(SceneType to) override;
    void OnUpdate() override;
    void OnPending() override;
    void OnLeave() override;
    void OnNothingClick() override;

private:
    void GenerateBuildings();
    Routine RenderBuilding();

    bool isLogin = true;  // the buildings of this login aren't made yet
};
