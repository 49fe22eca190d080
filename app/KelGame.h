#pragma once
// The game's root: the one object through which the engine drives the client, and the owner of the system manager.
// Everyone reaches a system with Systems().Chat().

#include "app/AppBase.h"
#include "app/KelSystemManager.h"

class SplashVideoDelgate;

class KelGame : public AppBase {
public:
    static Ptr<KelGame> Instance();
    // Makes the root, with the systems that the login needs.
    static Ptr<KelGame> Start();
    void ShowSplash();  // then enters the game
    void EnterGame();   // shows the loading window, and logs in

    // Call it before sending the player to another program: otherwise the game logs in again if he returns after a
    // minute.
    static void IgnoreNextResumeWithReload(const std::string& reason);
    static void IgnoreNextResumeWithReloadSecondTime(const std::string& reason);  // for one more return after that

    // ---- links from outside into the game: kel://Gift_12 ----
    // Opens what the pending link leads to, if there is one. It waits until its feature can open it, for at most five
    // tries. Returns whether something was opened.
    bool DeepLinkOpenUI();

protected:
    void OnInitInstance() override;
    void OnFrame(float delta) override;
    void OnLateFrame(float delta) override;
    void OnFixedFrame(float delta) override;
    void OnApplicationQuit() override;
    void OnApplicationPause(bool pause) override;
    void OnLowMemory() override;

private:
    friend bool HasSystems();
    friend KelSystemManager& Systems();

    void HearThePhone();
    void OnPause();
    void OnResume(double duration);
    void OnWakeUpAppFromOutside(const std::string& link);
    bool Report(const std::string& key, const std::string& value);  // false if the game server isn't connected

    Ref<KelSystemManager> mSystems;
    Ref<SplashVideoDelgate> mSplash;
    std::string mSentAwayFor, mSentAwayAgainFor;  // why his next returns are ignored; empty: they aren't
    double mPausedAt = 0;
    bool mIsPaused = false;
    int mDeepLinkTries = 0;
};
