#pragma once
// The player's own city.

#include "scene/home/CityLayer.h"
#include "scene/home/SoldierGroupEntity.h"
#include "scene/home/TroopGroupEntity.h"

class HomeLayer : public CityLayer {
public:
    explicit HomeLayer(SceneObjectContext& context) : CityLayer(context, SceneType::Home) {
        troopGroup->SetSceneContext(context);
    }

    SafeAction<> OnNothingClickAction;    // after a tap on the ground
    bool SwitchHomeSkin(int32_t skinId);  // false: it is shown already, or isn't here

    void OnHomeTroopDisplayChanged();  // the troops at home have changed
    // Newly trained soldiers march from their barracks to the others.
    void GenerateSoldierIntoArmy(EnumBuildingType buildType, int32_t unitId, Ptr<Node> building);

    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPreExit(SceneType to) override;
    Routine OnExiting(SceneType to) override;
    void OnUpdate() override;
    void OnPending() override;
    void OnLeave() override;
    void OnNothingClick() override;
    void ListenToTouch(SingleTouchInputHandlerProperty& press) override;

protected:
    void CreateDecorations() override;
    void ClearDecorations() override;

private:
    Routine CreateBuildings();
    Routine ShowCity();
    void ShowGround();
    Routine ShowBuildings();
    void UpdateMarchingSoldiers();
    void ShowCakeOnBirthday();

    const Ref<TroopGroupEntity> troopGroup = Make<TroopGroupEntity>();
    RefList<SoldierGroupEntity> marchingSoldiers;
    bool lacksBuildings = true;    // the buildings of this login aren't made yet
    SerialDisposable battleTimer;  // a test fight of the battle editor is entered by way of the city
};
