#pragma once
// Saves the current step, handles steps that find nothing to point at, and shows the stories of battles.

#include <deque>

#include "app/KelBaseSystem.h"

class GuideSystem;
class SFSCommand;
class SFSObject;
class UIView;

class GuideController : public KelSystemController<GuideSystem> {
public:
    static constexpr int32_t RTS_STORY_GUIDE = 4220000;  // this plot means the story in CurRTSStoryID

    explicit GuideController(GuideSystem& system);

    // The step that he is at: at the login the server's, then that of the lessons here. Empty: none.
    std::string CurrentId;
    void OnPushInit(const SFSObject& user);

    // The same on this device, where it outlasts a restart.
    void SaveIdToLocal(int32_t guideId);
    void ClearSaveId();
    std::string GetIdFromLocal() const;

    void ShowInterruptView(int32_t paramIndex);  // in 15 seconds, unless it is closed before
    void CloseInterruptView();

    // ---- stories; each is shown once ----
    std::string CurRTSStoryID;     // the one on the screen
    Ref<SFSCommand> RTSResultCmd;  // waits for the last of them
    void StartRTSStoryGuidePre(int32_t levelId);
    void StartRTSStoryGuideEnd(int32_t levelId);
    // For the battles of the short campaign (RTS_PLUG_BATTLE). Nothing calls these two.
    void StartRTSPlugStoryGuidePre(int32_t chapterId, int32_t posId);
    void StartRTSPlugStoryGuideEnd(int32_t chapterId, int32_t posId);

private:
    void OnPatienceOver(int32_t paramIndex);
    bool HandleSpecialStepId(int32_t paramIndex);  // false: for that target nothing is known to help
    template <class Table, class Matches>
    void TellOnce(const std::string& key, Matches matches);
    void TellOfPlug(const char* keyFormat, int32_t chapterId, int32_t posId, int32_t seat);
    void StartRTSStoryGuide();

    std::deque<std::string> mStoriesToTell;
    SerialDisposable mInterruptTimer;
    Ref<UIView> mInterruptView;
};
