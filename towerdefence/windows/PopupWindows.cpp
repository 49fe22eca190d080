// Windows that open over the battle; most of them pause it.
#include "engine/data/Settings.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {
namespace {

constexpr int32_t newAreaSound = 33, newTowerSound = 34;

// The battle waits while it is open.
class PausingPopup : public VeiledWindow {
protected:
    // Derived windows call this when they open, and OnClose below is its counterpart. A window
    // with its own OnClose has to end in PausingPopup::OnClose, or else the battle stays paused.
    void PauseBattle() {
        DropTowerInHand();
        BattleManager::Pause();
    }
    void OnClose() override { BattleManager::Play(); }
};

// A new seat, which flies to its place.
class new_area_unlock_wnd : public PausingPopup {
    TD_VIEW(v_new_area_unlock_wnd, (Button, m_btnOk), (Node, m_icon), (Node, m_other))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        // The icon's place in the layout is read once, before any flight has moved it, so that
        // each opening can start from there.
        mIconPlace = mView.m_icon->AnchoredPosition();
        OnClick(mView.m_btnOk, &new_area_unlock_wnd::OnFly);
        HideAtHome();
    }

    void OnOpen() override {
        PauseBattle();
        // Entry 1 of the user data is the id of the area. Entry 0 is the callback that OnArrived
        // runs.
        mArea = BattleManager::GetBattle()->GetPlacementManager()->GetPlacementArea(UserData<int32_t>(1));
        mView.m_other->SetActive(true);
        // Undoes the move of an earlier flight, which leaves the icon where the seat was.
        mView.m_icon->SetAnchoredPosition(mIconPlace);
        PopIn(mView.m_icon);
        AudioManager::GetInstance().Play2D(newAreaSound);
    }

    void OnFly() {
        constexpr double flight = 0.6;
        mView.m_other->SetActive(false);
        // Without an area there is no place to fly to. The end is then reached at once, so the
        // callback still runs and the window still closes.
        if (!mArea) return OnArrived();
        // Both tweens last equally long, so the icon reaches its smaller size as it lands. Only
        // the move has a completion handler, so one flight leads to one OnArrived.
        Tween::Scale(mView.m_icon, Vector3::One * 0.6f, flight);
        // The seat lies in the world and the icon in the UI, so the seat's position is converted
        // through the towers' camera into a point relative to Content().
        Tween::MoveLocal(mView.m_icon, Tool::WorldToUGUIPoint(Content(), mArea->Position(), TowerMover::GetCamera()),
                         flight)
            ->OnComplete({this, &new_area_unlock_wnd::OnArrived});
    }

    void OnArrived() {
        if (mArea) {
            // The area becomes active only now that the icon has landed. The flag is set before
            // UpdateAreaState gets the area, so the update already finds it active.
            mArea->m_Active = true;
            BattleManager::GetBattle()->GetPlacementManager()->UpdateAreaState(mArea);
        }
        // Runs before Close, and so before OnClose lets the battle go on.
        UserData<Callback<>>(0)();
        Close();
    }

    v_new_area_unlock_wnd mView;
    Ref<PlacementArea> mArea;
    Vector2 mIconPlace;
};

// A new kind of tower. Of several, each opens the next.
class new_tower_unlock_wnd : public PausingPopup {
    TD_VIEW(v_new_tower_unlock_wnd, (Button, m_btnOk), (Image, m_imgIcon), (Text, m_txtName), (Text, m_msg))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        SetWindowCacheTime(0);  // keeping it would be of little use: the next one opens before it has closed
        OnClick(mView.m_btnOk, [this] { Close(); });
        HideAtHome();
    }

    void OnOpen() override { Show(); }

    // Once he has read, for example, the rewards of the stage, and has put down the tower that he is dragging.
    void Show() {
        // There are two reasons to wait, and they are kept apart because only a drag also holds
        // back the pause below.
        const bool isDragging = TowerMover::HoldsTower(), waits = isDragging || ::UIManager::IsShowingPopupView();
        // While it waits, the window is hidden and not closed. Each look sets this anew, so the
        // first look that needn't wait makes it visible.
        GetWindowObj()->SetActive(!waits);
        // PauseBattle would drop the tower in hand, so the battle runs on until the drag ends. If
        // only another popup is in the way, the battle is paused already although this window is
        // still hidden.
        if (!isDragging) PauseBattle();
        if (waits) return After(LookAgainMs, &new_tower_unlock_wnd::Show);
        const t_towerBeanHF& tower = *t_towerBeanHF::GetConfig(UserData<int32_t>(0));
        SetImage(mView.m_imgIcon, tower.t_icon);
        RenderAPI::SetTextLan(mView.m_txtName, tower.t_name);
        RenderAPI::SetTextLan(mView.m_msg, tower.t_des);
        PopIn(mView.m_imgIcon->GetNode());
        AudioManager::GetInstance().Play2D(newTowerSound);
    }

    void OnClose() override {
        // Entry 1 of the user data opens the window of the next tower. The battle then stays
        // paused for that one. Of three towers, for example, the first two windows call next, and
        // the third, which has none, resumes the battle.
        const auto next = UserData<Callback<>>(1);
        if (next) return next();
        PausingPopup::OnClose();
    }

    v_new_tower_unlock_wnd mView;
};

// One line of the settings: the key it is stored under, the id of its text and what a change does.
// The functions capture nothing, so plain pointers do and the table can be constexpr.
struct SettingSwitch {
    const char* key;
    int32_t label;
    void (*apply)(bool on);

    // A key that was never stored counts as on. Of the stored values only 1 does.
    bool IsOn() const { return Settings::GetInt(key, 1) == 1; }
};

// "Music", "Sounds", "Vertical sync", "Damage numbers"
constexpr SettingSwitch settingSwitches[] = {
    {"music_enable", 1900054, [](bool on) { AudioManager::GetInstance().SetBackgroundVolume(on ? 100 : 0); }},
    {"audio_enable", 1900055,
     [](bool on) {
         // One switch governs two volumes, that of the 3D sounds and that of the UI.
         AudioManager::GetInstance().SetSound3dVolume(on ? 100 : 0);
         AudioManager::GetInstance().SetUIVolume(on ? 100 : 0);
     }},
    // "Vertical sync is on.", "...off.": it only says so, as our frame rate is fixed.
    {"vsync_enable", 1900056, [](bool on) { RenderAPI::ShowTip(on ? 1900058 : 1900059); }},
    {"hurt_enable", 1900057, [](bool on) { DamageCal::Get().m_ShowHurtNumber = on; }},
};

// Only battle_more_wnd opens it, which no button opens. The volumes that it sets last until the next start, which takes
// the city's (GameLogic.cpp), whatever its switches then show.
class setting_wnd : public PausingPopup {
    TD_VIEW(v_setting_wnd, (Button, m_btnClose), (Node, m_layout))
    TD_VIEW(v_setting_line, (Button, m_btn), (Node, m_toggle0), (Node, m_toggle1), (Text, m_luitext_1))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_btnClose, [this] { Close(); });
    }

    void OnOpen() override {
        PauseBattle();
        // Makes one copy of the line for each entry of the table, so a new entry there needs no
        // change here.
        const RefList<Node> items = RenderAPI::UIArrayCopy(mView.m_layout, std::size(settingSwitches));
        for (size_t i = 0; i < items.size(); ++i) ShowSetting(items[i], settingSwitches[i]);
    }

    void ShowSetting(Ptr<Node> item, const SettingSwitch& setting) {
        const v_setting_line line(item);
        RenderAPI::SetTextLan(line.m_luitext_1, setting.label);
        // Stores the value just read, so a key without a value gets its default of 1. As apply
        // isn't called, opening the window changes no volume and shows no tip.
        SetEnable(item, setting, setting.IsOn());
        // The reference stays valid after this method returns because the setting is an element of
        // a static table. The node is captured by value.
        OnClick(line.m_btn, [item, &setting] {
            // Stores the opposite value first, so the next line's IsOn reads the new state. From
            // 1, for example, it stores 0 and then calls apply(false).
            SetEnable(item, setting, !setting.IsOn());
            setting.apply(setting.IsOn());
        });
    }

    static void SetEnable(Ptr<Node> item, const SettingSwitch& setting, bool enable) {
        Settings::SetInt(setting.key, enable);
        const v_setting_line line(item);
        // Exactly one of the two nodes is visible, so both are set each time.
        line.m_toggle0->SetActive(!enable);
        line.m_toggle1->SetActive(enable);
    }

    v_setting_wnd mView;
};

// The world skills, of which one is active.
class world_skill_wnd : public PausingPopup {
    TD_VIEW(v_world_skill_wnd, (Node, m_Content), (Button, m_btnClose))
    TD_VIEW(v_skill, (Image, m_skill_icon), (Text, m_skill_name), (Text, m_skill_level), (Text, m_skill_desc),
            (Text, m_skill_eff1), (Text, m_skill_eff2), (Slider, m_skill_progress), (Text, m_skill_count),
            (Node, m_skill_up), (Button, m_btnChoose))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_btnClose, [this] { Close(); });
        HideAtHome();
    }

    void OnOpen() override {
        UpdateList();
        PauseBattle();
    }

    void UpdateList() {
        // A copy, so dropping the unknown skills below leaves the saved ones as they are.
        std::vector<Save_WorldSkillData> skills = SaveManager::GetBattleData().m_WorldSkillDic.Values();
        // Live servers may tell of skills that our table doesn't have.
        std::erase_if(skills, [](const auto& skill) { return !t_skillBeanHF::GetConfig(skill.m_CfgId); });
        ShowInCopies(mView.m_Content, skills, [this](const Ref<Node>& item, const Save_WorldSkillData& skill) {
            ShowSkill(v_skill(item), skill);
        });
    }

    // Relies on UpdateList having dropped the skills without a row, as it uses the row without a
    // test.
    void ShowSkill(const v_skill& view, const Save_WorldSkillData& skill) {
        const t_skillBeanHF& row = *t_skillBeanHF::GetConfig(skill.m_CfgId);
        // GetHurt counts in hundredths of a percent: 15000 is shown as 150%.
        const auto damageAt = [&](int32_t level) {
            return Format("{0}%", WorldSkill::GetHurt(skill.m_CfgId, level) / 100);
        };
        const bool canRise = skill.m_Level < row.t_max_level;
        // At the highest level the count is shown as full, whatever was saved. With 20 uses needed
        // and 3 made, the line reads 3/20 below that level and 20/20 at it.
        const int32_t uses = canRise ? skill.m_UseCount : row.t_use_count;

        SetImage(view.m_skill_icon, row.t_skill_icon);
        RenderAPI::SetTextLan(view.m_skill_name, row.t_skill_name);
        RenderAPI::SetTextLan(view.m_skill_desc, row.t_desc);
        view.m_skill_level->SetText(Format("LV.{0}", skill.m_Level));
        view.m_skill_eff1->SetText(damageAt(skill.m_Level));
        // "Highest"
        view.m_skill_eff2->SetText(canRise ? damageAt(skill.m_Level + 1) : RenderAPI::GetTextByLanId(1900053));
        // The cast keeps the fraction, so 3 of 20 gives 0.15 and not 0. The lower limit of 1
        // avoids a division by zero for a row that needs no uses.
        view.m_skill_progress->SetValue(static_cast<double>(uses) / std::max(row.t_use_count, 1));
        view.m_skill_count->SetText(Format("{0}/{1}", uses, row.t_use_count));
        view.m_skill_up->SetActive(canRise);
        // The active skill has no button, so it can't be chosen again.
        view.m_btnChoose->SetActive(skill.m_CfgId != SaveManager::GetBattleData().m_WorldSkillActiveId);
        // The id is copied because the skill belongs to the local list in UpdateList, which is
        // gone by the time of a click.
        OnClick(view.m_btnChoose, [this, id = skill.m_CfgId] {
            // The skill is changed first, so both the rebuilt list and the listeners come after
            // the change.
            BattleManager::GetBattle()->GetWorldSkill()->SetCurrentSkill(id);
            UpdateList();
            GameLogic::s_Dispatcher().OnChangeWorldSkill.Invoke();
        });
    }

    v_world_skill_wnd mView;
};

// Nothing opens it.
class monster_info_wnd : public VeiledWindow {
    TD_VIEW(v_monster_info_wnd, (Button, m_close_btn), (Text, m_ziyu_text), (Text, m_desc), (Text, m_speed),
            (Text, m_shape), (Text, m_hp), (Image, m_monster_icon), (Text, m_name), (Node, m_boss_icon))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_close_btn, [this] { Close(); });
    }

    void OnOpen() override {
        Ptr<const t_monsterBeanHF> monster = t_monsterBeanHF::GetConfig(UserData<int32_t>(0));
        // For an unknown id the window stays open, but none of its controls are filled.
        if (!monster) return;
        RenderAPI::SetTextLan(mView.m_name, monster->t_name);
        RenderAPI::SetTextLan(mView.m_shape, monster->t_shape_text);
        RenderAPI::SetTextLan(mView.m_hp, monster->t_blood_text);
        RenderAPI::SetTextLan(mView.m_desc, monster->t_describe_text);
        mView.m_speed->SetText(std::to_string(monster->t_move_speed));
        mView.m_ziyu_text->SetText(monster->t_vlog_text);
        SetImage(mView.m_monster_icon, monster->t_res_drawing);
        // The table holds the type as a number, so it is cast before the comparison.
        mView.m_boss_icon->SetActive(static_cast<MonsterType>(monster->t_monster_type) == MonsterType::Boss);
    }

    v_monster_info_wnd mView;
};

// Counts of items, by their ids.
class reward_wnd : public VeiledWindow {
    TD_VIEW(v_reward_wnd, (Button, m_mask), (Node, m_cellbg))
    TD_VIEW(v_itemcell, (Text, m_itemcount), (Image, m_itemicon), (Text, m_itemname))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_mask, [this] { Close(); });
    }

    void OnOpen() override {
        // The guide is on its way to the second map.
        const GuideManager& guide = GuideManager::GetInstance();
        // Both conditions must hold. The window then closes before the counts are read or any cell
        // is made.
        if (guide.IsGuideIdInGroup(GuideId::OpenTheMap) && guide.GetLastGuideId() == GuideId::RewardOnTheWay)
            return Close();
        const auto counts = UserData<ItemCounts>(0);
        ShowInCopies(mView.m_cellbg, counts.Keys(), [&](const Ref<Node>& cell, int32_t itemId) {
            ShowItem(v_itemcell(cell), itemId, counts.Get(itemId));
        });
    }

    static void ShowItem(const v_itemcell& cell, int32_t itemId, int32_t itemCount) {
        Ptr<const t_itemBeanHF> item = t_itemBeanHF::GetConfig(itemId);
        if (!item) return;
        SetImage(cell.m_itemicon, item->t_icon);
        cell.m_itemcount->SetText(Format("X{0}", itemCount));
        RenderAPI::SetTextLan(cell.m_itemname, item->t_name);
    }

    v_reward_wnd mView;
};

}  // namespace

// The classes above are local to this file, so this list is how they get out of it. PausingPopup
// isn't in it, being only a base.
std::vector<WindowClass> PopupWindows() {
    return {TD_WINDOW(new_area_unlock_wnd), TD_WINDOW(new_tower_unlock_wnd), TD_WINDOW(setting_wnd),
            TD_WINDOW(world_skill_wnd),     TD_WINDOW(monster_info_wnd),     TD_WINDOW(reward_wnd)};
}

}  // namespace TD
