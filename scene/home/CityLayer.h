#pragma once
// A city as it stands in the scene: its ground with numbered seats, and the buildings on them. The player's own and a
// visited one derive from it.

#include "city/buildings/BuildingLogic.h"
#include "scene/core/StandaloneSceneLayer.h"
#include "scene/home/TrainEntity.h"

class CityLayer : public StandaloneSceneLayer<BuildingLogic>, public BuildingParents {
public:
    CityLayer(SceneObjectContext& context, SceneType type);

    const Ref<TrainEntity> Train = Make<TrainEntity>();
    const Ref<HomePatrolEntity> HomePatrol = Make<HomePatrolEntity>();

    // Puts it on its node of the ground.
    void TryRenderLogic(BuildingLogic& logic);
    void FocusBuilding(BuildingLogic& logic, bool tweenAnim, Callback<> callback = nullptr);
    void ReleaseFocusBuilding(BuildingLogic& logic);  // back to the usual zoom
    void ShowBirthDayDecoration();

    Routine OnReturning(SceneType to) override;
    void ListenToTouch(SingleTouchInputHandlerProperty& press) override;
    virtual void OnNothingClick();  // a tap on the ground

protected:
    // Buildings in the order in which they are shown, with their seats, and then the seats without a building.
    using CreatePlace = std::function<void(const Ref<BuildingModel>& building, const Ref<PosModel>& seat)>;
    static void ForEachPlace(const OrderedMap<int32_t, Ref<BuildingModel>>& buildings,
                             const OrderedMap<int32_t, Ref<PosModel>>& seats, const CreatePlace& create);
    void CreateGround();
    void FocusDefaultBuilding();  // the main one
    void CancelFocusBuilding() { std::exchange(focus, {}).Dispose(); }
    virtual void CreateDecorations();
    virtual void ClearDecorations();
    Routine ArriveInCity(SceneType from);  // starts the music, and opens the curtain of the scene change
    void HideStoryBookFromGuests();
    void DestoryBuildingRender();  // with the decorations

private:
    Ptr<Node> SeatNode(int32_t number) const;

    Disposable focus;
};
