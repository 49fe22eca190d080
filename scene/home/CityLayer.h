#pragma once
// A city as it stands in the scene: its ground with numbered seats, and the buildings on them. The player's own and a
// visited one derive from it.

#include "city/buildings/BuildingLogic.h"
#include "scene/ground/GroundEntity.h"

class CityLayer : public StandaloneSceneLayer<BuildingLogic> {
public:
    CityLayer(SceneObjectContext& context, SceneType type) : StandaloneSceneLayer(context, type) {}

    Ref<Node> EntityParent, LevelBoardParent;  // while the city is shown

    // Puts it on its node of the ground.
    void TryRenderLogic(BuildingLogic& logic);
    void FocusBuilding(BuildingLogic& logic, bool tween, Callback<> callback = nullptr);
    void ReleaseFocusBuilding(BuildingLogic& logic);

    Routine OnReturning(SceneType to) override;
    virtual void OnNothingClick();  // a tap on the ground

protected:
    bool CreateGround();
    void CreateParents();
    void FocusDefaultBuilding();  // the main one
    void CancelFocusBuilding() { focus = {}; }
    void ShowBirthDayDecoration();
    void DestoryBuildingRender();

private:
    Disposable focus;
};
