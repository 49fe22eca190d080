/*
 * Collects what is worth downloading before it is needed and passes it to the background sink.
 * Instance makes the one object at its first use and initializes it; OnInitialized then fills a
 * batch from the tables below. Nothing in that step hands the batch over: TransferToBackground
 * does, either called directly or at the end of DownloadHotImage, which adds pictures chosen while
 * the game runs.
 */
#include "assets/content/StaticBackgroundDownloadJobs.h"

#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadService.h"
#include "engine/core/Slot.h"
#include "engine/text/Format.h"

namespace {

// Empty until Instance is first called.
Slot<Ref<StaticBackgroundDownloadJobs>> instance;

// Spoken lines: "dlsounds/prefab/dubs/stage_07_01.assetbundle" and so on. The game's content has none yet.
struct Dubs {
    const char* name;
    // Both ends are included: {"stage_07", 1, 4} stands for four bundles and {"chapter_04", 2, 3}
    // for two, numbered 02 and 03.
    int first, last;
};
const Dubs dubs[] = {
    {"artillerycaptain", 1, 3}, {"artillery", 1, 3},   {"attacker", 1, 3},   {"bomber", 1, 3},
    {"chapter_04", 2, 3},       {"chapter_05", 2, 3},  {"helicopter", 1, 3}, {"helicopter_captain", 1, 3},
    {"infantry", 1, 3},         {"stage_07", 1, 4},    {"stage_08", 1, 5},   {"stage_09", 1, 6},
    {"stage_10", 1, 6},         {"stage_11", 1, 4},    {"stage_12", 1, 5},   {"stage_13", 1, 6},
    {"stage_14", 1, 5},         {"stage_15", 1, 5},    {"stage_16", 1, 8},   {"stage_17", 1, 4},
    {"stage_18", 1, 6},         {"tank", 1, 3},        {"t_flag", 1, 3},     {"t_herorank", 1, 3},
    {"t_merge", 1, 3},          {"t_separate", 1, 16}, {"t_tech", 1, 3},
};
// Puts all the spoken lines between "mofei" at 146 and "chapter_task_ani_bg_new3_1" at 144.
constexpr int32_t dubPriority = 145;

// Roughly in the order in which a new player comes to see them. Nothing else depends on these lists: a picture that
// isn't here is downloaded when it is shown.
// Everybody gets the Chinese pictures ("_cn"), too, as he may change the language.
struct Download {
    const char* name;
    // One scale for both lists and the spoken lines, as they all go into the same batch. The
    // bundle at 188, for example, falls between the pictures "chapter_task_pic" at 192 and
    // "troops_view_bg" at 182, so a changed number moves an entry relative to the other tables,
    // too. Entries may share a number.
    int32_t priority;
};
// Paths with their folder and ending, as AddBundleResource gets them unchanged.
const Download sceneBundles[] = {
    {"homebuilding_400000_2/res.assetbundle", 188},
    {"homebuilding_423000_3/res.assetbundle", 186},
    {"tank/res.assetbundle", 172},
    {"homebuilding_400000_3/res.assetbundle", 166},
    {"xiaochounv/res.assetbundle", 150},
    {"mofei/res.assetbundle", 146},
    {"homebuilding_400000_4/res.assetbundle", 134},
    {"homebuilding_400000_5/res.assetbundle", 116},
    {"ningmeng/res.assetbundle", 112},
    {"homebuilding_411000_3/res.assetbundle", 96},
    {"homebuilding_410000_3/res.assetbundle", 92},
    {"homebuilding_419000_3/res.assetbundle", 88},
    {"homebuilding_400000_6/res.assetbundle", 86},
    {"homebuilding_424000_3/res.assetbundle", 84},
    {"yiji_4star/res.assetbundle", 42},
};
// Plain ids without a folder or an ending, unlike the bundles above, since these go to
// AddHotImageResource. A picture and its "_cn" twin are separate entries, so each needs a line of
// its own.
const Download hotImages[] = {
    {"chapter_task_ani_bg_new1", 195},
    {"chapter_task_ani_bg_new1_cn", 194},
    {"chapter_task_npc_1", 193},
    {"chapter_task_pic", 192},
    {"troops_view_bg", 182},
    {"recruit_bg1", 180},
    {"recruit_honor_bg", 178},
    {"bg_hero_large_card_B", 174},
    {"bg_hero_large_card_B_s", 174},
    {"chapter_task_ani_bg_new2", 170},
    {"chapter_task_npc_2", 169},
    {"item800", 168},
    {"production_soldier_bg_3", 160},
    {"ico107200", 158},
    {"ico107204", 156},
    {"bg_hero_large_card_S", 154},
    {"bg_hero_large_card_S_s", 154},
    {"chapter_task_ani_bg_new3_1", 144},
    {"chapter_task_ani_bg_new3_2", 142},
    {"item100", 140},
    {"science_res_a_2", 130},
    {"science_res_a_3", 130},
    {"science_fight_a_1", 130},
    {"science_troops_a_6", 128},
    {"science_troops_a_2", 128},
    {"science_fight_a_11", 128},
    {"science_fight_a_12", 128},
    {"science_fight_a_10", 128},
    {"science_fight_a_13", 128},
    {"item024", 122},
    {"item407", 122},
    {"item513", 122},
    {"item405", 122},
    {"item513_cn", 122},
    {"item405_cn", 122},
    {"chapter_task_ani_bg_new4", 120},
    {"chapter_task_npc_3", 119},
    {"VipBoxLv_1", 110},
    {"NewID_BG0", 108},
    {"airplane_equip_bg", 106},
    {"AT_tuijian_bg", 104},
    {"bg_daily_quest_chess", 102},
    {"bg_daily_quest_chess_cn", 102},
    {"Lord_upgrade_0", 100},
    {"img_lord_talent_medal_3", 98},
    {"chapter_task_ani_bg_new5", 90},
    {"production_soldier_bg_2", 82},
    {"production_soldier_bg_2_2", 82},
    {"ico107100", 80},
    {"ico107104", 78},
    {"ico107101", 76},
    {"bg_hero_large_card_A", 74},
    {"bg_hero_large_card_A_s", 74},
    {"ico107201", 68},
    {"production_soldier_bg_1", 66},
    {"ico107000", 64},
    {"ico107004", 62},
    {"ico107001", 60},
    {"ico107300", 58},
    {"ico107304", 56},
    {"ico107301", 54},
    {"Mail_gongcheng_failed_airplane", 30},
    {"Mail_gongcheng_failed_airplane_cn", 30},
    {"Mail_gongcheng_succeedd_airplane", 30},
    {"Mail_gongcheng_succeedd_airplane_cn", 30},
};

}  // namespace

StaticBackgroundDownloadJobs& StaticBackgroundDownloadJobs::Instance() {
    // The object is stored before Initialize runs, so a call of Instance from within that would
    // get this same object and not make a second one.
    if (!*instance) {
        *instance = Make<StaticBackgroundDownloadJobs>();
        (*instance)->Initialize();
    }
    return **instance;
}

void StaticBackgroundDownloadJobs::OnInitialized(DownloadJobBatch& batch) {
    // The groups are named as a whole and get no priority here, unlike the single entries that
    // follow.
    batch.AddBundleGroup(EnumLoaderType::Scene, "RtsUnit");
    batch.AddBundleGroup(EnumLoaderType::Scene, "Sound");
    batch.AddBundleGroup(EnumLoaderType::Ui, "HeroImage");
    // The number is padded to two digits, so the bundles' names must be, too: 1 becomes "01",
    // while the last of "t_separate" ends in "_16".
    for (const Dubs& each : dubs)
        for (int i = each.first; i <= each.last; ++i)
            batch.AddBundleResource(EnumLoaderType::Scene,
                                    Format("dlsounds/prefab/dubs/{0}_{1:00}.assetbundle", each.name, i), dubPriority);
    for (const Download& each : sceneBundles) batch.AddBundleResource(EnumLoaderType::Scene, each.name, each.priority);
    for (const Download& each : hotImages) batch.AddHotImageResource(each.name, each.priority);
}

// All the pictures get the same priority, on the same scale as the tables above. The transfer
// works on the whole batch, not just on the pictures added here, and takes place even if the list
// is empty.
void StaticBackgroundDownloadJobs::DownloadHotImage(const std::vector<std::string>& pictures, int32_t priority) {
    for (const std::string& each : pictures) JobBatch().AddHotImageResource(each, priority);
    TransferToBackground();
}

void StaticBackgroundDownloadJobs::TransferToBackground() {
    // The group is Background, while the requests for pictures that a control is waiting for use
    // Present or PresentHigh.
    JobBatch().TransferTo(DownloadService::GetSink(EnumGroupPriority::Background));
}
