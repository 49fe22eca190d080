#pragma once
// Views that open by themselves after the login or when a scene was entered: gifts, notices, level-ups. They come one
// at a time, the lowest kind first, when nothing else is open. One that can't open yet holds up those of its kind
// behind it. A feature queues one:
//
//   UIManager::AutoPopManager().AddPop(
//       {EnumPopType::GameNotice, AfterPerLogin | OnEnterHome, {this, &NoticeSystem::ShowNotice}});

#include <deque>
#include <map>

#include "engine/core/Disposable.h"
#include "scene/core/SceneTypes.h"

class SceneSystem;

enum class EnumPopType {
    TowerRewards = -1,  // of a victory that he left for the city
    LandingGifts = 0,
    BirthdayView = 1,
    IapBlackBox = 2,
    GameNotice = 3,
    LordUpgrade = 4,
    ActivityFinish = 5,
    DownloadGuide = 6,
    VipUpgrade = 7,
    ChurnActGuide = 8,  // this and the next welcome players who come back
    BackFlow = 9,
    LimitTimeExperience = 10,  // nobody queues one now
    FestivalIndividuationGuide = 11,
};

// When one may open; several may be given. AfterPerLogin opens only one after each login: others that have nothing else
// don't open then.
enum EnumPopBehavior : int32_t { AfterPerLogin = 1, OnEnterHome = 2, OnEnterRTS = 4, OnEnterBigMap = 8 };

struct AutoPop {
    EnumPopType PopType;
    int32_t PopBehavior;
    Callback<> ShowPopupView;
    Function<bool> IsAutoPopup = nullptr;  // asked when its turn comes; without it, it always wants to open
};

class UILoginAutoPopManager : public Counted {
public:
    // Watches changes of the scene. There is a new SceneSystem after each login.
    void Follow(SceneSystem& scenes);

    void AddPop(AutoPop pop);
    void Clear() { mQueue.clear(); }
    // Opens the next one at the end of this frame, if it may come then. The tutorial calls it at its end.
    void TryPop();
    // ---- conditions under which nothing opens; set by other systems ----
    Function<bool> DeepLinkOpenUI;  // a link that was followed into the game opens its view now
    Function<bool> IsInTutorial;

private:
    void Attempt();
    bool TakesTurn(const AutoPop& pop);
    void OpenFirst(EnumPopType type);
    SceneType OpenScene() const;  // none during a change of the scene, and where nothing opens

    std::map<EnumPopType, std::deque<AutoPop>> mQueue;
    Disposable mAttempt;
    Weak<SceneSystem> mScenes;
    SceneType mEntered = SceneType::None;  // the last of the scenes in which views open
    bool mAfterLogin = true;               // one view after each login comes whatever the scene
};
