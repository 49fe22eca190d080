#pragma once
// The game's root: the one object through which the engine drives the client, and the owner of the system manager.
// Everyone reaches a system with Systems().Chat().

#include "app/AppBase.h"
#include "app/KelSystemManager.h"

class KelGame : public AppBase {
public:
    static Ptr<KelGame> Instance();
    // Makes the root, which starts the game.
    static Ptr<KelGame> Start();

protected:
    void OnInitInstance() override;
    void OnFrame(float delta) override;
    void OnLateFrame(float delta) override;
    void OnFixedFrame(float delta) override;

private:
    friend bool HasSystems();
    friend KelSystemManager& Systems();
    Ref<KelSystemManager> systems;
};
