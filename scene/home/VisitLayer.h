#pragma once
// Another player's city. Its buildings are made anew for each visit.

#include "scene/home/CityLayer.h"

class VisitLayer : public CityLayer {
public:
    explicit VisitLayer(SceneObjectContext& context) : CityLayer(context, SceneType::Visit) {}

    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPreExit(SceneType to) override;
    Routine OnExiting(SceneType to) override;
    Routine OnReturning(SceneType to) override;
    void OnUpdate() override { Train->Tick(); }  // nothing is built while one looks on
    void OnLeave() override { Forget(); }
    void OnNothingClick() override;

private:
    Routine CreateBuildings();
    Routine ShowBuildings();
    Routine EnterNext(SceneType own);  // from one city to the next
    void Forget();
};
