#pragma once
// Third-party services that start with the game: crash reports, help desk, analytics, push messages. The publish
// channel decides which ones start; each starts once in a process, during the first login.

#include "foundation/basic/singletons/Singletons.h"

class PluginManager : public SingletonLoom<PluginManager> {
public:
    void OnCreate() override;
    void OnPurge() override {}

    void SetUserToken(const std::string& token) { mUserToken = token; }  // the device's id, before there is a player
    void Setup();
    static void UpdateBuglyUserId(const std::string& userId);

    std::vector<std::string> Names() const;  // of those that start, in their order

private:
    struct Plugin {
        const char* name;
        void (*setup)(const std::string& userToken);
    };
    std::vector<Plugin> mPlugins;
    std::string mUserToken;
    bool mIsLoaded = false;
};

// Advertisements that the player watches for a reward. There is no advertising network: none is ever shown.
class AdmobHelper : public SingletonLoom<AdmobHelper> {
public:
    SafeAction<> OnAdLoaded, OnAdOpening, OnAdClosed;
    SafeAction<std::string> OnAdFailedToLoad, OnAdFailedToShow;
    SafeAction<std::string, double> OnUserEarnedReward;
    bool ShowCustomAd = false;  // he allows personalised ones; nothing reads it

    void UserOptToWatchAd() {}
    void ReAddRewardAddData() {}
    void OnPurge() override {}
};
