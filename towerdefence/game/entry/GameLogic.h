#pragma once
// The game runs through three procedures: the start prepares assets and sound, the login makes the first battle, and
// the scene stays, opening the battle's windows and changing its maps.

#include "towerdefence/game/core/Events.h"
#include "towerdefence/windows/UIManager.h"

namespace TD {

class CGamePro_Scene;
enum class BattleType;

enum class LogicType { eStart = 0, eLogin = 1, eScene = 2 };

class GameLogic : public Counted {
public:
    static void InitStaticMemeber();
    static void ReleaseStaticMember();
    static void Update();

    static EventHF& s_Dispatcher();
    static Ptr<CGamePro_Scene> s_ProcScene();
    static void SetNextProc(LogicType procedure);  // it begins with the next frame
    static void SetProcedureStatus(int32_t status);
    static int32_t GetProcedureStatus();  // nobody calls it yet

    virtual void Init() = 0;
    virtual void Tick() = 0;
    virtual void UnInit() {}

protected:
    int32_t mStatus = 0;  // how far it is; each procedure has an enumeration of its own
};

class CGamePro_Scene : public GameLogic {
public:
    void GameChangeMap_Normal();
    void GameChangeMap_Elite();
    void Home_GameChangeMap_Normal();  // nobody calls it yet
    static void GameHome();            // leads to the city
    void OnLogin();

    void Init() override;
    void Tick() override;
    void UnInit() override;

    Ref<UIAbstract> m_BattleMainWnd;

private:
    enum Status { Opening = 1, Playing = 2, BackToLogin = 3 };  // nobody sets the last yet

    std::string OnSceneEvent(const std::string& func, const std::string& data);
    void ChangeMap(BattleType type);

    Ref<UIAbstract> mStageWindow, mRightWindow;
};

}  // namespace TD
