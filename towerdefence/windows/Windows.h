#pragma once
// The windows that the game does more with than opening and closing them.

#include "towerdefence/windows/UIManager.h"

namespace TD {

struct GuideStep;
enum class GuideMaskShape;

class loading_wnd : public UIAbstract {
public:
    static void OpenLoading(Callback<> afterCall) {
        Unbuilt();
        afterCall();
    }
    static void CloseLoading(int32_t delayTime, Callback<> delayCall) { Unbuilt(); }
};

class login_wnd : public UIAbstract {
public:
    Callback<> ComicCallBack;
};

class battle_stage_wnd : public UIAbstract {
public:
    void OnChangeStage() { Unbuilt(); }
};

class guide_wnd : public UIAbstract {
public:
    void ShowGuide(Ptr<GuideStep> step) { Unbuilt(); }
    void UpdateGuide(Ptr<GuideStep> step, bool first) { Unbuilt(); }
    void StepEnd() { Unbuilt(); }
    void UpdateShape(GuideMaskShape shape) { Unbuilt(); }
};

}  // namespace TD
