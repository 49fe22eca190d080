#pragma once
// The windows with which other code does more than open and close them.

#include "engine/core/OrderedMap.h"
#include "towerdefence/windows/Binding.h"
#include "towerdefence/windows/UIManager.h"

class Tween;

namespace TD {

class GuideDialogCtrl;
class GuideMask;
class StageCtrl;
struct GuideStep;
enum class GuideMaskEventType;
enum class GuideMaskShape;

// Covers the change to another map.
class loading_wnd : public UIAbstract {
public:
    static void OpenLoading(Callback<> afterCall) { afterCall(); }  // shows nothing: the change opens it
    // Closes nothing either, as the next battle does that: it only runs the call later. A new call replaces a pending
    // one.
    static void CloseLoading(int32_t delayMs, Callback<> delayCall);

private:
    void OnInitComponent() override;
};

// The comic, before a new player's first stage.
class login_wnd : public UIAbstract {
public:
    login_wnd() : UIAbstract(WindowLayer::Comic) {}
    Callback<> ComicCallBack;

private:
    TD_VIEW(v_login_wnd, (Button, m_cartoon), (Node, m_panels))
    void OnInitComponent() override;
    void OnOpen() override;
    void EndComic();

    v_login_wnd mView;
    bool mHasEnded = false;
};

// The backdrop of windows that fill the screen. The battle waits behind it.
class full_window_wnd : public UIAbstract {
public:
    static constexpr const char* ClassName = "full_window_wnd";
    static void OpenWith(const std::string& child, WindowData param = {});

    void SetOpenUICall(Callback<> call) { mOnOpened = std::move(call); }
    void SetBtnCloseUICall(Callback<> call) { mOnCloseButton = std::move(call); }

private:
    TD_VIEW(v_full_window_wnd, (Button, m_btnClose))
    void OnInitComponent() override;
    void OnOpen() override;
    void OnClose() override;

    Callback<> mOnOpened, mOnCloseButton;
};

// What the stages open, one after the other.
enum class FuncId {
    None = 0,
    Towers,
    DoubleSpeed,
    DoubleMoney,
    Shop,
    AutoTower,
    WorldSkill,
    Research,
    Elite,
    SignIn,
    DailyTasks,
    SpecialTower,
    End
};

// Shows a function that has just been opened, and flies it to its place.
class func_open_wnd : public UIAbstract {
public:
    func_open_wnd();

    static bool IsNews(int32_t funcId);  // it is announced as this stage begins
    // True when it is announced now; only then `finishCall` runs, afterwards.
    static bool TestOpenFunc(int32_t funcId, Callback<> finishCall);
    static bool IsOpenFunc(FuncId funcId);
    static void AddSpecialTower();  // to the cards from which his towers are drawn; the server doesn't keep it

private:
    TD_VIEW(v_func_open_wnd, (Node, m_card), (Image, m_icon), (Text, m_name), (Text, m_desc), (Node, m_places))
    void OnInitComponent() override { mView.InitComponent(GetWindowObj()); }
    void OnOpen() override;
    void OnClose() override;
    void FlyAway();
    void Finish();

    v_func_open_wnd mView;
    int32_t mFunction = 0;
};

bool IsVictoryOpen();      // until the next battle begins
void SettleOpenVictory();  // for one who leaves before its picture has gone, or before he has opened a boss's chest
void ShowOpenGains();      // what it has brought

using ItemCounts = OrderedMap<int32_t, int32_t>;  // by their ids
// Opens the next one and returns the award, which is his at once. The selection shows it when he has opened the chest.
ItemCounts WinEliteStage();

// The strip of stages, or an elite battle's waves, and the ways to both selections.
class battle_stage_wnd : public UIAbstract {
public:
    battle_stage_wnd() : UIAbstract(WindowLayer::TDLayer1) {}
    void OnChangeStage();

private:
    TD_VIEW(v_battle_stage_wnd, (Node, m_stage_strip), (Button, m_fightBoss), (Button, m_btnWorld),
            (Button, m_btnWorld2), (Button, m_btnKeJi), (Button, m_KeJiMask), (Button, m_btnReturn),
            (Node, m_normal_stage), (Node, m_elite_stage), (Text, m_txtEliteStage), (Text, m_txtEliteSpaw),
            (Text, m_txtEliteMoney), (Node, m_eff_click_world))
    void OnInitComponent() override;
    void OnOpen() override;
    void OnEliteWave(int32_t wave);
    void UpdateCountdown();
    void ShowOpenFunctions();
    void OnFunctionOpened(int32_t id);
    void OnWaitChangeMap(bool wait);
    void OnFightBoss();
    void GuideToTheMap();
    Ptr<StageCtrl> Strip() const;

    v_battle_stage_wnd mView;
};

// Darkens the screen but for a step's target, points at it and says what to do; or lets the guide speak.
class guide_wnd : public UIAbstract {
public:
    guide_wnd();

    void ShowGuide(Ptr<GuideStep> step);
    void UpdateGuide(Ptr<GuideStep> step, bool first);
    void StepEnd();
    void UpdateShape(GuideMaskShape shape);

private:
    TD_VIEW(v_guide_wnd, (Text, m_txtDesc), (Node, m_desc_rect), (Node, m_imgDesc), (Node, m_fake_target),
            (Button, m_btnJump), (Node, m_guide_arrow), (Node, m_img_arrow), (Node, m_img_arrow2), (Node, m_img_circle),
            (Node, m_guide_mask), (Node, m_guide_dialog))
    TD_VIEW(v_guide_dialog, (Text, m_txtleft), (Text, m_txtright), (Image, m_imagerole), (Node, m_leftback),
            (Node, m_rightback), (Button, m_back))
    void OnInitComponent() override;
    void OnOpen() override;
    void ShowStep();
    void ShowDialogue(const GuideStep& step);
    Vector2 AimAtClick(const GuideStep& step);
    Vector2 AimAtDrag(const GuideStep& step, bool first);
    void Describe(const GuideStep& step, Vector2 place);
    void BeginStep(const GuideStep& step);
    Vector2 PlaceOf(Ptr<Node> target, bool isUi, const GuideStep& step) const;
    bool IsClickTarget(Ptr<Node> target, GuideMaskEventType evtType);
    void OnClickTarget(bool clickTarget, GuideMaskEventType evt);
    void AwaitDrop();
    void RepeatHint();
    void FinishStep();

    v_guide_wnd mView;
    Ref<GuideMask> mMask;
    Ref<GuideStep> mStep;
    Ref<GuideDialogCtrl> mDialogue;
    Ref<Tween> mHandMovement;
    int32_t mClickCount = 0;
};

}  // namespace TD
