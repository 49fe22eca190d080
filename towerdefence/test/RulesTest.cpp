/*
 * Checks rules that need no walk through the game: how table text becomes cells and numbers,
 * whether the tables' references lead anywhere, how progress copes with stages past the end, and
 * how counters and the guide's mask behave. The static managers and tables are called directly,
 * and the mask's test alone uses fingers and frames. The table test walks through the keys of the
 * real tables, so a new row is covered without a change here.
 */
#include "app/localization/Lang.h"
#include "devserver/PlayTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/guide/GuideMask.h"
#include "towerdefence/game/towers/Placement.h"
#include "towerdefence/tables/SpareBeans.h"
#include "ui/core/UIManager.h"

namespace TD {
namespace {

using TowerRulesTest = PlayTest;

TEST_F(TowerRulesTest, CellsNumbersAndDraws) {
    using Row = DataManager::Row;
    EXPECT_EQ(DataManager::GetStrings(R"(7,"a,b",,"say ""hi"" now")"), (Row{"7", "a,b", "", R"(say "hi" now)"}));
    // A quote that isn't closed costs the row that cell, while the cells before it stay.
    EXPECT_EQ(DataManager::GetStrings(R"(7,"open,end)"), Row{"7"});
    EXPECT_EQ(DataManager::GetStrings(R"(7,"",x,"")"), (Row{"7", "", "x", ""}));
    // Here the cells don't begin with a quote, so their quotes are kept. A comma between them
    // still doesn't split, and a doubled quote still becomes one.
    EXPECT_EQ(DataManager::GetStrings(R"(say "hi, you" now,5"" long)"), (Row{R"(say "hi, you" now)", R"(5" long)"}));
    // Four header lines come first, whether they end in \r, \r\n or \n. Rows keep the file's
    // order, and the blank line after 5 ends the table, so 6 isn't read.
    EXPECT_EQ(DataManager::ParseCSV("t", "1\r2\r\n3\n4\n9,a\n5,b\n\n6,c").Keys(), (std::vector{9, 5}));
    // Blank lines do count as header lines; the error comes from the key 9 given twice.
    EXPECT_THROW(DataManager::ParseCSV("t", "\n\n\n\n9\n9"), std::runtime_error);

    // Digits are cut off, not rounded: 1299 is 1.299K and becomes 1.2K. AA stands for 10^15, so
    // 6.789e17 is 678.9AA.
    for (auto [value, text] :
         {std::pair(999.0, "999"), {1299.0, "1.2K"}, {-34567890.0, "-34.5M"}, {6.789e17, "678.9AA"}})
        EXPECT_EQ(NumberExtension::ToLargeNum(value), text);
    // The last number of an entry is its weight. With weights 0, 10 and 0 just the middle one can
    // be drawn, which makes a random draw predictable.
    EXPECT_EQ(BattleAward::OnRandomAward(2, "1+1+0|2+5+10|3+1+0", true), "|2+5");
    EXPECT_EQ(BattleAward::OnRandomAward(2, "1+1+0|2+5+10|3+1+0", false), "|2+5|2+5");
}

TEST_F(TowerRulesTest, WhatTheTablesNameIsThere) {
    // An empty name is allowed and means that there is nothing to draw.
    const auto isDrawn = [](const std::string& bundle) {
        EXPECT_TRUE(bundle.empty() || ABLoader::LoadTemplate(bundle)) << bundle;
    };
    const auto isWorded = [](int32_t text) { EXPECT_NE(Lang::Find(Format("td_{0}", text)), "") << text; };
    for (int32_t id : t_tableBean::GetKeys()) {
        std::vector<int32_t> keys;
        EXPECT_NO_THROW(DataManager::GetKeys(t_tableBean::GetConfig(id)->t_csv, keys));
    }
    for (int32_t id : t_towerBean::GetKeys()) {
        const t_towerBean& tower = *t_towerBean::GetConfig(id);
        const t_bullet& bullet = *t_bullet::GetConfig(tower.t_bullet);
        for (const std::string& bundle : {tower.t_res, bullet.t_effect_abname, bullet.t_hit_eff,
                                          t_soundBean::GetConfig(tower.t_sound)->t_res_abname})
            isDrawn(bundle);
        isWorded(tower.t_name);
    }
    for (int32_t id : t_monsterBean::GetKeys()) {
        const t_monsterBean& monster = *t_monsterBean::GetConfig(id);
        for (const std::string& bundle : {monster.t_res, monster.t_dead_eff}) isDrawn(bundle);
        for (int32_t text : {monster.t_name, monster.t_blood_text, monster.t_shape_text, monster.t_describe_text})
            isWorded(text);
    }
    for (int32_t id : t_soundBean::GetKeys()) isDrawn(t_soundBean::GetConfig(id)->t_res_abname);
    ABLoader::Destroy();
}

TEST_F(TowerRulesTest, AStageBeyondTheLastOpensWhatThereIs) {
    SaveManager::InitFuncData(t_mapBeanHF::GetKeys().back());
    const std::vector<int32_t> all = SaveManager::GetFuncOpen().Keys();
    EXPECT_FALSE(all.empty());
    SaveManager::InitFuncData(INT32_MAX);  // it comes from the game server
    EXPECT_EQ(SaveManager::GetFuncOpen().Keys(), all);
    AreaUnlockDataManager::InitAreaUnlock(INT32_MAX);
    EXPECT_EQ(AreaUnlockDataManager::CheckNewActiveArea(), NoId);
}

TEST_F(TowerRulesTest, CountersDropWhatIsLeftOverAndPayWhatTheyOweAtTheirEnd) {
    const Ref<CounterManager> counters = Make<CounterManager>();
    std::string calls;
    const int64_t looping = counters->AddCounter(10, 0, [&] { calls += 'l'; });
    counters->AddCounter(60, 3, [&] { calls += 't'; });
    // Removes another counter from within a callback, while Update is still going through them.
    counters->AddCounter(50, 1, [&] { counters->RemoveCounter(looping); });
    for (int frame = 0; frame < 5; ++frame) counters->Update();
    EXPECT_EQ(calls, "lt");
    // Of three promised calls one has been made, so the end brings the other two at once. The
    // looping counter has no last call and is gone by now.
    counters->Destroy();
    EXPECT_EQ(calls, "lttt");
}

TEST_F(TowerRulesTest, TheGuidesMaskPassesOnOnlyWhatMeetsItsTarget) {
    Ptr<Node> layer = ::UIManager::GetRectTransformOfLayer(ViewLayer::Cover);
    const Ref<Node> target = Node::CreateRect("target", layer, {200, 200}), cover = Node::CreateRect("mask", layer);
    target->Add<Image>();
    int clicks = 0;
    target->Add<Button>()->Clicked.AddListener([&] { ++clicks; });
    cover->FillParent();
    Ptr<GuideMask> mask = cover->Add<GuideMask>();
    mask->SetColor({0, 0, 0, 0.7f});
    mask->_Radius = 120;
    mask->Apply();
    std::vector<bool> met;
    mask->IsClickTargetCall = [&](Ptr<Node> node, GuideMaskEventType) { return node == target; };
    mask->ClickTargetCall = [&](bool hit, GuideMaskEventType type) {
        // A tap raises several kinds of event; noting the click alone gives one entry for each
        // tap.
        if (type == GuideMaskEventType::PointerClick) met.push_back(hit);
    };
    Frame();
    Picture("td-mask");
    // The first tap is far left of the target and is noted as a miss, the second in the middle
    // meets it and reaches the button below the mask.
    TapAt(Part(0.1f, 0.5f));
    TapAt(Part(0.5f, 0.5f));
    EXPECT_EQ(met, (std::vector{false, true}));
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace TD
