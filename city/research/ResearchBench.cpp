// Ends a research in a tree of 600 while its class's list is open. This may take three times as long as parsing the
// reply.

#include "app/ConfigFiles.h"
#include "app/test/HomeBench.h"
#include "city/research/ScienceSystem.h"
#include "config/TableText.h"
#include "engine/test/Beside.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/core/UIManager.h"

namespace {

// This makes 600 / 20 = 30 classes, and with 10 in a stage, 3 stages.
constexpr int32_t researchCount = 600, inAClass = 20, classesInAStage = 10, firstClass = 821000;

// Steps of 100 leave the last two digits free for the level in a condition: index 1 is 700100, and
// its level 1 is written as 700101.
int32_t ResearchId(int32_t index) { return 700'000 + index * 100; }

// Replaces the game's tree; all other tables stay. Each research requires the class before its own.
void UseLargeTree(DevPlayer&) {
    std::string researches, classes;
    for (int32_t group = 0; group < researchCount / inAClass; ++group) {
        std::string ids;
        for (int32_t i = group * inAClass; i < (group + 1) * inAClass; ++i) {
            ids += Format(ids.empty() ? "{0}" : "|{0}", ResearchId(i));
            // The first group names class 820999, which isn't in this table; each later one names
            // the class built just before it.
            researches += "{" + Format(R"("Id": {0}, "Pre_Class_Id": "{1}", )", ResearchId(i), firstClass + group - 1) +
                          R"("Name": "science_name_731000", "Description": "science_desc_731000", )"
                          R"("Icon": "science_731000", "Show": 1},)";
        }
        // Integer division sets the stage: groups 0 to 9 get Lv 1, 10 to 19 get 2, and 20 to 29
        // get 3.
        classes += "{" +
                   Format(R"("Id": {0}, "Tab": 1, "Type": 1, "Lv": {1}, "Base_Id": "{2}")", firstClass + group,
                          1 + group / classesInAStage, ids) +
                   "},";
    }
    std::map<std::string, std::string> files{{"ScienceConfig", researches}, {"Science_Root_NewConfig", classes}};
    std::vector<ContentProblem> problems;
    for (auto& [name, file] : files)
        file = PackTable(ParseTable(*ConfigDb::FindTable(name), name, "[" + file + "]", problems), problems);
    // The files are captured by value, because the callback can be used after this function has
    // returned.
    ConfigDb::Reset([files](const std::string& table) -> Ref<Stream> {
        if (files.contains(table)) return Make<MemoryStream>(files.at(table));
        return OpenConfigTable(table);
    });
}

SFSObject ReplyWithLevel(int32_t changed, int32_t level) {
    DevValue records;
    // Conditions have the level in their last digits: level 1 of the research before, and the institute's level 5.
    for (int32_t i = 0; i < researchCount; ++i) {
        // Only the changed research differs between two replies, but each reply still carries all
        // 600 records.
        const int32_t own = ResearchId(i) == changed ? level : 1;
        records.Add({{"itemId", std::to_string(ResearchId(i))},
                     {"max_lv", "10"},
                     {"time_research", "3600"},
                     {"cd", int64_t{0}},
                     {"level", own},
                     {"para1", "50"},
                     {"para2", std::to_string(own)},
                     {"nextPara2", std::to_string(own + 1)},
                     {"points1_research", "20"},
                     {"points2_research", "0"},
                     {"research_need", "0;4000|3;3000|2;1000|1;1500"},
                     {"science_condition", std::to_string(ResearchId(i - 1) + 1)},
                     {"building_condition", "403005"}});
    }
    return DevValue{{"itemId", std::to_string(changed)}, {"science", records}}.ToObject();
}

void MeasureOpenList(benchmark::State& state) {
    // Index 21 is the second research of the second class, with id 702100.
    const int32_t changed = ResearchId(inAClass + 1);
    const SFSObject replies[] = {ReplyWithLevel(changed, 2), ReplyWithLevel(changed, 3)};
    ScienceSystem& science = *Systems().Science();
    // The models have to exist before the list of this research can be opened.
    science.DataParser().ParseScienceDataFromCmd(replies[0]);
    Ptr<UIActionBarBaseView> main = UIManager::GetTopActionBarView();
    science.ShowContainsTargetScienceListView(changed);
    // If the top view is still the same, no list is open, and the measurement would leave out the
    // work it is meant to show.
    if (UIManager::GetTopActionBarView() == main) return state.SkipWithError("the list didn't open");
    for (int i = 0; i < 5; ++i) Engine::RunFrame();

    size_t turn = 0;
    ScienceModelCollection parsed;
    // The replies take turns so that the level changes each time, starting with replies[1] because
    // replies[0] has been applied above. The second function doesn't advance the turn: it parses
    // the reply applied last into a separate collection, which gives the cost of parsing alone.
    Beside(
        state, [&] { science.DataParser().ParseScienceDataFromCmd(replies[++turn % 2]); },
        [&] { parsed.ParseScience(replies[turn % 2]); });
}

void ReplyRebuildsOpenClassList(benchmark::State& state) { MeasureAtHome(state, &UseLargeTree, &MeasureOpenList); }
BENCHMARK(ReplyRebuildsOpenClassList)->Iterations(200);

}  // namespace
