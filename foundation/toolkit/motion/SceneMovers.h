#pragma once
// Components that move, turn or scale objects of a scene as its own settings say. Only tests use them.

#include "engine/anim/Tween.h"

// Glides to where another object stands when it begins.
class ObjectMover : public Component {
public:
    Ref<Node> MoveToTrans;
    float Duration = 0, Delay = 0;
    Ease MoveEase = Ease::Linear;

    void Move();

    void OnStart() override { Move(); }
    void ListFields(Fields& f) override;
};

// Scales objects evenly from one size to another between two moments, in seconds after its own beginning.
class ObjectSacler : public Component {
public:
    float BeginTime = 0, EndTime = 0;
    float BeginScale = 0, EndScale = 0;
    RefList<Node> ScaleTransList;

    void ScaleObject(float scale);

    void OnStart() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    double mStart = 0;
    bool mIsDone = false;
};

// Faces the view, whichever way the main camera looks.
class LookAtCamera : public Component {
public:
    void OnLateUpdate() override;
};
