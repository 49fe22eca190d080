// The elite stages: which he has won, their awards, and the choice of the next one.
#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "towerdefence/game/battle/EliteBattle.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/effects/ImageExtension.h"

namespace TD {
namespace {

constexpr int32_t eliteStagesInMap = 5;

// The server doesn't know elite stages. Of their awards it accepts only the food, which it is told together with the
// food that he got back for towers.
ItemCounts TakeEliteAward(const std::string& usual, const std::string& lucky) {
    // The chance of the better award comes from research, which counts only in normal battles. As no stage opens
    // research yet, it is 0.
    const bool isLucky = Random::Range(0.0f, 1.0f) <= KeJiBuffManager::GetDaojuDiaoLuo();
    // The award also depends on the saved stage number, so callers must mind whether they have
    // already moved it on.
    const std::string award =
        BattleAward::GetAwardString(isLucky ? lucky : usual, SaveManager::GetBattleData().m_EliteStage);
    // The text is a list of item+count pairs. "3+100|7+2|3+50" gives 150 of item 3 and 2 of item
    // 7: repeated items add up, entries with fewer than two numbers are skipped, and further
    // numbers in an entry are ignored.
    ItemCounts items;
    for (std::string_view entry : Split(award, '|'))
        if (const std::vector<int32_t> fields = ParseNumbers(entry, '+'); fields.size() >= 2)
            items[fields[0]] += fields[1];

    const int32_t food = items.Get(static_cast<int32_t>(EnumWorldResourceType::Food));
    // Only the food is booked here. The other items leave the function just in the returned
    // counts, for the award window.
    SaveManager::GetSaveData().RecycleCopperCount += food;
    MoneyManager::SetResChangeCountByType(EnumWorldResourceType::Food, food);
    return items;
}

// Elite stages come in maps of five. After the fifth its award must be claimed.
class elite_stage_select_wnd : public UIAbstract {
    TD_VIEW(v_elite_stage_select_wnd, (Button, m_btnElite), (Image, m_imgBigIcon), (Button, m_btnLastStage),
            (Node, m_imgAward), (Node, m_stage_array), (Node, m_loop_list))
    TD_VIEW(v_stage_button, (Node, m_imgLine), (Text, m_txtStage), (Node, m_imgCurr), (Button, m_btnStage),
            (Node, m_imgPass))
    TD_VIEW(v_ItemPrefab1, (Node, m_imgCur), (Text, m_txtName), (Image, m_ItemIcon), (Node, m_imgPass),
            (Node, m_imgLock))

    static Save_BattleData& Save() { return SaveManager::GetBattleData(); }
    static const t_elitelevelBeanHF& Row(int32_t stage) { return *t_elitelevelBeanHF::GetConfig(stage); }
    // Rows that don't fill a whole map are left out: 23 rows make 4 maps.
    static int32_t MapCount() { return static_cast<int32_t>(t_elitelevelBeanHF::GetKeys().size()) / eliteStagesInMap; }
    // Stages count from 1, hence the shift before and after the remainder: stage 5 is number 5 of
    // its map, and stage 6 is number 1 of the next.
    static int32_t NumberInMap(int32_t stage) { return (stage - 1) % eliteStagesInMap + 1; }
    // The field holds the time of the win in seconds while the award waits, and 0 once it is
    // claimed.
    static bool IsAwardPending() { return Save().m_LastEliteAward > 0; }
    // Winning stage 5 already moves the saved stage to 6. One is taken off while the award waits,
    // so the screen stays on the map whose chest is to be opened.
    static int32_t ShownStage() { return Save().m_EliteStage - (IsAwardPending() ? 1 : 0); }
    static int32_t MapStart() {  // after the last map: that one
        // Shown stage 5 gives (5 - 1) / 5 = 0 and so map start 1; stage 6 gives 6. With 4 maps,
        // stage 21 would give a fifth one, and the limit brings it back to 16.
        return std::min((ShownStage() - 1) / eliteStagesInMap, MapCount() - 1) * eliteStagesInMap + 1;
    }

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        // Read here because ShowStage later paints this same first item, perhaps in the dim
        // colour.
        mUsualColor = v_stage_button(mView.m_stage_array->Child(0)).m_txtStage->GetColor();
        OnClick(mView.m_btnLastStage, &elite_stage_select_wnd::ClaimAward);
        OnClick(mView.m_btnElite, [this] {  // "Map": to those of the normal stages
            // The parent is fetched while this window is still open, as it is needed after Close.
            const Ref<UIAbstract> frame = GetParentWindow();
            Close();
            frame->Close();
            UIManager::OpenWindow("stage_select_wnd");
        });
    }

    void OnOpen() override {
        // The parent has to be the backdrop, so this window must be opened through
        // full_window_wnd::OpenWith.
        Cast<full_window_wnd>(GetParentWindow())->SetBtnCloseUICall(&LeaveEliteMap);
        if (const auto award = UserData<ItemCounts>(0); !award.IsEmpty()) ShowAward(award);  // of the stage just won
        ShowProgress();
    }

    void ShowProgress() {
        const RefList<Node> stages = RenderAPI::UIArrayCopy(mView.m_stage_array, eliteStagesInMap);
        for (int32_t i = 0; i < eliteStagesInMap; ++i) ShowStage(stages[i], MapStart() + i);
        const RefList<Node> maps = RenderAPI::UIArrayCopy(mView.m_loop_list, MapCount());
        for (int32_t i = 0; i < MapCount(); ++i) ShowMap(v_ItemPrefab1(maps[i]), i * eliteStagesInMap + 1);
        SetImage(mView.m_imgBigIcon, Row(MapStart()).t_thumbnail);
        mView.m_imgAward->SetActive(IsAwardPending());
    }

    void ShowStage(Ptr<Node> item, int32_t stage) {
        const v_stage_button view(item);
        const bool isOpen = Row(stage).t_normal_stage < Save().m_MaxStage;
        // While an award waits, the saved stage is already in the next map, so all five stages
        // here are passed and none is current.
        const bool isPassed = isOpen && stage < Save().m_EliteStage, isCurrent = isOpen && stage == Save().m_EliteStage;
        view.m_txtStage->SetText(isPassed ? "" : std::to_string(NumberInMap(stage)));
        constexpr Color notYet{0.45f, 0.5f, 0.58f, 1};
        view.m_txtStage->SetColor(isCurrent ? mUsualColor : notYet);
        view.m_imgLine->SetActive(isPassed);
        view.m_imgPass->SetActive(isPassed);
        view.m_imgCurr->SetActive(isCurrent);
        view.m_btnStage->SetActive(isCurrent);
        OnClick(view.m_btnStage, [this, stage] { UIManager::OpenWindow("elite_stage_info_wnd", this, {stage}); });
        OnClick(item->Get<Button>(), [=] {
            if (!isPassed) ::UIManager::CreateToast(WhatOpens(stage));
        });
    }

    static std::string WhatOpens(int32_t stage) {
        using RenderAPI::GetTextByLanId;
        const int32_t toPass = Row(stage).t_normal_stage;  // it opens when he has won the one after this
        // "Win stage {1} in the {0} first."
        if (toPass >= Save().m_MaxStage)
            return GetTextByLanId(1900068, GetTextByLanId(t_mapBeanHF::GetConfig(toPass)->t_name), toPass + 1);
        return FinishFirst(GetTextByLanId(1900052, NumberInMap(stage - 1)));  // "Stage {0}"
    }
    // "Finish {0} first."
    static std::string FinishFirst(const std::string& what) { return RenderAPI::GetTextByLanId(1900069, what); }

    static void ShowMap(const v_ItemPrefab1& view, int32_t first) {
        using RenderAPI::GetTextByLanId;
        const t_elitelevelBeanHF& row = Row(first);
        // A waiting award holds the next map back. With the saved stage at 6 and stage 5 shown,
        // the map from 6 is ahead and the one from 1 isn't passed, as 5 < 1 + 5. Once the award is
        // claimed, 6 is shown: the first map is passed and the second becomes the current one,
        // unless its normal stage is still to be won.
        const bool isClosed = row.t_normal_stage >= Save().m_MaxStage, isAhead = ShownStage() < first;
        const bool isPassed = !isClosed && ShownStage() >= first + eliteStagesInMap;
        if (isClosed)
            view.m_txtName->SetText(WhatOpens(first));
        else if (isAhead)
            view.m_txtName->SetText(FinishFirst(GetTextByLanId(Row(first - eliteStagesInMap).t_name)));
        else
            view.m_txtName->SetText(GetTextByLanId(row.t_name));
        view.m_imgLock->SetActive(isClosed || isAhead);
        view.m_imgPass->SetActive(isPassed);
        view.m_imgCur->SetActive(!isClosed && !isAhead && !isPassed);
        SetImage(view.m_ItemIcon, row.t_thumbnail);
    }

    void ClaimAward() {
        if (!IsAwardPending())
            return RenderAPI::ShowTip(1900070);  // "A map's chest opens once, after its fifth stage."
        // Must be taken before the mark is cleared. With the saved stage at 6, MapStart gives 1
        // now but would give 6 afterwards, and the award would be that of the next map.
        const t_elitelevelBeanHF& row = Row(MapStart());
        Save().m_LastEliteAward = 0;
        // The cleared mark is stored before the award is given, so that a game closed in between
        // can't open the chest twice.
        Save().StoreEliteProgress();
        // A map's first stage has the map's award, too.
        ShowAward(TakeEliteAward(row.t_award, row.t_award_tech_2));
        mIsMapDone = true;
    }

    void ShowAward(const ItemCounts& award) { UIManager::OpenWindow("reward_wnd", this, {award}); }

    void OnChildClosed(Ptr<UIAbstract> child) override {
        // The award of a single stage, shown from OnOpen, uses the same window; the flag tells the
        // two apart. Until the map's award is closed the finished map stays in view, and then
        // ShowProgress moves on to the next one.
        if (child->GetWindowName() != "reward_wnd" || !std::exchange(mIsMapDone, false)) return;
        ShowProgress();
        RenderAPI::ShowTip(1900071);  // "This map is done. Well fought!"
    }

    v_elite_stage_select_wnd mView;
    Color mUsualColor;
    bool mIsMapDone = false;  // the map's award is being shown
};

// The monsters of an elite stage, and the towers against them.
class elite_stage_info_wnd : public VeiledWindow {
    TD_VIEW(v_elite_stage_info_wnd, (Button, m_btnClose), (Button, m_btnFight), (Node, m_tower_list),
            (Node, m_monster_list), (Text, m_txtFightNum))
    TD_VIEW(v_MonsterPrefab, (Text, m_txtName), (Image, m_ItemIcon))
    TD_VIEW(v_TowerPrefab, (Text, m_txtLevel), (Text, m_txtName), (Image, m_ItemIcon), (Image, m_ItemIconBg))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_btnClose, [this] { Close(); });
        OnClick(mView.m_btnFight, &elite_stage_info_wnd::Fight);
    }

    void OnOpen() override {
        const t_elitelevelBeanHF& stage = *t_elitelevelBeanHF::GetConfig(UserData<int32_t>(0));
        ShowInCopies(mView.m_monster_list, Split(stage.t_spaw_monster, '|'), &elite_stage_info_wnd::ShowWave);
        ShowInCopies(mView.m_tower_list, EliteBattle::ParseTowers(stage.t_use_towers),
                     &elite_stage_info_wnd::ShowTower);
        const int32_t left = SaveManager::GetBattleData().m_EliteCount;
        mView.m_txtFightNum->SetText(std::to_string(left));
        // Grey is only a look: the button still takes presses, and Fight answers them with a tip.
        ImageExtension::SetGrayForUI(mView.m_btnFight->GetNode(), left < 1);  // a press says so
    }

    static void ShowWave(Ptr<Node> item, std::string_view wave) {
        const v_MonsterPrefab view(item);
        const t_monsterBeanHF& monster = *t_monsterBeanHF::GetConfig(SpawData::Parse(wave).m_MonsterCfgId);
        RenderAPI::SetTextLan(view.m_txtName, monster.t_name);
        SetImage(view.m_ItemIcon, monster.t_res_icon);
    }

    static void ShowTower(Ptr<Node> item, const Save_TowerSceneInfo& info) {
        const v_TowerPrefab view(item);
        const t_towerBeanHF& tower = *t_towerBeanHF::GetConfig(info.m_CfgId);
        RenderAPI::SetTextLan(view.m_txtName, tower.t_name);
        SetImage(view.m_ItemIcon, tower.t_icon);
        // The background is chosen by quality: a tower of quality 3 gets "q3".
        SetImage(view.m_ItemIconBg, Format("q{0}", tower.t_quality));
        view.m_txtLevel->SetText(std::to_string(info.m_EliteStar));
    }

    void Fight() {
        if (StaysForVictory()) return CloseAll();
        Save_BattleData& save = SaveManager::GetBattleData();
        // Tested before the won stage is left, so a refusal changes nothing.
        if (save.m_EliteCount < 1) return RenderAPI::ShowTip(1900067);  // "You have no attempts left."
        LeaveWonStage();
        // The attempt is spent at the start of the fight, before its outcome is known.
        --save.m_EliteCount;
        save.m_EliteStage = UserData<int32_t>(0);
        loading_wnd::OpenLoading({GameLogic::s_ProcScene(), &CGamePro_Scene::GameChangeMap_Elite});
        CloseAll();
    }
    void CloseAll() {
        // Closing just this window would leave the backdrop open and the battle paused, since it
        // is the backdrop's OnClose that resumes it. Without a backdrop the window closes itself.
        if (const Ptr<UIAbstract> backdrop = GetRootParentWindow()) return backdrop->Close();
        Close();
    }

    v_elite_stage_info_wnd mView;
};

}  // namespace

std::vector<WindowClass> EliteWindows() { return {TD_WINDOW(elite_stage_select_wnd), TD_WINDOW(elite_stage_info_wnd)}; }

ItemCounts WinEliteStage() {
    Save_BattleData& save = SaveManager::GetBattleData();
    const t_elitelevelBeanHF& won = *t_elitelevelBeanHF::GetConfig(save.m_EliteStage);
    // Comes before the stage number is raised, as TakeEliteAward reads it from the save.
    const ItemCounts award = TakeEliteAward(won.t_award, won.t_award_tech_1);
    // Stages 5, 10, 15 and so on end a map. The time in seconds is above 0, which is what
    // IsAwardPending looks for.
    if (save.m_EliteStage % eliteStagesInMap == 0) save.m_LastEliteAward = Clock::UtcMs() / 1000;
    ++save.m_EliteStage;
    RenderAPI::GRenderEvent().OnMaxEliteStageChange.Invoke(save.m_EliteStage);
    // Stored once both the mark and the number are set, as ShownStage works out the map from the
    // two together. A raised number without its mark would skip the chest.
    save.StoreEliteProgress();
    return award;
}

}  // namespace TD
