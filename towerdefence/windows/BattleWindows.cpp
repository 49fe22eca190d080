// Windows over a running battle, apart from its main screen.
#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PressMemory.h"
#include "net/NetSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/windows/BattleScreen.h"
#include "towerdefence/windows/RedPointManager.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/alerts/ToastOf.h"

namespace TD {
namespace {

// The world skill and the events.
class battle_right_wnd : public UIAbstract {
public:
    battle_right_wnd() : UIAbstract(WindowLayer::TDLayer1) {}

private:
    TD_VIEW(v_battle_right_wnd, (Button, m_btnSkill), (Image, m_skill_icon), (Image, m_skill_fill),
            (Text, m_skill_fill_num), (Button, m_btnMore), (Node, m_red))

    static Ptr<WorldSkill> Skill() {
        // Counts the world skill as present only when a battle runs and a skill is chosen in it.
        // One test of Skill() therefore covers GetCurrentSkill() too, which the methods below
        // dereference without a test of its own.
        Ptr<IBattle> battle = BattleManager::GetBattle();
        return battle && battle->GetWorldSkill()->GetCurrentSkill() ? battle->GetWorldSkill() : nullptr;
    }
    static bool HasEvents() {
        Ptr<ActivitySystem> events = Systems().Activity();
        return events && !events->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::Activity).empty();
    }
    // Like the icon on the main screen.
    static void UpdateEventsDot() {
        // The value is written even when there is no event system or no event has news, so a dot
        // lit earlier goes out again.
        const Ptr<ActivitySystem> events = Systems().Activity();
        const auto hasNews = [](const Ref<ActivityInfo>& event) { return event->Bulb.Value(); };
        RedPointManager::GetInstance().SetRedPointValue(
            "/battle_right/events",
            events && std::ranges::any_of(
                          events->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::Activity), hasNews));
    }

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_btnSkill, &battle_right_wnd::OnSkill);
        OnClick(mView.m_btnMore, &battle_right_wnd::OnClickMoreBtn);
        HideAtHome();
    }

    void OnOpen() override {
        // The charge is polled, as the window listens to no event for its growth. The two
        // listeners report later changes, so the direct calls below them draw the state at
        // opening.
        Every(500, &battle_right_wnd::ShowCharge);
        Listen(GameLogic::s_Dispatcher().OnChangeWorldSkill, {this, &battle_right_wnd::ShowSkill});
        Listen(GameLogic::s_Dispatcher().OnFuncOpen, {this, &battle_right_wnd::OnFunctionOpened});
        ShowSkill();
        ShowSkillButton();
        RegisterRedPoint("/battle_right", mView.m_red);
        Every(1000, &battle_right_wnd::UpdateEventsDot);
        UpdateEventsDot();
        mView.m_btnMore->SetActive(HasEvents());
    }

    void ShowSkill() {
        // Without a skill the old icon stays, and ShowCharge returns early on its own.
        if (Ptr<WorldSkill> skill = Skill())
            SetImage(mView.m_skill_icon, t_skillBeanHF::GetConfig(skill->GetCurrentSkill()->m_CfgId)->t_skill_icon);
        ShowCharge();
    }

    void ShowCharge() {
        if (!Skill()) return;
        const Save_WorldSkillData& skill = *Skill()->GetCurrentSkill();
        const int64_t need = WorldSkill::GetCharge(skill.m_CfgId);
        // A charge that has reached the need counts as full before anything is divided, so a need
        // of 0 with a charge of 0 shows 100% instead of dividing by zero.
        const bool isCharging = skill.m_TotalCharge < need;
        mView.m_skill_fill->SetFillAmount(
            isCharging ? static_cast<float>(skill.m_TotalCharge) / static_cast<float>(need) : 1);
        // The product comes before the integer division, as 75 / 300 alone would give 0. A charge
        // of 75 out of 300 shows 25% and a quarter of the fill. The division rounds down, so 299
        // of 300 shows 99%, and 100% appears only when the skill is full.
        mView.m_skill_fill_num->SetText(Format("{0}%", isCharging ? skill.m_TotalCharge * 100 / need : 100));
    }

    void OnSkill() {
        // A press on a skill that isn't ready, or with none chosen, leads to the window of the
        // world skills and spends nothing.
        if (!Skill() || !Skill()->IsCanUseSkill()) {
            UIManager::OpenWindow("world_skill_wnd");
            return;
        }
        // "There are no monsters on the road now." Its strikes end with the fight.
        if (!BattleManager::GetBattle()->IsStarted()) return ToastOf("td_no_monsters");
        // UseSkill runs while the arguments are built, so the skill is spent before its picture
        // opens. It returns a config id, whose effect name the picture's window reads as its user
        // data 0.
        UIManager::OpenWindow("battle_skill_eff_wnd", nullptr,
                              {t_skillBeanHF::GetConfig(Skill()->UseSkill())->t_effect_abname});
        ShowCharge();
        // Fetched after the use, so the log gets the record as it stands then. Skill 12 of level 3
        // with a use count of 5 is sent as "12|3|5".
        const Save_WorldSkillData& used = *Skill()->GetCurrentSkill();
        Systems().Net()->SendClientLogToGmCommand(TDTrackConstKey::ReleaseTDSkills,
                                                  Format("{0}|{1}|{2}", used.m_CfgId, used.m_Level, used.m_UseCount));
    }

    void OnClickMoreBtn() {
        // The exchange swallows a single press: the one that came with the guide's tap and has
        // already led to the sign-in page. It clears the flag, so the next press opens the events
        // as usual.
        if (!std::exchange(mHasGuideOpenedEvents, false))
            Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Activity);
    }

    void ShowSkillButton() {
        // Elite battles don't offer the skill. The test is repeated in OnFunctionOpened, as the
        // skill can be opened while this window is already on the screen.
        mView.m_btnSkill->SetActive(func_open_wnd::IsOpenFunc(FuncId::WorldSkill) && BattleManager::IsNormal());
    }

    void OnFunctionOpened(int32_t id) {
        // The button is renewed first, because the lesson that may begin below ends up pointing at
        // it.
        ShowSkillButton();
        if (static_cast<FuncId>(id) == FuncId::SignIn && HasEvents()) GuideToSignIn();
        if (static_cast<FuncId>(id) == FuncId::WorldSkill &&
            GuideManager::GetInstance().IsGuideIdInGroup(GuideId::UseWorldSkill))
            AwaitMonster();
    }

    // Waits for a visible monster, as the skill would have no visible effect on an empty road.
    void AwaitMonster() {
        constexpr float underTheTopBar = 0.9f;
        // Places are fractions of the view. A monster at (0.5, 0.95) is still behind the top bar
        // and doesn't count, while one at (0.5, 0.8) does.
        const auto isInView = [](const Ref<Monster>& monster) {
            const Vector3 place = TowerMover::GetCamera()->WorldToViewport(monster->GetPosition());
            return place.x > 0 && place.x < 1 && place.y < underTheTopBar;
        };
        // Each check arms at most one next call, so the polling ends by itself once a monster is
        // seen. The extra second lets it walk further into view; GuideToSkill checks again, as it
        // may have died by then.
        if (std::ranges::any_of(Monster::GetMonsters(), isInView))
            After(1000, &battle_right_wnd::GuideToSkill);
        else
            After(100, &battle_right_wnd::AwaitMonster);
    }

    void GuideToSignIn() {
        // The setup below borrows this callback by reference, so it has to run before the method
        // returns.
        const Callback<> finish(this, [this] {
            // Raised before the jump. Without it OnClickMoreBtn would also open the default view
            // of the events for the same tap.
            mHasGuideOpenedEvents = true;
            ActivityJumper(EnumActivityEventType::kEventType7DaysSigninReward, SceneType::TDBattle).Goto();
            // The step has paused the battle, and nothing else in this callback resumes it.
            BattleManager::Play();
        });
        PauseForStep(GuideId::PointAtButton, [&](GuideStep& step) {
            step.DescVisible = false;
            step.m_Target0 = mView.m_btnMore->GetNode();
            step.StepFinishCall = finish;
        });
    }

    void GuideToSkill() {
        // This runs a second after AwaitMonster saw a monster, so the battle or its skill may be
        // gone.
        if (!Skill()) return;
        // He has found it by himself.
        if (Skill()->GetCurrentSkill()->m_UseCount > 0) return GuideManager::GetInstance().JumpGroup();
        // The use count is tested before this, as someone who already knows the skill would
        // otherwise be kept waiting for the next monster just to end the lesson.
        if (Monster::GetMonsters().empty()) return AwaitMonster();  // his towers were faster
        Skill()->GuideUse();
        // Draws the state after GuideUse at once rather than at the next half-second tick, so that
        // the button looks right when the guide points at it.
        ShowCharge();
        PauseForStep(GuideId::UseWorldSkill, [this](GuideStep& step) {
            step.m_Target0 = mView.m_btnSkill->GetNode();
            step.StepFinishCall = [] { BattleManager::Play(); };
        });
    }

    v_battle_right_wnd mView;
    bool mHasGuideOpenedEvents = false;  // by the tap that also presses the button for them
};

// A menu that no button opens, and of which only the settings lead anywhere.
class battle_more_wnd : public VeiledWindow {
    TD_VIEW(v_battle_more_wnd, (Button, m_mask_image), (Button, m_set_btn), (Button, m_sign_btn), (Button, m_dialy_btn),
            (Button, m_collect_btn), (Button, m_rank_btn), (Button, m_shop_btn), (Node, m_dialy_red),
            (Node, m_sign_red), (Node, m_shop_red))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_mask_image, [this] { Close(); });
        OnClick(mView.m_set_btn, [] { UIManager::OpenWindow("setting_wnd"); });
        for (const Ref<Button>& other :
             {mView.m_sign_btn, mView.m_dialy_btn, mView.m_collect_btn, mView.m_rank_btn, mView.m_shop_btn})
            OnClick(other, [] {});  // only its sound
    }

    void OnOpen() override {
        // Each entry ties a button to a point in the guide. The group is the step divided by 100:
        // for 1400 the test is for group 14, and the step added is 1401. The shop has two entries
        // because two groups, 5 and 6, lead to it; setting its visibility twice gives the same
        // result.
        const struct {
            FuncId function;
            Ref<Button> button;
            int32_t stepBefore;  // the guide's last one before it points at the button
        } entries[] = {{FuncId::SignIn, mView.m_sign_btn, 900},
                       {FuncId::DailyTasks, mView.m_dialy_btn, 1400},
                       {FuncId::Shop, mView.m_shop_btn, 501},
                       {FuncId::Shop, mView.m_shop_btn, 601}};
        for (const auto& entry : entries) {
            // The guide must not point at a hidden button, so a closed function gets no step even
            // when the guide has come to it.
            const bool isOpen = func_open_wnd::IsOpenFunc(entry.function);
            entry.button->SetActive(isOpen);
            if (isOpen && GuideManager::GetInstance().IsGroup(entry.stepBefore / 100, entry.stepBefore))
                PauseForStep(entry.stepBefore + 1, PointAt(entry.button), /*update=*/true);
        }
        // Only tests light these dots.
        RegisterRedPoint("/battle_right/dialy", mView.m_dialy_red);
        RegisterRedPoint("/battle_right/sign", mView.m_sign_red);
        RegisterRedPoint("/battle_right/shop", mView.m_shop_red);
    }

    v_battle_more_wnd mView;
};

// A world skill's picture: each of its parts crosses the screen, one a little after the other.
class battle_skill_eff_wnd : public UIAbstract {
public:
    battle_skill_eff_wnd() : UIAbstract(WindowLayer::HUD) {}

private:
    void OnInitComponent() override {
        // OnOpen clones a picture into the slot and nothing here removes it. A window kept for
        // reuse would gather one more with each use.
        SetWindowCacheTime(0);
        HideAtHome();
    }

    void OnOpen() override {
        // Set before the effect is loaded, so the window also closes when the load fails. The last
        // of n parts arrives after 1.4 + 0.1 * (n - 1) seconds, so 2.5 seconds are enough for 12
        // parts.
        After(2500, [this] { Close(); });
        const Ref<Template> effect = ABLoader::LoadTemplate(UserData<std::string>(0));
        if (!effect) return;
        const Ref<Node> picture = effect->Clone(Content()->Find("m_ui_skill_slot"));
        picture->SetLayerDeep(Content()->Layer());
        constexpr double crossing = 1.4, between = 0.1;  // seconds
        double delay = 0;
        for (const Ref<Node>& part : picture->Find("Parts")->Children()) {
            // Each part ends at its start mirrored about the anchor: one placed at y = -600 stops
            // at 600. The template's layout thus sets both the direction and the length of the
            // way. Parts with longer ways move faster, as the time is the same.
            Tween::MoveAnchoredAxis(part, /*axis=*/1, -part->AnchoredPosition().y, crossing)
                ->SetEase(Ease::Linear)
                ->SetDelay(delay);
            delay += between;
        }
    }
};

// A tower's level.
class tower_hud_wnd : public UIAbstract {
public:
    tower_hud_wnd() : UIAbstract(WindowLayer::HUD) {}

private:
    TD_VIEW(v_tower_hud_wnd, (Node, tower), (Text, m_txtLevel), (Node, m_txtLevelLimit))

    bool TakesTouches() const override { return false; }
    void OnInitComponent() override { mView.InitComponent(GetWindowObj()); }

    void OnOpen() override {
        // Set before the listeners are added, as each handler compares the id it gets with this
        // one.
        mTowerId = UserData<int32_t>(0);
        Ptr<Tower> tower = Tower::GetTower(mTowerId);
        if (!tower) return Close();  // it went while this loaded

        // These events are sent for every tower, and each tower has its own window, so the
        // handlers drop what concerns another id.
        RenderEvent& events = RenderAPI::GRenderEvent();
        Listen(events.OnHudPositon, {this, &tower_hud_wnd::OnHudPosition});
        Listen(events.OnHudLevel, {this, &tower_hud_wnd::OnHudLevel});
        Listen(events.OnShowTowerLevel, {this, &tower_hud_wnd::OnShowTowerLevel});
        Listen(events.OnShowTowerLevelLimit, {this, &tower_hud_wnd::OnShowTowerLevelLimit});
        Listen(events.OnTowerDestroy, {this, &tower_hud_wnd::OnTowerDestroy});
        mView.m_txtLevelLimit->SetActive(false);
        // The handlers are called directly for the state at opening, since the events tell only of
        // later changes. User data 1 is the place of the tower when the window was asked for.
        OnHudPosition(mTowerId, UserData<Vector3>(1));
        OnHudLevel(mTowerId, tower->IsSpecialTower() ? -1 : tower->GetLevel());
    }

    void OnHudPosition(int32_t id, const Vector3& place) {
        if (id == mTowerId) PlaceOver(mView.tower, place);
    }
    void OnHudLevel(int32_t id, int32_t level) {
        if (id != mTowerId) return;
        mView.m_txtLevel->SetText(level == -1 ? "??" : std::to_string(level));
        // Runs for the first level as well, as OnOpen goes through this handler, so the label pops
        // in when it appears and at each level reported later.
        PopIn(mView.tower);
    }
    void OnShowTowerLevel(Ptr<Tower> tower, bool show) {
        // Unlike the other events this one brings the tower itself, which must not be null.
        if (tower->GetId() == mTowerId) mView.tower->SetActive(show);
    }
    void OnShowTowerLevelLimit(int32_t id, bool show) {
        if (id == mTowerId) mView.m_txtLevelLimit->SetActive(show);
    }
    void OnTowerDestroy(int32_t id) {
        if (id == mTowerId) Close();
    }

    v_tower_hud_wnd mView;
    int32_t mTowerId = NoId;
};

}  // namespace

// The classes defined above are in an unnamed namespace, so this list is how the rest of the
// program gets at them. Windows are asked for by text, as OnSkill does with
// "battle_skill_eff_wnd", so such strings have to follow a renamed class.
std::vector<WindowClass> BattleWindows() {
    return {TD_WINDOW(battle_main_wnd),  TD_WINDOW(ui_common_bottom), TD_WINDOW(ui_common_header),
            TD_WINDOW(battle_right_wnd), TD_WINDOW(battle_more_wnd),  TD_WINDOW(battle_skill_eff_wnd),
            TD_WINDOW(tower_hud_wnd)};
}

}  // namespace TD
