/*
 * Shows a running battle's skills, tower price and resources in three windows. battle_main_wnd
 * opens the bottom bar when it is initialised, and each bar passes its own window to AddBar, which
 * hangs it in the screen. After that the bars follow events and subscriptions, while the screen
 * also refreshes its skills on a timer. Each window declares its parts with TD_VIEW and binds them
 * in OnInitComponent, before anything else uses them.
 */
#pragma once
// The screen of a running battle, and the bars that hang in it.

#include "config/types/ResourceType.h"
#include "towerdefence/system/SaveData.h"
#include "towerdefence/windows/Binding.h"
#include "towerdefence/windows/UIAbstract.h"

class GoldNewNode;
class UIView;
// The underlying type must match the one in the enum's definition, or the code will not compile.
enum class EnumResItemType : int32_t;

namespace TD {

// Buys towers, and leads to the rest of the game.
class ui_common_bottom : public UIAbstract {
public:
    static constexpr const char* ClassName = "ui_common_bottom";
    // SelectButton counts from 0 up to More, so More must stay last and the values without gaps.
    enum class TDBottomBtnType { World = 0, Home, CreateTower, Alliance, More };
    TD_VIEW(v_ui_common_bottom, (Button, m_btnWorld), (Button, m_btnHome), (Button, m_btnGetTower),
            (Button, m_btnAlliance), (Button, m_btnMore), (Text, m_txtCost), (Image, m_imgMoney), (Text, m_txtLevel),
            (Node, m_imgWorld), (Node, m_imgHome), (Node, m_imgAlliance), (Node, m_imgMore), (Node, m_btnHomeRedPoint),
            (Node, m_btnMoreRedPoint), (Text, m_btnMoreRPLb))

    ui_common_bottom() : UIAbstract(WindowLayer::TDLayer1) {}
    const v_ui_common_bottom& GetView() const { return mView; }
    // Public because the battle screen calls it when it opens again.
    void ShowBuildTowerMenu();

private:
    void OnInitComponent() override;
    void OnOpen() override;
    void SelectButton(TDBottomBtnType selected);
    void WatchStatus();
    void ShowHomeStatus();
    void ColorPrice();
    void ShowUnreadMails(int32_t unread);
    void OnWorld();
    void OnHome();
    void OnGetTowerBtnClick();
    void OnAlliance();
    void OnMore();

    v_ui_common_bottom mView;
};

// Resources and gold. The game shows the main game's top bar in its place.
class ui_common_header : public UIAbstract {
public:
    ui_common_header();

private:
    TD_VIEW(v_ui_common_header, (Button, m_m_tuliaoNode), (Button, m_m_suliaoNode), (Button, m_m_dianchiNode),
            (Button, m_m_jinshuNode), (Text, m_tuliaoLb), (Text, m_suliaoLb), (Text, m_dianchiLb), (Text, m_jinshuLb))
    void OnInitComponent() override;
    void OnOpen() override;
    void OnClose() override;
    void ShowResource(Ptr<Button> bar, Ptr<Text> amount, EnumWorldResourceType type, EnumResItemType items);
    void CreateGoldItem();

    v_ui_common_header mView;
    // Held from OnOpen to OnClose, and null otherwise.
    Ref<UIView> mGold;
};

// The three skills that run for a while, the boss's box, and the stages' tutorials.
class battle_main_wnd : public UIAbstract {
public:
    battle_main_wnd() : UIAbstract(WindowLayer::TDLayer1) {}
    static void AddBar(Ptr<Node> bar);  // to the open window

private:
    TD_VIEW(v_battle_main_wnd, (Node, m_speed), (Node, m_gold), (Node, m_auto), (Node, m_eff_double_speed_click),
            (Node, m_move_remove), (Node, m_imgMask), (Button, m_btnGetAward), (Button, m_btnGetAward2))
    TD_VIEW(v_skill, (Button, m_btn), (Text, m_txtCooldown), (Text, m_txtActive), (Text, m_txtTime),
            (Slider, m_proCooldown))

    void OnInitComponent() override;
    void OnOpen() override;
    void OnDestroy() override;
    void ShowOpenFunctions();
    void RefreshSkillsAndHint();
    // Times are cut to whole seconds: 1500 ms left shows 1. At 900 ms the number is gone, and the
    // cooldown's takes its place.
    void UpdateSkill(EnumBattleSkillType type);
    // DoubleMoney gives the image money_busy or money_idle.
    void ShowSkillIcon(EnumBattleSkillType type, bool isBusy);
    void UpdateBackAreaHint();
    // The cooldown is set at the start of the run, not at its end.
    void StartSkill(EnumBattleSkillType type);
    void OnTipsDoubleSpeed(bool show);
    void ShowBattleAwardBox(const Vector3& pos);
    // Without a flight, call runs at once; otherwise the first cell takes it. A count of 35 sends
    // 3 cells, 5 sends 1 and 500 sends 10.
    void OnGainCoin(EnumWorldResourceType type, const Vector3& worldPos, int64_t count, const Callback<>& call);
    void ShowIdleGains();

    // BattleTutorials.cpp
    void OnGameStart();
    void AddTutorial(int32_t stage);
    bool IsLessonDue(int32_t stage) const;  // it has one, which he still needs
    void BeginLesson(int32_t stage);
    void TeachFirstTowers();
    void TeachMergingInTheRow();
    void TeachSecondSeat();
    void TeachMerging();
    void WelcomeToThirdMap();
    void LeadToDailyTasks();
    void AddGetTowerStep(int32_t guideId);

    v_battle_main_wnd mView;
    // The enum's values, timedSkills and the order of the nodes must agree.
    v_skill mSkills[3];                                  // by type
    int32_t mCooldownTime = 0, mAutoTowerTotalTime = 0;  // milliseconds
    // Opened in OnInitComponent and closed in OnDestroy, not with each opening.
    Ref<ui_common_bottom> mBottomBar;
};

}  // namespace TD
