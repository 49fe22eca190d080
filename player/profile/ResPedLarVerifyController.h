#pragma once
// A question by which the server checks that a person is playing. A player who doesn't answer has to leave the game.
// "ResPedLar" stands for "resource pedlar".

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "ui/items/ItemPresenterInfo.h"

class PlayerSystem;
class UIAlertView;

class ResPedLarVerifyController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ResPedLarVerifySwitch = false;
    int32_t UnLock_Level = 0;  // of the main building

    ReactiveProperty<bool> ResPedLarVerifyViewShowSwitch;  // a question is open
    std::string VerifyQuestionContent;
    int32_t VerifyEndTime = 0;  // world seconds; 0: never
    ItemPresenterInfoList VerifyRewards;
    Subject<> QuestionChanged;  // while it is open

    void AddPushCommandHandler();
    bool MainEntranceShow() const { return IsAllowed() && ResPedLarVerifyViewShowSwitch.Value(); }
    void ShowResPedLarVerifyView(const std::string& reason);
    void SendResPedLayVerifyCommand(const std::string& answer);

private:
    void OnUnloaded() override { mTimer.Dispose(); }
    bool IsAllowed() const;
    void UpdateResPedLarVerifyData(const SFSObject& data);
    void TickSeconds();
    void OnAnswered(const SFSObject& reply);
    void OnWrongAnswer(const SFSObject& reply);
    bool EndIfOutOfTries();
    void ShowExitGameView();
    void ResetData();

    int32_t mTriggerType = 0;  // the server's; the answer returns it
    int32_t mMaxErrorCount = 0, mErrorCount = 0;
    int32_t mReDisplayTime = 0;  // when it comes back if it was closed, in world seconds; 0: never
    bool mEndsGame = false;      // VerifyEndTime was still ahead when it was told
    SerialDisposable mTimer;
    Weak<UIAlertView> mQuestionView, mExitView;
};
