#pragma once
// The scene in which the client starts, and logs in again: it makes the systems, some at a time, brings the login
// through, and goes on into the game.

#include "scene/core/SceneLayer.h"

class LoginLayer : public ILayerInterface {
public:
    explicit LoginLayer(SceneObjectContext& context) : ILayerInterface(context, SceneType::Login, LayerType::Scene) {}

    Routine OnPreEnter(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPostExit(SceneType to) override;
    Routine OnClear(SceneType own) override;
    void OnLateUpdate() override;  // enters the game as soon as nothing prevents it

private:
    Routine OpenLoadingWindow();
    Routine LoadTexts(bool showsProgress);
    Routine InstallSystems(bool showsProgress);
    Routine LogInToStore();
    Routine WaitForLogin(bool showsProgress);
    void SetPlugin();
    void DoLogin();
    void OnLoggedIn();
    void EnterGame();
    void EnterTowers();
    void LeaveWithoutTowers();

    class DataWatch;
    bool hasEnteredGame = false;
    bool entersTowers = false;  // has asked to enter the tower defence
    double askedTowersAt = 0;   // in seconds of Clock::RealTime; 0: he is asked before the next try
};
