#pragma once
// The root of the tower defence. Its node, "TDGameMain", holds all that the game puts into the scene; its frame call
// drives the procedures, the battle and the windows' timers.

#include "engine/object/Node.h"
#include "towerdefence/windows/UIManager.h"

namespace TD {

class Main : public Component {
public:
    bool m_EnableGuide = true;
    // The debug configuration. Nothing obeys it yet.
    bool m_EnableLog = false, m_FixBug = true, m_PreviewVersion = false;

    static Ptr<Node> GameMainObject();  // made at its first use
    static Ptr<Main> GetInstance();     // none before that

    void StartTDGame();
    void DestoryTDGame();
    bool IsBattleReady() const;
    void Exit();

    // These do nothing while the game doesn't run.
    Ptr<UIAbstract> OpenWindow(const std::string& classEnum, Ptr<UIAbstract> parent, WindowData param);
    void CloseWindow(Ptr<UIAbstract> winClass);
    std::any CallGameDllFunction(std::string_view function, const WindowData& data = {});  // for developers' tools

    // Nobody calls these two yet.
    void LoadDebugConfig();
    void CreateDebugConfig() const;

    void OnUpdate() override;
    void OnDestroy() override { DestoryTDGame(); }

private:
    bool mIsRunning = false;
};

void AddContentTypes();  // the components that its templates name

namespace LogHelper {
void Write(std::string_view message, std::string fileName = "");  // a line, with the time; throws when it can't
}

}  // namespace TD
